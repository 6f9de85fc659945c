/*
 * Chains the three start-up dialogs through the continue actions given to them at creation, and
 * publishes the outcome in two static flags. The boot polls the flag for completion and then reads
 * the one for age. Both flags outlive a single run of the flow, so opening the first dialog has to
 * reset completion.
 */
#include "app/Consent/StartupDialogController.h"

#include "app/Consent/StartupDialogs.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void StartupDialogController::OnCreated() {
    _ageVerificationDialogController->Initialize([this] { OpenPrivacyDialog(); });
    _privacyDialogController->Initialize(
        [this] { OpenInAppPurchaseDialogOrStartGame(IsOverAgeRequirement()); });
    _inAppPurchaseDialogController->Initialize([this] { SetStartupDialogFlowComplete(); });
}

void StartupDialogController::OpenAgeVerificationDialog() {
    *_isStartupDialogFlowComplete = false; // the boot may run again, after the account was deleted
    _ageVerificationDialogController->OpenDialog();
}

// The age answer is copied here because the privacy dialog's continue action reads it to choose
// between the purchase notice and the end.
void StartupDialogController::OpenPrivacyDialog() {
    _privacyDialogController->OpenDialog();
    *_isOverAgeRequirement = _ageVerificationDialogController->IsOverAgeRequirement();
}

void StartupDialogController::OpenInAppPurchaseDialog() {
    _inAppPurchaseDialogController->OpenDialog();
}

void StartupDialogController::OpenInAppPurchaseDialogOrStartGame(bool isOverAgeRequirement) {
    if (isOverAgeRequirement)
        SetStartupDialogFlowComplete();
    else
        OpenInAppPurchaseDialog();
}

DESCRIBE(StartupDialogController) {
    Field<&Self::_ageVerificationDialogController>("ageVerificationDialogController");
    Field<&Self::_privacyDialogController>("privacyDialogController");
    Field<&Self::_inAppPurchaseDialogController>("inAppPurchaseDialogController");
    Operation<&Self::SetStartupDialogFlowComplete>();
}

}
