/*
 * Connects a level's mode to the runtime manager and reports its events to analytics. Creation
 * pushes the mode onto the manager's list, destruction takes it off, and RequestQuitToMenu starts
 * the unloading. The reports go through SendToAnalytics, which adds the name of the game and the
 * current level.
 */
#include "common/GameModes/GameModeInterface.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

namespace {

constexpr std::string_view ContinueAnalyticsSent = "LEVEL_CONTINUE_ANALYTICS_SENT";

template <class Send>
void SendToAnalytics(GameModeInterface& mode, Send send) {
    // The level is worked out at the moment of sending. With 4 levels completed it is 5; once
    // progression counts that one as completed, the same call gives 6, so the order of the two
    // matters.
    const std::string name = mode.GetGameName();
    send(*AnalyticsManager::Instance(), name, GameModeInterface::GetCurrentLevel(name));
}

}

void GameModeInterface::OnCreated() {
    // Must come before PushMode, which calls LoadAndInitialize at once: what loading relies on has
    // to be ready by then.
    AwakenMode();
    GameModeRuntimeManager::PushMode(*this);
}

void GameModeInterface::OnDestroyed() {
    GameModeRuntimeManager::PopMode(*this);
}

void GameModeInterface::RequestQuitToMenu() {
    GameModeRuntimeManager::ExitToMenu(*this);
}

int GameModeInterface::GetCurrentLevel(const std::string& gameMode) {
    ProgressionHandler& progression = *ProgressionHandler::Instance();
    // Random level 7 becomes -7, while 12 completed levels give 13, so the sign tells the two
    // kinds apart.
    if (progression.IsInRandomMode(gameMode)) return -progression.GetRandomLevel();
    return progression.GetLevelsCompleted(gameMode) + 1;
}

void GameModeInterface::SendLevelStartAnalytics() {
    SendToAnalytics(*this, [](AnalyticsManager& analytics, const std::string& name, int level) {
        analytics.SendLevelStart(name, level, ProgressionHandler::Instance()->GetBonusWinStreak());
    });
}

void GameModeInterface::SendLevelCompleteAnalytics() {
    SendToAnalytics(*this, [](AnalyticsManager& analytics, const std::string& name, int level) {
        analytics.SendLevelComplete(name, level);
    });
}

void GameModeInterface::SendLevelLostAnalytics() {
    SendToAnalytics(*this, [](AnalyticsManager& analytics, const std::string& name, int level) {
        analytics.SendLevelLost(name, level);
    });
}

void GameModeInterface::SendLevelContinueDialogShownAnalytics() {
    SendToAnalytics(*this, [](AnalyticsManager& analytics, const std::string& name, int level) {
        InGameStats& stats = *InGameStats::Instance();
        // The mark lies in the stats cache, not in the mode, so the report can go out again only
        // when that cache no longer holds it.
        if (stats.StatsCache().Get<bool>(ContinueAnalyticsSent)) return;
        stats.StatsCache().Set(ContinueAnalyticsSent, true);
        analytics.SendLevelContinueDialogShown(name, level);
    });
}

void GameModeInterface::SendLevelContinuedAnalytics(const std::string& offerId) {
    SendToAnalytics(*this, [&offerId](AnalyticsManager& analytics, const std::string& name, int level) {
        analytics.SendLevelContinue(name, level, offerId);
    });
}

void GameModeInterface::SendLevelRetryAnalytics() {
    SendToAnalytics(*this, [](AnalyticsManager& analytics, const std::string& name, int level) {
        analytics.SendLevelRetry(name, level);
    });
}

void GameModeInterface::SendLevelQuitAnalytics() {
    SendToAnalytics(*this, [](AnalyticsManager& analytics, const std::string& name, int level) {
        analytics.SendLevelExit(name, level);
    });
}

DESCRIBE(GameModeInterface) {}

}
