#pragma once
#include "common/Cloud/ILeaderboardService.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"
#include "player/Leaderboards/LeaderboardConfigs.h"

namespace Snorb {

class AdminService;

enum class LeaderboardServiceState { UnInitialized = 0, NoLeaderboards = 1, LeaderboardFound = 2 };

struct LeaderboardRemoteConfigReadArgs {
    Snorb::LeaderboardServiceState LeaderboardServiceState = Snorb::LeaderboardServiceState::UnInitialized;
};

// The boards of all players: knows which ones ran when it was loaded, sends the player's squad points and fetches rows.
// It shows nothing, and what fails is only logged.
class LeaderboardService {
public:
    explicit LeaderboardService(AdminService& admin) : _adminService(admin) {}

    static Event<const LeaderboardRemoteConfigReadArgs&>& OnLeaderboardRemoteConfigRead() { return *_onRead; }
    static Event<>& OnScoreSubmitted() { return *_onSubmitted; } // it stands on its board

    LeaderboardServiceState State() const { return _state; }
    void SetState(LeaderboardServiceState state) { _state = state; }
    void InvalidateState() { _state = LeaderboardServiceState::UnInitialized; }
    void Initialize() {
        if (_state == LeaderboardServiceState::UnInitialized) LoadFromRemote();
    }
    void LoadFromRemote();

    std::optional<LeaderboardRemoteConfig> TryGetActiveLeaderboard(LeaderboardType type) const;
    // None where the server could not be asked.
    static Task<std::optional<std::vector<LeaderboardInfo>>> GetList(std::string nakamaLeaderboardId,
                                                                     int fetchLimit, bool onlyFriends);
    static Task<void> SubmitScore(std::string nakamaLeaderboardId, int64_t score);
    // The whole score, not what was gained. True when it is on its way.
    bool TrySubmitSquadPoints(int score);

private:
    static inline AppStatic<Event<const LeaderboardRemoteConfigReadArgs&>> _onRead;
    static inline AppStatic<Event<>> _onSubmitted;

    AdminService& _adminService;
    LeaderboardServiceState _state = LeaderboardServiceState::UnInitialized;
    std::vector<LeaderboardRemoteConfig> _activeLeaderboards;
};

// Starts the service a little after its scene has come up.
class LeaderboardServiceInitializer : public Component {
    DESCRIBED(LeaderboardServiceInitializer, Component)
public:
    static constexpr float InitialDelay = 3;

protected:
    void OnStarted() override;

private:
    Routine DelayedInitialize();

    LeaderboardService* _leaderboardService = nullptr;
};

}
