/*
 * Signs the player in with Apple and links that identity to the game server's account. At start a
 * stored user id leads to a check of its credential state, and a missing one to a quiet quick
 * login; either can hand the stored token to the server's sign-in. Sign-in, sign-out and these
 * checks run as one replaceable attempt, which the initialization module watches for a limited
 * time. A revoked credential clears the stored id and token, and the player is told only if the
 * account was entered through Apple.
 */
#include "app/Account/AppleHandler.h"

#include "app/Account/SignInSteps.h"
#include "app/Navigation/AccountDialogs.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "server_client/Handler/NakamaAuthenticator.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

using namespace SignInSteps;

namespace {

void ShowStatus(LoginStatus status) {
    // With no dialogs object present, the status is dropped without a message.
    if (auto* dialogs = AccountDialogs::Instance()) dialogs->InstantiateSignInWithAppleStatusDialog(status);
}

std::string StoredToken() {
    return Credentials::Get(NakamaAuthenticator::APPLE_TOKEN_KEY).value_or("");
}

const Kept<std::string> AppleUser{AppleHandler::APPLE_USER_ID_KEY, OfThisComputer};

// The user id and the token are written together and Forget removes both. The id decides which
// check runs at the next start, and the token is what the server receives.
void Keep(const IAppleSignIn::Credential& credential) {
    AppleUser.Set(credential.user);
    Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, credential.identityToken);
}

}

void AppleHandler::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void AppleHandler::Initialize() {
    // The platform is tested first, so on an unsupported one the flag stays false and IsReady
    // refuses later calls. The exchange makes a second call return before it subscribes to the
    // event again.
    if (!IsPlatformSupported() || std::exchange(_isInitialized, true)) return;
    IAppleSignIn::Instance()->CredentialsRevoked.Add(this, &AppleHandler::OnCredentialsRevoked);
    AppleUser.Has() ? CheckForLogout() : Attempt(AttemptQuickLogin());
}

bool AppleHandler::IsReady(std::string_view operation) const {
    if (!_isInitialized)
        Log::Warning(Format("{0}SignInWithAppleHandler.{1}: Invalid auth instance!", LOG_CODE, operation));
    return _isInitialized;
}

// Stopping the old routine keeps two attempts from writing the credentials and the status at the
// same time. IsAuthenticating reports on this handle alone.
void AppleHandler::Attempt(Routine routine) {
    _attempt.Stop();
    _attempt = StartRoutine(std::move(routine));
}

void AppleHandler::CheckForLogout() {
    if (AppleUser.Has() && IsReady("CheckCredentialStatusForUserID"))
        Attempt(CheckCredentialStatusForUserID(AppleUser.Get()));
}

Routine AppleHandler::CheckCredentialStatusForUserID(std::string appleUserID) {
    using enum IAppleSignIn::CredentialState;
    try {
        const auto state = co_await IAppleSignIn::Instance()->GetCredentialState(appleUserID);
        // Only these two states erase what is stored. With any other state except Authorized the
        // routine ends and leaves the id and token for a later check.
        if (state == Revoked || state == NotFound) OnRevoked();
        if (state != Authorized) co_return;
    } catch (const std::runtime_error& error) {
        co_return Log::Error(std::string("SignInWithAppleHandler.CheckCredentialStatusForUserID: Error "
                                         "trying to get credential state ") +
                             error.what());
    }
    // The player counts as signed in even when no token is stored; the token only decides whether
    // the server gets login data.
    SetSignedIn(true);
    if (Account() == nullptr || StoredToken().empty()) co_return;
    Log::Info("Credentials authorized and token is set");
    Account()->SetLoginData(AuthTypes::APPLE, StoredToken());
}

Routine AppleHandler::AttemptQuickLogin() {
    try {
        // The timeout is in milliseconds, so 15 seconds become 15000.
        Keep(co_await IAppleSignIn::Instance()->QuickLogin().WithTimeout(QuickLoginTimeoutSeconds * 1000));
    } catch (const std::exception&) {
        co_return Log::Info("SignInWithAppleHandler.AttemptQuickLogin: Unable to log in");
    }
    _isSignedIn = true;
    if (Account() == nullptr) co_return;
    Log::Info("Logging into Apple from AttemptQuickLogin");
    Account()->SetLoginData(AuthTypes::APPLE, StoredToken());
    // An account that the player has entered in another way stays the one that he plays.
    if (!IsEnteredBy({AuthTypes::GOOGLE, AuthTypes::FACEBOOK})) Account()->SetAuthType(AuthTypes::APPLE);
}

void AppleHandler::SignInWithApple() {
    if (IsReady("SignInWithApple")) Attempt(SignInAndLink());
}

