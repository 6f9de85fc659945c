#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Animator;
class Text;
}

namespace Snorb {

// Small parts of the screens that speak of the win streak. Most look at it once, when they start.

// Writes how many levels the player has won in a row.
class WinStreakButton : public Component {
    DESCRIBED(WinStreakButton, Component)
protected:
    void OnStarted() override;

private:
    Ref<Text> _streakAmountText;
};

// Shows some objects from a streak on, and others until then.
class WinStreakThresholdEnabler : public Component {
    DESCRIBED(WinStreakThresholdEnabler, Component)
protected:
    void OnStarted() override;

private:
    int _winStreakthreshold = 5;
    std::vector<Ref<SceneObject>> _sceneObjectsToEnable, _sceneObjectsToDisable;
};

// Shows some objects when the level has just cost the streak; negated, when it has not.
class WinStreakFromLossEnabler : public Component {
    DESCRIBED(WinStreakFromLossEnabler, Component)
protected:
    void OnStarted() override;

private:
    std::vector<Ref<SceneObject>> _sceneObjectsToEnableFromLoss;
    bool _negate = false;
};

class WinStreakLockedHider : public Component {
    DESCRIBED(WinStreakLockedHider, Component)
protected:
    void OnStarted() override;
};

// Says, while streaks are locked, from which level on they count.
class WinStreakUnlockTip : public Component {
    DESCRIBED(WinStreakUnlockTip, Component)
protected:
    void OnStarted() override;

private:
    Ref<SceneObject> _winStreakLockedParent;
    Ref<Text> _winStreakUnlockLevelText;
    bool _decrementLevelCheck = false;
};

// The character that cheers the streak on. Its states are its animator's triggers.
class AnimatedWinStreakCharacter : public Component {
    DESCRIBED(AnimatedWinStreakCharacter, Component)
public:
    enum class AnimationState {
        NONE,
        HIDE,
        SHOW,
        IDLE,
        BOOST_IDLE,
        POWER_UP,
        MAXED,
        LOSS,
        LOCKED,
        LOCKED_ENTER
    };

    void SetNextState(AnimationState state);
    void DoHide() { SetNextState(AnimationState::HIDE); }
    void DoShow() { SetNextState(AnimationState::SHOW); }
    void DoIdle() { SetNextState(AnimationState::BOOST_IDLE); }
    void DoPowerUp() { SetNextState(AnimationState::POWER_UP); }
    void DoLoss() { SetNextState(AnimationState::LOSS); }
    void DoMaxed() { SetNextState(AnimationState::MAXED); }
    void DoLocked() { SetNextState(AnimationState::LOCKED); }
    void DoLockedEnter() { SetNextState(AnimationState::LOCKED_ENTER); }

protected:
    void OnStarted() override { SetNextState(_startState); }

private:
    Ref<Animator> _animator;
    AnimationState _startState = AnimationState::BOOST_IDLE, _animationState = AnimationState::NONE;
};

// The dialog that explains it.
class PKXWinStreakDescription : public BasePopupDialogController {
    DESCRIBED(PKXWinStreakDescription, BasePopupDialogController)
public:
    void OpenDialog() override;
};

// Opens that dialog, in the menu and in a level.
class WinStreakProgressHandler : public Component {
    DESCRIBED(WinStreakProgressHandler, Component)
public:
    void OpenInfoDialog();

private:
    Ref<PKXWinStreakDescription> _winStreakDescriptionTemplate, _winStreakDescriptionInstance;
};

}
