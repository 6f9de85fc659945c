/*
 * Shows a collection's current milestone and lets the player claim it, with a bubble that lists
 * what a chest holds. CollectionRewardUI reads the collection again on each OnFrame, so progress
 * and claims appear without being announced to it. Claiming purchases the reward, reports it to
 * the manager and then presents it. All bubbles share _currentlyShowing, through which showing one
 * hides the one before.
 */
#include "common/Spare/Collection/MilestoneViews.h"

#include "common/Rewards/RewardsManager.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// ---- the bubble

SceneObject* RewardsBubble::FreeRow() const {
    // Rows fill in order, and null means that all are full.
    for (SceneObject* row : _rows) {
        if (int(row->Children().size()) < _maxChildren) return row;
    }
    return nullptr;
}

void RewardsBubble::Show(const std::vector<RewardPtr>& rewards) {
    // This may be the same bubble. Hiding it first empties its rows and stops its timer, so a
    // second Show starts afresh.
    if (RewardsBubble* other = *_currentlyShowing) other->Hide();
    *_currentlyShowing = this;
    _displayParent->SetActive(true);
    for (const RewardPtr& reward : rewards) {
        // Compares addresses, not rewards, so a repeat of the first reward still gets its plus.
        // The row is asked for again after the plus, which takes a place itself. With _maxChildren
        // at 4, three rewards fill the first row with two icons and two pluses, and the third icon
        // starts the next row. What fits in no row is left out.
        if (&reward != &rewards.front() && FreeRow() != nullptr)
            Instantiate(*_plusSignTemplate, {.parent = FreeRow()})->SetActive(true);
        if (FreeRow() != nullptr) RewardsManager::ShowIcon(reward, *FreeRow(), Vector2(100, 100));
    }
    for (SceneObject* row : _rows) row->SetActive(!row->Children().empty());
    StartRoutine(HideLater());
}

Routine RewardsBubble::HideLater() {
    co_await Seconds(_showTime);
    Hide();
}

void RewardsBubble::Hide() {
    StopAllRoutines();
    // A bubble hidden late must not clear the entry of another that has taken its place.
    if (*_currentlyShowing == this) *_currentlyShowing = nullptr;
    _displayParent->SetActive(false);
    for (SceneObject* row : _rows) {
        row->DestroyChildren();
        row->SetActive(false);
    }
}

// ---- the milestone

void CollectionRewardUI::Initialize(Collection& collection, bool isClaimable) {
    _collection = &collection;
    _isClaimable = isClaimable;
    OnFrame();
}

RewardPtr CollectionRewardUI::GetReward() const {
    const auto milestone = _collection->GetConfig()->GetCurrentMilestone();
    return milestone ? milestone->Reward : nullptr;
}

void CollectionRewardUI::OnFrame() {
    // OnFrame can come before Initialize, when there is no collection to read.
    if (_collection == nullptr) return;
    // If the reward is hidden or not claimable here, both answers below are false and the progress
    // view shows, even for a finished collection.
    const bool offers = !_hideReward && _isClaimable;
    const bool isClaimed = offers && _collection->AreAllRewardsClaimed();
    const bool canClaim = offers && _collection->CanClaimRewards();
    _claimedView->SetActive(isClaimed);
    _claimView->SetActive(canClaim);
    _inProgressView->SetActive(!isClaimed && !canClaim);
    _showPopupButton->Owner().SetActive(!isClaimed);
    if (isClaimed) return;
    if (canClaim) return ShowIcon(_claimableIcon, *_claimableIconParent);
    const int collected = _collection->CalculateCollectedCount(), total = _collection->GetTotalItemCount();
    _progressLabel->SetText(Format("{0}/{1}", collected, total));
    // 3 of 12 fills 0.25. The lower bound of 1 keeps an empty collection from dividing by zero, so
    // it fills 0.
    _progressFill->SetFillAmount(float(collected) / float(std::max(total, 1)));
    if (!_hideReward) ShowIcon(_inProgressIcon, *_inProgressIconParent);
}

// The icon stays as long as its milestone is the current one.
void CollectionRewardUI::ShowIcon(Ref<RewardIcon>& icon, SceneObject& parent) const {
    const RewardPtr reward = GetReward();
    // This runs on each OnFrame, so without the comparison the icon would be destroyed and rebuilt
    // every time. With no current milestone the last icon stays.
    if (reward == nullptr || (icon != nullptr && icon->Reward() == reward)) return;
    parent.DestroyChildren();
    icon = RewardsManager::ShowIcon(reward, parent);
}

void CollectionRewardUI::OnClaimClicked() {
    // The claim is checked again at the click, and a purchase that fails stops before anything is
    // reported or shown.
    const RewardPtr reward = _collection->CanClaimRewards() ? GetReward() : nullptr;
    if (reward == nullptr || !reward->Purchase("", "", "", 0, "", "")) return;
    CollectionManager::Instance()->OnCollectionRewardCollected(_collection->GetCollectionID());
    // Uses the pointer taken at the top, so the dialog shows the reward just purchased, whatever
    // the current milestone is by now.
    CollectionManager::Instance()->ShowRewardDialog(reward);
}

void CollectionRewardUI::OnShowPopupClicked() {
    const RewardPtr reward = GetReward();
    const ChestReward* chest = As<ChestReward>(reward.get());
    // Only a chest has contents to list, so any other reward opens no bubble.
    if (chest == nullptr) return;
    // Held in a local so that begin and end belong to the same container.
    const auto contents = chest->GetRewards();
    _lowerBubble->Show({contents.begin(), contents.end()});
}

void MultiStepCollectionRewardUI::Show(Collection& collection) {
    _rewardUI->Initialize(collection, true);
    const auto config = collection.GetConfig();
    // Once no milestone is current, the previous one supplies the text. A goal count of 10 reads
    // "UNLOCK 10 ITEMS", or "MAX OUT 10 ITEMS" for the MAX_OUT type.
    const CollectionRewardMilestone milestone =
        config->GetCurrentMilestone().value_or(config->GetPreviousMilestone());
    _goalText->SetText((milestone.UnlockType == UnlockType::MAX_OUT ? "MAX OUT " : "UNLOCK ") +
                       ToText(milestone.GetGoalCount(collection)) + " ITEMS");
}

DESCRIBE(RewardsBubble) {
    Field<&Self::_plusSignTemplate>();
    Field<&Self::_displayParent>();
    Field<&Self::_rows>();
    Field<&Self::_maxChildren>();
    Field<&Self::_showTime>();
}
DESCRIBE(CollectionRewardUI) {
    Field<&Self::_inProgressView>();
    Field<&Self::_claimView>();
    Field<&Self::_claimedView>();
    Field<&Self::_inProgressIconParent>();
    Field<&Self::_claimableIconParent>();
    Field<&Self::_progressFill>();
    Field<&Self::_progressLabel>();
    Field<&Self::_showPopupButton>();
    Field<&Self::_lowerBubble>();
    Field<&Self::_hideReward>();
    Operation<&Self::OnClaimClicked>();
    Operation<&Self::OnShowPopupClicked>();
}
DESCRIBE(MultiStepCollectionRewardUI) {
    Field<&Self::_rewardUI>();
    Field<&Self::_goalText>();
}

}
