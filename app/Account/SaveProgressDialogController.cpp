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
#include "engine/Core/Describe.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "server_client/Handler/NakamaAuthenticator.h"

namespace Snorb {

bool SaveProgressDialogController::IsThirdPartyAuth() {
    const CloudServiceHandler* server = CloudServiceHandler::Instance();
    const AuthTypes type = server != nullptr ? server->AuthenticationService()->AuthType() : AuthTypes::NONE;
    return type != AuthTypes::NONE && type != AuthTypes::DEVICE;
}

// The device may be signed in at a provider who does not know this account: its link has failed, or somebody else plays
// here, too.
static bool IsEnteredBy(AuthTypes provider) {
    return SignInSteps::IsEnteredBy({provider}) || (SaveProgressDialogController::IsThirdPartyAuth() &&
                                                    QuorNakama::NakamaAuthenticator::IsKnownTo(provider));
}

void SaveProgressDialogController::Row::Show(bool isSupported, bool isSignedIn) const {
    signIn->Parent()->SetActive(isSupported);
    signIn->SetActive(!isSignedIn);
    signOut->SetActive(isSignedIn);
}

void SaveProgressDialogController::SetSignInWithGoogleButtonState() {
    _googleRow.Show(GooglePlayGamesHandler::Instance() != nullptr &&
                        GooglePlayGamesHandler::IsPlatformSupported(),
                    GooglePlayGamesHandler::IsSignedIn() && IsEnteredBy(AuthTypes::GOOGLE));
}

void SaveProgressDialogController::SetSignInWithAppleButtonState() {
    const AppleHandler* handler = AppleHandler::Instance();
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    _appleRow.Show(handler != nullptr && AppleHandler::IsPlatformSupported() && toggles != nullptr &&
                       toggles->SocialLoginIOS,
                   handler != nullptr && handler->IsSignedIn() && IsEnteredBy(AuthTypes::APPLE));
}

void SaveProgressDialogController::OnStarted() {
    if (AppleHandler* handler = AppleHandler::Instance())
        handler->OnLoginStatusChanged.Add(this, &Self::SetSignInWithAppleButtonState);
}

void SaveProgressDialogController::OpenDialog() {
    SetSignInWithAppleButtonState();
    SetSignInWithGoogleButtonState();
    _facebookRow.Show(FacebookHandler::IsInitialized(),
                      FacebookHandler::IsLoggedIntoFacebook() && IsEnteredBy(AuthTypes::FACEBOOK));
    _deviceButton->SetActive(!accountSettings->signInDeviceId.empty());
    BasePopupDialogController::OpenDialog();
}

void SaveProgressDialogController::OnSignInWithFacebookButtonClick() {
    WhenOnline(*this, FacebookHandler::HandleLogin);
}

void SaveProgressDialogController::OnSignOutWithFacebookButtonClick() {
    WhenOnline(*this,
               [] { AccountDialogs::Instance()->InstantiateSignInWithFacebookDialog(LoginStatus::SignOut); });
}

void SaveProgressDialogController::OnSignInWithGoogleButtonClick() {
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
    WhenOnline(*this, [] { SignInWithDevice(); });
}

Task<void> SaveProgressDialogController::SignInWithDevice() {
    auto* authenticator = World::Find<QuorNakama::NakamaAuthenticator>();
    if (authenticator == nullptr) co_return;
    try {
        co_await authenticator->TryLinkDevice(accountSettings->signInDeviceId);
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
    Operation<&Self::OnSignInWithFacebookButtonClick>();
    Operation<&Self::OnSignOutWithFacebookButtonClick>();
    Operation<&Self::OnSignInWithGoogleButtonClick>();
    Operation<&Self::OnSignOutWithGoogleButtonClick>();
    Operation<&Self::OnSignInWithAppleButtonClick>();
    Operation<&Self::OnSignOutFromAppleButtonClick>();
    Operation<&Self::OnSignInWithDeviceButtonClick>();
}

}
