/*
 * Shows one season item, sticker or background, with its price in tokens or cash, and a tick once
 * it is owned. Both Initialize methods lead to Show, which keeps the item as the target; after
 * that UpdatePurchaseButtonState redraws tick and button from the inventory whenever the pass, the
 * cash or the collection changes. The view button on the same object adds the reward badges and
 * opens the info dialog.
 */
#include "app/Collection/Cards/SeasonCollectionCard.h"

#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/ShopDialogs.h"
#include "engine/Container/SignalBus.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"

namespace Snorb {

void SeasonCollectionCard::OnCreated() {
    // Takes any arguments, so one function serves three events with different payloads. The
    // payloads are ignored because the state is read afresh from the inventory.
    const auto update = [this](const auto&...) { UpdatePurchaseButtonState(); };
    _signalBus->On<SeasonPassUpdatedSignal>().Add(*this, update);
    PKXProgressionHandler::OnGreenCashChanged().Add(*this, update);
    InventoryService::OnStickerBackgroundCollectionChanged().Add(*this, update);
}

void SeasonCollectionCard::InitializeSeasonPassStickerCard(const StickerData& stickerData) {
    Show(stickerData, *_stickerImage, stickerData.stickerSprite);
}

void SeasonCollectionCard::InitializeSeasonPassBackgroundCard(const BackgroundData& backgroundData) {
    Show(backgroundData, *_backgroundImage, backgroundData.backgroundSprite);
}

void SeasonCollectionCard::Show(const ItemData& item, Image& image, const Sprite* sprite) {
    // Only the address is kept, so the item's data must outlive its use by this card.
    _target = &item;
    // The kind is told by which image was passed, so the argument has to be one of the card's own
    // two images.
    _isSticker = &image == _stickerImage.Get();
    _stickerImage->Owner().SetActive(_isSticker);
    _backgroundImage->Owner().SetActive(!_isSticker);
    image.SetSprite(sprite);
    // This one answer picks both the price and the icon; HasEnoughCurrencyToPurchase asks the same
    // question, so the price shown and the purse checked agree.
    const bool costsTokens = item.PurchasableByTokens();
    _priceText->SetText(Format("{0:n0}", costsTokens ? item.SeasonTokenCost() : item.SnorbbuckCost));
    _currencyIconTokens->SetActive(costsTokens);
    _currencyIconVerozavoze->SetActive(!costsTokens);
    UpdatePurchaseButtonState();
}

// Items are looked up by their sprite path, in the list that fits their kind. Without a target the
// answer is no.
bool SeasonCollectionCard::Owned() const {
    return _target != nullptr && (_isSticker ? _inventory->OwnedStickers() : _inventory->OwnedBackgrounds())
                                     .contains(_target->SpritePath);
}

bool SeasonCollectionCard::HasEnoughCurrencyToPurchase(const ItemData& data) const {
    return data.PurchasableByTokens()
               ? _inventory->CurrentSeasonCurrency() >= data.SeasonTokenCost()
               : PKXProgressionHandler::Instance()->GetNumGreenCash() >= data.SnorbbuckCost;
}

void SeasonCollectionCard::UpdatePurchaseButtonState() {
    // Enabling and the events can come before the first Show, when there is nothing to draw yet.
    if (_target == nullptr) return;
    SetPlaced(Owned());
    // An owned item loses the button, and so does one that is not for sale; an item that is merely
    // too dear keeps it, greyed out by the next line.
    _purchaseButton->Owner().SetActive(!Owned() && _target->Purchasable());
    _purchaseButton->SetInteractable(HasEnoughCurrencyToPurchase(*_target));
}

void SeasonCollectionCard::HidePurchaseButton() {
    // Holds until the next UpdatePurchaseButtonState, which decides again from the inventory.
    _purchaseButton->Owner().SetActive(false);
}

void SeasonCollectionCard::OnPurchaseClicked() {
    ShopDialogs* dialogs = ShopDialogs::Instance();
    if (dialogs == nullptr || Owned() || !HasEnoughCurrencyToPurchase(*_target)) return;
    // Both dialogs are opened through one pointer to a method, so their parameter lists must stay
    // alike. The callback is left empty: the collection event subscribed to in OnCreated redraws
    // the card.
    const auto open = _isSticker ? &ShopDialogs::InstantiateStickerShopDialog
                                 : &ShopDialogs::InstantiateBackgroundShopDialog;
    (dialogs->*open)(_target->SpritePath, {}, _target->CurrencyToUse(), "collectionScreen",
                     AnalyticsEventService::GetAnalyticsCurrentSeasonId());
}

// ---- its tap

void StickerAndBackgroundViewButton::Setup(const StickerData& sticker, bool owned) {
    // Each Setup clears the other pointer, so a reused button never opens the dialogs of two
    // items.
    _sticker = &sticker;
    _background = nullptr;
    ShowMarks(sticker, owned);
}

void StickerAndBackgroundViewButton::Setup(const BackgroundData& background, bool owned) {
    _sticker = nullptr;
    _background = &background;
    ShowMarks(background, owned);
}

void StickerAndBackgroundViewButton::ShowMarks(const ItemData& item, bool owned) {
    // The card has to sit on the same object as this button.
    SeasonCollectionCard& card = *GetComponent<SeasonCollectionCard>();
    card.SetVIP(item.GetRewardType() == SeasonPassRewardType::Vip);
    card.SetLeaderboard(item.GetRewardType() == SeasonPassRewardType::Leaderboard);
    // For an item passed as not owned, tick and purchase button stay as the card itself last set
    // them.
    if (!owned) return;
    card.SetPlaced(true);
    card.HidePurchaseButton();
}

void StickerAndBackgroundViewButton::OpenDialog() {
    CollectionDialogs* dialogs = CollectionDialogs::Instance();
    if (dialogs == nullptr) return;
    // Before any Setup both pointers are null and a tap opens nothing.
    if (_sticker != nullptr) dialogs->InstantiateStickerInfoDialog(*_sticker);
    if (_background != nullptr) dialogs->InstantiateBackgroundInfoDialog(*_background);
}

DESCRIBE(SeasonCollectionCard) {
    Inject(&Self::_inventory, &Self::_signalBus);
    Field<&Self::_backgroundImage>("backgroundImage");
    Field<&Self::_stickerImage>("stickerImage");
    Field<&Self::_placedImage>("placedImage");
    Field<&Self::_vipImage>("vipImage");
    Field<&Self::_leaderboardImage>("leaderboardImage");
    Field<&Self::_purchaseButton>("purchaseButton");
    Field<&Self::_priceText>("priceText");
    Field<&Self::_currencyIconTokens>();
    Field<&Self::_currencyIconVerozavoze>();
    Operation<&Self::OnPurchaseClicked>();
}

DESCRIBE(StickerAndBackgroundViewButton) {
    Operation<&Self::OpenDialog>();
}

}
