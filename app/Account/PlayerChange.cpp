/*
 * Carries a change of player over a restart of the game. GoHome and BeginAnew note the new way of
 * sign-in in News and then start the app anew; at the next start Initialize finds the note, and
 * TellNews waits for the main menu, deletes the note and shows the matching dialog. The note has
 * to be written before App::BeginAnew, or the next start would have nothing to tell.
 */
#include "app/Account/PlayerChange.h"

#include "app/Account/AppleHandler.h"
#include "app/Account/SignInSteps.h"
#include "app/Boot/RestartHelper.h"
#include "app/Navigation/AccountDialogs.h"
#include "common/Loading/LoadingManager.h"
#include "common/SignIn/SignInProviders.h"
#include "common/Values/Kept.h"
#include "engine/App/App.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Drawers.h"
#include "player/Consent/DataCollectionManager.h"
#include "server_client/Calls/SavePlayerPrefs.h"
#include "server_client/Handler/NakamaAuthenticator.h"

namespace Snorb {

namespace {

// By which sign-in the present player has come; DEVICE where one was signed out.
const Kept<AuthTypes> News{"ACCOUNT_NEWS", OfThisComputer};
// Only its presence counts: IsNewcomer asks Has(), never the value. It lives as long as the news
// and is deleted with it.
const Kept<bool> HasBegunHere{"AGE_QUESTION_OPEN"};

// Every way but Apple and Facebook ends in the Google dialog: GOOGLE shows LoginSuccess there,
// DEVICE shows LogoutSuccess.
void Show(AuthTypes way) {
    auto& dialogs = *AccountDialogs::Instance();
    if (way == AuthTypes::APPLE)
        return dialogs.InstantiateSignInWithAppleStatusDialog(LoginStatus::LoginSuccess);
    if (way == AuthTypes::FACEBOOK)
        return dialogs.InstantiateSignInWithFacebookDialog(LoginStatus::LoginSuccess);
    dialogs.InstantiateSignInWithGoogleStatusDialog(way == AuthTypes::GOOGLE ? LoginStatus::LoginSuccess
                                                                             : LoginStatus::LogoutSuccess);
}

Task<void> TellNews(AuthTypes way) {
    // It lies over whatever else opens there.
    const auto isMenuReady = [] {
        return LoadingManager::IsInMainMenu() &&
               !LoadingManager::Instance()->IsSceneLoaded(RestartHelper::TitleScene()) &&
               MenuDialogs::Instance() != nullptr;
    };
    while (!isMenuReady()) co_await NextFrame();
    // Deleted only once the menu is ready, so a game that ends during the wait tells its news at
    // the next start.
    News.Delete();
    HasBegunHere.Delete();
    if (way == AuthTypes::DEVICE) { // the providers have not heard of it yet
        if (IFacebookSignIn* network = IFacebookSignIn::Instance()) network->LogOut();
        if (AppleHandler* phone = AppleHandler::Instance(); phone != nullptr && phone->IsSignedIn())
            phone->ForgetSignIn();
    }
    Show(way);
    const auto dialogs = World::FindAll<SignInWithStatusDialogsController>();
    for (auto* dialog : dialogs) dialog->TellOfOtherGame();
    // Nothing else says where his other game is.
    co_await SignInSteps::WaitUntilRead(30);
    // Looked up again, since a dialog found before the wait may be gone by now.
    for (auto* dialog : World::FindAll<SignInWithStatusDialogsController>()) dialog->CloseDialog();
}

}

void PlayerChange::Initialize() {
    // Added before the early return below, so it is in place at a start without news too.
    QuorNakama::SavePlayerPrefs::AddClearAction(this, &BeginAnew);
    if (!News.Has()) return;
    if (DeviceStore::IsNew()) HasBegunHere.Set(true); // it is new only now
    TellNews(News.Get());
}

bool PlayerChange::IsNews() {
    return News.Has();
}

bool PlayerChange::IsNewcomer() {
    return HasBegunHere.Has();
}

bool PlayerChange::CanGoHome() {
    return DataCollectionManager::IsDataCollectionDisabled() && DeviceStore::HasDrawer(Drawers::Home());
}

void PlayerChange::GoHome() {
    // The drawer is changed first, so that the values set next are not written while the former
    // player's drawer is open.
    DeviceStore::OpenDrawer(Drawers::ClosedOneOf(Drawers::Home()));
    DeviceStore::SetInt(QuorNakama::NakamaAuthenticator::AUTH_TYPE_KEY, int(AuthTypes::DEVICE));
    DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 1); // he let the child sign in
    News.Set(AuthTypes::DEVICE);
    App::BeginAnew();
}

void PlayerChange::BeginAnew() {
    // The way is read from the account before the restart, so the server's service must be there.
    News.Set(SignInSteps::Account()->AuthType());
    App::BeginAnew();
}

}
