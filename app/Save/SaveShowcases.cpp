/*
 * Shows both save dialogs by calling Tell directly, so no save has to be damaged; the notice
 * counts as unread until its dialog is hidden.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Save/SaveNotices.h"
#include "engine/Scene/World.h"

namespace Snorb {

static void ShowMishap(Driver& driver, DeviceStore::Mishap mishap, const char* dialog) {
    EnterMenu(driver);
    World::Find<SaveNotices>()->Tell(mishap);
    driver.Wait(dialog);
}

SHOWCASE(SaveRestored) {
    ShowMishap(driver, DeviceStore::Mishap::Restored, "SaveRestored");
}

SHOWCASE(SaveLost) {
    ShowMishap(driver, DeviceStore::Mishap::Lost, "SaveLost");
}

}
