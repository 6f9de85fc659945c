#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class AgeVerificationDialogController;
class InAppPurchaseDialogController;
class PrivacyDialogController;

// Leads a new player through the dialogs before the first level: the age, the word on privacy and, for one who is
// under age, the word on purchases.
class StartupDialogController : public Component {
    DESCRIBED(StartupDialogController, Component)
public:
    static bool IsStartupDialogFlowComplete() { return *_isStartupDialogFlowComplete; }
    static bool IsOverAgeRequirement() { return *_isOverAgeRequirement; }

    void OpenAgeVerificationDialog();
    void OpenPrivacyDialog();
    void OpenInAppPurchaseDialog();
    void OpenInAppPurchaseDialogOrStartGame(bool isOverAgeRequirement);
    void SetStartupDialogFlowComplete() { *_isStartupDialogFlowComplete = true; }

protected:
    void OnCreated() override;

private:
    static inline AppStatic<bool> _isStartupDialogFlowComplete, _isOverAgeRequirement;

    Ref<AgeVerificationDialogController> _ageVerificationDialogController;
    Ref<PrivacyDialogController> _privacyDialogController;
    Ref<InAppPurchaseDialogController> _inAppPurchaseDialogController;
};

}
