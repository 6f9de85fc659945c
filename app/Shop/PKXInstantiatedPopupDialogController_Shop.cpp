/*
 * Fetches the shop's dialog by its template and starts it with TransitionInShop.
 */
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "common/Purchases/Shops.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiateShopDialog() {
    Dialog<ShopDialogController>("Shop/Dialog").TransitionInShop(false, false, {});
}

}
