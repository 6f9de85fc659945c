#include "app/Debug/UndisturbedPlayer.h"

#include "app/Menu/PKXMainMenuMetaController.h"
#include "app/Menu/Popups/ForcedPopups.h"
#include "common/Values/Kept.h"
#include "engine/Journeys/RestartHook.h"

namespace Snorb {

namespace {

const Kept<bool> IsUndisturbed{"MadeUpPlayerIsUndisturbed", OfThisComputer}; // whoever signs in

AppStatic<bool> isWatching;

// Each menu that comes up brings popups of its own, which begin some steps later.
void WatchMenus() {
    if (!IsUndisturbed.Has() || std::exchange(*isWatching, true)) return;
    World::AddWork(World::Phase::End, [] {
        if (const auto* menu = PKXMainMenuMetaController::Instance())
            menu->GetComponent<ForcedPopups>()->SetEnabled(!IsUndisturbed.Get());
    });
}

const RestartHook watchAgain(WatchMenus);

}

void LeaveUndisturbed(bool isUndisturbed) {
    IsUndisturbed.Set(isUndisturbed);
    WatchMenus();
}

}
