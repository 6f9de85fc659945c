/*
 * Holds the steps that the providers' sign-ins and sign-outs have in common: asking about the
 * account, leaving it, telling of failures and waiting for the menu or for the player to read. It
 * keeps no state; the server, the menu and the open dialogs are looked up at each use, as they may
 * change during a wait. The waiting loops test once a frame.
 */
#include "app/Account/SignInSteps.h"

#include "app/Boot/RestartHelper.h"
#include "app/Menu/PKXMainMenuMetaController.h"
#include "app/Toasts/ToastService.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Popups/PopupManager.h"
#include "common/Values/Lists.h"
#include "engine/Container/Container.h"
#include "engine/Core/Log.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb::SignInSteps {

// Null without a server, so callers test it or go through IsEnteredBy, which then answers false.
IAuthenticationService* Account() {
    const CloudServiceHandler* server = CloudServiceHandler::Instance();
    return server != nullptr ? server->AuthenticationService() : nullptr;
}

bool IsEnteredBy(std::initializer_list<AuthTypes> ways) {
    return Account() != nullptr && Contains(ways, Account()->AuthType());
}

Task<bool> Succeeds(Task<bool> link) {
    co_await AnyTask(link);
    if (!link.IsCompleted()) Log::Warning("The account could not be linked: " + link.ErrorText());
    // The result is read only from a completed link. One that failed gives false with a warning in
    // the log; one that completed with false gives false without it.
    co_return link.IsCompleted() && link.Result();
}

void TellFailure(std::string_view text) {
    // The status dialogs go first, so none is left at LoggingIn, where it cannot be closed.
    for (auto* dialog : World::FindAll<SignInWithStatusDialogsController>()) dialog->CloseDialog();
    Container::App().Get<ToastService>().ShowToast(LocalisedText("Account", std::string(text)).Text());
}

Task<bool> SignOut() {
    // Without a server there is no account to leave, which counts as success.
    if (Account() == nullptr) co_return true;
    // No level begins until the server has answered.
    for (auto* dialog : World::FindAll<SignInWithStatusDialogsController>()) {
        if (dialog->IsDialogShowing()) dialog->OpenDialog(LoginStatus::LoggingIn);
    }
    const AnyTask leaving = Account()->LogOutOfThirdPartyServiceAsync();
    co_await leaving;
    // Completing is not enough: the account must also be the device's now. If the call completes
    // but the type is still GOOGLE, the player gets the toast and the caller gets false, with
    // nothing logged.
    if (leaving.IsCompleted() && IsEnteredBy({AuthTypes::DEVICE})) co_return true;
    if (!leaving.IsCompleted()) Log::Warning("The player could not be signed out: " + leaving.ErrorText());
    TellFailure("sign_out_failed");
    co_return false;
}

Task<void> WaitForFreeMenu() {
    const auto isFree = [] {
        const PKXMainMenuMetaController* menu = PKXMainMenuMetaController::Instance();
        return menu != nullptr && menu->MainMenuLoaded() && PopupManager::Instance()->IsTurnOfNews();
    };
    while (!isFree()) co_await NextFrame();
}

static Task<bool> IsServerReached() {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    if (server == nullptr) co_return false;
    co_return co_await server->HasInternetConnectionAsync() == CloudServiceHandler::OnlineState::ONLINE;
}

// Only with a connection: without one a provider forgets nobody.
Task<void> AskToSignInAgain(void (*showStatus)(LoginStatus)) {
    if (!co_await IsServerReached()) co_return;
    co_await WaitForFreeMenu();
    // A slow server may still be letting him in.
    if (!co_await CloudServiceHandler::Instance()->ReachNow(nullptr)) co_return;
    // Waited for a second time, because reaching the server may have taken long enough for the
    // menu to be left or a popup to take its turn.
    co_await WaitForFreeMenu();
    // Tested last, after all the waits, so a player who got his session meanwhile is not asked.
    if (!QuorNakama::NakamaHandler::HasSession()) showStatus(LoginStatus::Revoked);
}

Task<void> WaitUntilRead(float mostSeconds) {
    const auto isOpen = [] {
        return std::ranges::any_of(World::FindAll<SignInWithStatusDialogsController>(),
                                   &BasePopupDialogController::IsDialogShowing);
    };
    co_await WaitWhile(isOpen, mostSeconds);
}

Task<void> RestartWhenRead() {
    // Returns when no dialog is showing or when its time is up, so the restart comes even if the
    // player never closes one.
    co_await WaitUntilRead();
    RestartHelper::Restart();
}

// The condition is tested before the first wait, so one that is false already, or a limit of 0,
// ends it at once. The function is taken by value, so the coroutine keeps its own copy over the
// frames.
Task<void> WaitWhile(std::function<bool()> holds, float mostSeconds) {
    const double end = Clock::GameSeconds() + mostSeconds;
    while (holds() && Clock::GameSeconds() < end) co_await NextFrame();
}

}
