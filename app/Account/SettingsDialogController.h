#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Common {
class ToggleSwitch;
}
namespace Engine {
class Text;
}

namespace Snorb {

class ToastService;

// The player's switches, who he is to the server, and the ways to help, to an account and to its end. It keeps
// nothing itself.
class SettingsDialogController : public BasePopupDialogController {
    DESCRIBED(SettingsDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;

    void ToggleMusic(bool isOn);
    void ToggleSFX(bool isOn);
    void ToggleVibration(bool isOn);
    void ToggleHints(bool isOn);
    void ToggleNotifications(bool isOn);

    void OnSupportButtonClick();
    void OnPrivacyPolicyButtonClick();
    void OnSaveProgressButtonClick();
    void OnSignInWithFacebookButtonClick();
    void OnDeleteAccountButtonClick();
    void Logout();
    void TellCopied(); // the player's number

private:
    void ShowSwitches();
    void ShowAccount();

    Ref<ToggleSwitch> _musicToggle, _sfxToggle, _vibrationToggle, _hintsToggle, _notificationsToggle;
    Ref<Button> _saveProgressButton;
    Ref<SceneObject> _supportButton, _privacyPolicyButton;
    Ref<Text> _nakamaIdText, _analyticsIdText; // either may be missing
    ToastService* _toastService = nullptr;
};

}
