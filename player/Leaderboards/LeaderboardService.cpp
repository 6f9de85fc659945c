/*
 * Finds the running leaderboards and sends the player's score to one of them. The initializer
 * waits a little after its start, then lets the service load; the load keeps a copy of the boards
 * active at that moment, sets the state and tells listeners. TrySubmitSquadPoints relies on that
 * state and copy, and hands the score to SubmitScore, a coroutine that talks to the server.
 */
#include "player/Leaderboards/LeaderboardService.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Rewards/AdminService.h"

namespace Snorb {

namespace {

// Callers have to allow for null, which also stands for a missing handler.
ILeaderboardService* Server() {
    const CloudServiceHandler* handler = CloudServiceHandler::Instance();
    return handler != nullptr ? handler->LeaderboardService() : nullptr;
}

}

void LeaderboardService::LoadFromRemote() {
    _activeLeaderboards = LeaderboardConfigs::GetRemoteConfigs().ActiveLeaderboards();
    if (_activeLeaderboards.empty()) {
        Log::Warning("No active leaderboards in remote config!");
        _state = LeaderboardServiceState::NoLeaderboards;
    } else {
        Log::Info(Format("Found {0} active leaderboard from remote config", _activeLeaderboards.size()));
        _state = LeaderboardServiceState::LeaderboardFound;
    }
    // Comes last, so that listeners who ask the service find the new state and boards.
    OnLeaderboardRemoteConfigRead()({_state});
}

std::optional<LeaderboardRemoteConfig>
LeaderboardService::TryGetActiveLeaderboard(LeaderboardType type) const {
    for (const LeaderboardRemoteConfig& board : _activeLeaderboards) {
        // The first match in the order of the configuration wins. The caller gets a copy, which
        // outlives the next load.
        if (board.GetLeaderboardType() == type) return board;
    }
    Log::Warning(Format("Failed to get active leaderboard of type '{0}'", type));
    return std::nullopt;
}

// The id is taken by value because the coroutine may still need it when the caller's string is
// gone.
Task<std::optional<std::vector<LeaderboardInfo>>>
LeaderboardService::GetList(std::string nakamaLeaderboardId, int fetchLimit, bool onlyFriends) {
    if (Server() == nullptr) co_return std::nullopt;
    co_return co_await Server()->GetLeaderboardAsync(nakamaLeaderboardId, fetchLimit, onlyFriends, {});
}

Task<void> LeaderboardService::SubmitScore(std::string nakamaLeaderboardId, int64_t score) {
    Log::Info(
        Format("Trying to submit score to leaderboard, ID='{0}', score='{1}'", nakamaLeaderboardId, score));
    try {
        // Thrown inside the try so that a missing server ends in the same log line as a failed
        // call.
        if (Server() == nullptr) throw std::runtime_error("There is no server.");
        co_await Server()->UpdateLeaderboardAsync(nakamaLeaderboardId, score);
        Log::Info(
            Format("Finished leader board submit score, ID='{0}', score='{1}'", nakamaLeaderboardId, score));
        OnScoreSubmitted()();
    } catch (const std::exception& error) {
        Log::Error(Format("Failed to submit score to leaderboard ID='{0}': '{1}'", nakamaLeaderboardId,
                          error.what()));
    }
}

bool LeaderboardService::TrySubmitSquadPoints(int score) {
    if (_adminService.IsLeaderboardsDisabled) {
        Log::Warning("Leaderboards are disabled, skipping score submission");
        return false;
    }
    if (_state != LeaderboardServiceState::LeaderboardFound) {
        Log::Warning(
            Format("Leaderboard service state is not valid for updating collection score: {0}", _state));
        return false;
    }
    const auto board = TryGetActiveLeaderboard(LeaderboardType::SquadPoints);
    if (!board) {
        Log::Warning(Format("Skipped sending score, no active leaderboard for type '{0}'",
                            LeaderboardType::SquadPoints));
        return false;
    }
    // Not awaited: true says that sending was started, not that the score arrived.
    SubmitScore(board->nakamaLeaderboardId, score);
    return true;
}

void LeaderboardServiceInitializer::OnStarted() {
    // Without consent this component loads nothing, and while the state stays UnInitialized
    // TrySubmitSquadPoints answers false.
    if (!DataCollectionManager::IsDataCollectionEnabled()) {
        Log::Info("Data collection is not enabled, skipping LeaderboardService");
    } else if (_leaderboardService->State() != LeaderboardServiceState::UnInitialized) {
        Log::Info("LeaderboardService is already initialized");
    } else {
        StartRoutine(DelayedInitialize());
    }
}

Routine LeaderboardServiceInitializer::DelayedInitialize() {
    Log::Info(Format(" Trying to initialize LeaderboardService in {0} seconds", InitialDelay));
    co_await Seconds(InitialDelay);
    // Initialize looks at the state again, so a load that happened during the wait is not
    // repeated.
    _leaderboardService->Initialize();
    Log::Info("LeaderboardService initialized successfully");
}

DESCRIBE(LeaderboardServiceInitializer) {
    Inject(&Self::_leaderboardService);
}

}
