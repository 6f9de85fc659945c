#pragma once
#include "engine/Scene/Component.h"
#include "match3/Levels/LevelDifficulty.h"

namespace Engine {
class Image;
struct Sprite;
}

namespace Match3 {

// Gives the level's screen the pictures of its difficulty, so that a hard level is seen to be one.
class LevelDifficultyUISwapper : public Component {
    DESCRIBED(LevelDifficultyUISwapper, Component)
public:
    struct Pair {
        RECORD(Pair)
        Ref<Image> GameImage;
        Ref<Sprite> SpriteAsset;
    };
    struct Library {
        RECORD(Library)
        Match3::LevelDifficulty LevelDifficulty = Match3::LevelDifficulty::NONE;
        std::vector<Pair> ImageSpritePairs;
        Pair SettingsButtonPair; // also dresses the settings menu
    };

    void SkinForDifficulty(LevelDifficulty difficulty);

private:
    static bool Dress(const Pair& pair);

    std::vector<Library> _library;
};

}
