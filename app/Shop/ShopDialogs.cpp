/*
 * Opens the shop as a dialog and starts its transition.
 */
#include "app/Navigation/ShopDialogs.h"

#include "common/Purchases/Shops.h"

namespace Snorb {

void ShopDialogs::InstantiateShopDialog() {
    Dialog<ShopDialogController>("Shop/Dialog").TransitionInShop(false, false, {});
}

}
