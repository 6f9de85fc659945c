#include "app/Debug/UndisturbedPlayer.h"

#include "app/Menu/PKXMainMenuMetaController.h"
#include "app/Menu/Popups/ForcedPopups.h"
#include "engine/Journeys/RestartHook.h"
#include "engine/Store/DeviceStore.h"

namespace Snorb {

namespace {

constexpr const char* WishKey = "MadeUpPlayerIsUndisturbed";

const ComputersOwn own{WishKey}; // whoever signs in

AppStatic<bool> isWatching;

// Each menu that comes up brings popups of its own, which begin some steps later.
void WatchMenus() {
    if (!DeviceStore::Has(WishKey) || std::exchange(*isWatching, true)) return;
    World::AddWork(World::Phase::End, [] {
        if (const auto* menu = PKXMainMenuMetaController::Instance())
            menu->GetComponent<ForcedPopups>()->SetEnabled(DeviceStore::GetInt(WishKey) == 0);
    });
}

const RestartHook watchAgain(WatchMenus);

}

void LeaveUndisturbed(bool isUndisturbed) {
    DeviceStore::SetInt(WishKey, isUndisturbed);
    WatchMenus();
}

}
