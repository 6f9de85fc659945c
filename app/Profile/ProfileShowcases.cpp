/*
 * Plays short journeys through the profile screens, each ending on the view it is named after. The
 * first three tap their way from the menu as a player would, and the Kit ones create a dialog from
 * its template and open it directly.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Profile/Kit/AccountDeletionDialogController.h"
#include "app/Profile/Kit/ChangeNameDialogController.h"
#include "app/Profile/Kit/ProfileDialogs.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Showcase.h"
#include "engine/Scene/World.h"

namespace Snorb {

static void OpenOwnProfile(Driver& driver) {
    // The top bar is reached through the menu, so this must come before the tap.
    EnterMenu(driver);
    driver.Tap("TopBar/Profile");
}

SHOWCASE(Statistics) {
    OpenOwnProfile(driver);
    driver.Tap("Tabs/Stats");
}

SHOWCASE(EditProfile) {
    OpenOwnProfile(driver);
    driver.Tap("Player/Portrait");
    driver.Tap("EditProfile/Sipsy");
}

SHOWCASE(ChangeName) {
    // Runs the journey above first, so a change to its path also changes this one.
    Show_EditProfile(driver);
    driver.Tap("EditProfile/Rename");
    driver.Tap("ChangeName/Name");
    driver.Type("Pimlico");
}

SHOWCASE(KitDeletion) {
    EnterMenu(driver);
    Instantiate(*Assets::Template<AccountDeletionDialogController>("Profile/Kit/Deletion"))->OnOpen({});
}

SHOWCASE(KitName) {
    EnterMenu(driver);
    Instantiate(*Assets::Template<ChangeNameDialogController>("Profile/Kit/Name"))
        ->OnOpen(ChangeNameDialogController::ChangeNameDialogContext::CHANGE_NAME, {}, "Pimlico", false);
}

SHOWCASE(KitQuitEditing) {
    EnterMenu(driver);
    Instantiate(*Assets::Template<QuitEditingProfileDialogController>("Profile/Kit/QuitEditing"))
        ->OpenDialog();
}

}
