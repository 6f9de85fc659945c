/*
 * Shows one page of a provider's dialog for each LoginStatus and sends the player's answer to that
 * provider. The base class picks the page, remembers the status and handles retry and background
 * taps; the subclasses supply RetryLogin and HandleLogout, which lead to the handlers. One dialog
 * can pass through several statuses while open, so each call sets all pages and the close buttons
 * anew.
 */
#include "app/Account/SignInStatusDialogs.h"

#include "app/Account/AppleHandler.h"
#include "app/Account/FacebookHandler.h"
#include "app/Account/GooglePlayGamesHandler.h"
#include "app/Account/PlayerChange.h"
#include "app/Account/SignInSteps.h"
#include "app/Account/WhenOnline.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Snorb {

void SignInWithStatusDialogsController::OnCreated() {
    BasePopupDialogController::OnCreated();
    _loginDialogsBackgroundButton->click.Add(this, &Self::OnBackgroundTapped);
}

void SignInWithStatusDialogsController::OpenDialog(LoginStatus status) {
    using enum LoginStatus;
    _status = status;
    const auto show = [](SceneObject* page, bool isShown) {
        SceneObjectUtility::SetSceneObjectActive(page, isShown);
    };
    // Exactly one of the three parents is shown. The four contents further down belong to the
    // login parent: Revoked, for example, shows that parent with the revoked content alone, while
    // LoggingIn and SignOut show none of the four.
    show(_loginInProgressDialog, status == LoggingIn);
    show(_loginDialogsParent, status != LoggingIn && status != SignOut);
    show(_logoutDialogsParent, status == SignOut);
    show(_loginSuccessContent, status == LoginSuccess);
    show(_loginFailContent, status == LoginFail);
    show(_logoutSuccessContent, status == LogoutSuccess);
    show(_revokedContent, status == Revoked);
    // A sign-in under way cannot be closed. The buttons have to be enabled again for the other
    // statuses, since the same dialog may have been at LoggingIn before.
    status == LoggingIn ? DisableCloseButtons() : EnableCloseButtons();
    // The overload without a status, which opens the dialog itself; this is no recursion.
    OpenDialog();
}

void SignInWithStatusDialogsController::OnBackgroundTapped() {
    // A tap after a sign-out counts as having read it, so it must take the same path as
    // OnLogoutSuccess, where the Google and Apple dialogs end what is left of the session.
    _status == LoginStatus::LogoutSuccess ? OnLogoutSuccess() : CloseDialog();
}

void SignInWithStatusDialogsController::TellOfOtherGame() {
    _loginSuccessText->SetText(LocalisedText("Account", "account_entered"));
}

void SignInWithStatusDialogsController::OnRetryButtonClick() {
    WhenOnline(*this, [this] { RetryLogin(); });
}

Routine SignInWithStatusDialogsController::LogOutAndClose() {
    // Skipped where the account is already the device's. The dialog closes whether or not the
    // sign-out succeeds, as SignOut tells of a failure itself.
    if (!SignInSteps::IsEnteredBy({AuthTypes::DEVICE})) co_await SignInSteps::SignOut();
    CloseDialog();
}

void SignInWithGoogleStatusDialogsController::RetryLogin() {
    if (auto* handler = GooglePlayGamesHandler::Instance()) handler->SignInWithGooglePlayGames();
}

void SignInWithGoogleStatusDialogsController::HandleLogout() {
    // Asked first, since going home needs no Google handler.
    if (PlayerChange::CanGoHome()) return PlayerChange::GoHome();
    if (auto* handler = GooglePlayGamesHandler::Instance()) handler->HandleLogout(true, true);
}

void SignInWithAppleStatusDialogsController::RetryLogin() {
    if (auto* handler = AppleHandler::Instance()) handler->SignInWithApple();
}

void SignInWithAppleStatusDialogsController::HandleLogout() {
    if (auto* handler = AppleHandler::Instance()) handler->HandleLogout();
}

void SignInWithFacebookDialogsController::OpenDialog(LoginStatus status) {
    SignInWithStatusDialogsController::OpenDialog(status);
    // Has to follow the base call, which enables the close buttons for both of these statuses.
    if (status == LoginStatus::LoginSuccess || status == LoginStatus::LogoutSuccess) DisableCloseButtons();
}

void SignInWithFacebookDialogsController::RetryLogin() {
    FacebookHandler::HandleLogin();
}

void SignInWithFacebookDialogsController::HandleLogout() {
    FacebookHandler::HandleLogout();
}

DESCRIBE(SignInWithStatusDialogsController) {
    Field<&Self::_loginInProgressDialog>();
    Field<&Self::_loginDialogsParent>();
    Field<&Self::_logoutDialogsParent>();
    Field<&Self::_loginDialogsBackgroundButton>();
    Field<&Self::_loginSuccessContent>();
    Field<&Self::_loginSuccessText>();
    Field<&Self::_loginFailContent>();
    Field<&Self::_logoutSuccessContent>();
    Field<&Self::_revokedContent>();
    Operation<&Self::HandleLogout>();
    Operation<&Self::OnRetryButtonClick>();
}
DESCRIBE(SignInWithGoogleStatusDialogsController) {}
DESCRIBE(SignInWithFacebookDialogsController) {}

DESCRIBE(SignInWithAppleStatusDialogsController) {}

}