Routine AppleHandler::SignInAndLink() {
    ShowStatus(LoginStatus::LoggingIn);
    // Apple is asked again unless the player is signed in and the account was entered by Facebook
    // or Apple. A player whose quick login worked but whose account is entered by Google therefore
    // sees the prompt, while one entered by Apple goes straight on with the stored token.
    if (!_isSignedIn || !IsEnteredBy({AuthTypes::FACEBOOK, AuthTypes::APPLE})) {
        try {
            Keep(co_await IAppleSignIn::Instance()->Login().WithTimeout(PatienceMilliseconds));
        } catch (const std::exception& error) {
            // To change one's mind is no error.
            const bool isCancelled = dynamic_cast<const TaskCancelled*>(&error) != nullptr;
            // A cancelled prompt differs from a real error only in its log level; both end with
            // the failure dialog and a signed-out state.
            Log::Write(isCancelled ? LogLevel::Info : LogLevel::Error,
                       std::string("SignInWithAppleHandler.SignInWithApple: Sign in with Apple failed: ") +
                           error.what());
            ShowStatus(LoginStatus::LoginFail);
            co_return SetSignedIn(false);
        }
        Log::Info("Attempting to link to Apple from SignInWithApple");
    }
    co_await TryAuthenticate(StoredToken());
}

Routine AppleHandler::TryAuthenticate(std::string token) {
    bool isLinked = false;
    // An empty token or a missing account leaves the result false, so it ends as a failed login
    // without a call to the server.
    if (!token.empty() && Account() != nullptr) isLinked = co_await Succeeds(Account()->TryLinkApple(token));
    SetSignedIn(isLinked);
    ShowStatus(isLinked ? LoginStatus::LoginSuccess : LoginStatus::LoginFail);
    if (isLinked) co_await RestartWhenRead();
}

void AppleHandler::HandleLogout() {
    if (IsReady("HandleLogout")) Attempt(LogOut());
}

Routine AppleHandler::LogOut() {
    // If the sign-out does not succeed, the Apple id and token stay, so the player is not left
    // half signed out.
    if (!co_await SignOut()) co_return;
    ForgetSignIn();
    ShowStatus(LoginStatus::LogoutSuccess);
    co_await RestartWhenRead();
}

void AppleHandler::OnCredentialsRevoked() {
    Log::Info("SignInWithAppleHandler.InitializeSignInWithAppleMenu: Received revoked credentials callback ");
    OnRevoked();
}

void AppleHandler::OnRevoked() {
    const bool wasInUse = IsEnteredBy({AuthTypes::APPLE});
    Forget();
    // When the account is entered in another way, losing the Apple credential changes nothing the
    // player is using, so no dialog appears.
    if (!wasInUse) return;
    DeviceStore::Delete(NakamaHandler::AUTH_TOKEN_KEY);
    // The absence of menu dialogs is read as the game still starting. The account then falls back
    // to the device, and the message waits until a menu can show it.
    const bool isAtStart = MenuDialogs::Instance() == nullptr;
    Log::Info(isAtStart ? "Revoked due to external reason" : "Revoked due to Logout");
    if (!isAtStart) return ShowStatus(LoginStatus::LogoutSuccess);
    Account()->SetAuthType(
        AuthTypes::DEVICE); // the server is yet to be entered, and there is no token for it
    // Started outside Attempt on purpose: as the current attempt it would keep IsAuthenticating
    // true while waiting for the menu, and start-up waits on that.
    StartRoutine(ShowRevoked());
}

Routine AppleHandler::ShowRevoked() {
    co_await WaitForFreeMenu();
    ShowStatus(LoginStatus::Revoked);
}

void AppleHandler::ForgetSignIn() {
    IAppleSignIn::Instance()->Forget();
    Forget();
}

void AppleHandler::Forget() {
    AppleUser.Delete();
    Credentials::Delete(NakamaAuthenticator::APPLE_TOKEN_KEY);
    SetSignedIn(false);
}

void AppleHandler::SetSignedIn(bool isSignedIn) {
    _isSignedIn = isSignedIn;
    // Raised on every call, also when the value has not changed, so listeners must cope with
    // repeats.
    OnLoginStatusChanged();
}

Task<InitializationModule::Result> InitializeAppleService::InitializeInternal() {
    co_await InitializationTemplate::InitializeInternal();
    const Ref<AppleHandler> handler = AppleHandler::Instance();
    if (handler == nullptr) co_return Result::Error;
    // The account is looked up only after the wait for consent. Refused consent or a missing
    // account still counts as initialized, but the handler stays unprepared and its sign-in calls
    // are turned away.
    if (!co_await DataCollectionManager::WaitForConsent("InitializeAppleService", "Apple Service",
                                                        "Data collection status is disabled") ||
        Account() == nullptr)
        co_return Result::Initialized;

    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    // Missing toggles count as switched on. When the feature is off, an account entered by Apple
    // is switched to the device, since Apple will not be asked for a token.
    if (toggles != nullptr && !toggles->SocialLoginIOS) {
        if (IsEnteredBy({AuthTypes::APPLE})) Account()->SetAuthType(AuthTypes::DEVICE);
    } else {
        handler->Initialize();
        // A timeout ends only this waiting; the attempt itself runs on. The null test covers a
        // handler destroyed in the meantime.
        co_await WaitWhile([handler] { return handler != nullptr && handler->IsAuthenticating(); },
                           _connectionTimeoutTime);
    }
    co_return Result::Initialized;
}

DESCRIBE(AppleHandler) {}

DESCRIBE(InitializeAppleService) {
    Field<&Self::_connectionTimeoutTime>();
}

}
