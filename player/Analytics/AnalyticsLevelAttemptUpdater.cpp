/*
 * Passes the game mode's remaining moves to AnalyticsEventService, on creation if _updateOnAwake
 * is set and whenever UpdateLevelAttempt is called.
 */
#include "player/Analytics/AnalyticsLevelAttemptUpdater.h"

#include "engine/Core/Describe.h"
#include "match3/GameMode/GameModeBase.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

void AnalyticsLevelAttemptUpdater::OnCreated() {
    if (_updateOnAwake) UpdateLevelAttempt();
}

void AnalyticsLevelAttemptUpdater::UpdateLevelAttempt() {
    // Without a game mode the recorded moves stay as they were.
    if (GameModeBase* mode = GameModeBase::Instance())
        AnalyticsEventService::UpdateLevelAttempt(false, mode->GetMovesRemaining());
}

DESCRIBE(AnalyticsLevelAttemptUpdater) {
    Field<&Self::_updateOnAwake>();
    Operation<&Self::UpdateLevelAttempt>();
}

}
