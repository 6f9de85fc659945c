/*
 * Walks the chest dialog from the closed box to its end as a chain of states. A state does its
 * work in a routine or in OnEnter, then names its successor itself or destroys the dialog. What
 * they pass on lies in the dialog: the chest made by the first state, the icons made for the
 * rewards and the index of the next custom view.
 */
#include "common/Spare/ChestDialog/ChestDialogStates.h"

#include "common/Rewards/RewardsManager.h"
#include "common/Spare/ChestDialog/ChestAnimation.h"
#include "common/Spare/ChestDialog/PageRewardAnimation.h"
#include "common/States/StateMachine.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

Animator* ChestRewardDialogState::ChestAnimator() const {
    const ChestAnimation* chest = Dialog().ActiveVisuals;
    return chest != nullptr ? chest->GetComponent<Animator>() : nullptr;
}

void ChestRewardDialogState::Trigger(Animator* animator, AnimationState trigger) {
    if (animator != nullptr) animator->SetTrigger(NameOf(trigger));
}

Routine ChestRewardDialogState::Reach(Animator* animator, AnimationState state) {
    if (animator == nullptr) co_return;
    // Shared with the listener, which is not removed here and may still fire after the routine and
    // its locals are gone. The flag starts as false.
    const auto isThere = std::make_shared<bool>();
    animator->GetComponent<AnimatorStateHandler>()->AddListener(int(state), [isThere] { *isThere = true; });
    co_await Until([&] { return *isThere; });
}

Routine ChestRewardDialogState::Press(Ref<Button> button) {
    const auto isPressed = std::make_shared<bool>();
    button->click.Add([isPressed] { *isPressed = true; });
    co_await Until([&] { return *isPressed; });
}

Routine ShowBoxState::Run() {
    ChestRewardDialog& dialog = Dialog();
    _title->SetActive(dialog.ShowTitle);
    if (const ChestAnimation* chest = ChestAnimationsManager::Instance()->GetTemplate(dialog.BoxDisplayKey))
        dialog.ActiveVisuals = Instantiate(*chest, _chestParent.Get());
    Trigger(ChestAnimator(), AnimationState::ShowChest);
    co_await Reach(ChestAnimator(), AnimationState::ClosedIdleChest);
    _stateMachine->SetState<BoxClosedState>();
}

Routine BoxClosedState::Run() {
    ChestRewardDialog& dialog = Dialog();
    _openButton->SetActive(true);
    // The count starts at -1, so a dialog that never sets it shows no number.
    if (dialog.ActiveVisuals != nullptr && dialog.CountToShow > 0)
        dialog.ActiveVisuals->ShowCount(dialog.CountToShow);
    co_await Press(_button);
    for (SceneObject* part : {_tapToOpenText.Get(), _title.Get(), _openButton.Get()}) {
        if (part != nullptr) part->SetActive(false);
    }
    if (dialog.ActiveVisuals != nullptr) dialog.ActiveVisuals->HideCount();
    // Custom views go before the ordinary rewards. With neither, the dialog ends with an error
    // instead of opening an empty chest.
    if (!dialog.GetCustomRewards().empty()) {
        _stateMachine->SetState<CustomViewState>();
    } else if (!dialog.Rewards.empty()) {
        _stateMachine->SetState<ShowRewardsState>();
    } else {
        Log::Error("No rewards for chest");
        dialog.DestroyDialog(true);
    }
}

void CustomViewState::OnEnter() {
    Trigger(ChestAnimator(), AnimationState::OpenChest);
    // The index moves on before the view is done, so OnViewDone already sees the next one. With
    // two custom rewards the first entry takes 0 and leaves 1, which is below 2 and brings the
    // state back; the second takes 1 and leaves 2, which ends the round. Entering with none left
    // would read past the end.
    const std::shared_ptr<Reward> reward = Dialog().GetCustomRewards()[Dialog().CurrentCustomRewardIndex++];
    // The lookup finds a view, since GetCustomRewards keeps only rewards that have one.
    _view =
        Instantiate(*ChestGameSettings::Instance()->GetCustomRewardView(*reward), _customViewParent.Get());
    // The view may answer late, so the call counts only while both this state and this very view
    // still exist.
    _view->Show(reward, [self = Ref(this), view = _view] {
        if (self != nullptr && view != nullptr) self->OnViewDone();
    });
}

