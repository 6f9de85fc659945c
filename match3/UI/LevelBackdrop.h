#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"

namespace Common {
class BackgroundImage;
}
namespace Engine {
class Image;
struct Sprite;
}

namespace Match3 {

// What is seen round the levels of one area.
struct LevelScenery {
    RECORD(LevelScenery)
    int LastLevel = 0; // the one whose star fills the area's claw machine
    Ref<Sprite> Backdrop;
    std::vector<Ref<Sprite>> Drifters;
};

// content/tables/Match3Sceneries.json
class LevelSceneries : public DataAsset {
    DESCRIBED(LevelSceneries, DataAsset)
public:
    // After the last area the first comes again.
    static const LevelScenery& Of(int levelIndex, bool isBonus = false);

private:
    std::vector<LevelScenery> Areas;
    LevelScenery Bonus;
};

// The landscape behind the board, with a few small things that float across it and come round again.
class LevelBackdrop : public Component {
    DESCRIBED(LevelBackdrop, Component)
public:
    void Show(const LevelScenery& scenery);

protected:
    void OnFrame() override;

private:
    Ref<BackgroundImage> _backgroundImage;
    std::vector<Ref<Image>> _drifters;
    float _speed = 0.35f; // in their own widths a second, so that the large ones seem nearer
    float _time = 0;
};

}
