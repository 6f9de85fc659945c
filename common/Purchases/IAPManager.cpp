/*
 * Sells products through the store and follows each purchase to its end. PurchaseProduct files the
 * callbacks in _openPurchases under a JSON note that goes to the store with the purchase; the
 * store's answers, ProcessPurchase, OnPurchaseFailed and OnDeferredPurchase, bring that note back
 * and so find the callbacks again. The note also names the buyer, so ProcessPurchase and
 * OnPurchaseFailed can pass over an answer meant for another account. Ordered goods are kept on
 * the device by offer, since the answer may come in a later run. OnFrame connects again after a
 * refusal and stops waiting for a silent store.
 */
#include "common/Purchases/IAPManager.h"

#include "common/Debug/DebugLogger.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "common/Json/SerializeJSON.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Rewards/Views/RewardTimeSuffixes.h"
#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "common/Values/TextUtility.h"
#include "engine/App/Device.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Drawers.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

using Level = DebugLogger::LogLevel;

void Note(std::string_view text, Level level = Level::LOG) {
    DebugLogger::UpdateDebugText(DebugLogger::DebugLogType::IAP, level, "IAPManager", text);
}

const Kept<std::map<std::string, IAPManager::Goods>> Orders{"OrderedPromos"}; // by offer, events' as well

PurchaseNote ReadNote(const std::string& text) {
    if (text.empty()) return {};
    PurchaseNote note = SerializeJSON::FromJson<PurchaseNote>(text);
    if (note.buyer.empty()) note.buyer = Drawers::Home(); // bought before he had an account
    return note;
}

// The store knows nothing of accounts, and may answer while another player is here.
bool IsAnothers(const PurchaseNote& note) {
    return DeviceStore::HasDrawer(note.buyer);
}

std::string Or(const std::string& value, std::string_view defaultValue) {
    return value.empty() ? std::string(defaultValue) : value;
}

}

// ---- the store

void IAPManager::OnCreated() {
    if (_instance.Take(*this)) _lastTouch = Clock::RealSeconds();
}

void IAPManager::Initialize() {
    if (!_isInitialized) InitializePurchasing();
}

void IAPManager::InitializePurchasing(std::vector<ProductDefinition> moreProducts) {
    Note("Configuring IAP");
    std::vector<ProductDefinition> products = _catalog->products;
    if (products.empty()) {
        Note("IAP Catalog empty", Level::ERROR);
    } else {
        Note("Populating IAP Catalog");
    }
    // A product passed in replaces the catalogue's product of the same id: a catalogue of A and B
    // with B and C passed in gives A, B and C, with B as passed in.
    std::erase_if(products, [&](const ProductDefinition& product) {
        return std::ranges::count(moreProducts, product.id, &ProductDefinition::id) > 0;
    });
    products.insert(products.end(), moreProducts.begin(), moreProducts.end());
    _products = std::move(products);
    ConnectToStore();
}

void IAPManager::ConnectToStore() {
    Note("Initializing IAP");
    // No value means that no refusal stands, so AskStoreAgain keeps still while this attempt runs;
    // OnInitializeFailed starts the count again from 0.
    _secondsSinceRefusal.reset();
    _store->Initialize(_products, this);
}

// After a pause, and only if somebody looks for a price.
void IAPManager::AskStoreAgain() {
    if (_isInitialized || !_secondsSinceRefusal) return;
    *_secondsSinceRefusal += Clock::StepSeconds();
    // The mark is taken only when the pause is over, so a price missed early is not lost. With a
    // pause of 30 seconds, one missed at second 5 leads to a new attempt at second 30.
    if (*_secondsSinceRefusal >= _retrySeconds && std::exchange(_isPriceMissed, false)) ConnectToStore();
}

void IAPManager::OnInitialized() {
    _isInitialized = true;
    OnInitialize();
    Note("Initialized IAP on " + Device::Platform());
}

void IAPManager::OnInitializeFailed(InitializationFailureReason reason, Text message) {
    Note(Format("Purchasing failed to initialize. Reason: {0}\nMessage: {1}", reason, message), Level::ERROR);
    _secondsSinceRefusal = 0;
}

const Product* IAPManager::GetProduct(Text productId) const {
    if (!_isInitialized) _isPriceMissed = true;
    return _isInitialized ? _store->WithID(productId) : nullptr;
}

const ProductDefinition* IAPManager::InCatalog(Text productId) {
    const auto* catalog = Assets::Load<ProductCatalog>("Shop/ProductCatalog");
    return catalog != nullptr ? FindBy(catalog->products, &ProductDefinition::id, productId) : nullptr;
}

