#pragma once
#include "common/Events/Offers/IAPTreasureEventDialog.h"
#include "common/Events/Screens/BaseEventIcon.h"

namespace Snorb {

// The game's treasure event. It opens from its icon, and as one of the ForcedPopups.
class EndlessDealsDialog : public IAPTreasureEventDialog {
    DESCRIBED(EndlessDealsDialog, IAPTreasureEventDialog)

public:
    // Switched off, the event runs without an icon and without a dialog.
    static bool IsSwitchedOn();

    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OpenDialog() override;
};

class EndlessDealsEventIcon : public SimpleEventIcon {
    DESCRIBED(EndlessDealsEventIcon, SimpleEventIcon)

protected:
    void SetUpIconInternal() override;
};

// Tells analytics what was taken.
class EndlessDealsItemPanel : public IAPTreasureEventItemPanel {
    DESCRIBED(EndlessDealsItemPanel, IAPTreasureEventItemPanel)

public:
    void SetUpEventItemPanel(const IAPTreasureEventOrganizer& organizer, int step, int activeIndex,
                             Action onStepSuccess, Action onStepComplete) override;

protected:
    void ClaimReward() override;
    void PurchaseProduct() override;

private:
    void Note(std::string_view operation) const;
    void ProcessRewardsForAnalytics() const;
};

}
