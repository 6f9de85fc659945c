#pragma once
#include "common/Events/Screens/BaseEventDialog.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class IAPSaleEventOrganizer;

// The parts of a sale's dialog that show one step.
struct IAPSaleEventItemPanel {
    RECORD(IAPSaleEventItemPanel)
    Ref<SceneObject> _panel;
    std::vector<Ref<SceneObject>> _rewardParents;
    Ref<Button> _purchaseButton;
    Ref<Text> _priceText;
    Ref<SceneObject> _takenMark; // in place of the button of a step that is paid
};

// A sale's steps, each with its rewards and its price. It starts purchases; the organizer pays.
class IAPSaleEventDialog : public BaseEventDialog {
    DESCRIBED(IAPSaleEventDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OpenDialog() override;

protected:
    void OnFrame() override;

private:
    void ShowWhatIsTaken();
    void SetUpPanel(const IAPSaleEventItemPanel& panel, const IAPSaleEventOrganizer& sale, int stepIndex);
    void ShowWorth(const std::string& productID);
    void Take(int stepIndex);

    std::vector<IAPSaleEventItemPanel> _saleItems;
    LocalisedText _freeText, _valuePricePrefix;
    Ref<Text> _valuePriceText;
    int _valueMultiplier = 1;
};

}
