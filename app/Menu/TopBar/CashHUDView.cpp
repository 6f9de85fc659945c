#include "app/Menu/TopBar/CashHUDView.h"

#include "app/Save/PKXProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

void CashHUDView::SetCashText() {
    if (ProgressionHandler* player = ProgressionHandler::Instance()) Show(player->GetCurrency2(), false);
}

void KeysHUDView::SetKeysText() {
    // TODO(InventoryService): InjectOptional it; when it is there, Show(its keys, false)
}

DESCRIBE(CashHUDView) {
    Field("_cashText", &Self::_label);
}
DESCRIBE(KeysHUDView) {
    Field("_keysText", &Self::_label);
}

}
