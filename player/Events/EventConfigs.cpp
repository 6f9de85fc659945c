#include "player/Events/EventConfigs.h"

#include "common/Events/RemoteEventRemoteConfig.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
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
    std::optional<SnorbEventsRemoteConfig> configs;
    DateTime readAt;
    std::string hash;
};

AppStatic<Cache> cache;

}

EventRewardParameter SnorbEventRewardParameter::ToEventRewardParameter() const {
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
        if (band.minRank <= rank && rank <= band.maxRank) return &band;
    }
    return nullptr;
}

const SnorbEventRemoteConfig* SnorbEventsRemoteConfig::Find(std::string_view snorbEventId) const {
    return events ? FindBy(*events, &SnorbEventRemoteConfig::snorbEventId, snorbEventId) : nullptr;
}

const SnorbEventRemoteConfig* SnorbEventsRemoteConfig::FindRun(std::string_view collectionEventId) const {
    if (!events) return nullptr;
    for (const SnorbEventRemoteConfig& event : *events) {
        if (Contains(event.collectionEventIds, collectionEventId)) return &event;
    }
    return nullptr;
}

const std::vector<EventLeaderboardRewardByRank>*
SnorbEventsRemoteConfig::GetRewards(std::string_view snorbEventId) const {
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
    const EventLeaderboardRewardByRank* band =
        GetRewards(snorbEventId) != nullptr ? Find(snorbEventId)->BandOf(rank) : nullptr;
    if (band == nullptr)
        Log::Error(Format("Event leaderboard reward with snorbEventId '{0}', rank '{1}' not found.",
                          snorbEventId, rank));
    return band;
}

bool EventConfigs::HasRemoteConfigs() {
    return cache->configs.has_value();
}

bool EventConfigs::IsRemoteConfigStale() {
    return !Waits::GoesOnSince(cache->readAt, TimeSpan(0, RemoteConfigFetchIntervalMinutes, 0)) ||
           cache->hash != RemoteEventRemoteConfig::CurrentHash();
}

const SnorbEventsRemoteConfig* EventConfigs::GetRemoteConfigs() {
    if (HasRemoteConfigs() && !IsRemoteConfigStale()) return &*cache->configs;

    SnorbEventsRemoteConfig read;
    std::string failure = "it has no list of events";
    try {
        const std::string text =
            RemoteConfigStrings::GetString(SnorbEventsRemoteConfig::RemoteConfigKey, "{}");
        if (!text.empty()) FromJson(read, text);
    } catch (const JsonError& error) {
        read = {};
        failure = error.what();
    }
    if (const EventCalendar* calendar = EventCalendar::Current()) {
        if (!read.events) read.events.emplace();
        std::ranges::move(calendar->SnorbEvents(), std::back_inserter(*read.events));
    }
    if (!read.events) {
        Log::Error("Failed to get SnorbEvent remote configs: " + failure);
        return nullptr;
    }
    *cache = {std::move(read), Clock::UtcNow(), RemoteEventRemoteConfig::CurrentHash()};
    return &*cache->configs;
}

bool EventConfigs::IsSnorbEventId(std::string_view id) {
    const SnorbEventsRemoteConfig* configs = GetRemoteConfigs();
    if (configs != nullptr && configs->Find(id) != nullptr) return true;
    Log::Error(configs == nullptr ? "Failed to get SnorbEvent remote configs"
                                  : Format("SnorbEvent id '{0}' is not a valid Snorb event id", id));
    return false;
}

static const RemoteRecord<SnorbEventsRemoteConfig> record{SnorbEventsRemoteConfig::RemoteConfigKey};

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
