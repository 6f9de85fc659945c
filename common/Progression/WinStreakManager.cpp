#include "common/Progression/WinStreakManager.h"

#include "common/Events/EventManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void WinStreakManager::SetWinStreak(bool didWin) {
    if (!ProgressionHandler::Exists()) return;
    _previousStreak = ProgressionHandler::Instance()->GetTempCachedBonusWinStreak();
    ProgressionHandler::Instance()->SetWinStreaks(didWin);
    if (EventManager* events = EventManager::Instance())
        events->SetWinStreakMultiplierActive(MultiplierActive());
}

void WinStreakManager::SetLossStreak(bool didWin) {
    if (ProgressionHandler::Exists()) ProgressionHandler::Instance()->SetLossStreaks(didWin);
}

DESCRIBE(WinStreakManager) {}

}
