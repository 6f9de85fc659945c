/*
 * Supplies the event prizes and the lookups on them by name, by run and by rank. GetRemoteConfigs
 * keeps one cached list, made of the remote events with the calendar's appended, and refills it
 * when the hash changes or the waiting time is over. Lookups return pointers into that list, so
 * they end with it when it is refilled.
 */
#include "player/Events/EventConfigs.h"

#include "common/Events/RemoteEventRemoteConfig.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Time/Waits.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "player/Events/EventCalendar.h"

namespace Snorb {

namespace {

struct Cache {
    SnorbEventsRemoteConfig configs;
    DateTime readAt;
    std::string hash;
};

AppStatic<Cache> cache;

const RemoteRecord<SnorbEventsRemoteConfig> remoteEvents{SnorbEventsRemoteConfig::RemoteConfigKey};
// The check runs on the converted reward rather than on the record as it was read, so it judges
// what would be paid out.
const RemoteCheck<SnorbEventRewardParameter> prizes{[](const SnorbEventRewardParameter& prize) {
    const EventRewardParameter reward = prize.ToEventRewardParameter();
    return RemoteCheckBase::MistakeIn(reward.StaticType, &reward);
}};

}

EventRewardParameter SnorbEventRewardParameter::ToEventRewardParameter() const {
    // Type and quantity go through Of; the custom reward is set afterwards, as Of isn't given it.
    EventRewardParameter parameter = EventRewardParameter::Of(eventReward, rewardQuantity);
    parameter.CustomReward = customReward;
    return parameter;
}

std::vector<EventRewardParameter> EventLeaderboardRewardByRank::Rewards() const {
    std::vector<EventRewardParameter> rewards;
    for (const SnorbEventRewardParameter& one : reward) rewards.push_back(one.ToEventRewardParameter());
    return rewards;
}

const EventLeaderboardRewardByRank* SnorbEventRemoteConfig::BandOf(int rank) const {
    for (const EventLeaderboardRewardByRank& band : leaderboardRewards) {
        // The order of the list decides where bands overlap: with 1 to 3 before 3 to 10, rank 3
        // gets the first. Rank 0 can match a band of 0 to 0.
        if (band.minRank <= rank && rank <= band.maxRank) return &band;
    }
    return nullptr;
}

const SnorbEventRemoteConfig* SnorbEventsRemoteConfig::Find(std::string_view snorbEventId) const {
    return FindBy(events, &SnorbEventRemoteConfig::snorbEventId, snorbEventId);
}

const SnorbEventRemoteConfig* SnorbEventsRemoteConfig::FindRun(std::string_view collectionEventId) const {
    for (const SnorbEventRemoteConfig& event : events) {
        // Where a remote event and a calendar event list the same run, the remote one wins,
        // because it stands earlier in the merged list.
        if (Contains(event.collectionEventIds, collectionEventId)) return &event;
    }
    return nullptr;
}

const std::vector<EventLeaderboardRewardByRank>*
SnorbEventsRemoteConfig::GetRewards(std::string_view snorbEventId) const {
    // An empty id gets its own message and never reaches the search, so an event without a name
    // can't answer for it.
    if (snorbEventId.empty()) {
        Log::Error("Can't fetch event leaderboard rewards, invalid snorbEventId");
        return nullptr;
    }
    if (const SnorbEventRemoteConfig* event = Find(snorbEventId)) return &event->leaderboardRewards;
    Log::Error(Format("Event leaderboard rewards with snorbEventId '{0}' not found.", snorbEventId));
    return nullptr;
}

const EventLeaderboardRewardByRank* SnorbEventsRemoteConfig::GetRewardsForRank(std::string_view snorbEventId,
                                                                               int rank) const {
    // GetRewards is called for its check and its log; the band itself comes from the event, hence
    // the second search. An unknown id therefore logs two errors, one there and one here.
    const EventLeaderboardRewardByRank* band =
        GetRewards(snorbEventId) != nullptr ? Find(snorbEventId)->BandOf(rank) : nullptr;
    if (band == nullptr)
        Log::Error(Format("Event leaderboard reward with snorbEventId '{0}', rank '{1}' not found.",
                          snorbEventId, rank));
    return band;
}

const SnorbEventsRemoteConfig& EventConfigs::GetRemoteConfigs() {
    const std::string hash = RemoteEventRemoteConfig::CurrentHash();
    // Both must hold for the cache to serve: an unchanged hash and a read less than 30 minutes
    // old. A new hash forces a read at once.
    if (cache->hash == hash &&
        Waits::GoesOnSince(cache->readAt, TimeSpan(0, RemoteConfigFetchIntervalMinutes, 0)))
        return cache->configs;
    *cache = {remoteEvents.Get(), Clock::UtcNow(), hash};
    if (const EventCalendar* calendar = EventCalendar::Current())
        std::ranges::move(calendar->SnorbEvents(), std::back_inserter(cache->configs.events));
    return cache->configs;
}

bool EventConfigs::IsSnorbEventId(std::string_view id) {
    // This may refill the cache, so a reference from an earlier GetRemoteConfigs call should not
    // be used after it.
    if (GetRemoteConfigs().Find(id) != nullptr) return true;
    Log::Error(Format("SnorbEvent id '{0}' is not a valid Snorb event id", id));
    return false;
}

DESCRIBE(SnorbEventRewardParameter) {
    Field<&Self::eventReward>();
    Field<&Self::customReward>();
    Field<&Self::rewardQuantity>();
}

DESCRIBE(EventLeaderboardRewardByRank) {
    Field<&Self::minRank>();
    Field<&Self::maxRank>();
    Field<&Self::reward>();
}

DESCRIBE(SnorbEventRemoteConfig) {
    Field<&Self::snorbEventId>();
    Field<&Self::collectionEventIds>();
    Field<&Self::leaderboardRewards>();
}

DESCRIBE(SnorbEventsRemoteConfig) {
    Field<&Self::events>();
}

}
