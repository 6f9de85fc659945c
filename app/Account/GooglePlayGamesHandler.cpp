/*
 * Signs the player in with Google Play Games and exchanges that identity for a server-side code,
 * which the game server uses to link or enter the account. The check at start is silent and
 * fetches a code only if the account is already entered by Google; the sign-in chosen by the
 * player may ask and does the linking. Both run under one handle, which the initialization module
 * watches for a limited time. Being signed in to the service and having an account entered by
 * Google are separate conditions, and the methods test them separately.
 */
#include "app/Account/GooglePlayGamesHandler.h"

#include "app/Account/SignInStatusDialogs.h"
#include "app/Account/SignInSteps.h"
#include "app/Boot/RestartHelper.h"
#include "app/Navigation/AccountDialogs.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/RemoteFeatureToggles.h"

namespace Snorb {

using namespace SignInSteps;

namespace {

using SignInStatus = IGamesSignIn::SignInStatus;

void Note(const std::string& line) {
    Log::Info(GooglePlayGamesHandler::LOG_CODE + line);
}

void ShowStatus(LoginStatus status) {
    if (auto* dialogs = AccountDialogs::Instance()) dialogs->InstantiateSignInWithGoogleStatusDialog(status);
}

// The start-up check passes false so that no prompt interrupts loading; the player's own sign-in
// passes true. Any status but Success counts as a failure.
Task<bool> Authenticate(bool mayAsk) {
    const SignInStatus status = co_await IGamesSignIn::AskWhoPlays(mayAsk);
    Note(status == SignInStatus::Success ? "Successfully authenticated with Google Play Games."
         : mayAsk ? Format("Failed to manually authenticate with Google Play Games: {0}", status)
                  : Format("Failed to authenticate with Google Play Games: {0}", status));
    co_return status == SignInStatus::Success;
}

// Empty when there is none.
Task<std::string> RequestCode() {
    Note("Requesting server-side access code from Google Play Games.");
    const std::string code = co_await IGamesSignIn::AskForCode();
    Note(code.empty() ? "Failed to get server-side access code from Google Play Games."
                      : "Received server-side access code from Google Play Games.");
    co_return code;
}

}

void GooglePlayGamesHandler::OnCreated() {
    // A second handler is destroyed, and only the one that took the slot is kept across scenes.
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

bool GooglePlayGamesHandler::IsGoogleAuth() {
    return Account() != nullptr && Account()->AuthType() == AuthTypes::GOOGLE;
}

void GooglePlayGamesHandler::Initialize() {
    // The flag is set before the routine starts, so a repeated call cannot start a second check.
    if (!std::exchange(_isInitialized, true)) _attempt = StartRoutine(CheckLogin());
}

Routine GooglePlayGamesHandler::CheckLogin() {
    Note("Checking Google Play Games login status...");
    if (!co_await Authenticate(false)) {
        // Only a player whose account depends on Google is bothered about the failed check; for
        // others it ends silently.
        if (IsGoogleAuth()) AskToSignInAgain(&ShowStatus);
        co_return;
    }
    // A player can be signed in to the service while his account is entered by the device. No code
    // is requested then, and the way into the account stays as it is.
    if (!IsGoogleAuth())
        co_return Note("Google authenticated, but not linked to Nakama. Skipping startup login.");
    const std::string code = co_await RequestCode();
    if (code.empty()) co_return;
    Note("Setting login data for Google Play Games.");
    Account()->SetLoginData(AuthTypes::GOOGLE, code);
}

void GooglePlayGamesHandler::SignInWithGooglePlayGames() {
    // Whatever is still running, such as the start-up check, is stopped first so that it cannot
    // set login data while the new attempt links.
    _attempt.Stop();
    _attempt = StartRoutine(SignInAndLink());
}

Routine GooglePlayGamesHandler::SignInAndLink() {
    ShowStatus(LoginStatus::LoggingIn);
    // The order matters: without an account there is nothing to link, so the player is not asked,
    // and one already signed in skips the question.
    if (Account() == nullptr || !(IsSignedIn() || co_await Authenticate(true)))
        co_return ShowStatus(LoginStatus::LoginFail);
    const std::string code = co_await RequestCode();
    if (code.empty()) co_return ShowStatus(LoginStatus::LoginFail);
    Note("Authenticating with Google Play Games.");
    try {
        // The way in changes only with success.
        const bool isLinked = co_await Account()->TryLinkGoogle(code);
        if (isLinked) Account()->SetAuthType(AuthTypes::GOOGLE);
        ShowStatus(isLinked ? LoginStatus::LoginSuccess : LoginStatus::LoginFail);
    } catch (const std::exception& error) {
        Note(std::string("Error during server-side access: ") + error.what());
        // An exception while linking ends the routine here, before the restart, and the account
        // keeps its earlier way in.
        co_return ShowStatus(LoginStatus::LoginFail);
    }
    co_await WaitUntilRead();
    RestartHelper::Restart();
}

void GooglePlayGamesHandler::HandleLogout(bool showDialog, bool autoRestart) {
    // Either condition is enough, so an account entered by Google can be left even when the
    // service reports nobody signed in. The routine is not stored in the handle, so
    // IsAuthenticating does not report it.
    if (IsSignedIn() || IsGoogleAuth()) StartRoutine(LogOut(showDialog, autoRestart));
}

Routine GooglePlayGamesHandler::LogOut(bool showDialog, bool autoRestart) {
    // An unsuccessful sign-out shows no dialog here and causes no restart.
    if (!co_await SignOut()) co_return;
    if (showDialog && Account() != nullptr) {
        ShowStatus(LoginStatus::LogoutSuccess);
        // Waiting here keeps the restart below from taking the dialog away unread. With
        // autoRestart false, the caller has to bring the game to a fresh state.
        co_await WaitUntilRead();
    }
    if (autoRestart) RestartHelper::Restart();
}

Task<InitializationModule::Result> InitializeGoogleService::InitializeInternal() {
    if (const Result made = co_await InitializationTemplate::InitializeInternal();
        made != Result::Initialized) {
        Log::Error("Google Service Initialization failed.");
        co_return made;
    }
    const Ref<GooglePlayGamesHandler> handler = GooglePlayGamesHandler::Instance();
    if (handler == nullptr) {
        Log::Error("GooglePlayGamesHandler instance is null. Ensure it is properly set up in the scene.");
        co_return Result::Error;
    }
    // Without consent or an account the module reports success but leaves the handler
    // uninitialized, so no silent check runs.
    if (!co_await DataCollectionManager::WaitForConsent("InitializeGoogleService", "Google Service",
                                                        "Data collection status is disabled") ||
        Account() == nullptr)
        co_return Result::Initialized;
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    // Missing toggles count as switched on. When the feature is off, an account entered by Google
    // falls back to the device.
    if (toggles != nullptr && !toggles->SocialLoginAndroid) {
        if (GooglePlayGamesHandler::IsGoogleAuth()) Account()->SetAuthType(AuthTypes::DEVICE);
    } else if (GooglePlayGamesHandler::IsPlatformSupported()) {
        handler->Initialize();
        // The wait ends when the check does, when the handler is gone or when the time is up, 10
        // by default. Loading goes on in each case.
        co_await WaitWhile([handler] { return handler != nullptr && handler->IsAuthenticating(); },
                           _connectionTimeoutTime);
    }
    co_return Result::Initialized;
}

DESCRIBE(GooglePlayGamesHandler) {}
DESCRIBE(InitializeGoogleService) {
    Field<&Self::_connectionTimeoutTime>();
}

}
