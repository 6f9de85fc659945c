#include "app/Level/PKXTryAgainDialogController.h"

#include "app/Analytics/ILevelAttempts.h"
#include "app/Save/PKXProgressionHandler.h"
#include "common/Services/IAdBreaks.h"
#include "engine/Core/Describe.h"

namespace Snorb {

int PKXTryAgainDialogController::GetCurrentLevel(const std::string&) {
    return TryAgainDialog::GetCurrentLevel(std::string(PKXProgressionHandler::GameMode));
}

void PKXTryAgainDialogController::OnTryAgain() {
    ProgressionHandler* player = ProgressionHandler::Exists() ? ProgressionHandler::Instance() : nullptr;
    const int coins = player != nullptr ? player->GetNumCoins() : 0;
    const int lives = player != nullptr ? player->GetNumLives() : 0;
    const int streak = player != nullptr ? player->GetTotalWinStreak() : 0;
    const int bonusStreak = player != nullptr ? player->GetBonusWinStreak() : 0;
    ILevelAttempts* attempts = ILevelAttempts::Instance();
    if (attempts != nullptr) attempts->Finalize("loss", coins);
    if (lives < 1) return TryAgainAction(); // which leads to the lives
    IAdBreaks::Show(AdBreakType::LevelFail, [self = Ref(this)] {
        if (self != nullptr) self->TryAgainAction();
    });
    if (attempts != nullptr) attempts->TryAgain(streak, bonusStreak, coins, lives);
}

void PKXTryAgainDialogController::OnCancel() {
    if (ILevelAttempts* attempts = ILevelAttempts::Instance()) {
        attempts->Update(false, GameModeBase::Instance()->GetMovesRemaining());
        attempts->Finalize("loss",
                           ProgressionHandler::Exists() ? ProgressionHandler::Instance()->GetNumCoins() : 0);
    }
    TryAgainDialog::OnCancel();
}

DESCRIBE(PKXTryAgainDialogController) {}

}
