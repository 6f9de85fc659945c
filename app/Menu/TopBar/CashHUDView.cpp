/*
 * Fills the cash and keys counters with what the player owns, without animation. If the
 * progression handler or the optional inventory service is missing, the counter keeps what it
 * showed.
 */
#include "app/Menu/TopBar/CashHUDView.h"

#include "app/Inventory/InventoryService.h"
#include "app/Save/PKXProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

void CashHUDView::SetCashText() {
    if (const auto* player = PKXProgressionHandler::Instance()) Show(player->GetNumGreenCash(), false);
}

void KeysHUDView::SetKeysText() {
    if (_inventoryService != nullptr) Show(_inventoryService->KeyCurrency(), false);
}

DESCRIBE(CashHUDView) {
    Field("_cashText", &Self::_label);
}
DESCRIBE(KeysHUDView) {
    InjectOptional(&Self::_inventoryService);
    Field("_keysText", &Self::_label);
}

}
