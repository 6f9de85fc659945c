/*
 * Sells the premium pass and shows its offer. The views take their price and their purchase from
 * the shared functions, which ask the store for the product behind one id. The promo view adds the
 * character at the end of the track and switches between an offer and a thank-you. It takes that
 * state from the inventory's cache when a season is shown, and from the purchase event after that.
 */
#include "app/Seasons/Pass/SeasonPassPurchase.h"

#include "app/Widgets/SceneObjectUtility.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

// Hands the store three callbacks, and whichever runs gives the button back. They hold the button
// by reference, so they may run only while it exists.
void SeasonPassPurchase::Start(Button& button, std::string_view subsource) {
    const auto failed = [&button] {
        button.SetInteractable(true);
        Log::Error("IAP: Season pass purchase failed!");
    };
    const auto deferred = [&button] {
        button.SetInteractable(true);
        Log::Warning("IAP: Season pass purchase deferred!");
    };
    // Nothing is granted here: this callback just frees the button and logs.
    const auto bought = [&button] { // the payout brings it
        button.SetInteractable(true);
        Log::Info("IAP: Season pass purchased successfully");
    };
    IAPManager& store = *IAPManager::Instance();
    const std::string productId = SeasonPassService::SeasonPassProductId();
    // Must come before PurchaseProduct. If the store answered within that call, disabling the
    // button afterwards would leave it dead.
    button.SetInteractable(false);
    store.SetIAPAnalytics("offer", productId, AnalyticsEventUtility::GetCurrentStorePlatformName(),
                          subsource);
    store.PurchaseProduct(productId, bought, failed, deferred, &button);
}

// Falls back to the store's text for a missing price when the product isn't known, so a caller has
// a text to show either way.
std::string SeasonPassPurchase::PriceText() {
    const std::string productId = SeasonPassService::SeasonPassProductId();
    if (const Product* product = IAPManager::Instance()->GetProduct(productId))
        return product->metadata.localizedPriceString;
    Log::Error("Can't find offer product: " + productId);
    return IAPManager::GetNoPriceString();
}

void SeasonPassPurchaseView::OnStarted() {
    if (_autoSetupPurchaseButton)
        _purchaseButton->click.Add(this, &SeasonPassPurchaseView::PurchaseSeasonPassVip);
    // Before the store is ready PriceText may find no product. Refreshing once it has initialized
    // replaces the fallback text with the real price.
    RefreshOn(IAPManager::Instance()->OnInitialize);
    SeasonView::OnStarted();
}

void SeasonPassPurchaseView::SetPurchaseCostText() {
    if (_priceText != nullptr) _priceText->SetText(SeasonPassPurchase::PriceText());
}

void SeasonPassPurchaseView::PurchaseSeasonPassVip() {
    SeasonPassPurchase::Start(*_purchaseButton, "feed");
}

// Asked anew in each frame, so the button follows the sale's start and end without an event.
void SeasonPassPromoView::OnFrame() {
    _purchaseButton->Owner().SetActive(SeasonProgressService::IsPassForSale());
}

void SeasonPassPromoView::OnStarted() {
    SeasonPassService::OnSeasonPassVipPurchased().Add(this, &SeasonPassPromoView::OnVipPurchased);
    SeasonPassPurchaseView::OnStarted();
}

// The store says its thanks first.
void SeasonPassPromoView::OnVipPurchased() {
    StartRoutine([this]() -> Routine {
        co_await Until([] { return !EventPurchases::IsShowingIAPDialog(); });
        SetSeasonPassPromoState(SeasonPassPromoState::Unlocked);
    });
}

// The base class sets the price, so its version has to run as well.
void SeasonPassPromoView::ShowSeason(const Season& season) {
    SeasonPassPurchaseView::ShowSeason(season);
    const std::string name = _seasonPassService->GetSeasonChaseCharacterName(season.Index());
    if (_chaseCharacterNameText != nullptr) _chaseCharacterNameText->SetText(name);
    // Without a name there is no character to look up, and the image keeps its sprite while the
    // name text becomes empty.
    if (_chaseCharacterImage != nullptr && !name.empty())
        _chaseCharacterImage->SetSprite(_resourceService->GetCharacter(name)->Sprite);
    SetSeasonPassPromoState(InventoryService::IsSeasonPassVipActiveCache() ? SeasonPassPromoState::Unlocked
                                                                           : SeasonPassPromoState::Locked);
}

// The two objects exclude each other: Locked shows the offer, Unlocked the thank-you.
void SeasonPassPromoView::SetSeasonPassPromoState(SeasonPassPromoState state) {
    const bool isLocked = state == SeasonPassPromoState::Locked;
    if (_descriptionText != nullptr) _descriptionText->SetText(LocalisedText(LockedString));
    SceneObjectUtility::SetSceneObjectActive(_promoObject, isLocked);
    SceneObjectUtility::SetSceneObjectActive(_purchasedObject, !isLocked);
}

DESCRIBE(SeasonPassPurchaseView) {
    Inject(&Self::_seasonPassService);
    Field<&Self::_purchaseButton>("purchaseButton");
    Field<&Self::_priceText>("priceText");
    Field<&Self::_autoSetupPurchaseButton>("autoSetupPurchaseButton");
}
// The button and the price are described by the base class, so just the additions stand here.
DESCRIBE(SeasonPassPromoView) {
    Inject(&Self::_resourceService);
    Field<&Self::_descriptionText>("descriptionText");
    Field<&Self::_chaseCharacterNameText>("chaseCharacterNameText");
    Field<&Self::_chaseCharacterImage>("chaseCharacterImage");
    Field<&Self::_promoObject>("promoObject");
    Field<&Self::_purchasedObject>("purchasedObject");
}

}
