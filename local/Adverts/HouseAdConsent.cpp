#include "local/Adverts/HouseAdConsent.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"

namespace Local {

SETTINGS_SECTION(AdConsentOutcome, adConsentOutcome, "local.adConsent");

static constexpr std::string_view AnsweredKey = "HOUSE_AD_CONSENT";
static const ComputersOwn own{AnsweredKey};

Task<std::optional<AdConsent::Error>> HouseAdConsent::UpdateInformation() {
    co_await Delay(30);
    if (*adConsentOutcome == AdConsentOutcome::UpdateFails) co_return Error{2, "The settings say so."};
    co_return std::nullopt;
}

Task<std::optional<AdConsent::Error>> HouseAdConsent::ShowFormIfRequired() {
    if (*adConsentOutcome != AdConsentOutcome::Required || CanRequestAds()) co_return std::nullopt;
    const Ref form =
        Instantiate(*_formTemplate, {.parent = &Owner()})->GetComponent<Common::BasePopupDialogController>();
    form->OpenDialog();
    while (form != nullptr && form->IsDialogShowing()) co_await NextFrame();
    DeviceStore::SetInt(AnsweredKey, 1);
    co_return std::nullopt;
}

bool HouseAdConsent::CanRequestAds() const {
    return *adConsentOutcome == AdConsentOutcome::NotRequired || DeviceStore::Has(AnsweredKey);
}

DESCRIBE(HouseAdConsent) {
    Field<&Self::_formTemplate>();
}

}
