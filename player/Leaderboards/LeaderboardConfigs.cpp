#include "player/Leaderboards/LeaderboardConfigs.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Time/Waits.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Snorb {

namespace {

AppStatic<std::optional<LeaderboardsRemoteConfig>> remoteConfigsCache;
AppStatic<DateTime> lastRemoteConfigFetchTime;

// Throws JsonError.
LeaderboardsRemoteConfig Parse(const std::string& text) {
    LeaderboardsRemoteConfig parsed;
    FromJson(parsed, text);
    std::erase_if(parsed.leaderboards, [](const LeaderboardRemoteConfig& board) {
        if (board.IsReadable()) return false;
        Log::Error(
            Format("The leaderboard '{0}' is skipped: its type or one of its times can't be read", board.id));
        return true;
    });
    std::string ids;
    for (const LeaderboardRemoteConfig& board : parsed.leaderboards) ids += board.id + ", ";
    Log::Info(
        Format("Parsed leaderboard remote configs amount: '{0}' ids: {1}", parsed.leaderboards.size(), ids));
    return parsed;
}

}

LeaderboardRemoteConfig::LeaderboardRemoteConfig(LeaderboardType type, std::string serverId, DateTime start,
                                                 DateTime end)
    : LeaderboardRemoteConfig(type, std::move(serverId), ToText(start, DateTimeFormat),
                              ToText(end, DateTimeFormat)) {}

LeaderboardRemoteConfig::LeaderboardRemoteConfig(LeaderboardType type, std::string serverId,
                                                 std::string start, std::string end)
    : nakamaLeaderboardId(std::move(serverId)), leaderboardType(NameOf(type)), startTime(std::move(start)),
      endTime(std::move(end)) {
    id = Format("${0}-{1:yyMMdd}", type, StartTime());
}

bool LeaderboardRemoteConfig::IsReadable() const {
    return ParseEnum<LeaderboardType>(leaderboardType) && DateTime::Parse(startTime, DateTimeFormat) &&
           DateTime::Parse(endTime, DateTimeFormat);
}

LeaderboardType LeaderboardRemoteConfig::GetLeaderboardType() const {
    return ParseEnum<LeaderboardType>(leaderboardType).value_or(LeaderboardType::None);
}

DateTime LeaderboardRemoteConfig::StartTime() const {
    return DateTime::Parse(startTime, DateTimeFormat).value_or(DateTime());
}

DateTime LeaderboardRemoteConfig::EndTime() const {
    return DateTime::Parse(endTime, DateTimeFormat).value_or(DateTime());
}

int LeaderboardRemoteConfig::Seconds() const {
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

std::optional<LeaderboardsRemoteConfig> LeaderboardConfigs::GetRemoteConfigs() {
    if (HasRemoteConfigs() && !IsRemoteConfigStale()) return *remoteConfigsCache;
    const std::string text = RemoteConfigStrings::GetString(LeaderboardsRemoteConfig::RemoteConfigKey, "{}");
    if (text.empty()) return std::nullopt;
    Log::Info(text);
    try {
        *remoteConfigsCache = Parse(text);
    } catch (const JsonError& error) {
        Log::Error(std::string("Failed to get leaderboard remote configs: ") + error.what());
        return std::nullopt;
    }
    *lastRemoteConfigFetchTime = Clock::UtcNow();
    return *remoteConfigsCache;
}

std::vector<LeaderboardRemoteConfig> LeaderboardConfigs::GetAllRemoteConfigs() {
    if (const auto configs = GetRemoteConfigs()) return configs->leaderboards;
    Log::Error("Failed to get leaderboard remote configs!");
    return {};
}

static const RemoteRecord<LeaderboardsRemoteConfig> record{LeaderboardsRemoteConfig::RemoteConfigKey};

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
