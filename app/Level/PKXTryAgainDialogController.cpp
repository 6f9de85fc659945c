#include "app/Level/PKXTryAgainDialogController.h"

#include "app/Adverts/AdBreakService.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

// Who has no life left comes back to this dialog, with an attempt that is over already.
static void FinalizeLostAttempt() {
    if (!AnalyticsEventService::LevelAttemptEventData().IsOpen()) return;
    AnalyticsEventService::FinalizeLevelAttempt("loss", ProgressionHandler::Instance()->GetNumCoins());
}

int PKXTryAgainDialogController::GetCurrentLevel(const std::string&) {
    return TryAgainDialog::GetCurrentLevel(std::string(PKXProgressionHandler::GameMode));
}

void PKXTryAgainDialogController::OnTryAgain() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    const int coins = player.GetNumCoins();
    const int lives = player.GetNumLives();
    const int streak = player.GetTotalWinStreak();
    const int bonusStreak = player.GetBonusWinStreak();
    FinalizeLostAttempt();
    AnalyticsEventService::SendLevelAttemptsEvent();
    const bool playsForFree =
        !player.HasInfiniteTimeExpired(Common::StatDescriptions::INFINITE_LIVES_END_TIME);
    if (lives < 1 && !playsForFree) return TryAgainAction(); // which leads to the lives
    AnalyticsEventService::TryAgainLevelAttempt(streak, bonusStreak, coins, lives);
    AdBreakService::ShowAdBreakDialog(AdBreakType::LevelFail, [self = Ref(this)] {
        if (self != nullptr) self->TryAgainAction();
    });
}

void PKXTryAgainDialogController::OnCancel() {
    // The main menu sends it.
    AnalyticsEventService::UpdateLevelAttempt(false, GameModeBase::Instance()->GetMovesRemaining());
    FinalizeLostAttempt();
    TryAgainDialog::OnCancel();
}

DESCRIBE(PKXTryAgainDialogController) {}

}
