/*
 * Shows what a store product pays and whether the season pass is on offer. ShopItemView reads the
 * product of the IAPShopItem beside it from the catalog and matches each payout by its subtype to
 * prepared entries, whose objects it shows and whose texts it fills. SeasonPassShopItemView asks
 * about the pass on every frame and leads the player to its purchase.
 */
#include "app/Shop/Page/ShopItemViews.h"

#include "app/Navigation/NavigationCommands.h"
#include "app/Seasons/Pass/SeasonPassView.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPShopItem.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Text.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

void ShopItemView::OnCreated() {
    UpdateView();
}

void ShopItemView::UpdateView() {
    const ProductDefinition* product = IAPManager::InCatalog(GetComponent<IAPShopItem>()->ProductID);
    if (product == nullptr) return;
    // Only the general objects are hidden beforehand; those of the other three lists keep the
    // state they have until a payout shows them.
    for (const SubtypeSceneObjectList& entry : _generalObjects)
        SceneObjectUtility::SetSceneObjectsActive(entry.SceneObjects, false);
    for (const PayoutDefinition& payout : product->payouts) {
        for (const auto* list : {&_currencyObjects, &_generalObjects, &_boosterObjects, &_lifeObjects}) {
            // The entry's text need only occur somewhere in the payout's: an entry "Life" would
            // fit a payout "InfiniteLife". The order of the list matters, since the first that
            // fits decides.
            const auto first = std::ranges::find_if(*list, [&](const auto& entry) {
                return payout.subtype.find(entry.Subtype) != std::string::npos;
            });
            for (const SubtypeSceneObjectList& entry : *list) { // one for each thing that it pays
                if (first != list->end() && entry.Subtype == first->Subtype) SetupElements(entry, payout);
            }
        }
    }
}

void ShopItemView::SetupElements(const SubtypeSceneObjectList& entry, const PayoutDefinition& payout) {
    SceneObjectUtility::SetSceneObjectsActive(entry.SceneObjects, true);
    if (entry.QuantityText == nullptr) return;
    const int quantity = int(payout.quantity);
    if (payout.subtype.find("Infinite") != std::string::npos) {
        // Here the quantity is in minutes, and both variables give the whole time: 150 sets
        // NumHours to 2 and NumMinutes to 150, not to the remaining 30.
        entry.QuantityText->SetVariable("NumHours", quantity / 60);
        entry.QuantityText->SetVariable("NumMinutes", quantity);
    } else {
        const bool isCoins = payout.subtype == IAPProductSubtypes::SUBTYPE_COINS;
        // Coins stand as a bare number, anything else as a multiple: 3 becomes "x3".
        entry.QuantityText->SetText(isCoins ? ToText(quantity, "N0") : "x" + std::to_string(quantity));
    }
}

void SeasonPassShopItemView::UpdateView() {
    ToggleActive(SeasonProgressService::IsPassOffered());
}

void SeasonPassShopItemView::ToggleActive(bool toggle) {
    if (_toggleObject != nullptr) _toggleObject->SetActive(toggle);
}

void SeasonPassShopItemView::OpenSeasonPass() {
    _seasons->Initialize(); // right after a start the schedule is not read yet
    // Without a valid season there is nothing to go to, so the player stays in the shop.
    if (!SeasonProgressService::ValidSeasonIndexCache()) return;
    GoToSeasonPassCommand().Execute();
    // Searched for only after the command, as the view belongs to the page that it leads to.
    if (SeasonPassView* pass = World::Find<SeasonPassView>()) pass->OpenSeasonPassPurchaseModal();
}

DESCRIBE(ShopItemView) {
    Field<&Self::_currencyObjects>();
    Field<&Self::_generalObjects>();
    Field<&Self::_boosterObjects>();
    Field<&Self::_lifeObjects>();
}

DESCRIBE(SeasonPassShopItemView) {
    Inject(&Self::_seasons);
    Field<&Self::_toggleObject>();
    Operation<&Self::OpenSeasonPass>();
}

}
