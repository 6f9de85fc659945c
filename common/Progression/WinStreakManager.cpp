/*
 * Passes a level's result on to the stored streaks and live events, the win streak first, then the
 * loss streak.
 */
#include "common/Progression/WinStreakManager.h"

#include "common/Events/EventManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void WinStreakManager::SetWinStreak(bool didWin) {
    // Must be read before SetWinStreaks applies the result, or PreviousStreak would return the new
    // streak.
    _previousStreak = ProgressionHandler::Instance()->GetTempCachedBonusWinStreak();
    ProgressionHandler::Instance()->SetWinStreaks(didWin);
    EventManager::Instance()->SetWinStreakMultiplierActive(MultiplierActive());
}

void WinStreakManager::SetLossStreak(bool didWin) {
    ProgressionHandler::Instance()->SetLossStreaks(didWin);
}

void WinStreakManager::SetStreaks(bool didWin) {
    WinStreakManager* streak = Instance();
    if (streak == nullptr) return;
    streak->SetWinStreak(didWin);
    streak->SetLossStreak(didWin);
}

DESCRIBE(WinStreakManager) {}

}
