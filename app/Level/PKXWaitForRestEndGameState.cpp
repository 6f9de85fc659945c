#include "app/Level/PKXWaitForRestEndGameState.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

void PKXWaitForRestEndGameState::OnGameWon() {
    WaitForRestEndGameState::OnGameWon();
    if (!AnalyticsEventService::LevelAttemptEventData().IsOpen()) return;
    // Without what it has brought, which would hide what was spent in it.
    ProgressionHandler& player = *ProgressionHandler::Instance();
    AnalyticsEventService::FinalizeLevelAttempt("win", player.GetNumCoins() - player.GetLevelReward().second);
    AnalyticsEventService::SendLevelAttemptsEvent();
}

DESCRIBE(PKXWaitForRestEndGameState) {}

}
