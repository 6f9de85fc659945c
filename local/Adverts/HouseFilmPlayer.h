#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/Component.h"

namespace Engine {
class CanvasGroup;
class Image;
struct Sprite;
class Text;
}

namespace Local {

using namespace Engine;

// One creature is introduced, and two friends join it.
struct HouseFilm {
    RECORD(HouseFilm)
    Ref<Sprite> star, leftFriend, rightFriend;
    LocalisedText title, line;
    Color sky, ground;
};

class HouseFilms : public DataAsset {
    DESCRIBED(HouseFilms, DataAsset)
public:
    std::vector<HouseFilm> films;
};

// Plays one film over the whole screen, with the seconds that are left and a button to skip it. What moves is the
// business of its animator.
class HouseFilmPlayer : public Component {
    DESCRIBED(HouseFilmPlayer, Component)
public:
    // Ends when the player has skipped the film or closed it after its end.
    Routine Play(const HouseFilm& film, bool isForReward, bool& wasWatched);
    void Leave() { _isLeft = true; }
    // False while it goes on.
    bool LeaveAfterEnd();

private:
    void Cast(const HouseFilm& film);
    void ShowTimeLeft(float seconds, bool isForReward);

    float _seconds = 8, _secondsBeforeSkip = 2;
    Ref<CanvasGroup> _screen;
    Ref<Image> _sky, _ground, _star, _leftFriend, _rightFriend, _progress;
    Ref<Text> _title, _line, _status;
    Ref<SceneObject> _skipButton, _closeButton;
    bool _isLeft = false;
};

}
