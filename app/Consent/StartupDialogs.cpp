/*
 * Implements the dialogs that a new player goes through before the first level. The shared base
 * closes a dialog on its continue button and then runs the action it was given, which leads to the
 * next one. The age dialog recomputes its verdict at each change of a list and keeps the button
 * off until the date is usable. The notices show only those links that can be opened.
 */
#include "app/Consent/StartupDialogs.h"

#include "app/Account/PlayerChange.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Dropdown.h"
#include "player/Consent/LocaleUtility.h"

namespace Snorb {

void StartupDialog::Initialize(Action onContinue) {
    _continueButton->click.Add(*this, [this, onContinue = std::move(onContinue)] {
        // A click that arrives when the dialog is no longer showing must not run the action a
        // second time.
        if (!IsDialogShowing()) return;
        CloseDialog();
        if (onContinue) onContinue();
    });
}

DESCRIBE(StartupDialog) {
    Field<&Self::_continueButton>("continueButton");
}

void AgeVerificationDialogController::OnCreated() {
    StartupDialog::OnCreated();
    // The age gate depends on the locale and replaces the member's default of 13.
    _dataCollectionAgeRequirement = LocaleUtility::GetAgeGateForCurrentLocale();
    Log::Info(Format("Data collection age requirement: {0} ({1})", _dataCollectionAgeRequirement,
                     LocaleUtility::GetCountryCode()));
    FillLists();
    if (PlayerChange::IsNews()) _note->SetText(LocalisedText("Startup/age_note_signed_in"));
    // Nothing is chosen yet, so the way on stays shut until OnChanged finds a usable date.
    _continueButton->SetInteractable(false);
    for (const Ref<Dropdown> dropdown : {_dropdownDay, _dropdownMonth, _dropdownYear})
        dropdown->changed.Add(*this, [this, dropdown](int) { OnChanged(*dropdown); });
}

void AgeVerificationDialogController::FillLists() {
    std::vector days{LocalisedText("Startup/day").Text()}, months{LocalisedText("Startup/month").Text()},
        years{LocalisedText(YearFirstOption).Text()};
    for (int day = 1; day <= 31; day++) days.push_back(std::to_string(day));
    for (int month = 1; month <= 12; month++)
        months.push_back(LocalisedText(Format("Startup/month_{0}", month)).Text());
    // Years run from the current one down to MinYear, so an index is not a year. Days and months,
    // with the heading at 0, have indices equal to their numbers.
    for (int year = Clock::LocalNow().Year(); year >= MinYear; year--) years.push_back(std::to_string(year));
    _dropdownDay->SetOptions(std::move(days));
    _dropdownMonth->SetOptions(std::move(months));
    _dropdownYear->SetOptions(std::move(years));
}

void AgeVerificationDialogController::OnChanged(Dropdown& dropdown) {
    const bool hasDay = !RequireDaySelection || _dropdownDay->Value() > 0;
    // With a minimum of 0 this turns away dates still to come. A later month of the current year
    // gives 0 - 1 = -1, and the button stays off.
    _continueButton->SetInteractable(hasDay && CheckIsOverAgeRequirement(MinValidAgeRequirement));
    _isOverAgeRequirement = CheckIsOverAgeRequirement(_dataCollectionAgeRequirement);
    dropdown.GetImage()->SetSprite(dropdown.Value() < 1 ? _inactiveDropdownSprite : _activeDropdownSprite);
}

bool AgeVerificationDialogController::CheckIsOverAgeRequirement(int ageRequirement) const {
    if (_dropdownMonth->Value() < 1 || _dropdownYear->Value() < 1) return false;
    const DateTime today = Clock::LocalNow();
    // The year is parsed from the option's text, since its index only counts back from the current
    // year.
    const int year = ParseNumber<int>(_dropdownYear->Options()[size_t(_dropdownYear->Value())]).value();
    // An unchosen day has the value 0 and is raised to 1.
    const DateTime birth(year, _dropdownMonth->Value(), std::max(_dropdownDay->Value(), 1));
    // Month and day compare as a pair, month first. If today is (6, 15) and the birthday (6, 20),
    // a difference of 13 years gives 13 - 1 = 12, under a gate of 13. With no day chosen the
    // birthday is (6, 1), and the result is 13.
    const bool hadBirthday = std::pair(today.Month(), today.Day()) >= std::pair(birth.Month(), birth.Day());
    return today.Year() - birth.Year() - (hadBirthday ? 0 : 1) >= ageRequirement;
}

DESCRIBE(AgeVerificationDialogController) {
    Field<&Self::_dropdownDay>("dropdownDay");
    Field<&Self::_dropdownMonth>("dropdownMonth");
    Field<&Self::_dropdownYear>("dropdownYear");
    Field<&Self::_note>("note");
    Field<&Self::_inactiveDropdownSprite>("inactiveDropdownSprite");
    Field<&Self::_activeDropdownSprite>("activeDropdownSprite");
}

void StartupNoticeDialog::OpenDialog() {
    _privacyPolicyButton->SetActive(Links::CanOpen(linkSettings->privacyPolicy));
    _termsOfServiceButton->SetActive(Links::CanOpen(linkSettings->termsOfService));
    // The parent of the buttons goes as well when neither link can be opened, and one link is
    // enough to keep it.
    _privacyPolicyButton->Parent()->SetActive(Links::CanOpen(linkSettings->privacyPolicy) ||
                                              Links::CanOpen(linkSettings->termsOfService));
    StartupDialog::OpenDialog();
}

void StartupNoticeDialog::OnPrivacyPolicyButtonClick() {
    Links::Open(linkSettings->privacyPolicy);
}

void StartupNoticeDialog::OnTermsOfServiceButtonClick() {
    Links::Open(linkSettings->termsOfService);
}

DESCRIBE(StartupNoticeDialog) {
    Field<&Self::_privacyPolicyButton>();
    Field<&Self::_termsOfServiceButton>();
    Operation<&Self::OnPrivacyPolicyButtonClick>();
    Operation<&Self::OnTermsOfServiceButtonClick>();
}

DESCRIBE(PrivacyDialogController) {}

DESCRIBE(InAppPurchaseDialogController) {}

}
