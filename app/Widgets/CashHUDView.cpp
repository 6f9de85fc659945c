/*
 * Fills the cash and key counters with what Cargo::Landed makes of the amount owned.
 */
#include "app/Widgets/CashHUDView.h"

#include "common/Rewards/Cargo.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void CashHUDView::SetCashText(bool animate) {
    Show(Cargo::Landed(PKXProgressionHandler::Instance()->GetNumGreenCash(), EventRewardType::GreenCash),
         animate);
}

// Without an inventory the text stays as it is. Keys have no reward type of their own here and go
// as Custom with the name "Key".
void KeysHUDView::SetKeysText() {
    if (_inventoryService != nullptr)
        Show(Cargo::Landed(_inventoryService->KeyCurrency(), EventRewardType::Custom, "Key"), false);
}

// Both views bind the label of their base, each under its own field name.
DESCRIBE(CashHUDView) {
    Field<&Self::_label>("_cashText");
}
DESCRIBE(KeysHUDView) {
    InjectOptional(&Self::_inventoryService);
    Field<&Self::_label>("_keysText");
}

}
