#pragma once
#include "engine/App/Settings.h"
#include "engine/Platform/AdMediation.h"

namespace Local {

using namespace Engine;

// "local.adConsent". House films track nobody, so no form is needed unless the settings ask for one.
enum class AdConsentOutcome { NotRequired, Required, UpdateFails };
extern SettingsSection<AdConsentOutcome> adConsentOutcome;

// Stands in for the service that gathers consent to adverts. Its form is shown once on a device.
class HouseAdConsent : public AdConsent {
    DESCRIBED(HouseAdConsent, AdConsent)
public:
    Task<std::optional<Error>> UpdateInformation() override;
    Task<std::optional<Error>> ShowFormIfRequired() override;
    bool CanRequestAds() const override;

private:
    Ref<SceneObject> _formTemplate;
};

}