bool IAPManager::IsForSale(Text productId) const {
    const Product* product = GetProduct(productId);
    // One payout that is due is enough. A known product without payouts is not for sale.
    return product == nullptr || // it has no price yet
           std::ranges::any_of(product->definition.payouts,
                               [&](const auto& payout) { return IsPayoutDue(payout, productId); });
}

bool IAPManager::IsPayoutDue(const PayoutDefinition& payout, Text productId) const {
    return payout.type != PayoutType::Other || EventManager::Instance()->IsForSale(payout.subtype, productId);
}

std::string IAPManager::GetNoPriceString() {
    // The dashes take the places of the zeros, so the currency sign and separators stay: $0.00
    // becomes $-.-- in US form.
    std::string price = FormatPrice(0);
    std::ranges::replace(price, '0', '-');
    return price;
}

std::string IAPManager::FormatPrice(double price) {
    return ToText(price, "C");
}

// ---- a purchase

void IAPManager::QueuePage(IAPPageType page, const std::string& productId) const {
    const Product* product = GetProduct(productId);
    IAPDialogsController::Instance()->QueueDialog(page,
                                                  product != nullptr ? product->metadata.localizedTitle : "");
}

bool IAPManager::OpenPurchase::Tell(const Action& callback) const {
    // A caller that was given but is gone by now is not called back, since the callback may refer
    // to it. The answer tells whether somebody has heard, and ProcessPurchase relies on that.
    if (!callback || (caller && *caller == nullptr)) return false;
    callback();
    return true;
}

bool IAPManager::CanPurchase(const std::string& productId) const {
    if (!Device::IsInternetReachable()) {
        QueuePage(IAPPageType::NoInternet, productId);
        Note("No internet");
        return false;
    }
    // Without a connection this lookup also marks the price as missed, so trying to buy lets
    // AskStoreAgain connect anew.
    const Product* product = GetProduct(productId);
    if (!_isInitialized) {
        QueuePage(IAPPageType::NotInitialized, productId);
        Note("Purchase failed, purchasing not initialized", Level::ERROR);
        return false;
    }
    if (product == nullptr || !product->availableToPurchase) {
        Note("Purchase failed, product not available", Level::ERROR);
        return false;
    }
    // Only a purchase that is still connecting blocks a second one here, and no page tells of it.
    // PurchaseProduct asks the store itself about others that are open.
    return std::ranges::none_of(_openPurchases, [&](const auto& open) {
        return open.second.isConnecting && open.second.productId == productId;
    });
}

void IAPManager::PurchaseProduct(const std::string& productId, Action onSuccess, Action onFailure,
                                 Action onDeferred, const Object* caller, int moves) {
    OpenPurchase purchase{.productId = productId,
                          .onSuccess = std::move(onSuccess),
                          .onFailure = std::move(onFailure),
                          .onDeferred = std::move(onDeferred),
                          .analytics = std::exchange(_analytics, {})};
    // Analytics and order are taken before anything can fail, so those of a refused purchase can't
    // stick to the next one.
    const auto [offer, goods] = std::exchange(_order, {});
    if (caller != nullptr) purchase.caller = Ref(caller);
    if (!CanPurchase(productId)) return void(purchase.Tell(purchase.onFailure));

    // The new id makes each note its own key, even where the same player buys twice with equal
    // moves.
    const std::string note = ToJson(PurchaseNote{NewGuid(), DeviceStore::Account(), moves});
    // Filed before the check below, because OnPurchaseFailed finds the callbacks by this note.
    _openPurchases[note] = std::move(purchase);
    // Nobody pays again while his last purchase of it is open.
    if (_store->NoteOfOpenPurchase(productId)) {
        Product again = *GetProduct(productId);
        again.note = note;
        return OnPurchaseFailed(again, PurchaseFailureReason::ExistingPurchasePending,
                                "The last purchase of it is still open.");
    }
    // Stored before the store is asked, since the purchase may be answered in a later run. An
    // earlier order of the same offer is replaced.
    if (!offer.empty()) {
        auto orders = Orders.Get();
        orders[offer] = goods;
        Orders.Set(orders);
    }
    QueuePage(IAPPageType::Connecting, productId);
    _store->InitiatePurchase(productId, note);
    Note("Purchasing IAP product: <color=orange>" + productId + "</color>");
}

std::optional<IAPManager::Goods> IAPManager::TakeOrder(const std::string& offer) {
    auto orders = Orders.Get();
    const auto order = orders.extract(offer);
    if (!order) return std::nullopt;
    // The order is removed from the device before its goods are handed out, so a second call for
    // the offer gets nothing.
    Orders.Set(orders);
    return order.mapped();
}

