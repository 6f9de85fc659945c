#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"
#include "engine/Time/DateTime.h"

namespace Snorb {

enum class LeaderboardType { None = 0, SquadPoints = 1 };

// One board of all players: what it counts, its id on the server, and when it runs.
struct LeaderboardRemoteConfig {
    RECORD(LeaderboardRemoteConfig)
    static constexpr const char* DateTimeFormat = "dd.MM.yyyy HH:mm:ss"; // in UTC

    LeaderboardRemoteConfig() = default;
    LeaderboardRemoteConfig(LeaderboardType type, std::string serverId, DateTime start, DateTime end);
    LeaderboardRemoteConfig(LeaderboardType type, std::string serverId, std::string start, std::string end);

    std::string id; // for the log
    std::string nakamaLeaderboardId, leaderboardType, startTime, endTime;

    LeaderboardType GetLeaderboardType() const;
    DateTime StartTime() const;
    DateTime EndTime() const;
    TimeSpan Duration() const { return EndTime() - StartTime(); }
    double Hours() const { return Duration().TotalHours(); }
    int FullHours() const { return int(std::floor(Hours())); }
    int Seconds() const;
};

struct LeaderboardsRemoteConfig {
    RECORD(LeaderboardsRemoteConfig)
    std::vector<LeaderboardRemoteConfig> leaderboards;

    // Those that run now, both ends included.
    std::vector<LeaderboardRemoteConfig> ActiveLeaderboards() const;
};

// Reads the boards from the remote configuration, at most once in half an hour.
class LeaderboardConfigs {
public:
    static constexpr TimeSpan RemoteConfigFetchInterval{0, 30, 0};

    static bool HasRemoteConfigs();
    static bool IsRemoteConfigStale();
    static const LeaderboardsRemoteConfig& GetRemoteConfigs();
    static const std::vector<LeaderboardRemoteConfig>& GetAllRemoteConfigs() {
        return GetRemoteConfigs().leaderboards;
    }
};

}
