#include "app/Level/PKXTryAgainDialogController.h"

#include "app/Adverts/AdBreakService.h"
#include "engine/App/App.h"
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
    FinalizeLostAttempt();
    AnalyticsEventService::SendLevelAttemptsEvent();
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    if (!player.CanEnterLevel()) return TryAgainAction(); // which leads to the lives
    AnalyticsEventService::TryAgainLevelAttempt(player.GetTotalWinStreak(), player.GetBonusWinStreak(),
                                                player.GetNumCoins(), player.GetNumLives());
    AdBreakService::ShowAdBreakDialog(AdBreakType::LevelFail, [self = Ref(this)] {
        // No try begins in a closing game.
        if (self != nullptr && !App::IsEnding()) self->TryAgainAction();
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
