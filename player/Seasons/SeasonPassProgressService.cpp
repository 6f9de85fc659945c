/*
 * Works out from the player's season-pass points and the stored claims which steps are reached,
 * claimed or still to come. Steps count from 0, and the points that they ask for are read from the
 * free track for both tracks. A claim is written to two records, and either one is enough to count
 * as claimed, so whatever forgets claims must clear both. Nearly everything else is computed anew
 * from the inventory and the reward tables at each call; nothing is cached here.
 */
#include "player/Seasons/SeasonPassProgressService.h"

#include "common/Values/Kept.h"
#include "common/Values/TextUtility.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassService.h"

namespace Snorb {

constexpr std::string_view ClaimList = PKXProgressionHandler::SEASON_PASS_REWARDS_CLAIMED_NAME;

// -1 when the season has no steps. The loops that count down from it then do not run.
int SeasonPassProgressService::LastStep(int seasonId) const {
    return _resources.SeasonPassRewardsCount(seasonId, Track::Free) - 1;
}

// Both tracks ask for the same. A step that is not there is out of reach.
int SeasonPassProgressService::PointsFor(int seasonId, int rewardId) const {
    // The largest int for a missing step makes every ordinary comparison with the points fail, but
    // it must not be used in sums: callers that subtract check first that the step exists or is
    // reached.
    const SeasonRewardDescription* step = _resources.GetSeasonPassReward(seasonId, Track::Free, rewardId);
    return step != nullptr ? step->CurrencyRequired : std::numeric_limits<int>::max();
}

// Uses the player's present premium state, where CanAffordReward lets the caller state one.
bool SeasonPassProgressService::CanAfford(int seasonId, Track rewardType, int rewardId) const {
    return CanAffordReward(seasonId, rewardType, rewardId, _inventory.IsSeasonPassVipActive());
}

bool SeasonPassProgressService::CanAffordReward(int seasonId, Track rewardType, int rewardId,
                                                bool isVipActive) const {
    return (rewardType != Track::Vip || isVipActive) &&
           _inventory.SeasonPassCurrency() >= PointsFor(seasonId, rewardId);
}

// ---- claims

bool SeasonPassProgressService::IsRewardClaimed(int seasonId, Track rewardType, int rewardId) {
    const std::string key = InventoryService::SeasonPassRewardKey(seasonId, rewardType, rewardId);
    return Kept<bool>(key).Get() || PKXProgressionHandler::Instance()->HasRewardBeenClaimed(ClaimList, key);
}

bool SeasonPassProgressService::ClaimReward(int seasonId, Track rewardType, int rewardId) {
    if (IsRewardClaimed(seasonId, rewardType, rewardId)) {
        Log::Warning(Format("Season pass reward '{0}' '{1}' already claimed", rewardType, rewardId));
        return false;
    }
    // Passes true for premium, so that this tests the points alone, on either track.
    if (!CanAffordReward(seasonId, rewardType, rewardId, true)) {
        Log::Warning(
            Format("Not enough season pass currency for claiming reward '{0}' '{1}'", rewardType, rewardId));
        return false;
    }
    const std::string key = InventoryService::SeasonPassRewardKey(seasonId, rewardType, rewardId);
    // Both records are written before the event, so that listeners already find the reward
    // claimed.
    Kept<bool>(key).Set(true);
    PKXProgressionHandler::Instance()->SetRewardClaimed(ClaimList, key);
    OnSeasonPassProgressChanged();
    return true;
}

void SeasonPassProgressService::ResetSeasonPassProgress() {
    // No season has the id -1, so no claim counts as its own and all are forgotten.
    ForgetOtherSeasons(-1);
    _inventory.ResetSeasonPassBonusIndex();
}

void SeasonPassProgressService::ForgetOtherSeasons(int seasonId) {
    // The closing "-" keeps ids apart: without it, season 1 would also keep the claims of season
    // 10.
    const std::string all = InventoryService::SeasonPassRewardKeyBase, own = all + ToText(seasonId) + "-";
    const auto isOther = [&own](const std::string& claim) { return !claim.starts_with(own); };
    for (const std::string& claim : DeviceStore::KeysLike(all + "*")) {
        if (isOther(claim)) DeviceStore::Delete(claim);
    }
    // The second record is one text with commas between the claims. Left as it was, it would still
    // make IsRewardClaimed answer true for the keys deleted above.
    std::vector<std::string> claims = TextUtility::Split(DeviceStore::GetText(ClaimList), ',');
    std::erase_if(claims, isOther);
    DeviceStore::SetText(ClaimList, TextUtility::Join(claims, ","));
}

// ---- how far the player is

const SeasonRewardDescription* SeasonPassProgressService::LatestClaimedSeasonPrize(int seasonId,
                                                                                   Track rewardType) const {
    // Step 0 is the starting point whether it is claimed or not. With steps 1, 2 and 4 claimed the
    // answer is step 2, for the gap at 3 ends the run.
    int step = 0;
    while (step < LastStep(seasonId) && IsRewardClaimed(seasonId, rewardType, step + 1)) step++;
    return _resources.GetSeasonPassReward(seasonId, rewardType, step);
}

const SeasonRewardDescription*
SeasonPassProgressService::LatestAffordableSeasonPrize(int seasonId, Track rewardType) const {
    // Walks down until the step before is reached. If the steps ask for 0, 10, 30 and 60 and the
    // player has 15 points, it goes from step 3 to step 2 and stops, since step 1 is reached. On
    // the premium track without premium nothing is affordable, so it ends at step 1 whatever the
    // points.
    int step = LastStep(seasonId);
    while (step > 1 && !CanAfford(seasonId, rewardType, step - 1)) step--;
    return _resources.GetSeasonPassReward(seasonId, rewardType, step);
}

int SeasonPassProgressService::LatestAffordableSeasonPrizeIndex(int seasonId) const {
    // In the same example this gives step 1. Without steps it gives 0, not -1.
    int step = std::max(0, LastStep(seasonId));
    while (step > 0 && !CanAfford(seasonId, Track::Free, step)) step--;
    return step;
}

float SeasonPassProgressService::GetSeasonPassRewardProgress(int seasonId) const {
    const SeasonRewardDescription* next = LatestAffordableSeasonPrize(seasonId, Track::Free);
    // Step 0 has none before it to measure from.
    if (next == nullptr || next->Id == 0) return 1;
    const int from = PointsFor(seasonId, next->Id - 1);
    // With 15 points between steps at 10 and 30 this is 5 / 20 = 0.25. The divisor is not zero
    // because SeasonPassRewards::OnLoaded requires the points to rise from step to step.
    return float(_inventory.SeasonPassCurrency() - from) / float(next->CurrencyRequired - from);
}

int SeasonPassProgressService::GetClaimableRewardCount(int seasonId) const {
    int count = 0;
    for (int step = LastStep(seasonId); step >= 0; step--) {
        for (const Track track : {Track::Free, Track::Vip})
            count += CanAfford(seasonId, track, step) && !IsRewardClaimed(seasonId, track, step);
    }
    return count + (_inventory.IsSeasonPassVipActive() ? GetBonusChestCount(seasonId) : 0);
}

int SeasonPassProgressService::GetBonusChestCount(int seasonId) const {
    // Below the last step the difference would be negative, and for a missing step it would be
    // taken from the largest int.
    if (!HasCompletedLastMilestone(seasonId)) return 0;
    // Whole chests only. If the last step asked for 60 and a chest for 20, 105 points would give
    // 45 / 20 = 2, and the 5 left over would wait.
    return (_inventory.SeasonPassCurrency() - GetTotalSeasonPassCurrencyRequired(seasonId)) /
           SeasonPassService::SeasonBonusChestRequirement;
}

int SeasonPassProgressService::GetTotalSeasonPassCurrencyRequired(int seasonId) const {
    return PointsFor(seasonId, LastStep(seasonId));
}

bool SeasonPassProgressService::HasClaimedLastReward(int seasonId) const {
    // Goes by the unbroken run, so a last step claimed with a gap before it does not count as
    // done.
    const auto isDone = [&](Track track) {
        const SeasonRewardDescription* latest = LatestClaimedSeasonPrize(seasonId, track);
        return latest != nullptr && latest->Id == LastStep(seasonId);
    };
    return isDone(Track::Free) && (!_inventory.IsSeasonPassVipActive() || isDone(Track::Vip));
}

bool SeasonPassProgressService::HasCompletedLastMilestone(int seasonId) const {
    return CanAfford(seasonId, Track::Free, LastStep(seasonId));
}

bool SeasonPassProgressService::IsExactlyAtMilestoneRewardThreshold(int seasonId, int rewardId) const {
    // Equality, not "at least": it is true at the threshold itself and false again one point
    // later.
    return _inventory.SeasonPassCurrency() == PointsFor(seasonId, rewardId);
}

bool SeasonPassProgressService::IsExactlyAtLastMilestoneRewardThreshold(int seasonId) const {
    return IsExactlyAtMilestoneRewardThreshold(seasonId, LastStep(seasonId));
}

// ---- stickers and backgrounds

int SeasonPassProgressService::GetClaimedBackgroundAndStickerCount(int seasonId, Track rewardType,
                                                                   bool checkOwned) const {
    int count = 0;
    for (const SeasonRewardDescription& step : _resources.GetSeasonPassRewards(seasonId, rewardType)) {
        if (!step.IsBackgroundReward() && !step.IsStickerReward()) continue;
        const auto& owned =
            step.IsBackgroundReward() ? _inventory.OwnedBackgrounds() : _inventory.OwnedStickers();
        // A step counts once, even when its item is both claimed and owned.
        count += IsRewardClaimed(seasonId, rewardType, step.Id) ||
                 (checkOwned && owned.contains(step.GetCustomRewardCleanId()));
    }
    return count;
}

int SeasonPassProgressService::GetClaimedBackgroundAndStickerCount(int seasonId, bool checkOwned) const {
    return GetClaimedBackgroundAndStickerCount(seasonId, Track::Free, checkOwned) +
           GetClaimedBackgroundAndStickerCount(seasonId, Track::Vip, checkOwned);
}

int SeasonPassProgressService::GetOwnedBackgroundAndStickerCount(int seasonId) const {
    int count = 0;
    // Counts the season's items that are owned, by sprite path, whether or not a step of the pass
    // pays them.
    for (const ItemData* item : _stickers.GetSeasonStickers(seasonId))
        count += _inventory.OwnedStickers().contains(item->SpritePath);
    for (const ItemData* item : _backgrounds.GetSeasonBackgrounds(seasonId))
        count += _inventory.OwnedBackgrounds().contains(item->SpritePath);
    return count;
}

}
