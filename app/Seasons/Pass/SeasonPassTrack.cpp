/*
 * Draws the pass's track: single rewards, the steps that pair a free reward with a premium one,
 * and the bonus chest below them. A step passes the season and both descriptions to its reward
 * views, then reads the free reward's status back to draw its own marks and the way to the next
 * step. Statuses come from SeasonPassService and are not stored here, so the views must be set
 * again after a change. Claims and the purchase leave through the page that contains these views.
 */
#include "app/Seasons/Pass/SeasonPassTrack.h"

#include "app/Seasons/Pass/SeasonPassClaims.h"
#include "app/Seasons/Pass/SeasonPassPictures.h"
#include "app/Seasons/Pass/SeasonPassView.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Seasons/SeasonPassRewards.h"

namespace Snorb {

using enum SeasonPassRewardStatus;
using Track = SeasonPassRewardType;

// The points suffice for the step, whether or not its reward was taken.
static bool IsReached(SeasonPassRewardStatus status) {
    return status == Claimable || status == Claimed;
}

// ---- a reward

void SeasonRewardView::SetReward(SeasonPassService& service, int seasonId, Track rewardType,
                                 const SeasonRewardDescription& data, bool isSeasonPassVipActive) {
    // These fields must be set before Status() is asked below, since it reads them. The
    // description is kept as a pointer, not copied, so it has to outlive its use by this view.
    _service = &service;
    _data = &data;
    _seasonId = seasonId;
    _rewardType = rewardType;

    // Backgrounds and characters have an image of their own, and everything else shares the third.
    // The other two are switched off, as they may still show an earlier reward.
    Image* shown = data.IsBackgroundReward()  ? _cardIcon
                   : data.IsCharacterReward() ? _characterIcon
                                              : _rewardIcon;
    for (Image* image : {_cardIcon, _characterIcon, _rewardIcon}) image->Owner().SetActive(image == shown);
    _cardContainer->SetActive(data.IsBackgroundReward());
    shown->SetSprite(_pictures->PictureOf(seasonId, data));
    _rewardText->SetText(SeasonPassPictures::CaptionOf(data));
    _endlessIcon->SetActive(SeasonPassPictures::IsMarkedEndless(data));

    // Without the premium pass a premium reward shows the lock alone, even when its status is
    // Claimable. The free track ignores the pass.
    const bool isLocked = rewardType == Track::Vip && !isSeasonPassVipActive;
    _lockIcon->SetActive(isLocked);
    _completeIcon->SetActive(!isLocked && Status() == Claimed);
    _claimButton->SetActive(!isLocked && Status() == Claimable);
}

SeasonPassRewardStatus SeasonRewardView::Status() const {
    return _service->GetStatus(_seasonId, _rewardType, _data->Id);
}

void SeasonRewardView::Claim() {
    // A click can arrive before SetReward, when there is no reward to claim yet.
    if (_data == nullptr)
        return Log::Warning("Ignored button event SeasonRewardView not initialized, call SetReward first");
    const auto* page = GetComponentInParent<SeasonPassView>();
    // Where the reward should fly to is the page's knowledge. Outside a page the target is null.
    SceneObject* target = page != nullptr ? page->TargetOf(_data->EventRewardParameter) : nullptr;
    if (!_claims->Claim(_seasonId, _rewardType, _data->Id, _rewardIcon->Owner().Position(), target))
        Log::Error(Format("Failed to claim season pass reward for season ID: {0} | {1} | {2}", _seasonId,
                          _rewardType, _data->Id));
}

// ---- a step

SeasonPassRewardStatus SeasonRewardGroup::SetProgress(SeasonPassService& service, int seasonId, int rewardId,
                                                      bool isLast, bool isSeasonPassVipActive,
                                                      bool isBonusChestActive) {
    _rewardId = rewardId;
    // The free reward's requirement and status stand for the whole step. The premium one is used
    // for its own view and for the return value.
    const SeasonRewardDescription& free = *service.GetReward(seasonId, Track::Free, rewardId);
    _leftReward->SetReward(service, seasonId, Track::Free, free, isSeasonPassVipActive);
    _rightReward->SetReward(service, seasonId, Track::Vip, *service.GetReward(seasonId, Track::Vip, rewardId),
                            isSeasonPassVipActive);

    const int points = service.Currency(), required = free.CurrencyRequired;
    const SeasonPassRewardStatus status = _leftReward->Status();
    // Points are capped at the requirement: with 130 points a step at 100 reads 100/100.
    _progressText->SetText(Format("{0}/{1}", std::min(points, required), required));
    _progressText->Owner().SetActive(status != Locked && required > 0);
    _startIcon->SetActive(required == 0);
    // Ids count from 0 and the numbers on screen from 1.
    _milestoneNumberText->SetText(ToText(rewardId + 1));
    _milestoneNumberObject->SetActive(status == Locked);
    _progressLock->SetActive(status == Locked);
    _progressComplete->SetActive(IsReached(status));
    // With exactly the required points this mark stays on beside the complete one. One point more,
    // and a reached step shows just the complete one.
    _progressIncomplete->SetActive(!IsReached(status) || points == required);
    // The way down needs something to lead to: another step, or the bonus chest below the last
    // one.
    _progressBar->SetActive(!isLast || isBonusChestActive);

    // Ids have to be consecutive, since the next step is looked up as rewardId + 1. The last step
    // has no next, so its own status decides: a full bar once it is reached, otherwise an empty
    // one.
    const SeasonPassRewardStatus next =
        isLast ? status : service.GetStatus(seasonId, Track::Free, rewardId + 1);
    if (IsReached(next)) {
        // One of one gives the full height of 320.
        UpdateProgress(1, 1);
    } else if (next == Unlocked && !isLast) {
        // Progress is counted from this step's requirement, not from zero. With steps at 100 and
        // 200 points, 160 points make 60 of 100.
        const int nextRequired = service.GetReward(seasonId, Track::Free, rewardId + 1)->CurrencyRequired;
        UpdateProgress(float(points - required), float(nextRequired - required));
    } else {
        EmptyProgressBar();
    }
    // A waiting premium reward makes the step Claimable even if its free one is already claimed.
    // The last step reports just the free status; the page falls back to that step anyway when no
    // earlier one is open.
    return !isLast && isSeasonPassVipActive && _rightReward->Status() == Claimable ? Claimable : status;
}

// A way that was not begun is drawn like its first point, unless that would be all of it.
void SeasonRewardGroup::UpdateProgress(float progressCount, float progressTarget) {
    // Two steps with equal requirements would give a target of 0. Raising it to 1 avoids dividing
    // by zero and keeps the clamp's lower bound from exceeding its upper one.
    const float target = std::max(progressTarget, 1.f);
    // With 0 of 1 the clamp below would raise the progress to 1 and fill the bar.
    const bool looksDone = progressCount < 1 && target == 1;
    // 60 of 100 gives 320 * 0.6 = 192. 20 of 100 would give 64 and is raised to the minimum of
    // 100.
    SetFillHeight(looksDone ? ProgressFillMin
                            : std::max(ProgressFillMin,
                                       ProgressFillMax * std::clamp(progressCount, 1.f, target) / target));
}

void SeasonRewardGroup::SetFillHeight(float height) {
    _progressFill->GetRect()->SetHeight(height); // it hangs from its top
    // Zero, as sent by EmptyProgressBar, hides the fill. UpdateProgress sends at least 100 and so
    // brings it back.
    _progressFill->SetActive(height > 0);
}

// ---- the bonus chest

void SeasonPassBonusChestView::Initialize(bool hasCompletedLastMilestone, bool isSeasonPassVipActive,
                                          int bonusSeasonPassCurrency,
                                          std::function<void()> onBonusChestClaimedCallback) {
    using enum BonusChestState;
    _onClaim = std::move(onBonusChestClaimedCallback);
    BonusChestState state = isSeasonPassVipActive ? UnlockedIncomplete : LockedIncomplete;
    if (hasCompletedLastMilestone) {
        // Points decide between the two last states, and only with the premium pass and all steps
        // done. In the other states they merely fill the bar.
        const bool isFull = bonusSeasonPassCurrency >= SeasonPassService::SeasonBonusChestRequirement;
        state = !isSeasonPassVipActive ? LockedComplete : isFull ? UnlockedClaimable : UnlockedComplete;
    }
    SetBonusChestState(state, bonusSeasonPassCurrency);
}

void SeasonPassBonusChestView::SetBonusChestState(BonusChestState state, int seasonPassCurrency) {
    Log::Info("Set bonus chest state: " + ToText(state));
    // The state's number is the index here, so the order must match that of BonusChestState.
    const std::array<SceneObject*, 5> looks{_lockedIncomplete, _lockedComplete, _unlockedIncomplete,
                                            _unlockedComplete, _unlockedClaimable};
    // Runs before the range check, so an unknown state leaves no look switched on.
    for (size_t i = 0; i < looks.size(); i++) looks[i]->SetActive(i == size_t(state));
    if (size_t(state) >= looks.size())
        return Log::Error("Unhandled bonus chest state: " + ToText(int(state)));
    // Relies on the two locked states standing first in the enum.
    _vipButton->SetActive(state <= BonusChestState::LockedComplete);
    // A look may do without a bar, and then there is nothing to fill.
    if (auto* bar = looks[size_t(state)]->GetComponentInChildren<BonusChestCurrencyBar>())
        bar->Initialize(seasonPassCurrency);
}

void SeasonPassBonusChestView::OnVipClicked() {
    auto* page = GetComponentInParent<SeasonPassView>();
    if (page == nullptr) return Log::Error("Failed to find SeasonPassView component in parent");
    page->OpenSeasonPassPurchaseModal();
}

void SeasonPassBonusChestView::OnClaimClicked() {
    // Initialize assigns _onClaim, which would destroy the function while it is still running. The
    // local copy lives until the call has returned. An empty one is skipped, since calling it
    // would throw.
    const std::function<void()> claim = _onClaim; // the claim initializes this view anew
    if (claim) claim();
}

DESCRIBE(SeasonRewardView) {
    Inject(&Self::_pictures, &Self::_claims);
    Field<&Self::_rewardIcon>("rewardIcon");
    Field<&Self::_characterIcon>("characterIcon");
    Field<&Self::_cardIcon>("cardIcon");
    Field<&Self::_endlessIcon>("endlessIcon");
    Field<&Self::_completeIcon>("completeIcon");
    Field<&Self::_lockIcon>("lockIcon");
    Field<&Self::_cardContainer>("cardContainer");
    Field<&Self::_claimButton>("claimButton");
    Field<&Self::_rewardText>("rewardText");
    Operation<&Self::Claim>();
}
DESCRIBE(SeasonRewardGroup) {
    Field<&Self::_leftReward>("leftReward");
    Field<&Self::_rightReward>("rightReward");
    Field<&Self::_progressComplete>("progressComplete");
    Field<&Self::_progressIncomplete>("progressIncomplete");
    Field<&Self::_progressBar>("progressBar");
    Field<&Self::_progressLock>("progressLock");
    Field<&Self::_progressFill>("progressFill");
    Field<&Self::_startIcon>("startIcon");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_milestoneNumberObject>("milestoneNumberObject");
    Field<&Self::_milestoneNumberText>("milestoneNumberText");
}
// It has no fields of its own, just a width that it passes to CountBar.
DESCRIBE(BonusChestCurrencyBar) {}
DESCRIBE(SeasonPassBonusChestView) {
    Field<&Self::_lockedIncomplete>("lockedIncomplete");
    Field<&Self::_lockedComplete>("lockedComplete");
    Field<&Self::_unlockedIncomplete>("unlockedIncomplete");
    Field<&Self::_unlockedComplete>("unlockedComplete");
    Field<&Self::_unlockedClaimable>("unlockedClaimable");
    Field<&Self::_vipButton>("vipButton");
    Operation<&Self::OnVipClicked>();
    Operation<&Self::OnClaimClicked>();
}

}
