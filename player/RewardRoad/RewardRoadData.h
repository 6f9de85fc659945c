#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Snorb {

struct RewardRoadStepData {
    RECORD(RewardRoadStepData)

    int TotalCrowns = 0; // the collection score at which it is reached
    std::string RewardType;
    std::vector<EventRewardParameter> EventRewardParameters, WithoutFeed;

    bool IsSpecialReward() const;
};

// The step at which the items whose sub-source is this milestone become the player's.
struct RewardRoadUnlockData {
    RECORD(RewardRoadUnlockData)

    std::string MilestoneId;
    int MilestoneIndex = 0;
    int SquadPointsRequired = 0;
};

// A step as the road shows it to this player.
struct RewardRoadRewardDescription {
    int Id = 0; // its index
    int CurrencyRequired = 0;
    bool IsSpecialReward = false;
    std::vector<EventRewardParameter> StepRewards;
};

// The steps of the road along which the collection score leads.
class RewardRoadDataContainer : public BaseSheetDataContainer {
    DESCRIBED(RewardRoadDataContainer, BaseSheetDataContainer)
public:
    std::optional<RewardRoadRewardDescription> GetReward(int rewardId) const;
    const RewardRoadStepData* GetRewardChest(int id) const;
    int GetRewardCount() const { return int(_rewardRoadStepDataList.size()); }
    // 0 and -1 for an unknown milestone, with a warning.
    int GetRewardRoadMilestoneSquadPointsRequired(std::string_view milestoneId) const;
    int GetRewardRoadMilestoneIndex(std::string_view milestoneId) const;

protected:
    void OnLoaded() override;

private:
    std::vector<RewardRoadStepData> _rewardRoadStepDataList;
    std::vector<RewardRoadUnlockData> _rewardRoadUnlockDataList;
};

}
