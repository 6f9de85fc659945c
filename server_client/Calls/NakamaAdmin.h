#pragma once
#include "engine/Tasks/Task.h"
#include "server_client/Wire/ServerRecords.h"

namespace QuorNakama {

// What those who run the game server have decided for the player: rewards to claim, and a ban from the boards. A call
// that fails is logged and answers none.
class NakamaAdmin {
public:
    static constexpr const char* PENDING_REWARDS_COLLECTION = "pending_rewards";
    static constexpr const char* CLAIM_REWARD_RPC = "claim_rewards";
    static constexpr const char* ADD_MASS_REWARDS_COLLECTION = "add_mass_rewards"; // a call
    static constexpr const char* CHEATER_DATA_COLLECTION = "cheater_data";
    static constexpr const char* CHEATER_DISABLE_LEADERBOARDS_KEY = "disable_leaderboard";
    static constexpr const char* IS_LEADERBOARDS_DISABLED_RPC = "disable_leaderboard";

    // The first ten. Each object's key is the one to claim it by.
    static Task<std::optional<std::vector<StorageObject>>> ListPendingRewards();
    static Task<std::optional<RpcReply>> ClaimRewards(std::string key);
    // Adds what is meant for all players to this one's pending rewards.
    static Task<std::optional<RpcReply>> AddMassRewards();
    static Task<bool> IsLeaderboardsDisabled();
};

}
