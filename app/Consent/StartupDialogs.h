#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Dropdown;
class Text;
struct Sprite;
}

namespace Snorb {

// A dialog before the first level. The only way out of it is on.
class StartupDialog : public BasePopupDialogController {
    DESCRIBED(StartupDialog, BasePopupDialogController)
public:
    void Initialize(Action onContinue);

protected:
    Ref<Button> _continueButton;
};

// Asks for the date of birth, and gives no hint of which answer opens more. The date is not kept.
class AgeVerificationDialogController : public StartupDialog {
    DESCRIBED(AgeVerificationDialogController, StartupDialog)
public:
    static constexpr const char* YearFirstOption = "Startup/year";
    static constexpr int MinYear = 1900;
    static constexpr int MinValidAgeRequirement = 0;
    static constexpr bool RequireDaySelection = false;

    bool IsOverAgeRequirement() const { return _isOverAgeRequirement; }
    // False while month or year is not chosen. Without a day the month's first counts.
    bool CheckIsOverAgeRequirement(int ageRequirement) const;

protected:
    void OnCreated() override;

private:
    void FillLists();
    void OnChanged(Dropdown& dropdown);

    // The first option of each is its heading.
    Ref<Dropdown> _dropdownDay, _dropdownMonth, _dropdownYear;
    Ref<Sprite> _inactiveDropdownSprite, _activeDropdownSprite;
    Ref<Text> _note;
    bool _isOverAgeRequirement = true;
    int _dataCollectionAgeRequirement = 13;
};

// One with links to the publisher's privacy policy and terms. A link that the settings do not name is not shown.
class StartupNoticeDialog : public StartupDialog {
    DESCRIBED(StartupNoticeDialog, StartupDialog)
public:
    void OpenDialog() override;
    void OnPrivacyPolicyButtonClick();
    void OnTermsOfServiceButtonClick();

private:
    Ref<SceneObject> _privacyPolicyButton, _termsOfServiceButton;
};

class PrivacyDialogController : public StartupNoticeDialog {
    DESCRIBED(PrivacyDialogController, StartupNoticeDialog)
};

class InAppPurchaseDialogController : public StartupNoticeDialog {
    DESCRIBED(InAppPurchaseDialogController, StartupNoticeDialog)
};

}
