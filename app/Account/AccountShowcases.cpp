/*
 * Drives the game into each account screen by script, through the same taps and typing a player
 * would use where that is possible. Most scripts begin by entering the menu, and some build on the
 * steps of another.
 */
#include "app/Account/SignInStatusDialogs.h"
#include "app/Debug/MadeUpPlayer.h"
#include "app/Menu/Popups/AppReviewController.h"
#include "app/Navigation/AccountDialogs.h"

namespace Snorb {

static void OpenSettings(Driver& driver) {
    EnterMenu(driver);
    driver.Tap("TopBar/Settings");
}

// Opens the status dialog directly, so each state can be shown without a provider signing anyone
// in.
static void ShowStatus(Driver& driver, LoginStatus status) {
    EnterMenu(driver);
    AccountDialogs::Instance()->InstantiateSignInWithGoogleStatusDialog(status);
}

SHOWCASE(Settings) {
    driver.AddSettings(
        R"({ "links": { "support": "https://example.org/help", "privacyPolicy": "https://example.org/privacy" } })");
    OpenSettings(driver);
}

SHOWCASE(SaveProgress) {
    OpenSettings(driver);
    driver.Tap("SettingsDialog/SaveProgress");
}

SHOWCASE(SignInPrompt) {
    OpenSettings(driver);
    driver.Tap("SettingsDialog/SaveProgress");
    driver.Tap("Games/SignIn");
    driver.Wait("SignInPrompt");
}

SHOWCASE(SigningIn) {
    ShowStatus(driver, LoginStatus::LoggingIn);
}

SHOWCASE(SignedIn) {
    ShowStatus(driver, LoginStatus::LoginSuccess);
}

SHOWCASE(SignInFailed) {
    ShowStatus(driver, LoginStatus::LoginFail);
}

SHOWCASE(SignOut) {
    ShowStatus(driver, LoginStatus::SignOut);
}

SHOWCASE(DeleteAccount) {
    OpenSettings(driver);
    driver.Tap("SettingsDialog/Delete");
    driver.Tap("DeleteAccount/Word");
    driver.Type("DELETE");
}

SHOWCASE(AccountDeleted) {
    // Runs the DeleteAccount script first, which leaves the word typed and the button enabled; the
    // tap below depends on that.
    Show_DeleteAccount(driver);
    driver.Tap("DeleteAccount/Confirm");
    driver.Wait("AccountDeleted");
}

SHOWCASE(ReviewPrompt) {
    EnterMenu(driver);
    AppReviewController::Instance()->TryShowReviewPopup(true);
    driver.Wait("ReviewPrompt");
}

}
