#pragma once
#include "engine/Tasks/Task.h"
#include "player/Rewards/AdminReward.h"
#include "player/Save/ClearAction.h"

namespace Snorb {

// The gifts that wait for the player on the game server. They are loaded once, at the start, and offered whenever the
// player comes to the home page. One that was paid, here or on another computer, is not offered again, even while the
// server has not heard of it.
class AdminService {
public:
    // Those who run the server have barred the player from the leaderboards.
    bool IsLeaderboardsDisabled = false;

    const std::vector<AdminRewardEntry>& Entries();
    Task<void> Load();
    // Tells the server of an entry that was paid. What it has not heard, the next Load says again.
    Task<void> ClaimAdminReward(std::string key);

private:
    std::vector<AdminRewardEntry> _entries;
    int64_t _lastChange = -1; // of the device store
    ClearAction _onStoreCleared{[this] {
        _entries.clear();
        IsLeaderboardsDisabled = false;
    }};
};

}
