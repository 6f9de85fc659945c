/*
 * Shows the player's settings and passes each change straight to the service that owns it, so
 * closing the dialog has nothing to save. OpenDialog reads all of it afresh before the dialog
 * appears: the switches from sound, progression and notifications, the account part from the
 * server, the remote toggles and PlayerChange. The save-progress button serves two ends, a return
 * to the computer's own game or the dialog with the providers. ShowAccount and the click handler
 * both choose by PlayerChange::CanGoHome, and they must keep to the same test, or the label would
 * promise something else than the press does.
 */
#include "app/Account/SettingsDialogController.h"

#include "app/Account/AccountDeletion.h"
#include "app/Account/FacebookHandler.h"
#include "app/Account/GooglePlayGamesHandler.h"
#include "app/Account/PlayerChange.h"
#include "app/Account/SaveProgressDialogController.h"
#include "app/Account/SignInStatusDialogs.h"
#include "app/Account/WhenOnline.h"
#include "app/Boot/ApplicationRuntime.h"
#include "app/Boot/Server/NakamaSnorbKey.h"
#include "app/Navigation/AccountDialogs.h"
#include "app/Notifications/LocalNotificationService.h"
#include "app/Toasts/ToastService.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "common/Widgets/ToggleSwitch.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/RemoteFeatureToggles.h"

