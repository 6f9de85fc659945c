#include "app/Level/PKXWaitForRestEndGameState.h"

#include "app/Analytics/ILevelAttempts.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void PKXWaitForRestEndGameState::OnGameWon() {
    WaitForRestEndGameState::OnGameWon();
    if (ILevelAttempts* attempts = ILevelAttempts::Instance())
        attempts->Finalize("win",
                           ProgressionHandler::Exists() ? ProgressionHandler::Instance()->GetNumCoins() : 0);
}

DESCRIBE(PKXWaitForRestEndGameState) {}

}
