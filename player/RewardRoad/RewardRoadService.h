#pragma once
#include "player/RewardRoad/RewardRoadData.h"

namespace Snorb {

class CollectionScoreService;

enum class RewardRoadStatus {
    Locked,
    Unlocked, // the step that is being worked toward
    Claimable,
    Claimed,
};

// Which steps of the reward road the squad points have reached, and which were claimed. A claim stays for good.
class RewardRoadProgressService {
public:
    static constexpr const char* RewardRoadRewardClaimedBaseKey = "RewardRoadRewardClaimed";

    RewardRoadProgressService(const RewardRoadDataContainer& road, CollectionScoreService& score)
        : _road(road), _score(score) {}

    static bool IsRewardClaimed(int rewardId);
    bool CanAffordReward(int rewardId) const;
    // Only writes it down.
    bool ClaimReward(int rewardId);
    // The end of the unbroken run of steps after the first that are claimed, or claimed or reached.
    RewardRoadRewardDescription LatestRewardRoadReward() const;
    RewardRoadRewardDescription LatestAffordableReward() const;

private:
    RewardRoadRewardDescription EndOfRun(bool reachedCounts) const;

    const RewardRoadDataContainer& _road;
    CollectionScoreService& _score;
};

// The state of each step, and its claim.
class RewardRoadService {
public:
    RewardRoadService(const RewardRoadDataContainer& road, RewardRoadProgressService& progress)
        : _road(road), _progress(progress) {}

    std::optional<RewardRoadRewardDescription> GetReward(int rewardId) const {
        return _road.GetReward(rewardId);
    }
    int GetRewardCount() const { return _road.GetRewardCount(); }
    RewardRoadStatus GetStatus(int rewardId) const;
    // Pays the step. RewardRoadUpdatedSignal is for the caller to fire.
    bool ClaimReward(int rewardId);
    // With checkClaimed, -1 until the milestone's step is claimed.
    int GetRewardRoadMilestoneSquadPointsRequired(std::string_view milestoneId, bool checkClaimed) const;

private:
    const RewardRoadDataContainer& _road;
    RewardRoadProgressService& _progress;
};

}
