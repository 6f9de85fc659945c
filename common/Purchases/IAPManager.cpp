#include "common/Purchases/IAPManager.h"

#include "common/Debug/DebugLogger.h"
#include "common/Events/EventManager.h"
#include "common/Progression/DeviceStoreValue.h"
#include "common/Purchases/IAPDialogsController.h"
#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compare.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

using Level = DebugLogger::LogLevel;

void Note(std::string_view text, Level level = Level::LOG) {
    DebugLogger::UpdateDebugText(DebugLogger::DebugLogType::IAP, level, "IAPManager", text);
}

void QueuePage(IAPPageType page) {
    if (IAPDialogsController* dialogs = IAPDialogsController::Instance()) dialogs->QueueDialog(page);
}

// Who has begun to buy each product. The store knows nothing of accounts, and may deliver while another player is here.
constexpr const char* BuyersKey = "IAP_BUYERS";
const ComputersOwn own{BuyersKey};
using Buyers = std::map<std::string, std::string>;

// Returns who it was before.
std::string NoteBuyer(const std::string& productId, std::string account) {
    auto buyers = DeviceStoreValue<Buyers>::Load(BuyersKey);
    std::string former = std::exchange(buyers[productId], std::move(account));
    DeviceStore::SetText(BuyersKey, ToJson(buyers));
    return former;
}

bool IsAnothers(const std::string& productId) {
    return DeviceStore::HasDrawer(DeviceStoreValue<Buyers>::Load(BuyersKey)[productId]);
}

std::string Or(const std::string& value, std::string_view defaultValue) {
    return value.empty() ? std::string(defaultValue) : value;
}

}

void IAPManager::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

// ---- the store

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
    products.insert(products.end(), moreProducts.begin(), moreProducts.end());
    Note("Initializing IAP");
    _store->Initialize(std::move(products), this);
}

void IAPManager::OnInitialized() {
    _isInitialized = true;
    OnInitialize();
    Note("Initialized IAP on " + Device::Platform());
}

void IAPManager::OnInitializeFailed(InitializationFailureReason reason, Text message) {
    Note(Format("Purchasing failed to initialize. Reason: {0}\nMessage: {1}", reason, message), Level::ERROR);
}

const Product* IAPManager::GetProduct(Text productId) const {
    return _isInitialized ? _store->WithID(productId) : nullptr;
}

bool IAPManager::IsForSale(Text productId) const {
    const Product* product = GetProduct(productId);
    return product == nullptr || // it has no price yet
           std::ranges::any_of(product->definition.payouts,
                               [&](const auto& payout) { return IsPayoutDue(payout, productId); });
}

bool IAPManager::IsPayoutDue(const PayoutDefinition& payout, Text productId) const {
    const EventManager* events = EventManager::Instance();
    return payout.type != PayoutType::Other || events == nullptr ||
           events->IsForSale(payout.subtype, productId);
}

std::string IAPManager::GetNoPriceString() {
    std::string price = FormatPrice(0);
    std::ranges::replace(price, '0', '-');
    return price;
}

std::string IAPManager::FormatPrice(double price) {
    return ToText(price, "C");
}

// ---- a purchase

void IAPManager::OpenPurchase::Tell(const Action& callback) const {
    if (callback && (!caller || *caller != nullptr)) callback();
}

bool IAPManager::CanPurchase(const std::string& productId) const {
    if (!Device::IsInternetReachable()) {
        QueuePage(IAPPageType::NoInternet);
        Note("No internet");
        return false;
    }
    if (!_isInitialized) {
        QueuePage(IAPPageType::NotInitialized);
        Note("Purchase failed, purchasing not initialized", Level::ERROR);
        return false;
    }
    const Product* product = GetProduct(productId);
    if (product == nullptr || !product->availableToPurchase) {
        Note("Purchase failed, product not available", Level::ERROR);
        return false;
    }
    const auto open = _openPurchases.find(productId);
    if (open != _openPurchases.end() && open->second.isDeferred) QueuePage(IAPPageType::Deferred);
    return open == _openPurchases.end();
}

