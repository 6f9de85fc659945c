/*
 * Works out how far the player has come along the road and pays the steps that are claimed. The
 * progress service compares the collection score with the steps and keeps the claims, while
 * RewardRoadService derives each status from it and gives the rewards. A claim is checked, then
 * written down and only then paid, so a second call finds the step claimed.
 */
#include "player/RewardRoad/RewardRoadService.h"

#include "common/Cloud/Receipt.h"
#include "common/Values/Kept.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

constexpr std::string_view ClaimList = PKXProgressionHandler::REWARD_ROAD_REWARDS_CLAIMED_NAME;

// The step's index fills the placeholder, so step 3 is kept under RewardRoadRewardClaimed-3.
// Changing the key would lose sight of the flags already kept.
static const KeptEach<bool> IsClaimed{RewardRoadProgressService::RewardRoadRewardClaimedBaseKey +
                                      std::string("-{0}")};

bool RewardRoadProgressService::IsRewardClaimed(int rewardId) {
    return IsClaimed(rewardId).Get() ||
           PKXProgressionHandler::Instance()->HasRewardBeenClaimed(ClaimList, ToText(rewardId));
}

bool RewardRoadProgressService::CanAffordReward(int rewardId) const {
    const RewardRoadStepData* step = _road.GetRewardChest(rewardId);
    // The score is compared and not spent, so claiming one step does not put another out of reach.
    // An index without a step can't be afforded.
    return step != nullptr && _score.CollectionScore() >= step->TotalCrowns;
}

bool RewardRoadProgressService::ClaimReward(int rewardId) {
    if (IsRewardClaimed(rewardId)) {
        Log::Warning(Format("Reward road reward '{0}' already claimed", rewardId));
        return false;
    }
    if (!CanAffordReward(rewardId)) {
        Log::Warning(Format("Not enough reward road currency for claiming reward '{0}'", rewardId));
        return false;
    }
    // Both records that IsRewardClaimed reads are set, under the same id, so that they agree.
    IsClaimed(rewardId).Set(true);
    PKXProgressionHandler::Instance()->SetRewardClaimed(ClaimList, ToText(rewardId));
    return true;
}

RewardRoadRewardDescription RewardRoadProgressService::EndOfRun(bool reachedCounts) const {
    // Step 0 is taken as the start without being asked about, so it is the answer even when it is
    // neither reached nor claimed. The run ends at the first gap: with steps 1, 2 and 4 claimed
    // but not 3, the latest claimed is 2.
    int step = 0;
    while (step + 1 < _road.GetRewardCount() &&
           ((reachedCounts && CanAffordReward(step + 1)) || IsRewardClaimed(step + 1)))
        step++;
    // On an empty road step 0 does not exist, and the caller gets a blank description.
    return _road.GetReward(step).value_or(RewardRoadRewardDescription());
}

RewardRoadRewardDescription RewardRoadProgressService::LatestRewardRoadReward() const {
    return EndOfRun(false);
}

RewardRoadRewardDescription RewardRoadProgressService::LatestAffordableReward() const {
    return EndOfRun(true);
}

RewardRoadStatus RewardRoadService::GetStatus(int rewardId) const {
    // Claimed has to be asked first, since a claimed step can still be affordable and would
    // otherwise show as Claimable.
    if (_progress.IsRewardClaimed(rewardId)) return RewardRoadStatus::Claimed;
    if (_progress.CanAffordReward(rewardId)) return RewardRoadStatus::Claimable;
    // EndOfRun answers 0 even for an unclaimed step 0, which by itself would make step 1 Unlocked.
    const bool waitsForTheFirst = rewardId == 1 && !_progress.IsRewardClaimed(0);
    // The step right after the latest affordable one is Unlocked, those further on are Locked. If
    // that is step 3, step 4 gives 3 < 3 and is Unlocked, while step 5 gives 3 < 4 and is Locked.
    return waitsForTheFirst || _progress.LatestAffordableReward().Id < rewardId - 1
               ? RewardRoadStatus::Locked
               : RewardRoadStatus::Unlocked;
}

bool RewardRoadService::ClaimReward(int rewardId) {
    if (GetStatus(rewardId) != RewardRoadStatus::Claimable || !_progress.ClaimReward(rewardId)) {
        Log::Warning(Format("Failed to claim reward: {0}", rewardId));
        return false;
    }
    Log::Info(Format("Claimed reward:{0}", rewardId));
    // Only an existing step can be Claimable, so the optional holds a value here.
    const RewardRoadRewardDescription step = *_road.GetReward(rewardId);
    // It lives until the function returns, and so spans the giving of the step's whole list.
    const Receipt receipt(Format("RewardRoad_{0}", rewardId));
    for (const EventRewardParameter& reward : step.StepRewards)
        PKXGiveReward::Give(reward, "rewardRoad", "milestoneCompleted");
    return true;
}

int RewardRoadService::GetRewardRoadMilestoneSquadPointsRequired(std::string_view milestoneId,
                                                                 bool checkClaimed) const {
    // A milestone's index is also the id of its step, so it can be asked about directly.
    if (checkClaimed && !_progress.IsRewardClaimed(_road.GetRewardRoadMilestoneIndex(milestoneId))) return -1;
    return _road.GetRewardRoadMilestoneSquadPointsRequired(milestoneId);
}

}
