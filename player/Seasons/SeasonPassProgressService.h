#pragma once
#include "engine/Core/Event.h"
#include "player/Seasons/SeasonType.h"

namespace Snorb {

class BackgroundDataService;
class InventoryService;
class ResourceService;
struct SeasonRewardDescription;
class StickerDataService;

// The bookkeeper of the season pass: which steps the points have reached and which rewards were claimed. It pays nothing.
class SeasonPassProgressService {
public:
    using Track = SeasonPassRewardType;

    SeasonPassProgressService(InventoryService& inventory, ResourceService& resources,
                              StickerDataService& stickers, BackgroundDataService& backgrounds)
        : _inventory(inventory), _resources(resources), _stickers(stickers), _backgrounds(backgrounds) {}

    Event<> OnSeasonPassProgressChanged; // after each claim

    static bool IsRewardClaimed(int seasonId, Track rewardType, int rewardId);
    bool CanAffordReward(int seasonId, Track rewardType, int rewardId, bool isVipActive) const;
    // Asks for the points only: whether a premium reward may be claimed is for the caller to say.
    bool ClaimReward(int seasonId, Track rewardType, int rewardId);
    // Of all seasons.
    void ResetSeasonPassProgress();
    // Their steps can be claimed again when their theme comes back.
    static void ForgetOtherSeasons(int seasonId);

    // The end of the unbroken run of claimed steps after the first.
    const SeasonRewardDescription* LatestClaimedSeasonPrize(int seasonId, Track rewardType) const;
    // The step that is being worked toward: the first out of reach, never step 0; or the last when all are reached.
    const SeasonRewardDescription* LatestAffordableSeasonPrize(int seasonId, Track rewardType) const;
    // The last step that is reached.
    int LatestAffordableSeasonPrizeIndex(int seasonId) const;
    // How far it is from the step before to the one worked toward; 1 and more at the end.
    float GetSeasonPassRewardProgress(int seasonId) const;
    // With the bonus chests that the points beyond the last step would pay.
    int GetClaimableRewardCount(int seasonId) const;
    int GetBonusChestCount(int seasonId) const; // for premium players
    int GetTotalSeasonPassCurrencyRequired(int seasonId) const;
    bool HasClaimedLastReward(int seasonId) const;
    bool HasCompletedLastMilestone(int seasonId) const;
    bool IsExactlyAtMilestoneRewardThreshold(int seasonId, int rewardId) const;
    bool IsExactlyAtLastMilestoneRewardThreshold(int seasonId) const;

    // With checkOwned also those that the player has from elsewhere.
    int GetClaimedBackgroundAndStickerCount(int seasonId, Track rewardType, bool checkOwned) const;
    int GetClaimedBackgroundAndStickerCount(int seasonId, bool checkOwned) const;
    int GetOwnedBackgroundAndStickerCount(int seasonId) const;

private:
    int LastStep(int seasonId) const;
    int PointsFor(int seasonId, int rewardId) const;
    bool CanAfford(int seasonId, Track rewardType, int rewardId) const;

    InventoryService& _inventory;
    ResourceService& _resources;
    StickerDataService& _stickers;
    BackgroundDataService& _backgrounds;
};

}
