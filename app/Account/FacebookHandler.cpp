/*
 * Logs the player in to Facebook and links that identity to the game server's account. The login
 * state is read from the network object each time, not stored here; the one flag kept says whether
 * initialization has finished since the last pause or resume. Initialization passes an existing
 * token to the server's sign-in, login links a token and then restarts, and logout leaves the
 * server before the network. Every use of the network object allows for its absence.
 */
#include "app/Account/FacebookHandler.h"

#include "app/Account/SignInSteps.h"
#include "app/Adverts/AdvertModules.h"
#include "app/Boot/RestartHelper.h"
#include "app/Navigation/AccountDialogs.h"
#include "common/Loading/LoadingManager.h"
#include "common/SignIn/SignInProviders.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"

namespace Snorb {

using namespace SignInSteps;

namespace {

IFacebookSignIn* Network() {
    return IFacebookSignIn::Instance();
}

void OpenTitle() {
    LoadingManager::Instance()->LoadScene(RestartHelper::TitleScene(), LoadMode::Single,
                                          RestartHelper::TitleScene(), false);
}

void ShowStatus(LoginStatus status) {
    if (auto* dialogs = AccountDialogs::Instance()) dialogs->InstantiateSignInWithFacebookDialog(status);
}

}

Task<void> FacebookHandler::Initialize() {
    // The network is started and the token handed over only the first time. Later calls, such as
    // those on resume, skip to the processing options and the activation below.
    if (Network() != nullptr && !IsInitialized()) {
        co_await Network()->Initialize();
        Log::Info(IsLoggedIntoFacebook() ? "Signed into FB" : "Not signed into FB");
        if (const std::string token = GetCurrentAccessToken(); Account() != nullptr && !token.empty()) {
            Log::Info(Format("Doing FB login {0}", Account()->AuthType()));
            Account()->SetLoginData(AuthTypes::FACEBOOK, token);
        }
    }
    if (Network() != nullptr) Network()->SetDataProcessingOptions({"LDU"}, 0, 0); // limited data use
    if (IsInitialized()) Network()->ActivateApp();
    *_completedInit = true;
}

// The flag drops on pause and on resume alike. On resume nobody waits for Initialize, so
// HasCompletedInit stays false until it reaches its end.
void FacebookHandler::OnAppPaused(bool paused) {
    *_completedInit = false;
    if (!paused) Initialize();
}

bool FacebookHandler::IsInitialized() {
    return Network() != nullptr && Network()->IsInitialized();
}

bool FacebookHandler::IsLoggedIntoFacebook() {
    return IsInitialized() && Network()->IsLoggedIn();
}

std::string FacebookHandler::GetCurrentAccessToken() {
    // The argument is true when tracking is not allowed, and HandleLogin passes the same value to
    // LogIn, so both follow the same consent.
    return IsLoggedIntoFacebook() ? Network()->Token(!ATTModule::IsTrackingAllowed()) : "";
}

Task<void> FacebookHandler::HandleLogin() {
    ShowStatus(LoginStatus::LoggingIn);
    // The login is skipped only if the player is logged in and the account was entered by Facebook
    // or Apple. Someone logged in whose account is entered by the device is sent through it again.
    if (IsInitialized() &&
        !(IsLoggedIntoFacebook() && IsEnteredBy({AuthTypes::FACEBOOK, AuthTypes::APPLE}))) {
        const AnyTask login = Network()
                                  ->LogIn({"public_profile", "email"}, !ATTModule::IsTrackingAllowed())
                                  .WithTimeout(PatienceMilliseconds);
        co_await login;
        // A failed or timed-out login is only logged here. The login state tested next decides, so
        // a player who was already logged in still goes on to linking.
        if (login.IsFailed()) Log::Warning("FACEBOOK> " + login.ErrorText());
    }
    if (IsLoggedIntoFacebook()) co_return co_await TryAuthenticate();
    Log::Info("FACEBOOK> User cancelled login");
    ShowStatus(LoginStatus::LoginFail);
}

Task<void> FacebookHandler::TryAuthenticate() {
    if (Account() == nullptr) co_return OpenTitle();
    const std::string token = GetCurrentAccessToken();
    if (!co_await Succeeds(Account()->TryLinkFacebook(token, true))) {
        // Logging out after a failed link keeps the next start from handing over a token that the
        // server has not linked.
        if (Network() != nullptr) Network()->LogOut();
        co_return ShowStatus(LoginStatus::LoginFail);
    }
    Account()->SetLoginData(AuthTypes::FACEBOOK, token);
    ShowStatus(LoginStatus::LoginSuccess);
    co_await RestartWhenRead();
}

Task<void> FacebookHandler::HandleLogout() {
    // Either sign is enough, because the account can still be entered by Facebook when the network
    // no longer knows the player.
    if (!IsLoggedIntoFacebook() && !IsEnteredBy({AuthTypes::FACEBOOK})) co_return;
    if (!co_await SignOut()) co_return;
    if (Network() != nullptr) Network()->LogOut();
    Log::Info("FACEBOOK> Logged out");
    if (Account() == nullptr) co_return OpenTitle();
    ShowStatus(LoginStatus::LogoutSuccess);
    co_await RestartWhenRead();
}

Task<InitializationModule::Result> InitializeFacebookService::InitializeInternal() {
    co_await InitializationTemplate::InitializeInternal();
    if (World::Find<FacebookHandler>() == nullptr) co_return Result::Error;
    const Task<void> starting = FacebookHandler::Initialize();
    // The task is watched and not awaited directly, so a slow network cannot hold up loading
    // beyond the timeout. It goes on in the background afterwards.
    co_await WaitWhile([starting] { return starting.IsRunning(); }, _connectionTimeoutTime);
    // A network that has not started in time says nothing about the login, so the player is asked
    // again only once it is initialized.
    if (FacebookHandler::IsInitialized() && !FacebookHandler::IsLoggedIntoFacebook() &&
        IsEnteredBy({AuthTypes::FACEBOOK}))
        AskToSignInAgain(&ShowStatus);
    co_return Result::Initialized;
}

DESCRIBE(FacebookHandler) {}

DESCRIBE(InitializeFacebookService) {
    Field<&Self::_connectionTimeoutTime>();
}

}
