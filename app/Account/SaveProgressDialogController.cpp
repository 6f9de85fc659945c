/*
 * Fills one row of buttons per provider from what the handlers and the server say at the moment,
 * and turns a press into a sign-in or into the question before a sign-out. OpenDialog fills the
 * rows before it shows the dialog; where the account belongs to a provider but has no session, a
 * task tries to reach the server and fills them once more. The title and message are read off the
 * rows, so the rows have to come first. The presses go through WhenOnline.
 */
#include "app/Account/SaveProgressDialogController.h"

#include "app/Account/AppleHandler.h"
#include "app/Account/FacebookHandler.h"
#include "app/Account/GooglePlayGamesHandler.h"
#include "app/Account/SignInStatusDialogs.h"
#include "app/Account/SignInSteps.h"
#include "app/Account/WhenOnline.h"
#include "app/Boot/RestartHelper.h"
#include "app/Navigation/AccountDialogs.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "server_client/Handler/NakamaAuthenticator.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

// Without a server the type counts as NONE, so the answer is false, as it is for an account
// entered by DEVICE.
bool SaveProgressDialogController::IsThirdPartyAuth() {
    const CloudServiceHandler* server = CloudServiceHandler::Instance();
    const AuthTypes type = server != nullptr ? server->AuthenticationService()->AuthType() : AuthTypes::NONE;
    return type != AuthTypes::NONE && type != AuthTypes::DEVICE;
}

// Also where the provider does not know this account, or has forgotten the player. Without a connection nobody is signed
// out.
static bool CanSignOut(AuthTypes provider, bool isSignedInThere) {
    // For the provider that the account was entered by, one of three signs is enough. Entered by
    // GOOGLE, online, with no session and forgotten by the provider, this gives false, and
    // Row::Show then offers the sign-in beside the sign-out.
    if (SignInSteps::IsEnteredBy({provider}))
        return isSignedInThere || QuorNakama::NakamaHandler::HasSession() || !Device::IsInternetReachable();
    // Another provider than the account's own has to meet all three conditions: signed in there,
    // an account entered through some provider, and a provider known to the authenticator.
    return isSignedInThere && SaveProgressDialogController::IsThirdPartyAuth() &&
           QuorNakama::NakamaAuthenticator::IsKnownTo(provider);
}

void SaveProgressDialogController::Row::Show(bool isSupported, AuthTypes provider,
                                             bool isSignedInThere) const {
    const bool isSignedIn = CanSignOut(provider, isSignedInThere);
    // An unsupported row is hidden by its parent, while its two buttons are still set below.
    // IsSignedIn reads the sign-in button's own flag, so it answers for a hidden row too.
    signIn->Parent()->SetActive(isSupported);
    signIn->SetActive(!isSignedIn);
    // The computer's own player can always come back to his game.
    signOut->SetActive(isSignedIn || SignInSteps::IsEnteredBy({provider}));
}

void SaveProgressDialogController::SetSignInWithGoogleButtonState() {
    _googleRow.Show(GooglePlayGamesHandler::Instance() != nullptr &&
                        GooglePlayGamesHandler::IsPlatformSupported(),
                    AuthTypes::GOOGLE, GooglePlayGamesHandler::IsSignedIn());
}

void SaveProgressDialogController::SetSignInWithAppleButtonState() {
    const AppleHandler* handler = AppleHandler::Instance();
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    // The Apple row needs the remote toggles as well: while there are none, it stays hidden even
    // where the handler and the platform would do.
    _appleRow.Show(handler != nullptr && AppleHandler::IsPlatformSupported() && toggles != nullptr &&
                       toggles->SocialLoginIOS,
                   AuthTypes::APPLE, handler != nullptr && handler->IsSignedIn());
}

void SaveProgressDialogController::OnStarted() {
    // Apple's sign-in state can change while the dialog is open, and then only this row is set
    // again.
    if (AppleHandler* handler = AppleHandler::Instance())
        handler->OnLoginStatusChanged.Add(this, &Self::SetSignInWithAppleButtonState);
}

void SaveProgressDialogController::ShowRows() {
    SetSignInWithAppleButtonState();
    SetSignInWithGoogleButtonState();
    _facebookRow.Show(FacebookHandler::IsInitialized(), AuthTypes::FACEBOOK,
                      FacebookHandler::IsLoggedIntoFacebook());
    // Has to follow the three rows, since it reads the buttons they have just set. One provider
    // signed in is enough for the account title and message.
    const bool isSignedIn = _googleRow.IsSignedIn() || _appleRow.IsSignedIn() || _facebookRow.IsSignedIn();
    _title->SetText(LocalisedText("Account", isSignedIn ? "account" : "save_progress"));
    _message->SetText(LocalisedText("Account", isSignedIn ? "signed_in" : "save_message"));
}