namespace Snorb {

void SettingsDialogController::OpenDialog() {
    ShowSwitches();
    ShowAccount();
    // A link that cannot be opened takes its button away, so no press leads nowhere.
    _supportButton->SetActive(Links::CanOpen(linkSettings->support));
    _privacyPolicyButton->SetActive(Links::CanOpen(linkSettings->privacyPolicy));
    BasePopupDialogController::OpenDialog();
}

void SettingsDialogController::ShowSwitches() {
    const SoundManager& sound = *SoundManager::Instance();
    _musicToggle->SetToggle(sound.IsMusicOn());
    _sfxToggle->SetToggle(sound.IsSoundEffectsOn());
    _vibrationToggle->SetToggle(sound.IsHapticsOn());
    _hintsToggle->SetToggle(ProgressionHandler::Instance()->GetHintsEnabled());
    // Reminders depend on data collection. With collection off and notifications still on in the
    // service, the switch shows off, cannot be moved and is dimmed to 0.45, while the service's
    // own setting stays untouched.
    const bool mayRemind = DataCollectionManager::IsDataCollectionEnabled();
    _notificationsToggle->SetToggle(mayRemind && LocalNotificationService::NotificationsEnabled());
    _notificationsToggle->SetEnabled(mayRemind);
    _notificationsToggle->GetComponentInParent<CanvasGroup>()->SetAlpha(mayRemind ? 1 : 0.45f);
}

void SettingsDialogController::ShowAccount() {
    if (_analyticsIdText != nullptr) _analyticsIdText->SetText(ApplicationRuntime::GetPlayerID());
    // The server is looked up in the condition, but only the text decides whether the block runs;
    // the server may still be null inside it.
    if (CloudServiceHandler* server = CloudServiceHandler::Instance(); _nakamaIdText != nullptr) {
        const std::string id = server != nullptr ? server->GetUserId() : "";
        // An empty id means no server or no answer from it yet. The text then says there is no
        // connection and its button cannot be pressed; without any server the whole line is hidden
        // just below.
        id.empty() ? _nakamaIdText->SetText(LocalisedText("Account", "no_connection"))
                   : _nakamaIdText->SetText(id);
        _nakamaIdText->GetComponentInParent<Button>()->SetInteractable(!id.empty());
        _nakamaIdText->Owner().Parent()->SetActive(server != nullptr);
    }
    // Who only goes back to the computer's own game needs neither a server nor a sign-in.
    const bool goesHome = PlayerChange::CanGoHome();
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    // No server but the built-in one knows the accounts that the stand-in sign-ins give.
    _saveProgressButton->Owner().SetActive(goesHome || serverSettings->ServerIp.empty() ||
                                           !accountSettings->signInDeviceId.empty());
    // Going home outweighs the other conditions. With data collection disabled and no home drawer,
    // goesHome is false and the button is dead; with a home drawer it works even when there are no
    // remote toggles.
    _saveProgressButton->SetInteractable(goesHome ||
                                         (!DataCollectionManager::IsDataCollectionDisabled() &&
                                          toggles != nullptr && toggles->SocialLoginButtonAndroid));
    // Used for the label only. goesHome is asked before it, so a player who can go home reads
    // "sign_out" whatever account the server holds.
    const bool hasAccount = SaveProgressDialogController::IsThirdPartyAuth();
    _saveProgressButton->GetComponentInChildren<Text>(true)->SetText(
        LocalisedText("Account", goesHome     ? "sign_out"
                                 : hasAccount ? "account"
                                              : "save_progress"));
}

void SettingsDialogController::ToggleMusic(bool isOn) {
    SoundManager::Instance()->SetSoundTypeOnOff(SoundType::Music, isOn);
}

void SettingsDialogController::ToggleSFX(bool isOn) {
    SoundManager::Instance()->SetSoundTypeOnOff(SoundType::SoundEffect, isOn);
}

void SettingsDialogController::ToggleVibration(bool isOn) {
    SoundManager::Instance()->SetHapticsOnOff(isOn);
}

void SettingsDialogController::ToggleHints(bool isOn) {
    ProgressionHandler::Instance()->SetHintsEnabled(isOn);
}

void SettingsDialogController::ToggleNotifications(bool isOn) {
    // ShowSwitches has already disabled the switch in this case. A call that comes all the same
    // puts the switch back to off and leaves the service alone.
    if (!DataCollectionManager::IsDataCollectionEnabled()) {
        Log::Warning("Cannot toggle notifications active when data collection is disabled!");
        return _notificationsToggle->SetToggle(false);
    }
    LocalNotificationService::SetNotificationsEnabled(isOn);
}

void SettingsDialogController::OnSupportButtonClick() {
    Links::Open(linkSettings->support);
}

void SettingsDialogController::OnPrivacyPolicyButtonClick() {
    Links::Open(linkSettings->privacyPolicy);
}

void SettingsDialogController::OnSaveProgressButtonClick() {
    // Going home borrows the Google dialog whatever the player signed in with, because its
    // HandleLogout is the one that tries PlayerChange::GoHome first. The Apple and Facebook
    // dialogs would go to their own handlers. This way needs no connection, so it does not pass
    // through WhenOnline.
    PlayerChange::CanGoHome()
        ? AccountDialogs::Instance()->InstantiateSignInWithGoogleStatusDialog(LoginStatus::SignOut)
        : AccountDialogs::Instance()->InstantiateSaveProgressDialog();
}

void SettingsDialogController::OnSignInWithFacebookButtonClick() {
    WhenOnline(*this, FacebookHandler::HandleLogin);
}

void SettingsDialogController::OnDeleteAccountButtonClick() {
    // Nothing is deleted at this press: AccountDeletion::Run goes along as the dialog's callback.
    // The inner lambda captures nothing, so it does not depend on this dialog staying open.
    WhenOnline(*this, [] {
        AccountDialogs::Instance()->InstantiateAccountDeletionDialog([] { AccountDeletion::Run(); });
    });
}

void SettingsDialogController::Logout() {
    // Passes false for both arguments, where the Google status dialog passes true for both.
    // Without a handler nothing happens.
    if (auto* handler = GooglePlayGamesHandler::Instance()) handler->HandleLogout(false, false);
}

void SettingsDialogController::TellCopied() {
    // Only the notice: the copying is not done here.
    _toastService->ShowToast(LocalisedText("Account", "copied").Text());
}

DESCRIBE(SettingsDialogController) {
    // TellCopied relies on this injection, since the pointer starts as null and is used there
    // without a test.
    Inject(&Self::_toastService);
    Field<&Self::_musicToggle>();
    Field<&Self::_sfxToggle>();
    Field<&Self::_vibrationToggle>();
    Field<&Self::_hintsToggle>();
    Field<&Self::_notificationsToggle>();
    Field<&Self::_saveProgressButton>();
    Field<&Self::_supportButton>();
    Field<&Self::_privacyPolicyButton>();
    Field<&Self::_nakamaIdText>();
    Field<&Self::_analyticsIdText>();
    Operation<&Self::ToggleMusic>();
    Operation<&Self::ToggleSFX>();
    Operation<&Self::ToggleVibration>();
    Operation<&Self::ToggleHints>();
    Operation<&Self::ToggleNotifications>();
    Operation<&Self::OnSupportButtonClick>();
    Operation<&Self::OnPrivacyPolicyButtonClick>();
    Operation<&Self::OnSaveProgressButtonClick>();
    Operation<&Self::OnSignInWithFacebookButtonClick>();
    Operation<&Self::OnDeleteAccountButtonClick>();
    Operation<&Self::Logout>();
    Operation<&Self::TellCopied>();
}

}