std::string IAPManager::OrderedGoods(const ProductDefinition& product) {
    std::vector<std::string> names;
    for (const auto& [offer, goods] : Orders.Get()) {
        // An order belongs to the product if its offer is the product's id or the subtype of one
        // of its payouts.
        if (offer != product.id &&
            std::ranges::count(product.payouts, offer, &PayoutDefinition::subtype) == 0)
            continue;
        for (const EventRewardParameter& reward : goods) {
            const auto* entry = EventRewardIconDictionaryDataAsset::Current()->GetRewardIconParameter(reward);
            if (entry == nullptr) continue;
            const int quantity = reward.RewardQuantity;
            names.push_back((reward.RewardTypeIsInfinite() ? RewardTimeSuffixes().TextOf(quantity)
                                                           : ToText(quantity, "N0")) +
                            " " + entry->GetRewardName(reward, {quantity}));
        }
    }
    return TextUtility::Join(names, ", ");
}

void IAPManager::RaiseOrder(const std::string& offer, const Goods& goods) {
    auto orders = Orders.Get();
    const auto order = orders.find(offer);
    // Only an order that still stands is changed, and not to fewer goods: where 3 are ordered, a
    // list of 2 is ignored, one of 3 or 4 replaces them.
    if (order == orders.end() || goods.size() < order->second.size()) return;
    order->second = goods;
    Orders.Set(orders);
}

bool IAPManager::BringsTime(const Product& purchase) {
    // A local copy: the lookup below adds empty entries for unknown offers, and these must not be
    // stored.
    auto orders = Orders.Get();
    return std::ranges::any_of(purchase.definition.payouts, [&](const PayoutDefinition& payout) {
        return payout.subtype.starts_with("Infinite") ||
               std::ranges::any_of(orders[payout.subtype], &EventRewardParameter::RewardTypeIsInfinite);
    });
}

// One that was begun in an earlier run has nobody to tell.
IAPManager::OpenPurchase IAPManager::Close(const Product& purchase) {
    auto open = _openPurchases.extract(purchase.note);
    return open ? std::move(open.mapped()) : OpenPurchase();
}

PurchaseProcessingResult IAPManager::ProcessPurchase(const Product& purchase) {
    PurchaseNote note = ReadNote(purchase.note);
    // Checked before the transaction is noted as processed, or it would be turned away below when
    // its buyer returns in this run.
    if (IsAnothers(note)) {
        TellWayBack(purchase, note);
        return PurchaseProcessingResult::Pending; // it is delivered again when he is back
    }
    if (!_processedTransactions.emplace(purchase.transactionID, purchase.definition.id).second)
        return PurchaseProcessingResult::Pending;
    if (WasPaid(purchase)) return PurchaseProcessingResult::Complete;

    const OpenPurchase open = Close(purchase);
    // The analytics filed with this purchase must be back in _analytics, where the getters look,
    // before they are sent.
    _analytics = open.analytics;
    SendPurchaseAnalytics(purchase);
    ClearIAPAnalytics();

    QueuePage(IAPPageType::Success, purchase.definition.id);
    // The moves are passed on to the payouts only if no caller heard of the success. With 5 in the
    // note, a caller that is told leaves 0, and a purchase from an earlier run keeps 5.
    if (open.Tell(open.onSuccess)) note.moves = 0;
    ProcessPayouts(this, purchase, std::move(note));
    IAPDialogsController::Instance()->UpdateStoreHUD(purchase.definition.id);
    Note("<color=green>Process purchase complete</color>");
    return PurchaseProcessingResult::Pending;
}

// It waits in the game in which it was bought. Who has signed in since reads once how to get there.
void IAPManager::TellWayBack(const Product& purchase, const PurchaseNote& note) const {
    const Kept<bool> wasTold{"IAP_TOLD_" + purchase.transactionID};
    if (Drawers::ClosedOneOf(note.buyer) != Drawers::ClosedOneOf(Drawers::Home()) || wasTold.Has()) return;
    wasTold.Set(true);
    QueuePage(IAPPageType::SignedOutGame, purchase.definition.id);
}

void IAPManager::ConfirmPendingPurchase(const std::string& productId) {
    Note("[OBSOLETE] Confirm pending purchase for " + productId);
    for (const auto& [transaction, product] : _processedTransactions) {
        if (product == productId) _store->ConfirmPendingPurchase(transaction);
    }
}

