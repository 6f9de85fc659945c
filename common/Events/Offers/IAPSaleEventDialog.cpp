/*
 * Fills the dialog of a sale and turns button presses into claims or purchases. SetUpDialog pairs
 * each step with the panel of the same index, and the button hands that index to Take, which
 * claims gifts through the organizer and buys products through EventPurchases. What is already
 * taken is not stored here but read again every frame from the organizer and IAPManager, so a
 * purchase settled elsewhere shows up without a callback.
 */
#include "common/Events/Offers/IAPSaleEventDialog.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Offers/IAPSaleEvent.h"
#include "common/Events/Rewards/EventRewardIcons.h"
#include "common/Events/Screens/Showing.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void IAPSaleEventDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    const auto* sale = As<IAPSaleEventOrganizer>(Organizer());
    if (sale == nullptr) return;
    const std::vector<IAPEventStepData>& steps = sale->EventData().IAPEventSteps();
    for (size_t i = 0; i < _saleItems.size(); i++) {
        // Panels beyond the last step are hidden: with three panels and two steps, the third goes.
        // Steps beyond the last panel are not shown.
        Show(_saleItems[i]._panel, i < steps.size());
        if (i < steps.size()) SetUpPanel(_saleItems[i], *sale, int(i));
    }
    if (!steps.empty()) ShowWorth(steps.front().ProductID);
    ShowWhatIsTaken();
}

void IAPSaleEventDialog::OnFrame() {
    BaseEventDialog::OnFrame();
    ShowWhatIsTaken();
}

void IAPSaleEventDialog::ShowWhatIsTaken() {
    const auto* sale = As<IAPSaleEventOrganizer>(Organizer());
    if (sale == nullptr) return;
    const std::vector<IAPEventStepData>& steps = sale->EventData().IAPEventSteps();
    for (size_t i = 0; i < std::min(_saleItems.size(), steps.size()); i++) {
        // A priced step also counts as taken when its product is no longer for sale, even if this
        // step was not paid. Gifts skip that test, since the store does not sell them.
        const bool isTaken =
            sale->IsStepPaid(int(i)) ||
            (!steps[i].IsFreeReward() && !IAPManager::Instance()->IsForSale(steps[i].ProductID));
        Show(_saleItems[i]._purchaseButton, !isTaken);
        Show(_saleItems[i]._takenMark, isTaken);
    }
}

void IAPSaleEventDialog::SetUpPanel(const IAPSaleEventItemPanel& panel, const IAPSaleEventOrganizer& sale,
                                    int stepIndex) {
    const IAPEventStepData& step = sale.EventData().IAPEventSteps()[size_t(stepIndex)];
    for (size_t i = 0; i < panel._rewardParents.size(); i++) {
        SceneObject& slot = *panel._rewardParents[i];
        // Spare slots are switched off, which also keeps StepRewards[i] below within range.
        // Rewards beyond the last slot get no icon.
        slot.SetActive(i < step.StepRewards.size());
        if (!slot.ActiveSelf()) continue;
        const EventRewardParameter& reward = step.StepRewards[i];
        step.IsInChest(reward) ? ChestEventRewardIcon::Create(step.ChestType, slot)
                               : BaseEventRewardIcon::Create(reward, slot);
    }
    step.IsFreeReward() ? Write(panel._priceText, _freeText)
                        : EventPurchases::ShowPrice(*panel._priceText, step.ProductID);
    panel._purchaseButton->click.Add(*this, [this, stepIndex] { Take(stepIndex); });
}

void IAPSaleEventDialog::ShowWorth(const std::string& productID) {
    // Without a prefix the text is left as it stands. Otherwise a price of 4.99 and a multiplier
    // of 3 show the prefix and 14.97; an unknown product shows the no-price string.
    if (_valuePricePrefix.IsEmpty()) return;
    const Product* product = IAPManager::Instance()->GetProduct(productID);
    const std::string worth =
        product != nullptr ? IAPManager::FormatPrice(product->metadata.localizedPrice * _valueMultiplier)
                           : IAPManager::GetNoPriceString();
    Write(_valuePriceText, _valuePricePrefix.Text() + " " + worth);
}

void IAPSaleEventDialog::Take(int stepIndex) {
    auto* sale = As<IAPSaleEventOrganizer>(Organizer());
    if (sale == nullptr || stepIndex > sale->GetFinalEventStepIndex()) return CloseDialog();
    const IAPEventStepData& step = sale->EventData().IAPEventSteps()[size_t(stepIndex)];
    Button* button = _saleItems[size_t(stepIndex)]._purchaseButton;
    // Disabled before anything starts, so that a second press cannot start another purchase. The
    // last callback of Buy enables it again, while the one before it closes the dialog.
    button->SetInteractable(false);
    if (step.IsFreeReward()) {
        sale->UpdateEventProgress_Manual();
        return CloseDialog();
    }
    EventPurchases::Buy(
        step, sale->EventData().AnalyticsSubsource(), *this, [this] { CloseDialog(); },
        [button] { button->SetInteractable(true); });
}

void IAPSaleEventDialog::OpenDialog() {
    BaseEventDialog::OpenDialog();
    const auto* sale = As<IAPSaleEventOrganizer>(Organizer());
    if (sale == nullptr) return;
    for (int step = 0; step < sale->GetFinalEventStepIndex(); step++)
        AnalyticsManager::Instance()->SendPromoEventSeen(
            _eventID, sale->EventData().IAPEventSteps()[size_t(step)].ProductID, "");
}

DESCRIBE(IAPSaleEventItemPanel) {
    Field<&Self::_panel>();
    Field<&Self::_rewardParents>();
    Field<&Self::_purchaseButton>();
    Field<&Self::_priceText>();
    Field<&Self::_takenMark>();
}

// No code here fills _saleItems, so SetUpDialog has to cope with any number of panels.
DESCRIBE(IAPSaleEventDialog) {
    Field<&Self::_saleItems>();
    Field<&Self::_freeText>();
    Field<&Self::_valuePricePrefix>();
    Field<&Self::_valuePriceText>();
    Field<&Self::_valueMultiplier>();
}

}
