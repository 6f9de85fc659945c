/*
 * Closes the analytics record of a level attempt as won and sends it, after the base state has
 * dealt with the win.
 */
#include "app/Level/PKXWaitForRestEndGameState.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

void PKXWaitForRestEndGameState::OnGameWon() {
    WaitForRestEndGameState::OnGameWon();
    if (!AnalyticsEventService::LevelAttemptEventData().IsOpen()) return;
    // Without what the level has brought.
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // With 500 coins now and 40 of them from this level, the attempt ends with 460.
    AnalyticsEventService::FinalizeLevelAttempt("win", player.GetNumCoins() - player.GetLevelReward().second);
    AnalyticsEventService::SendLevelAttemptsEvent();
}

DESCRIBE(PKXWaitForRestEndGameState) {}

}
