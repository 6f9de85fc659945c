/*
 * Answers what a leaderboard place wins by searching the loaded table, first for the event's row
 * and then through its rank bands. OnLoaded checks the bands beforehand, so the lookups can take
 * their bounds as ordered. Both lookups give out pointers into rewardDataList, which hold only as
 * long as that list is not changed, while ToRemoteConfigFormat makes independent copies of the
 * rows.
 */
#include "player/Events/EventLeaderboardRewards.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

namespace Snorb {

const EventRewards* EventLeaderboardRewards::GetRewards(std::string_view snorbEventId) const {
    if (snorbEventId.empty()) {
        Log::Error("Can't fetch event leaderboard rewards, missing snorbEventId");
        return nullptr;
    }
    const EventRewards* rewards = FindBy(rewardDataList, &EventRewards::EventId, snorbEventId);
    if (rewards == nullptr)
        Log::Error(Format("Event leaderboard reward with snorbEventId '{0}' not found.", snorbEventId));
    return rewards;
}

// Both bounds count: with bands 1 to 1 and 2 to 10, rank 10 gets the second band and rank 11 gets
// none. Bands are tried in table order, so the first one wins where two overlap.
const RewardByRank* EventLeaderboardRewards::GetRewardsForRank(std::string_view snorbEventId,
                                                               int rank) const {
    if (snorbEventId.empty()) {
        Log::Error("Can't fetch event leaderboard reward, missing snorbEventId");
        return nullptr;
    }
    const EventRewards* rewards = FindBy(rewardDataList, &EventRewards::EventId, snorbEventId);
    if (rewards == nullptr) {
        Log::Error(Format("Event leaderboard reward with snorbEventId '{0}', rank '{1}' not found.",
                          snorbEventId, rank));
        return nullptr;
    }
    for (const RewardByRank& band : rewards->RankRewards) {
        if (band.MinRank <= rank && rank <= band.MaxRank) return &band;
    }
    // Not logged, unlike an unknown event, because a rank below the last band is an ordinary
    // result.
    return nullptr;
}

std::vector<SnorbEventRemoteConfig> EventLeaderboardRewards::ToRemoteConfigFormat() const {
    std::vector<SnorbEventRemoteConfig> configs;
    for (const EventRewards& event : rewardDataList) {
        // The reference is good only until the next emplace_back on the same vector, so it is not
        // used beyond its own round.
        SnorbEventRemoteConfig& config = configs.emplace_back();
        config.snorbEventId = event.EventId;
        for (const RewardByRank& ranks : event.RankRewards) {
            EventLeaderboardRewardByRank& band = config.leaderboardRewards.emplace_back();
            band.minRank = ranks.MinRank;
            band.maxRank = ranks.MaxRank;
            for (const EventRewardParameter& reward : ranks.reward)
                band.reward.push_back({reward.EventReward, reward.CustomReward, reward.RewardQuantity});
        }
    }
    return configs;
}

// Equal bounds pass, as a band may be a single place; 5 to 4 throws.
void EventLeaderboardRewards::OnLoaded() {
    for (const EventRewards& event : rewardDataList) {
        for (const RewardByRank& band : event.RankRewards)
            Require(band.MinRank <= band.MaxRank, event.EventId, "a band ends before it begins");
    }
}

DESCRIBE(RewardByRank) {
    Field<&Self::MinRank>();
    Field<&Self::MaxRank>();
    Field<&Self::reward>();
}

DESCRIBE(EventRewards) {
    Field<&Self::EventId>();
    Field<&Self::RankRewards>();
}

DESCRIBE(EventLeaderboardRewards) {
    Field<&Self::rewardDataList>();
}

}
