/*
 * Finds the powerup whose level is the player's next one and queues its popup once the main menu
 * is there.
 */
#include "app/Level/PowerupAnnouncer.h"

#include "app/Navigation/MenuDialogs.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadingManager.h"
#include "common/Popups/PopupManager.h"
#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static const Kept<int> LastAnnounced{"LAST_ANNOUNCED_POWERUP"};

Routine PowerupAnnouncer::Announce() {
    const auto* library =
        GameModeSettings::GetBoosterAndPowerupGameModeSettings(PKXProgressionHandler::GameMode);
    if (library == nullptr) co_return;
    // With 9 levels completed this is 10, and just a powerup of level 10 is found.
    const int level = ProgressionHandler::Instance()->GetLevelsCompleted(PKXProgressionHandler::GameMode) + 1;
    const BoosterOrPowerupInfo* powerup =
        FindBy(library->PowerupLibrary, &BoosterOrPowerupInfo::Level, level);
    if (powerup == nullptr || powerup->SkipUnlock || LastAnnounced.Get() == powerup->NumKey) co_return;
    co_await Until(LoadingManager::IsInMainMenu);
    // The popup keeps its own copy, as it may run after this routine has ended. The key is stored
    // when the popup runs, not when it is queued.
    PopupManager::Instance()->AddtoQueue([powerup = *powerup] {
        LastAnnounced.Set(powerup.NumKey);
        MenuDialogs::Instance()->InstantiatePowerupUnlockedPopup(powerup);
    });
}

DESCRIBE(PowerupAnnouncer) {}

}
