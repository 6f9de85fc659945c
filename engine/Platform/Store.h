#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"

namespace Engine {

enum class ProductType { Consumable, NonConsumable, Subscription };
enum class PayoutType { Other, Currency, Item, Resource };

// One of the things that a product brings. The store only carries it; the game says what it means.
struct PayoutDefinition {
    RECORD(PayoutDefinition)
    PayoutType type = PayoutType::Item;
    std::string subtype;
    double quantity = 1;
    std::string data;
};

struct ProductDefinition {
    RECORD(ProductDefinition)
    std::string id;
    ProductType type = ProductType::Consumable;
    std::vector<PayoutDefinition> payouts;
};

// What the app sells.
class ProductCatalog : public DataAsset {
    DESCRIBED(ProductCatalog, DataAsset)
public:
    std::vector<ProductDefinition> products;
};

// What the store says of a product, for this player.
struct ProductMetadata {
    std::string localizedTitle, localizedDescription, localizedPriceString, isoCurrencyCode;
    double localizedPrice = 0;
};

struct Product {
    ProductDefinition definition;
    ProductMetadata metadata;
    bool availableToPurchase = false;
    // Of a purchase:
    std::string transactionID; // as soon as there is one
    std::string note;          // what the app has given with it
};

enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
enum class PurchaseFailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    UserCancelled,
    PaymentDeclined,
    Unknown
};
// Pending: the store delivers it again at every start until it is confirmed.
enum class PurchaseProcessingResult { Complete, Pending };

// Hears the store's answers, each some steps after the question.
class IStoreListener {
public:
    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(InitializationFailureReason reason, std::string_view message) = 0;
    virtual PurchaseProcessingResult ProcessPurchase(const Product& purchase) = 0;
    // One that had been deferred has a transaction, of which the app is told at every start until it is confirmed.
    virtual void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason,
                                  std::string_view message) = 0;
    // The payment waits for somebody's approval; it is confirmed or fails later.
    virtual void OnDeferredPurchase(const Product& product) = 0;

protected:
    virtual ~IStoreListener() = default;
};

// The device's service for buying things.
class Store : public Component {
    DESCRIBED(Store, Component)
public:
    virtual std::string StoreName() const = 0;
    // A later call replaces the products of the one before.
    virtual void Initialize(std::vector<ProductDefinition> products, Ref<IStoreListener> listener) = 0;
    // Good until the store next reports that it is initialized.
    virtual const Product* WithID(std::string_view productId) const = 0;

    // The note comes back with each answer, also in a later run.
    virtual void InitiatePurchase(const std::string& productId, std::string note) = 0;
    // That of the open purchase for which a product can't be bought again, from the request on; none without one.
    virtual std::optional<std::string> NoteOfOpenPurchase(std::string_view productId) const = 0;
    // It has the screen, for as long as the player likes.
    virtual bool IsAskingPlayer() const = 0;
    virtual void ConfirmPendingPurchase(const std::string& transactionID) = 0;
};

}
