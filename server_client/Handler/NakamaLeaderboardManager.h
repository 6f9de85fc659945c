#pragma once
#include "server_client/Wire/MetaKitSystems.h"

namespace QuorNakama {

// The boards of all players, which the server keeps, and those of events, which go through the meta-game kit. It holds
// nothing between calls. A write of a score throws the server's error. A cancelled read ends as cancelled, but one of an
// event's board answers none.
class NakamaLeaderboardManager : public Component, public ILeaderboardService {
    DESCRIBED(NakamaLeaderboardManager, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#77DD77>[NakamaLeaderboardManager] </color>";

    enum SetupStatus {
        NONE = 0,
        HAS_PROGRESSION_HANDLER = 1,
        HAS_INTERNET = 2,
        IS_DATA_MANAGER_LOADED = 4,
        HAS_NAKAMA_CONNECTION = 8,
        HAS_METAKIT = 16,
    };
    // Whether all of these flags are there.
    static bool CompareSetupStatus(int mask);

    Task<void> UpdateLeaderboardAsync(std::string id, int64_t score) override;
    Task<void> UpdateLeaderboardAsync(std::string id, int64_t score, LeaderboardOperator how);
    Task<std::optional<std::vector<LeaderboardInfo>>> GetLeaderboardAsync(std::string leaderboardId,
                                                                          int fetchLimit, bool onlyFriends,
                                                                          CancelToken token) override;
    Task<std::optional<LeaderboardInfo>> GetUserLeaderboardInfoAsync(std::string leaderboardId,
                                                                     CancelToken token) override;

    Task<Cohort> RollEventLeaderboardAsync(std::string leaderboardId, CancelToken token) override;
    Task<Cohort> GetEventLeaderboardAsync(std::string leaderboardId, CancelToken token) override;
    Task<Cohort> ClaimEventLeaderboardAsync(std::string leaderboardId, CancelToken token) override;
    Task<Cohort> UpdateEventLeaderboardAsync(std::string leaderboardId, int64_t score, int64_t subscore,
                                             std::string metadata, CancelToken token, bool autoJoin) override;
    Task<bool> CanClaimEventLeaderboardAsync(std::string leaderboardId, CancelToken token) override;

    // After the player's name has changed. The server's boards learn it with the next score.
    virtual Task<void> UpdateAllGlobalBoards() { co_return; }

private:
    static Task<bool> Begin(std::string id, int mask, bool notesId = true);
    static Task<std::shared_ptr<MetaKitSystems>> BeginWithKit(std::string id);
    static Task<MetaKitSystems::Board> GetBoard(std::string id, CancelToken token);
};

}
