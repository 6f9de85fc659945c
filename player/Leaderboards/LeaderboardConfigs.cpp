/*
 * Fetches the list of leaderboards from the remote configuration and answers which boards are
 * running. GetRemoteConfigs fills a shared cache on first use and again once it is stale;
 * ActiveLeaderboards then filters the list by the clock. A board holds its kind and times as text,
 * which the getters parse on each call, with a fallback value where the text can't be read.
 */
#include "player/Leaderboards/LeaderboardConfigs.h"

#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Time/Waits.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Snorb {

namespace {

AppStatic<std::optional<LeaderboardsRemoteConfig>> remoteConfigsCache;
AppStatic<DateTime> lastRemoteConfigFetchTime;

const RemoteRecord<LeaderboardsRemoteConfig> boards{"Snorb-Leaderboards"};

}

LeaderboardRemoteConfig::LeaderboardRemoteConfig(LeaderboardType type, std::string serverId, DateTime start,
                                                 DateTime end)
    : LeaderboardRemoteConfig(type, std::move(serverId), ToText(start, DateTimeFormat),
                              ToText(end, DateTimeFormat)) {}

LeaderboardRemoteConfig::LeaderboardRemoteConfig(LeaderboardType type, std::string serverId,
                                                 std::string start, std::string end)
    : nakamaLeaderboardId(std::move(serverId)), leaderboardType(NameOf(type)), startTime(std::move(start)),
      endTime(std::move(end)) {
    // Built in the body because StartTime() parses the startTime member, which has to be filled
    // first.
    id = Format("${0}-{1:yyMMdd}", type, StartTime());
}

// An unknown kind is reported before the times are looked at, so a board with both mistakes names
// just the kind.
static const RemoteCheck<LeaderboardRemoteConfig> board{[](const LeaderboardRemoteConfig& board) {
    return ParseEnum<LeaderboardType>(board.leaderboardType)
               ? Mistakes::InTimes({"startTime", board.startTime}, {"endTime", board.endTime},
                                   board.DateTimeFormat)
               : Format("leaderboardType: there is no kind \"{0}\"", board.leaderboardType);
}};

LeaderboardType LeaderboardRemoteConfig::GetLeaderboardType() const {
    // Text that names no kind counts as None, so a search for SquadPoints passes such a board by.
    return ParseEnum<LeaderboardType>(leaderboardType).value_or(LeaderboardType::None);
}

DateTime LeaderboardRemoteConfig::StartTime() const {
    return DateTime::Parse(startTime, DateTimeFormat).value_or(DateTime());
}

DateTime LeaderboardRemoteConfig::EndTime() const {
    return DateTime::Parse(endTime, DateTimeFormat).value_or(DateTime());
}

int LeaderboardRemoteConfig::Seconds() const {
    // Clamped while still a double, since casting a value beyond the int range is undefined. An
    // end before the start gives a negative number.
    return int(std::clamp<double>(Duration().TotalSeconds(), INT32_MIN, INT32_MAX));
}

std::vector<LeaderboardRemoteConfig> LeaderboardsRemoteConfig::ActiveLeaderboards() const {
    const DateTime now = Clock::UtcNow();
    std::vector<LeaderboardRemoteConfig> active = leaderboards;
    std::erase_if(active,
                  [&](const auto& board) { return now < board.StartTime() || board.EndTime() < now; });
    return active;
}

bool LeaderboardConfigs::HasRemoteConfigs() {
    return remoteConfigsCache->has_value();
}

bool LeaderboardConfigs::IsRemoteConfigStale() {
    return !Waits::GoesOnSince(*lastRemoteConfigFetchTime, RemoteConfigFetchInterval);
}

// The reference leads into the cache: a later call that fetches again replaces what it shows, so
// copy what must last.
const LeaderboardsRemoteConfig& LeaderboardConfigs::GetRemoteConfigs() {
    if (!HasRemoteConfigs() || IsRemoteConfigStale()) {
        *remoteConfigsCache = boards.Get();
        *lastRemoteConfigFetchTime = Clock::UtcNow();
    }
    return **remoteConfigsCache;
}

DESCRIBE(LeaderboardRemoteConfig) {
    Field<&Self::id>();
    Field<&Self::nakamaLeaderboardId>();
    Field<&Self::leaderboardType>();
    Field<&Self::startTime>();
    Field<&Self::endTime>();
}

DESCRIBE(LeaderboardsRemoteConfig) {
    Field<&Self::leaderboards>();
}

}