void CustomViewState::OnViewDone() {
    ChestRewardDialog& dialog = Dialog();
    // Relies on SetState leaving and entering the same state: OnExit destroys the finished view,
    // and OnEnter makes one for the next reward.
    if (dialog.CurrentCustomRewardIndex < dialog.GetCustomRewards().size())
        return _stateMachine->SetState(this);
    if (!dialog.GetNonCustomRewards().empty()) return _stateMachine->SetState<ShowRewardsState>();
    dialog.ShowSummary() ? _stateMachine->SetState<ShowSummaryState>() : dialog.DestroyDialog(true);
}

void CustomViewState::OnExit() {
    if (_view != nullptr) _view->Owner().Destroy();
}

void ShowRewardsState::SetupRewardVisuals(const ChestRewardDialog::RewardList& rewards) {
    // Placements are indexed by the number of rewards: with four of them, two rewards take number
    // 2 and seven take min(3, 7), the last. There must be at least one placement.
    const RewardPlacement& placement =
        _rewardPlacements[std::min(_rewardPlacements.size() - 1, rewards.size())];
    for (size_t i = 0; i < std::min(rewards.size(), placement.EnabledSlots.size()); i++) {
        SceneObject& slot = *placement.EnabledSlots[i];
        slot.SetActive(true);
        SceneObject* inner = slot.FindChild("RewardVisualParent");
        SceneObject& parent = inner != nullptr ? *inner : slot;
        parent.DestroyChildren(); // the summary uses the slots again
        if (RewardIcon* icon = RewardsManager::ShowIcon(rewards[i], parent)) Dialog().Icons.push_back(icon);
    }
    for (SceneObject* slot : placement.DisabledSlots) slot->SetActive(false);
}

Routine ShowRewardsState::Run() {
    SetupRewardVisuals(Dialog().GetNonCustomRewards());
    Trigger(ChestAnimator(), AnimationState::OpenChest);
    Trigger(Dialog().RewardsAnimator, AnimationState::OpenChest);
    co_await Reach(Dialog().RewardsAnimator, AnimationState::OpenChestIdle);
    _stateMachine->SetState<RewardsShowingState>();
}

Routine RewardsShowingState::Run() {
    _doneButton->SetActive(true);
    co_await Press(_button);
    _doneButton->SetActive(false);
    // Without custom rewards the icons just shown were the whole list, so a summary would only
    // repeat them, and they fly instead.
    if (Dialog().ShowSummary() && !Dialog().GetCustomRewards().empty()) {
        Trigger(Dialog().RewardsAnimator, AnimationState::ShowChest);
        _stateMachine->SetState<ShowSummaryState>();
    } else {
        _stateMachine->SetState<FlyRewardsToUIState>();
    }
}

void FlyRewardsToUIState::OnEnter() {
    const PageRewardAnimationsManager* animations = PageRewardAnimationsManager::Instance();
    for (RewardIcon* icon : Dialog().Icons) {
        if (animations != nullptr && icon != nullptr) animations->Run(*icon);
    }
    Dialog().DestroyDialog(true);
}

Routine ShowSummaryState::Run() {
    // Borrows the slots of the other state, this time for the full list, custom rewards included.
    _stateMachine->GetState<ShowRewardsState>()->SetupRewardVisuals(Dialog().Rewards);
    _summaryText->SetActive(true);
    _doneButtonDisplay->SetActive(true);
    Trigger(Dialog().RewardsAnimator, AnimationState::OpenChest);
    co_await Press(_doneButton);
    Dialog().DestroyDialog(true);
}

DESCRIBE(ChestRewardDialogState) {}
DESCRIBE(ShowBoxState) {
    Field<&Self::_chestParent>();
    Field<&Self::_title>();
}
DESCRIBE(BoxClosedState) {
    Field<&Self::_button>();
    Field<&Self::_openButton>();
    Field<&Self::_title>();
    Field<&Self::_tapToOpenText>();
}
DESCRIBE(CustomViewState) {
    Field<&Self::_customViewParent>();
}
DESCRIBE(ShowRewardsState::RewardPlacement) {
    Field<&Self::EnabledSlots>();
    Field<&Self::DisabledSlots>();
}
DESCRIBE(ShowRewardsState) {
    Field<&Self::_rewardPlacements>();
}
DESCRIBE(RewardsShowingState) {
    Field<&Self::_button>();
    Field<&Self::_doneButton>();
}
DESCRIBE(FlyRewardsToUIState) {}
DESCRIBE(ShowSummaryState) {
    Field<&Self::_doneButton>();
    Field<&Self::_summaryText>();
    Field<&Self::_doneButtonDisplay>();
}

}
