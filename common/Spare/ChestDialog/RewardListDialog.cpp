/*
 * Lists rewards in rows of icons and sends them off when the player accepts. Setup stores the
 * callback and the list and makes hidden icons, AnimateInRewards reveals them one by one, and
 * AcceptRewards lets them fly or hides them. The exit trigger is set only once that is over.
 * OnDoneDestroyDialog hands the list to the callback before it destroys the dialog. An animation
 * that flies an icon to a given place is defined here as well.
 */
#include "common/Spare/ChestDialog/RewardListDialog.h"

#include "common/Flights/FlyToUISimple.h"
#include "common/Rewards/RewardsManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Layout/LineLayout.h"
#include "engine/UI/Text.h"

namespace Common {

void RewardListDialog::SetUpDialog(Done onDoneAction, RewardList rewardsToGive,
                                   const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos) {
    SetUpDialog_ExternalLoc(std::move(onDoneAction), std::move(rewardsToGive), titleText.Text(),
                            rewardFlyToInfos);
}

void RewardListDialog::SetUpDialog_ExternalLoc(Done onDoneAction, RewardList rewardsToGive,
                                               std::string titleText,
                                               const RewardFlyToInfos& rewardFlyToInfos) {
    _onDoneActionNew = std::move(onDoneAction);
    _list = std::move(rewardsToGive);
    _rewardFlyToInfos = rewardFlyToInfos;
    // An empty title leaves the text that is already there.
    if (_eventTitleText != nullptr && !titleText.empty()) _eventTitleText->SetText(std::move(titleText));
    if (_rewardText != nullptr) {
        _rewardText->SetText(_rewardString);
        _rewardText->SetArguments({_list.size()});
    }
    SetUpRewards();
}

void RewardListDialog::HideTitle() {
    if (_eventTitleText != nullptr) _eventTitleText->Owner().SetActive(false);
}

void RewardListDialog::SetUpRewards() {
    _icons.clear();
    // With 4 icons per row and 2 rows there is room for 8: index 5 goes to row 5 / 4 = 1, and a
    // ninth reward gets no icon but stays in the list. A row size of 0 gives no rounds, so the
    // division is not reached.
    for (size_t i = 0; i < std::min(_list.size(), size_t(_maxIconsPerRow) * _rewardRows.size()); i++) {
        SceneObject& row = _rewardRows[i / size_t(_maxIconsPerRow)]->Owner();
        row.SetActive(true);
        if (RewardIcon* icon = RewardsManager::ShowIcon(_list[i], row, Vector2(256, 256)))
            _icons.emplace_back(icon)->ImmediatelyHideIcon();
    }
}

Routine RewardListDialog::AnimateInRewards() {
    for (RewardIcon* icon : _icons) {
        if (icon != nullptr) icon->ShowIcon(false, RewardIcon::SparkleType::NONE);
        co_await Seconds(0.1f);
    }
    _eventRewardDialogAnimator->SetTrigger(_allowRewardClaimTrigger);
}

Routine RewardListDialog::DoDiagonalRewardShimmer() {
    for (const int index : ShimmerOrder(int(_icons.size()), _maxIconsPerRow)) {
        if (RewardIcon* icon = _icons[size_t(index)]) icon->Shimmer();
        co_await Seconds(_rewardIconShimmerDelay);
    }
}

void RewardListDialog::AcceptRewards() {
    if (!BeginAccepting()) return;
    StopAllRoutines(); // the shimmer
    // Layouts that stay on could shift the remaining icons when one leaves its row.
    for (HorizontalLayout* row : _rewardRows) row->SetEnabled(false);
    StartRoutine(AcceptRewardsRoutine());
}

Routine RewardListDialog::AcceptRewardsRoutine() {
    const bool flies = !_rewardFlyToInfos.empty();
    const PageRewardAnimationsManager* animations = PageRewardAnimationsManager::Instance();
    for (const Ref<RewardIcon>& icon : _icons) {
        if (icon == nullptr) continue;
        if (!flies) {
            icon->HideIcon(false);
            continue;
        }
        // Noted before the run, since an animation may move the icon elsewhere. An icon still in
        // this row afterwards was not taken along, and is destroyed below.
        const SceneObject* row = icon->Owner().Parent();
        if (animations != nullptr && animations->HasRewardAnimation(*icon)) animations->Run(*icon);
        // The dialog waits for its rows to be empty.
        if (icon != nullptr && icon->Owner().Parent() == row) icon->Owner().Destroy();
    }
    co_await (flies ? Until([this] { return !HasFlyingRewards(); }) : Seconds(0.1f));
    _eventRewardDialogAnimator->SetTrigger(_exitRewardDialogTrigger);
}

void RewardListDialog::OnDoneDestroyDialog() {
    // The callback may destroy this dialog, so it is tested through a Ref before the last step.
    const Ref<RewardListDialog> self = this;
    // Emptied before the call, so a second call of this method finds nothing to run.
    if (const Done done = std::exchange(_onDoneActionNew, {}))
        done(_nextRewardPresentationType, RewardList(_list), EventRewardDialogDoneStatus::NONE);
    if (self != nullptr) DestroyDialog(true);
}

void FlyToDestRewardAnimation::RunInternal(RewardIcon& icon, const std::string&, SceneObject*) {
    // Leaving the row at once tells AcceptRewardsRoutine that the icon is taken; keeping its world
    // place avoids a jump.
    icon.Owner().SetParent(parentTransform, Placement::KeepWorld);
    FlyToUISimple* flight = icon.AddComponent<FlyToUISimple>();
    flight->SetParams(0, 250, 0.5f);
    flight->Init(
        *_dest,
        [self = Ref(this), flown = Ref(&icon)] {
            if (flown != nullptr) flown->Owner().Destroy();
            // A listener of completed may destroy this object, which is why the Ref is tested
            // again afterwards.
            if (self != nullptr) self->OnComplete();
            if (self != nullptr) self->Owner().Destroy();
        },
        true);
}

DESCRIBE(RewardListDialog) {
    Operation<&Self::DiagonalRewardShimmer>();
}
DESCRIBE(FlyToDestRewardAnimation) {
    Field<&Self::_dest>();
}
DESCRIBE(FlyRewardToUI) {}

}
