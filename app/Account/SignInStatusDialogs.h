#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

namespace Snorb {

enum class LoginStatus { LoggingIn, LoginSuccess, LoginFail, LogoutSuccess, Revoked, SignOut };

// Base of the dialogs that say how a sign-in with a provider goes, and that ask before a sign-out. Each provider has
// a subclass and a template on the base Account/SignInStatus.
class SignInWithStatusDialogsController : public BasePopupDialogController {
    DESCRIBED(SignInWithStatusDialogsController, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    // One that is open turns to that page.
    virtual void OpenDialog(LoginStatus status);
    virtual void RetryLogin() {}
    virtual void HandleLogout() {}
    void OnRetryButtonClick();
    // After a sign-in that has led to another game than the one that was played here.
    void TellOfOtherGame();
    // The player has taken note that he is signed out.
    virtual void OnLogoutSuccess() { CloseDialog(); }

protected:
    void OnCreated() override;
    LoginStatus Status() const { return _status; }
    // Ends what is left of a provider's session, and closes.
    Routine LogOutAndClose();

private:
    void OnBackgroundTapped();

    Ref<SceneObject> _loginInProgressDialog, _loginDialogsParent, _logoutDialogsParent;
    Ref<Button> _loginDialogsBackgroundButton;
    Ref<Text> _loginSuccessText;
    Ref<SceneObject> _loginSuccessContent, _loginFailContent, _logoutSuccessContent, _revokedContent;
    LoginStatus _status = LoginStatus::LoggingIn;
};

class SignInWithGoogleStatusDialogsController : public SignInWithStatusDialogsController {
    DESCRIBED(SignInWithGoogleStatusDialogsController, SignInWithStatusDialogsController)
public:
    void RetryLogin() override;
    void OnLogoutSuccess() override { StartRoutine(LogOutAndClose()); }
    void HandleLogout() override;
};

// After a success it stays until the menu starts anew.
class SignInWithFacebookDialogsController : public SignInWithStatusDialogsController {
    DESCRIBED(SignInWithFacebookDialogsController, SignInWithStatusDialogsController)
public:
    using SignInWithStatusDialogsController::OpenDialog;
    void OpenDialog(LoginStatus status) override;
    void RetryLogin() override;
    void HandleLogout() override;
};

class SignInWithAppleStatusDialogsController : public SignInWithStatusDialogsController {
    DESCRIBED(SignInWithAppleStatusDialogsController, SignInWithStatusDialogsController)
public:
    void RetryLogin() override;
    void OnLogoutSuccess() override { StartRoutine(LogOutAndClose()); }
    void HandleLogout() override;
    void OpenAppleSettings() {} // a game may not open them
};

}
