#pragma once
#include "common/Namespaces.h"
#include "engine/Tasks/Task.h"

namespace Common {

// One row of a board. Rank and score are texts, so that rows can come from anywhere.
struct LeaderboardInfo {
    std::string Rank;
    std::string Username;
    std::string UserId;
    std::string Score;

    int GetRankAsNumber() const { return GetStringAsNumber(Rank); }
    int GetScoreAsNumber() const { return GetStringAsNumber(Score); }
    std::string GetFormattedRank() const { return GetFormattedString(Rank); }
    std::string GetFormattedScore() const { return GetFormattedString(Score); }

    // 0, and an error in the log, for what is no number.
    static int GetStringAsNumber(std::string_view numberString);
    static std::string GetFormattedString(std::string_view numberString);

    bool operator==(const LeaderboardInfo&) const = default;
};

// The group of players among whom the player competes in an event.
struct FullLeaderboardData {
    std::vector<LeaderboardInfo> Entries;
    int64_t CohortSize = 0;
    int64_t MaxCohortSize = 0;
    bool CanClaim = false; // the player has joined it, and not claimed its prize

    std::string ToString() const;
};

// The boards of all players and those of events. What is refused answers none. An update or a claim throws
// when its answer is lost, since it may have counted.
class ILeaderboardService {
public:
    using Cohort = std::optional<FullLeaderboardData>;

    virtual ~ILeaderboardService() = default;

    virtual Task<void> UpdateLeaderboardAsync(std::string id, int64_t score) = 0;
    virtual Task<std::optional<std::vector<LeaderboardInfo>>>
    GetLeaderboardAsync(std::string leaderboardId, int fetchLimit, bool onlyFriends, CancelToken token) = 0;
    virtual Task<std::optional<LeaderboardInfo>> GetUserLeaderboardInfoAsync(std::string leaderboardId,
                                                                             CancelToken token) = 0;

    // Joins a new cohort.
    virtual Task<Cohort> RollEventLeaderboardAsync(std::string leaderboardId, CancelToken token) = 0;
    virtual Task<Cohort> GetEventLeaderboardAsync(std::string leaderboardId, CancelToken token) = 0;
    virtual Task<Cohort> ClaimEventLeaderboardAsync(std::string leaderboardId, CancelToken token) = 0;
    // The score is added to the player's.
    virtual Task<Cohort> UpdateEventLeaderboardAsync(std::string leaderboardId, int64_t score,
                                                     int64_t subscore, std::string metadata,
                                                     CancelToken token, bool autoJoin) = 0;
    virtual Task<bool> CanClaimEventLeaderboardAsync(std::string leaderboardId, CancelToken token) = 0;
};

}
