/*
 * Answers the questions about advert consent from a setting and one kept flag. The update can be
 * made to fail, the form appears only where the setting requires it and no answer is stored, and
 * the stored answer then opens the way for adverts.
 */
#include "local/Adverts/HouseAdConsent.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"

namespace Local {

SETTINGS_SECTION(AdConsentOutcome, adConsentOutcome, "local.adConsent");

static const Common::Kept<bool> IsAnswered{"HOUSE_AD_CONSENT", Common::OfThisComputer};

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
    // The loop also ends when the form is destroyed, so that counts as an answer too.
    IsAnswered.Set(true);
    co_return std::nullopt;
}

bool HouseAdConsent::CanRequestAds() const {
    // The flag's presence is what counts. Under UpdateFails with nothing stored this is false.
    return *adConsentOutcome == AdConsentOutcome::NotRequired || IsAnswered.Has();
}

DESCRIBE(HouseAdConsent) {
    Field<&Self::_formTemplate>();
}

}