void IAPManager::OnPurchaseFailed(const Product& product, PurchaseFailureReason reason, Text message) {
    const std::string& productId = product.definition.id;
    if (IsAnothers(ReadNote(product.note))) return; // he hears of it when he is back
    // Here a transaction id marks a purchase that had been deferred; it is confirmed so that the
    // store can close it.
    const bool wasDeferred = !product.transactionID.empty();
    if (wasDeferred) _store->ConfirmPendingPurchase(product.transactionID);

    // Where his own purchase of it is still open, he may yet be charged.
    const auto pending = reason == PurchaseFailureReason::ExistingPurchasePending
                             ? _store->NoteOfOpenPurchase(productId)
                             : std::nullopt;
    // A pending purchase of this account gives the Deferred page instead of Failed, but the caller
    // still gets onFailure, as this new attempt is over.
    const bool stillComes = pending && !IsAnothers(ReadNote(*pending));
    // Taken out before the page and the callback, so IsConnecting no longer counts this purchase
    // when they come.
    const OpenPurchase open = Close(product);
    QueuePage(stillComes ? IAPPageType::Deferred : IAPPageType::Failed, productId);
    open.Tell(open.onFailure);

    const std::vector<PayoutDefinition>& payouts = product.definition.payouts;
    if (!wasDeferred && !payouts.empty() && payouts.front().type == PayoutType::Other)
        EventManager::Instance()->SaveIAPResults(payouts.front().subtype, false, "");
    // That a player or his parents think better of it is no error.
    Note(Format("Purchase failed for product {0} ({1}).\nReason: {2}\nMessage: {3}",
                product.metadata.localizedTitle, productId, reason, message),
         stillComes || wasDeferred || reason == PurchaseFailureReason::UserCancelled ? Level::LOG
                                                                                     : Level::ERROR);
}

void IAPManager::OnDeferredPurchase(const Product& product) {
    Note("Deferred Purchase on " + Device::Platform());
    QueuePage(IAPPageType::Deferred, product.definition.id);
    const auto open = _openPurchases.find(product.note);
    if (open == _openPurchases.end()) return;
    open->second.isDeferred = true;
    // If WaitForStore has already told the caller, isConnecting is false and onDeferred is not
    // called a second time. The entry itself stays for the final answer.
    if (std::exchange(open->second.isConnecting, false)) open->second.Tell(open->second.onDeferred);
}

bool IAPManager::IsConnecting() const {
    return std::ranges::any_of(_openPurchases, [](const auto& open) { return open.second.isConnecting; });
}

bool IAPManager::HasTransactionInProgress() const {
    return IsConnecting() ||
           std::ranges::any_of(_openPurchases, [](const auto& open) { return open.second.isDeferred; });
}

void IAPManager::OnFrame() {
    if (Input::PointerWentDown()) _lastTouch = Clock::RealSeconds();
    AskStoreAgain();
    WaitForStore();
}

// A store that stays silent may yet confirm the purchase: it counts as deferred.
void IAPManager::WaitForStore() {
    // The time does not run while the store asks the player something, as he may take as long as
    // he likes.
    if (_openPurchases.empty() || _store->IsAskingPlayer()) return;
    for (auto& [note, open] : _openPurchases) {
        if (!open.isConnecting) continue;
        open.unansweredSeconds += Clock::StepSeconds();
        if (open.unansweredSeconds < _patienceSeconds) continue;
        Note("The store does not answer for " + open.productId, Level::WARNING);
        open.isConnecting = false;
        QueuePage(IAPPageType::Deferred, open.productId);
        // The callback may begin another purchase and so change _openPurchases, so the loop ends
        // here; others that are overdue follow in the next frames.
        return void(open.Tell(open.onDeferred));
    }
}

// ---- analytics

void IAPManager::SetIAPAnalytics(Text itemType, Text itemName, Text source, Text subsource) {
    _analytics = {std::string(itemType), std::string(itemName), std::string(source), std::string(subsource)};
}

std::string IAPManager::GetAnalyticsItemType(Text defaultValue) const {
    return Or(_analytics.itemType, defaultValue);
}

std::string IAPManager::GetAnalyticsItemName(Text defaultValue) const {
    return Or(_analytics.itemName, defaultValue);
}

std::string IAPManager::GetAnalyticsSource(Text defaultValue, bool autoDetectStorefrontForDefault) const {
    if (!autoDetectStorefrontForDefault) return Or(_analytics.source, defaultValue);
    const std::string store = _store->StoreName();
    // The store's name stands in for the given default, with a small first letter: GooglePlay
    // becomes googlePlay.
    return Or(_analytics.source, ToLower(store.substr(0, 1)) + store.substr(1));
}

std::string IAPManager::GetAnalyticsSubsource(Text defaultValue) const {
    return Or(_analytics.subsource, defaultValue);
}

DESCRIBE(IAPManager) {
    Field<&Self::_store>();
    Field<&Self::_catalog>();
    Field<&Self::_patienceSeconds>();
    Field<&Self::_retrySeconds>();
}

// PurchaseProduct writes these fields as JSON into the note, and ReadNote gets them back from the
// store's answer.
DESCRIBE(PurchaseNote) {
    Field<&Self::id>();
    Field<&Self::buyer>();
    Field<&Self::moves>();
}

}
