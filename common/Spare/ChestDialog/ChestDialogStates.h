/*
 * States that wait for a press or an animation do so in a routine started on entry and stopped on
 * exit, so an old wait cannot move the dialog on after its state has been left. They keep no
 * rewards of their own but reach the dialog above them in the scene. Their fields are mainly the
 * scene objects that they show, hide or wait on.
 */
#pragma once
#include "common/Spare/ChestDialog/ChestRewardDialog.h"
#include "common/States/State.h"

// The way of the chest dialog: box, closed, one custom view after the other, rewards, showing, and then either the
// summary or the flight.

namespace Common {

class ChestCustomRewardView;

class ChestRewardDialogState : public State {
    DESCRIBED(ChestRewardDialogState, State)
public:
    // An override in a state that starts routines has to call this one too.
    void OnExit() override { StopAllRoutines(); }
    void OnStateUpdate() override {}

protected:
    using AnimationState = ChestRewardDialog::AnimationState;

    // A state needs a ChestRewardDialog above it in the scene, since the result is used without a
    // test.
    ChestRewardDialog& Dialog() const { return *GetComponentInParent<ChestRewardDialog>(); }
    Animator* ChestAnimator() const;
    // Triggers go by the name of the enumerator while Reach goes by its number, so changing either
    // also concerns the animators.
    static void Trigger(Animator* animator, AnimationState trigger);
    // These end at once where there is no animator.
    static Routine Reach(Animator* animator, AnimationState state);
    static Routine Press(Ref<Button> button);
};

class ShowBoxState : public ChestRewardDialogState {
    DESCRIBED(ShowBoxState, ChestRewardDialogState)
public:
    void OnEnter() override { StartRoutine(Run()); }

private:
    Routine Run();

    Ref<SceneObject> _chestParent, _title;
};

class BoxClosedState : public ChestRewardDialogState {
    DESCRIBED(BoxClosedState, ChestRewardDialogState)
public:
    void OnEnter() override { StartRoutine(Run()); }

private:
    Routine Run();

    Ref<Button> _button;
    Ref<SceneObject> _openButton, _title, _tapToOpenText;
};

class CustomViewState : public ChestRewardDialogState {
    DESCRIBED(CustomViewState, ChestRewardDialogState)
public:
    void OnEnter() override;
    // Replaces the base version, which is no loss as this state starts no routine.
    void OnExit() override;

private:
    void OnViewDone();

    Ref<SceneObject> _customViewParent;
    // The copy on show, made on entry and destroyed on exit.
    Ref<ChestCustomRewardView> _view;
};

class ShowRewardsState : public ChestRewardDialogState {
    DESCRIBED(ShowRewardsState, ChestRewardDialogState)
public:
    // Number k is for k rewards, the last for any more. A reward without a slot is not shown.
    struct RewardPlacement {
        RECORD(RewardPlacement)
        std::vector<Ref<SceneObject>> EnabledSlots, DisabledSlots;
    };

    void OnEnter() override { StartRoutine(Run()); }
    // Public because ShowSummaryState fills the same slots through it.
    void SetupRewardVisuals(const ChestRewardDialog::RewardList& rewards);

private:
    Routine Run();

    std::vector<RewardPlacement> _rewardPlacements;
};

class RewardsShowingState : public ChestRewardDialogState {
    DESCRIBED(RewardsShowingState, ChestRewardDialogState)
public:
    void OnEnter() override { StartRoutine(Run()); }

private:
    Routine Run();

    Ref<Button> _button;
    // Only shown and hidden; the press is awaited on _button.
    Ref<SceneObject> _doneButton;
};

class FlyRewardsToUIState : public ChestRewardDialogState {
    DESCRIBED(FlyRewardsToUIState, ChestRewardDialogState)
public:
    void OnEnter() override;
};

class ShowSummaryState : public ChestRewardDialogState {
    DESCRIBED(ShowSummaryState, ChestRewardDialogState)
public:
    void OnEnter() override { StartRoutine(Run()); }

private:
    Routine Run();

    Ref<Button> _doneButton;
    Ref<SceneObject> _summaryText, _doneButtonDisplay;
};

}
