#include "app/Level/PKXWaitForRestEndGameState.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

void PKXWaitForRestEndGameState::OnGameWon() {
    WaitForRestEndGameState::OnGameWon();
    if (!AnalyticsEventService::LevelAttemptEventData().IsOpen()) return;
    AnalyticsEventService::FinalizeLevelAttempt("win", ProgressionHandler::Instance()->GetNumCoins());
    AnalyticsEventService::SendLevelAttemptsEvent();
}

DESCRIBE(PKXWaitForRestEndGameState) {}

}
