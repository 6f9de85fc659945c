#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Text;
}

namespace Match3 {

// A banner over the board: the level is won, or the moves are used up. It shows one of the two, tells that it
// is done, and is gone.
class EndGameAnimation : public Component {
    DESCRIBED(EndGameAnimation, Component)
public:
    // Numbers of the animator's states; the first of each pair is the flag that leads there.
    enum class AnimatorStates {
        NONE,
        SHOW_FANFARE,
        FANFARE_DONE,
        NO_MOVES_REMAINING,
        NO_MOVES_REMAINING_DONE
    };

    virtual void ShowWin(std::function<void()> callback);
    virtual void ShowLoss(std::function<void()> callback);
    void SetLossText(std::string text);
    // Without telling anybody.
    virtual void ForceEnd();

protected:
    void OnStarted() override;
    virtual void OnDone();

private:
    void Show(AnimatorStates flag, AnimatorStates last, const std::string& sound,
              std::function<void()> callback);

    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    Ref<Text> _loseText;
    Ref<SceneObject> _winEffect; // falls over the board, also when the banner has gone
    std::string _winSound, _lossSound;
    std::function<void()> _callback;
};

}
