#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Image;
class Text;
}

namespace Common {

// Shows how many levels the player has won in a row, and opens the dialog about it. After a win it counts one
// up, and what stands around it waits for that.
class WinStreakCTAButton : public Component {
    DESCRIBED(WinStreakCTAButton, Component)
public:
    static constexpr const char* ANIMATION_START_TRIGGER_NAME = "START";

    void Init(bool didWin, std::function<void()> onOpenDialogAction);
    void Animate(); // counts up, once for each Init
    void OnOpenDialog();

    // The bonus streak, as far as it has been counted here.
    int ShownStep() const;
    static constexpr int TopStep = 5;

    // Called by its animation.
    void OnValueChange();
    void OnAnimationComplete();

protected:
    void OnFrame() override; // the multiplier's tag

private:
    static int TotalWinStreak();

    Ref<Text> _scoreText, _fadingScoreText;
    Ref<SceneObject> _scoreNotifier;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    std::string _updateSfx;
    Ref<SceneObject> _multiplierTag;
    Ref<Image> _goalImage;
    std::function<void()> _onOpenDialogAction;
    bool _isBehind = false; // by the last win
    bool _didAnimate = false;
};

}