void SaveProgressDialogController::OpenDialog() {
    ShowRows();
    _deviceButton->SetActive(!accountSettings->signInDeviceId.empty());
    BasePopupDialogController::OpenDialog();
    // Begun after the dialog is open, so the player sees the rows as they are known now and need
    // not wait for the server.
    if (IsThirdPartyAuth() && !QuorNakama::NakamaHandler::HasSession()) ShowRowsOnceConnected(this);
}

// The game may have started before there was a connection.
Task<void> SaveProgressDialogController::ShowRowsOnceConnected(Ref<SaveProgressDialogController> self) {
    // The dialog may be closed during this wait. That is why the task is static and holds a Ref,
    // which is tested before the rows are touched. They are filled again whether or not the server
    // was reached.
    co_await CloudServiceHandler::Instance()->ReachNow(self.Get());
    if (self != nullptr) self->ShowRows();
}

void SaveProgressDialogController::OnSignInWithFacebookButtonClick() {
    WhenOnline(*this, FacebookHandler::HandleLogin);
}

// Signs nobody out yet: it opens the question page, and the provider's HandleLogout does the rest
// if the player agrees. The Google and Apple buttons work the same way.
void SaveProgressDialogController::OnSignOutWithFacebookButtonClick() {
    WhenOnline(*this,
               [] { AccountDialogs::Instance()->InstantiateSignInWithFacebookDialog(LoginStatus::SignOut); });
}

void SaveProgressDialogController::OnSignInWithGoogleButtonClick() {
    // The handler is used without a test, because the row is shown only where
    // SetSignInWithGoogleButtonState has found one.
    WhenOnline(*this, [] { GooglePlayGamesHandler::Instance()->SignInWithGooglePlayGames(); });
}

void SaveProgressDialogController::OnSignOutWithGoogleButtonClick() {
    WhenOnline(*this, [] {
        AccountDialogs::Instance()->InstantiateSignInWithGoogleStatusDialog(LoginStatus::SignOut);
    });
}

void SaveProgressDialogController::OnSignInWithAppleButtonClick() {
    WhenOnline(*this, [] { AppleHandler::Instance()->SignInWithApple(); });
}

void SaveProgressDialogController::OnSignOutFromAppleButtonClick() {
    WhenOnline(*this, [] {
        AccountDialogs::Instance()->InstantiateSignInWithAppleStatusDialog(LoginStatus::SignOut);
    });
}

void SaveProgressDialogController::OnSignInWithDeviceButtonClick() {
    // The lambda lets go of the task, so nobody is there to receive an error from it;
    // SignInWithDevice catches and logs its own.
    WhenOnline(*this, [] { SignInWithDevice(); });
}

Task<void> SaveProgressDialogController::SignInWithDevice() {
    auto* authenticator = World::Find<QuorNakama::NakamaAuthenticator>();
    if (authenticator == nullptr) co_return;
    try {
        co_await authenticator->TryLinkDevice(accountSettings->signInDeviceId);
        // Reached only when the link has not thrown. After an error the game runs on with this
        // dialog left as it is.
        RestartHelper::Restart();
    } catch (const std::exception& error) {
        Log::Error(std::string("Error during device sign-in: ") + error.what());
    }
}

DESCRIBE(AccountSettings) {
    Field<&Self::signInDeviceId>();
}
SETTINGS_SECTION(AccountSettings, accountSettings, "account");

DESCRIBE(SaveProgressDialogController::Row) {
    Field<&Self::signIn>();
    Field<&Self::signOut>();
}
DESCRIBE(SaveProgressDialogController) {
    Field<&Self::_googleRow>();
    Field<&Self::_appleRow>();
    Field<&Self::_facebookRow>();
    Field<&Self::_deviceButton>();
    Field<&Self::_title>();
    Field<&Self::_message>();
    Operation<&Self::OnSignInWithFacebookButtonClick>();
    Operation<&Self::OnSignOutWithFacebookButtonClick>();
    Operation<&Self::OnSignInWithGoogleButtonClick>();
    Operation<&Self::OnSignOutWithGoogleButtonClick>();
    Operation<&Self::OnSignInWithAppleButtonClick>();
    Operation<&Self::OnSignOutFromAppleButtonClick>();
    Operation<&Self::OnSignInWithDeviceButtonClick>();
}

}
