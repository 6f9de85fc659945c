#include "app/Level/PKXWaitForRestEndGameState.h"

#include "app/Analytics/AnalyticsEventService.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void PKXWaitForRestEndGameState::OnGameWon() {
    WaitForRestEndGameState::OnGameWon();
    if (!AnalyticsEventService::LevelAttemptEventData().IsOpen()) return;
    AnalyticsEventService::FinalizeLevelAttempt(
        "win", ProgressionHandler::Exists() ? ProgressionHandler::Instance()->GetNumCoins() : 0);
    AnalyticsEventService::SendLevelAttemptsEvent();
}

DESCRIBE(PKXWaitForRestEndGameState) {}

}
