/*
 * Runs the purchase of a store offer from button press to answer, for one product or for several
 * treated as one. The base class holds the callbacks and analytics texts and hands each change on
 * to the items of a group. A single item fills its texts from the store's listing, locks its
 * button while a purchase is pending and passes the store's answer to the callback set for it. A
 * group keeps no purchase logic: it answers for its items and forwards to them.
 */
#include "common/Purchases/IAPShopItem.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

// The arguments go on to the items as they came, so an empty one leaves each item its own value
// and not the group's.
void IAPShopItemBase::SetIAPAnalytics(Text itemType, Text itemName, Text source, Text subsource) {
    if (!itemType.empty()) _analyticsItemType = itemType;
    if (!itemName.empty()) _analyticsItemName = itemName;
    if (!subsource.empty()) _analyticsSubsource = subsource;
    for (IAPShopItem* item : ShopItems()) item->SetIAPAnalytics(itemType, itemName, source, subsource);
}

// The pointer to member picks which of the four callbacks is set. Each item of a group gets its
// own copy, so a purchase of any of them reaches the screen.
void IAPShopItemBase::Set(Action IAPShopItemBase::* member, const Action& callback) {
    this->*member = callback;
    for (IAPShopItemBase* item : ShopItems()) item->Set(member, callback);
}

// Items are paired by position: with three here and two in the other, the third keeps what it had.
// Product, analytics texts and the one-time callback are not copied.
void IAPShopItemBase::CopyInternalsFrom(const IAPShopItemBase* other) {
    if (other == nullptr) return;
    for (const auto member : {&Self::_onAttempt, &Self::_onSuccess, &Self::_onFailed, &Self::_onDeferred})
        this->*member = other->*member;
    // This takes the other's overall answer, not its bare flag: for a single product that includes
    // whether the store has it for sale at this moment.
    SetProductActive(other->IsProductActive());
    const std::vector<IAPShopItem*> own = ShopItems(), others = other->ShopItems();
    for (size_t i = 0; i < std::min(own.size(), others.size()); i++) own[i]->CopyInternalsFrom(others[i]);
}

// The items take copies first; the move into this object's own member empties the parameter and so
// has to come last.
void IAPShopItemBase::OverrideOneTimePurchaseCallback(ProductAction callback) {
    for (IAPShopItem* item : ShopItems()) item->OverrideOneTimePurchaseCallback(callback);
    _onOneTimePurchase = std::move(callback);
}

void IAPShopItemBase::ResetOneTimePurchaseCallback() {
    OverrideOneTimePurchaseCallback(RecordOneTimePurchase);
}

void IAPShopItemBase::RecordOneTimePurchase(const std::string& productId) {
    ProgressionHandler::Instance()->AddOneTimePurchase(productId);
}

void IAPShopItemBase::SendViewPromoAnalytic(Text source) const {
    AnalyticsManager::Instance()->SendPromoEventSeen(source, ProductID, "");
}

// ---- one product

void IAPShopItem::OnCreated() {
    _purchaseButton->click.Add(this, &IAPShopItem::PurchaseProduct);
    // A store that starts late fills the texts then.
    IAPManager::Instance()->OnInitialize.Add(this, &IAPShopItem::UpdateText);
    UpdateText();
}

// Both must agree: the flag set by the screen and the store itself, which is asked anew at each
// call.
bool IAPShopItem::IsProductActive() const {
    return IAPShopItemBase::IsProductActive() && IAPManager::Instance()->IsForSale(ProductID);
}

// Checked each frame, so an offer that ends while it is on show disappears. Turning it on again is
// left to others, such as ShopOffers::HideInactivePurchases.
void IAPShopItem::OnFrame() {
    if (!IsProductActive()) Owner().SetActive(false);
}

void IAPShopItem::UpdateText() {
    const Product* product = IAPManager::Instance()->GetProduct(ProductID);
    if (product == nullptr) {
        if (_priceText != nullptr) _priceText->SetText(IAPManager::GetNoPriceString());
        return;
    }
    const ProductMetadata& listing = product->metadata;
    // Stores add the app's name.
    std::string title = listing.localizedTitle.substr(0, listing.localizedTitle.find('('));
    // "Coins (Game)" is cut to "Coins " above and to "Coins" here. A title without a bracket stays
    // whole, and one of blanks alone becomes empty, since npos + 1 is 0.
    title.erase(title.find_last_not_of(" \t") + 1);
    if (_titleText != nullptr) _titleText->SetText(std::move(title));
    if (_descriptionText != nullptr) _descriptionText->SetText(listing.localizedDescription);
    if (_priceText != nullptr) _priceText->SetText(listing.localizedPriceString);
}

void IAPShopItem::PurchaseProduct() {
    _purchaseButton->SetInteractable(false);
    if (_onAttempt) _onAttempt();
    IAPManager& store = *IAPManager::Instance();
    store.SetIAPAnalytics(_analyticsItemType, ProductID, "", _analyticsSubsource);
    // The moves are fixed when the button is pressed, so a change of Moves while the store is busy
    // does not alter what this purchase brings.
    const auto onSuccess = [this, moves = Moves] {
        _paidMoves = moves;
        OnPurchaseSuccess();
    };
    store.PurchaseProduct(
        ProductID, onSuccess, [this] { Answer(_onFailed); }, [this] { Answer(_onDeferred); }, this, Moves);
}

// The callback is taken by value because it may replace the member it came from or destroy this
// item. For the same reason the button is released first: nothing of the item is touched after the
// call.
void IAPShopItem::Answer(Action callback) {
    _purchaseButton->SetInteractable(true);
    if (callback) callback();
}

// The screen hears of it last, since it may go with all its items.
void IAPShopItem::OnPurchaseSuccess() {
    // With the default callback the product is already recorded when the screen hears of it, so a
    // screen that then refreshes its offers finds it among those bought.
    if (_oneTimePurchase) {
        if (_onOneTimePurchase) _onOneTimePurchase(ProductID);
        Owner().SetActive(false);
    }
    Answer(_onSuccess);
}

// ---- a group

bool MultiIAPShopItem::OneTimePurchase() const {
    return std::any_of(_shopItems.begin(), _shopItems.end(),
                       [](const auto& item) { return item->OneTimePurchase(); });
}

void MultiIAPShopItem::SetOneTimePurchase(bool isOneTime) {
    for (IAPShopItem* item : _shopItems) item->SetOneTimePurchase(isOneTime);
}

bool MultiIAPShopItem::IsProductActive() const {
    // A group stays active as long as one of its items is; an empty group is not. The group's own
    // flag plays no part in the answer.
    return std::any_of(_shopItems.begin(), _shopItems.end(),
                       [](const auto& item) { return item->IsProductActive(); });
}

void MultiIAPShopItem::SendViewPromoAnalytic(Text source) const {
    for (const IAPShopItem* item : _shopItems) item->SendViewPromoAnalytic(source);
}

DESCRIBE(IAPShopItemBase) {
    Field<&Self::ProductID>();
    Field<&Self::_isProductActive>();
    Field<&Self::_analyticsItemType>();
    Field<&Self::_analyticsItemName>();
    Field<&Self::_analyticsSubsource>();
}

DESCRIBE(IAPShopItem) {
    Field<&Self::_oneTimePurchase>("OneTimePurchase");
    Field<&Self::_purchaseButton>();
    Field<&Self::_titleText>();
    Field<&Self::_descriptionText>();
    Field<&Self::_priceText>();
}

DESCRIBE(MultiIAPShopItem) {
    Field<&Self::_shopItems>();
}

DESCRIBE(IAPRestorePurchasesButton) {}

}
