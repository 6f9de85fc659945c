/*
 * Records the coins and the coin colour in the level's statistics, lets the progression handler
 * work, then opens the result dialog. The end game completes when the dialog reports back, or at
 * once where the settings hold no template for it.
 */
#include "match3/EndGame/States/ShowLevelCompleteEndGameState.h"

#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

void ShowLevelCompleteEndGameState::OnEnter() {
    _endGameManager->ShowDarkenScreen();
    GameModeMatch3& mode = *GameModeMatch3::Instance();
    using Common::StatDescriptions;
    StatsCache& stats = InGameStats::Instance()->StatsCache();
    // Both values are in the cache before UpdateCoinMeta runs, which is handed nothing itself.
    stats.Set(StatDescriptions::NUM_COINS, _endGameManager->GetCoins());
    stats.Set(StatDescriptions::COIN_CURRENCY_VARIANT, int(mode.GetCoinColorType()));
    ProgressionHandler& progression = *ProgressionHandler::Instance();
    progression.UpdateCoinMeta();

    const SceneObject* dialogTemplate = mode.GameSettings().LevelCompleteDialogTemplate;
    if (dialogTemplate == nullptr) {
        Log::Error("There is no template for the level-complete dialog");
        return _endGameManager->OnComplete();
    }
    auto* dialog = Instantiate(*dialogTemplate)->GetComponent<LevelCompleteDialog>();
    // Captures the manager and not this state, and tests it, as the dialog may call after the
    // manager has gone.
    dialog->SetCompleteCallback([manager = _endGameManager] {
        if (manager != nullptr) manager->OnComplete();
    });
    dialog->OpenDialog(mode.GetGameName());
    progression.UpdateEventsProgress();
}

DESCRIBE(ShowLevelCompleteEndGameState) {}

}
