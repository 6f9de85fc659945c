/*
 * Connects a shop item to the purchase dialog of the season pass. On creation it wires the button,
 * fills in the text and shows or hides the part for players with adverts; a press then hands the
 * dialog the event ID, the analytics names and the item's callbacks.
 */
#include "common/Events/SeasonPass/PremiumPassIAPShopItem.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "common/Events/SeasonPass/SeasonPassSideDialogs.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"

namespace Common {

void PremiumPassIAPShopItem::OnCreated() {
    _purchaseButton->click.Add(this, &PremiumPassIAPShopItem::ShowPremiumPassDialog);
    // The text is set below and again once the purchases are initialised, as that may come after
    // this item was created.
    IAPManager::Instance()->OnInitialize.Add(*this, [this] { UpdateText(); });
    UpdateText();
    ShowNonPayerOnlyContent();
}

bool PremiumPassIAPShopItem::CanSeasonPassVIPBeUnlocked() const {
    const SeasonPassEventOrganizer* pass = SeasonPassEventOrganizer::First();
    return pass != nullptr && pass->CanUnlockVIP(ProductID);
}

bool PremiumPassIAPShopItem::RunsWithCurrentAdState() const {
    // With _nonPaidOnly the adverts must be on, with _paidOnly they must be off, and with neither
    // the item runs in both cases. If both are set, _nonPaidOnly decides.
    return _nonPaidOnly ? AdsProviderBase::InterstitialsAreEnabled()
                        : !_paidOnly || !AdsProviderBase::InterstitialsAreEnabled();
}

void PremiumPassIAPShopItem::ShowNonPayerOnlyContent() {
    Show(_freePlayerContentParent, AdsProviderBase::InterstitialsAreEnabled());
}

// Who has bought it hears of the success and then, as on every way out, of the failure.
void PremiumPassIAPShopItem::ShowPremiumPassDialog() {
    const SeasonPassEventOrganizer* pass = SeasonPassEventOrganizer::First();
    PremiumPassUnlockDialog* dialog = PremiumPassUnlockDialog::Instance();
    // Without a pass or a dialog no callback runs, not even the one for the attempt.
    if (pass == nullptr || dialog == nullptr) return;
    dialog->Offer(pass->EventID(), {.analyticsItemType = _analyticsItemType,
                                    .analyticsItemName = _analyticsItemName,
                                    .analyticsSubsource = _analyticsSubsource,
                                    .showExtraMovesRibbon = _isExtraMovesPurchase,
                                    .onActivatePremium = _onSuccess,
                                    .onCloseDefault = _onFailed});
    if (_onAttempt) _onAttempt();
}

DESCRIBE(PremiumPassIAPShopItem) {
    Field<&Self::_isExtraMovesPurchase>();
    Field<&Self::_nonPaidOnly>();
    Field<&Self::_paidOnly>();
    Field<&Self::_freePlayerContentParent>();
}

}
