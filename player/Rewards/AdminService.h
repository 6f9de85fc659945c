#pragma once
#include "engine/Tasks/Task.h"
#include "player/Rewards/AdminReward.h"
#include "player/Save/ClearAction.h"

namespace Snorb {

// The gifts that wait for the player on the game server. They are loaded once, at the start, and offered whenever the
// player comes to the home page. One that was paid is never offered again, even while the server has not heard of it.
class AdminService {
public:
    // Those who run the server have barred the player from the leaderboards.
    bool IsLeaderboardsDisabled = false;

    const std::vector<AdminRewardEntry>& Entries() const { return _entries; }
    Task<void> Load();
    // For an entry that has just been paid. When the server can't be told, that is tried again later.
    Task<void> ClaimAdminReward(std::string key);
    static void TellServerOfAllPaid();

private:
    static Task<void> TellServer(std::string key);

    std::vector<AdminRewardEntry> _entries;
    ClearAction _onStoreCleared{[this] {
        _entries.clear();
        IsLeaderboardsDisabled = false;
    }};
};

}
