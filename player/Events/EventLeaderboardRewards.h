#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "player/Events/EventConfigs.h"
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Snorb {

struct RewardByRank {
    RECORD(RewardByRank)
    int MinRank = 1, MaxRank = 1; // both belong to the band
    std::vector<EventRewardParameter> reward;
};

struct EventRewards {
    RECORD(EventRewards)
    std::string EventId;
    std::vector<RewardByRank> RankRewards;
};

// What each rank of an event's leaderboard wins, by the event's SnorbEventId. An empty or unknown id is logged and
// answered with none.
class EventLeaderboardRewards : public BaseSheetDataContainer {
    DESCRIBED(EventLeaderboardRewards, BaseSheetDataContainer)
public:
    // The custom reward that stands for the Snorbel of the season in which the event's run begins.
    static constexpr const char* SeasonTrophy = "SeasonTrophy";

    std::vector<EventRewards> rewardDataList;

    int Count() const { return int(rewardDataList.size()); }
    const EventRewards* GetRewards(std::string_view snorbEventId) const;
    // Also none for a rank that wins nothing.
    const RewardByRank* GetRewardsForRank(std::string_view snorbEventId, int rank) const;
    // Without the ids of collection events.
    std::vector<SnorbEventRemoteConfig> ToRemoteConfigFormat() const;

protected:
    void OnLoaded() override;
};

}
