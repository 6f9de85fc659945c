/*
 * Fills a background's card and keeps its lock, price and new mark up to date. Initialize looks up
 * the data by id and keeps the two callbacks; the drawing is left to ItemCard's ShowOffer, which
 * Show and OnCashChanged both call. Until an id with known data is set, the card counts as not
 * owned and cash changes pass it by.
 */
#include "app/Collection/Cards/BackgroundCollectionCard.h"

#include "app/Navigation/ShopDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/UI/Image.h"
#include "player/Collection/ItemServices.h"
#include "player/Collection/SeenService.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

void BackgroundCollectionCard::Initialize(std::string id, const Sprite* sprite, Action callback,
                                          Action purchaseCallback) {
    _id = std::move(id);
    _backgroundData = _backgroundDataService->GetBackgroundData(_id);
    _purchaseCallback = std::move(purchaseCallback);
    // Without a sprite the name, picture and press callback stay as they were, yet the offer below
    // is still drawn if the data exists.
    if (sprite != nullptr) {
        Owner().SetName(_id);
        backgroundImage->SetSprite(sprite);
        _callback = std::move(callback);
    } else {
        Log::Warning("Card sprite is null!");
    }
    if (_backgroundData != nullptr) Show();
}

bool BackgroundCollectionCard::Owned() const {
    return _backgroundData != nullptr &&
           IsOwned(*_backgroundData, _inventoryService->OwnedBackgrounds().contains(_id));
}

void BackgroundCollectionCard::Show() {
    ShowOffer(*_backgroundData, Owned());
    const bool isNew = Owned() && !_seenService->SeenBackgrounds().contains(_id);
    newLabel->SetActive(isNew);
    // Marked as seen as soon as it is shown, so the next Show drops the label. OnCashChanged calls
    // ShowOffer alone and so leaves the label standing.
    if (isNew) _seenService->AddSeenBackground(_id);
}

void BackgroundCollectionCard::OnCashChanged(int) {
    if (_backgroundData != nullptr) ShowOffer(*_backgroundData, Owned());
}

void BackgroundCollectionCard::OnClicked() {
    // The local copy keeps the function alive while it runs, even if the call sets this card up
    // anew.
    if (const Action callback = _callback) callback();
}

void BackgroundCollectionCard::OnPurchaseClicked() {
    ShopDialogs* dialogs = ShopDialogs::Instance();
    if (dialogs == nullptr || _backgroundData == nullptr || !CanPay(*_backgroundData)) return;
    // The card may be gone by the time the purchase is made, so it is checked first; the caller's
    // callback is held by copy and runs either way.
    const auto onPurchase = [self = Ref(this), purchased = _purchaseCallback] {
        if (self != nullptr) self->Show();
        if (purchased) purchased();
    };
    dialogs->InstantiateBackgroundShopDialog(_id, onPurchase, CurrencyToUse::GreenCash, "playerFeed",
                                             "editScene");
}

DESCRIBE(BackgroundCollectionCard) {
    Inject(&Self::_backgroundDataService);
    Field<&Self::backgroundImage>();
    Operation<&Self::OnClicked>();
    Operation<&Self::OnPurchaseClicked>();
}

}
