#pragma once
#include "common/Namespaces.h"
#include "common/Rewards/EventRewardParameter.h"

namespace Snorb {

struct SnorbEventRewardParameter {
    RECORD(SnorbEventRewardParameter)
    EventRewardType eventReward = EventRewardType::Coins;
    std::string customReward;
    int rewardQuantity = 1;

    EventRewardParameter ToEventRewardParameter() const;
};

// What a band of ranks wins. Both ends belong to it; 0 to 0 is shown as everyone else, and pays nobody.
struct EventLeaderboardRewardByRank {
    RECORD(EventLeaderboardRewardByRank)
    int minRank = 0, maxRank = 0;
    std::vector<SnorbEventRewardParameter> reward;

    std::vector<EventRewardParameter> Rewards() const;
};

// One name for runs of a collection event, and what their leaderboards pay. Several may share the name.
struct SnorbEventRemoteConfig {
    RECORD(SnorbEventRemoteConfig)
    std::string snorbEventId;
    std::vector<std::string> collectionEventIds;
    std::vector<EventLeaderboardRewardByRank> leaderboardRewards;

    // The first that holds it. A rank that wins nothing is no mistake here.
    const EventLeaderboardRewardByRank* BandOf(int rank) const;
};

struct SnorbEventsRemoteConfig {
    RECORD(SnorbEventsRemoteConfig)
    static constexpr const char* RemoteConfigKey = "Snorb-Events";

    std::vector<SnorbEventRemoteConfig> events;

    const SnorbEventRemoteConfig* Find(std::string_view snorbEventId) const;
    const SnorbEventRemoteConfig* FindRun(std::string_view collectionEventId) const;
    // These two log an error when they find none.
    const std::vector<EventLeaderboardRewardByRank>* GetRewards(std::string_view snorbEventId) const;
    const EventLeaderboardRewardByRank* GetRewardsForRank(std::string_view snorbEventId, int rank) const;
};

// The events of the remote configuration, followed by those of the game's own calendar.
class EventConfigs {
public:
    static constexpr int RemoteConfigFetchIntervalMinutes = 30;

    static const SnorbEventsRemoteConfig& GetRemoteConfigs(); // good until the next call
    static bool IsSnorbEventId(std::string_view id);
};

}
