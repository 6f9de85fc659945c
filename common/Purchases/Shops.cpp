/*
 * Decides which store offers are visible on the shop's page, in its dialog and in the promo shop.
 * Page and dialog each leave this to a ShopOffers, which treats the season passes apart from all
 * other items and refreshes itself after a purchase. The dialog prepares its offers before it
 * opens. The promo shop instead creates its items once, from templates chosen by a configuration,
 * and is destroyed when the player leaves it.
 */
#include "common/Purchases/Shops.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/IAPShopItem.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

static void SendStoreVisit(std::string_view viewLocation) {
    AnalyticsManager::Instance()->SendFirstIapStoreVisit(viewLocation);
}

// ---- the offers

void ShopOffers::OnStarted() {
    IAPDialogsController::Instance()->UpdateStoreHUD.Add(this, &Self::OnPurchaseComplete);
}

// The passes are taken out because SetActiveSeasonPassPanel decides which kind of them shows. Left
// in, HideInactivePurchases would turn on both kinds at once.
std::vector<IAPShopItem*> ShopOffers::ShopItems() const {
    std::vector<IAPShopItem*> items = GetComponentsInChildren<IAPShopItem>(true);
    for (const auto* passes : {&_premiumPassShopItems, &_extraMovesPassShopItems}) {
        for (IAPShopItem* pass : *passes) std::erase(items, pass);
    }
    return items;
}

void ShopOffers::HideInactivePurchases() {
    const std::set<std::string> bought = ProgressionHandler::Instance()->GetOneTimePurchasesHashSet();
    for (IAPShopItem* item : ShopItems()) {
        // This works both ways: an item hidden earlier comes back if it is active again. The
        // record of purchases counts only for one-time items, so a coin pack that can be bought
        // repeatedly stays.
        item->Owner().SetActive(item->IsProductActive() &&
                                !(item->OneTimePurchase() && bought.contains(item->ProductID)));
    }
}

void ShopOffers::SetActiveSeasonPassPanel(bool useMovesPanel, const Action& addMovesCallback) {
    for (IAPShopItem* pass : _premiumPassShopItems)
        pass->Owner().SetActive(!useMovesPanel && pass->IsProductActive());
    for (IAPShopItem* pass : _extraMovesPassShopItems) {
        pass->Owner().SetActive(useMovesPanel && pass->IsProductActive());
        // Set whichever panel is chosen, so a call with an empty callback also clears the one left
        // by an earlier visit; otherwise a later purchase could add moves to a level long gone.
        pass->SetPurchaseSuccessCallback(addMovesCallback);
    }
}

// The common refresh leaves the passes alone, so a bought pass is hidden here. Its callback is
// dropped too, as it belongs to the visit in which the pass was bought.
void ShopOffers::OnPurchaseComplete(std::string productId) {
    HideInactivePurchases();
    for (const auto* passes : {&_premiumPassShopItems, &_extraMovesPassShopItems}) {
        for (IAPShopItem* pass : *passes) {
            if (pass->ProductID != productId) continue;
            pass->Owner().SetActive(false);
            pass->SetPurchaseSuccessCallback({});
        }
    }
}

// ---- the page

void ShopPageController::OnCreated() {
    // Only the page that gets the slot goes on to the base class's set-up.
    if (_instance.TakeOrDestroy(*this)) BasePageController::OnCreated();
}

void ShopPageController::OnStarted() {
    _offers->HideInactivePurchases();
    _offers->SetActiveSeasonPassPanel(false, {});
}

// The plain pass is chosen anew at each focus, since whether a pass is active may have changed
// since the last one.
void ShopPageController::OnPageFocus() {
    _offers->SetActiveSeasonPassPanel(false, {});
    SendStoreVisit("main_menu");
}

// ---- the dialog

void ShopDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    IAPDialogsController::Instance()->OnPurchaseCompleteDialogClosed.Add(this, &Self::CloseDialog);
}

void ShopDialogController::OnFrame() {
    // This dialog can be opened again and so exists while closed, which is why it asks first. The
    // promo shop has no such state.
    if (IsDialogShowing()) _storeCoinsView->ShowAllCoins();
}

void ShopDialogController::TransitionInShop(bool showShopBackgroundOverlay, bool useMovesPanel,
                                            const Action& addMovesCallback) {
    // Scrolling is stopped before the position is reset; a movement left from the last visit could
    // otherwise carry the content away from its start.
    _shopContent->StopMovement();
    _shopContent->Content()->GetRect()->SetAnchoredPosition({0, 0});
    if (_backgroundOverlayImage != nullptr) _backgroundOverlayImage->SetEnabled(showShopBackgroundOverlay);
    _offers->HideInactivePurchases();
    _offers->SetActiveSeasonPassPanel(useMovesPanel, addMovesCallback);
    // Without a main menu there is a level underneath, and the visit is reported as such.
    SendStoreVisit(MainMenuInputController::Instance() == nullptr ? "game_overlay" : "main_menu_overlay");
    OpenDialog();
}

// ---- the promo shop

void PromoShopDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    InstantiateShopItems(RemoteOr(PromoShopRemoteConfig::Instance(), _defaultConfig));
    IAPDialogsController::Instance()->OnPurchaseCompleteDialogClosed.Add(this, &Self::CloseDialog);
}

void PromoShopDialogController::InstantiateShopItems(const PromoShopConfig& config) {
    for (const IAPShopItem* item : _shopItemTemplates) {
        // The first match wins. If coin_pack_id and bundle_id_0 name the same product, it goes to
        // the coin spot and the first bundle spot gets nothing from it. A template that the
        // configuration does not name is not created, and an id without a template leaves its spot
        // empty.
        SceneObject* spot = item->ProductID == config.coin_pack_id  ? _coinPackSpot.Get()
                            : item->ProductID == config.bundle_id_0 ? _bundleSpot0.Get()
                            : item->ProductID == config.bundle_id_1 ? _bundleSpot1.Get()
                                                                    : nullptr;
        if (spot != nullptr) Instantiate(*item, spot)->Owner().SetActive(true);
    }
}

void PromoShopDialogController::OnFrame() {
    _storeCoinsView->ShowAllCoins();
}

// The callback is taken by value since it is a member of the dialog being destroyed; the copy
// lasts until it has been called.
void PromoShopDialogController::Leave(Action next) {
    DestroyDialog(true);
    if (next) next();
}

DESCRIBE(ShopOffers) {
    Field<&Self::_premiumPassShopItems>();
    Field<&Self::_extraMovesPassShopItems>();
}

DESCRIBE(ShopPageController) {
    Field<&Self::_offers>();
}

DESCRIBE(ShopDialogController) {
    Field<&Self::_offers>();
    Field<&Self::_storeCoinsView>();
    Field<&Self::_backgroundOverlayImage>();
    Field<&Self::_shopContent>();
}

DESCRIBE(PromoShopDialogController) {
    Field<&Self::_coinPackSpot>();
    Field<&Self::_bundleSpot0>();
    Field<&Self::_bundleSpot1>();
    Field<&Self::_defaultConfig>();
    Field<&Self::_shopItemTemplates>();
    Field<&Self::_storeCoinsView>();
    Operation<&Self::OpenMainShop>();
}

}