void IAPManager::PurchaseProduct(const std::string& productId, Action onSuccess, Action onFailure,
                                 Action onDeferred, const Object* caller) {
    OpenPurchase purchase{.onSuccess = std::move(onSuccess),
                          .onFailure = std::move(onFailure),
                          .onDeferred = std::move(onDeferred),
                          .analytics = std::exchange(_analytics, {})};
    if (caller != nullptr) purchase.caller = Ref(caller);
    if (!CanPurchase(productId)) return purchase.Tell(purchase.onFailure);

    purchase.formerBuyer = NoteBuyer(productId, DeviceStore::Account());
    _openPurchases[productId] = std::move(purchase);
    QueuePage(IAPPageType::Connecting);
    _store->InitiatePurchase(productId);
    Note("Purchasing IAP product: <color=orange>" + productId + "</color>");
}

// One that was begun in an earlier run has nobody to tell.
IAPManager::OpenPurchase IAPManager::Close(const std::string& productId) {
    auto open = _openPurchases.extract(productId);
    return open ? std::move(open.mapped()) : OpenPurchase();
}

PurchaseProcessingResult IAPManager::ProcessPurchase(const Product& purchase) {
    // It is delivered again when he is back.
    if (IsAnothers(purchase.definition.id)) return PurchaseProcessingResult::Pending;
    if (!_processedTransactions.emplace(purchase.transactionID, purchase.definition.id).second)
        return PurchaseProcessingResult::Pending;
    if (WasPaid(purchase)) return PurchaseProcessingResult::Complete;

    const OpenPurchase open = Close(purchase.definition.id);
    _analytics = open.analytics;
    SendPurchaseAnalytics(purchase);
    ClearIAPAnalytics();

    QueuePage(IAPPageType::Success);
    open.Tell(open.onSuccess);
    ProcessPayouts(this, purchase);
    if (IAPDialogsController* dialogs = IAPDialogsController::Instance())
        dialogs->UpdateStoreHUD(purchase.definition.id);
    Note("<color=green>Process purchase complete</color>");
    return PurchaseProcessingResult::Pending;
}

void IAPManager::ConfirmPendingPurchase(const std::string& productId) {
    Note("[OBSOLETE] Confirm pending purchase for " + productId);
    for (const auto& [transaction, product] : _processedTransactions) {
        if (product == productId) _store->ConfirmPendingPurchase(transaction);
    }
}

void IAPManager::OnPurchaseFailed(const Product& product, PurchaseFailureReason reason, Text message) {
    const OpenPurchase open = Close(product.definition.id);
    if (open.formerBuyer) NoteBuyer(product.definition.id, *open.formerBuyer); // his own may still be open
    QueuePage(IAPPageType::Failed);
    open.Tell(open.onFailure);

    const std::vector<PayoutDefinition>& payouts = product.definition.payouts;
    if (!payouts.empty() && payouts.front().type == PayoutType::Other) {
        if (EventManager* events = EventManager::Instance())
            events->SaveIAPResults(payouts.front().subtype, false, "");
    }
    // A player who thinks better of it is no error.
    Note(Format("Purchase failed for product {0} ({1}).\nReason: {2}\nMessage: {3}",
                product.metadata.localizedTitle, product.definition.id, reason, message),
         reason == PurchaseFailureReason::UserCancelled ? Level::LOG : Level::ERROR);
}

void IAPManager::OnDeferredPurchase(const Product& product) {
    Note("Deferred Purchase on " + Device::Platform());
    QueuePage(IAPPageType::Deferred);
    OpenPurchase& open = _openPurchases[product.definition.id];
    open.isDeferred = true;
    open.Tell(open.onDeferred);
}

bool IAPManager::HasTransactionInProgress() const {
    return std::ranges::any_of(_openPurchases, [this](const auto& purchase) {
        return purchase.second.unansweredSeconds < _patienceSeconds;
    });
}

// Nobody may say that nothing was charged: the store may yet confirm it, and its caller waits for that.
void IAPManager::OnFrame() {
    if (_openPurchases.empty() || _store->IsAskingPlayer()) return;
    for (auto& [productId, open] : _openPurchases) {
        if (open.isDeferred) continue;
        open.unansweredSeconds += Clock::StepSeconds();
        if (open.unansweredSeconds < _patienceSeconds) continue;
        Note("The store does not answer for " + productId, Level::WARNING);
        return OnDeferredPurchase({{productId}});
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
    return Or(_analytics.source, ToLower(store.substr(0, 1)) + store.substr(1));
}

std::string IAPManager::GetAnalyticsSubsource(Text defaultValue) const {
    return Or(_analytics.subsource, defaultValue);
}

DESCRIBE(IAPManager) {
    Field<&Self::_store>();
    Field<&Self::_catalog>();
    Field<&Self::_patienceSeconds>();
}

}
