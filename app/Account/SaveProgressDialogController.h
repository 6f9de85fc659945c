#pragma once
#include "common/Cloud/IAuthenticationService.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/App/Settings.h"

namespace Snorb {

// "account"
struct AccountSettings {
    RECORD(AccountSettings)
    std::string signInDeviceId; // of a device whose account testers can switch to
};
extern SettingsSection<AccountSettings> accountSettings;

// Offers to tie the player's progress to an account at each provider that the device has, or to leave it. It goes
// when it is closed.
class SaveProgressDialogController : public BasePopupDialogController {
    DESCRIBED(SaveProgressDialogController, BasePopupDialogController)
public:
    // The server's account is entered through a provider.
    static bool IsThirdPartyAuth();

    void OpenDialog() override;
    void CloseDialog() override { DestroyDialog(true); }

    void OnSignInWithFacebookButtonClick();
    void OnSignOutWithFacebookButtonClick();
    void OnSignInWithGoogleButtonClick();
    void OnSignOutWithGoogleButtonClick();
    void OnSignInWithAppleButtonClick();
    void OnSignOutFromAppleButtonClick();
    void OnSignInWithDeviceButtonClick();

protected:
    void OnStarted() override;

private:
    // A provider's two buttons, on one parent. Both are seen where he has forgotten the player.
    struct Row {
        RECORD(Row)
        Ref<SceneObject> signIn, signOut;

        void Show(bool isSupported, AuthTypes provider, bool isSignedInThere) const;
        bool IsSignedIn() const { return !signIn->ActiveSelf(); }
    };

    void ShowRows();
    static Task<void> ShowRowsOnceConnected(Ref<SaveProgressDialogController> self);
    void SetSignInWithGoogleButtonState();
    void SetSignInWithAppleButtonState();
    static Task<void> SignInWithDevice();

    Row _googleRow, _appleRow, _facebookRow;
    Ref<SceneObject> _deviceButton;
    Ref<Text> _title, _message;
};

}
