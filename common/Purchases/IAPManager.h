#pragma once
#include "common/Purchases/IAPPageType.h"
#include "common/Rewards/EventRewardParameter.h"
#include "common/Singletons/LastingSlot.h"
#include "engine/Core/Event.h"
#include "engine/Platform/Store.h"
#include "engine/Tasks/Task.h"

namespace Common {

// The subtypes of payouts that every game has. The last four end with the item's number: "Boost2". What is infinite
// is counted in minutes.
struct IAPProductSubtypes {
    static constexpr std::string_view SUBTYPE_COINS = "Coins";
    static constexpr std::string_view SUBTYPE_LIVES = "Lives", SUBTYPE_INFINITELIVES = "InfiniteLives";
    static constexpr std::string_view SUBTYPE_POWERUPS = "Powerups",
                                      SUBTYPE_INFINITEPOWERUPS = "InfinitePowerups";
    static constexpr std::string_view SUBTYPE_BOOSTS = "Boosts", SUBTYPE_INFINITEBOOSTS = "InfiniteBoosts";
    static constexpr std::string_view SUBTYPE_POWERUP = "Powerup",
                                      SUBTYPE_INFINITEPOWERUP = "InfinitePowerup";
    static constexpr std::string_view SUBTYPE_BOOST = "Boost", SUBTYPE_INFINITEBOOST = "InfiniteBoost";
};

// Travels with a purchase through the store. A payment belongs to whoever made it.
struct PurchaseNote {
    RECORD(PurchaseNote)
    std::string id;
    std::string buyer; // the account
    int moves = 0;     // that come with it, for a level that has run out of them
};

// The one door to the device's store, for the whole run. It starts purchases, tells the player how they go, and pays
// what was bought exactly once: the store hears that a purchase is done only when its payouts are saved.
//
// The payouts stand in IAPManager_Payouts.cpp.
class IAPManager : public Component, public IStoreListener {
    DESCRIBED(IAPManager, Component)
public:
    using Action = std::function<void()>;
    using Text = std::string_view;
    using Goods = std::vector<EventRewardParameter>;

    static IAPManager* Instance() { return _instance.Get(); }

    void Initialize();
    bool IsInitialized() const { return _isInitialized; }
    Event<> OnInitialize; // again when more products were added

    // None until the store is initialized, and for an unknown id. Not to be kept.
    const Product* GetProduct(Text productId) const;
    // Of the game's own products, which no remote record changes.
    static const ProductDefinition* InCatalog(Text productId);
    // It is for sale until it is settled: by a purchase of whatever time, or by its own end. Whoever offers it asks in
    // every frame, and shows it no longer.
    virtual bool IsForSale(Text productId) const;
    static std::string GetNoPriceString(); // "$-.--"
    static std::string FormatPrice(double price);

    // One of success and failure always follows, a refusal's failure at once; deferred may come before, also when the
    // store is silent. Any may be empty. None is called once the caller is gone, where one is named. Moves that come
    // with it are onSuccess's business; they are kept for the player if the purchase is settled in a later run.
    void PurchaseProduct(const std::string& productId, Action onSuccess, Action onFailure, Action onDeferred,
                         const Object* caller = nullptr, int moves = 0);
    // The store has yet to answer, and the player looks at it. One that stays silent is waited for no longer.
    bool IsConnecting() const;
    // Also while one is deferred.
    bool HasTransactionInProgress() const;
    // For who knows only the product. Purchases confirm themselves when they are paid.
    void ConfirmPendingPurchase(const std::string& productId);
    void RestorePurchases() {} // nothing that is sold can be restored

    // Of the next purchase: the offer for which it is, and what that brings now. Whoever pays for the offer gets this.
    void SetOrder(std::string offer, Goods goods) { _order = {std::move(offer), std::move(goods)}; }
    static std::optional<Goods> TakeOrder(const std::string& offer);
    // "2,000 coins, 3 hammers, 1h of endless lives"; empty where nothing was ordered.
    static std::string OrderedGoods(const ProductDefinition& product);
    // An order that still waits brings what the player has reached since. Never less than before.
    static void RaiseOrder(const std::string& offer, const Goods& goods);

    // Of the next purchase.
    void SetIAPAnalytics(Text itemType, Text itemName, Text source, Text subsource);
    void ClearIAPAnalytics() { _analytics = {}; }
    std::string GetAnalyticsItemType(Text defaultValue) const;
    std::string GetAnalyticsItemName(Text defaultValue) const;
    std::string GetAnalyticsSource(Text defaultValue, bool autoDetectStorefrontForDefault) const;
    std::string GetAnalyticsSubsource(Text defaultValue) const;

    // With the product's id, when its goods are paid; those of a live event come later.
    Event<std::string> OnPayoutsProcessed;

    // ---- The store's answers

    void OnInitialized() override;
    void OnInitializeFailed(InitializationFailureReason reason, Text message) override;
    PurchaseProcessingResult ProcessPurchase(const Product& purchase) override;
    void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason, Text message) override;
    void OnDeferredPurchase(const Product& product) override;

protected:
    void OnCreated() override;
    void OnFrame() override;

    // The catalogue's products and these.
    void InitializePurchasing(std::vector<ProductDefinition> moreProducts = {});
    // A purchase was confirmed; its analytics context is still set.
    virtual void SendPurchaseAnalytics(const Product& purchase) {}
    // False for a payout that the game does not know either.
    virtual bool ProcessGameSpecificPayout(const PayoutDefinition& payout) = 0;
    // Whether it would still bring the player something.
    virtual bool IsPayoutDue(const PayoutDefinition& payout, Text productId) const;

    static int QuantityOf(const PayoutDefinition& payout);
    // Shows the player something that was paid already.
    static void QueueReward(EventRewardType kind, int quantity);

private:
    struct AnalyticsContext {
        std::string itemType, itemName, source, subsource;
    };
    struct OpenPurchase {
        std::string productId;
        Action onSuccess, onFailure, onDeferred;
        std::optional<Ref<Object>> caller;
        AnalyticsContext analytics;
        bool isConnecting = true, isDeferred = false;
        double unansweredSeconds = 0;

        bool Tell(const Action& callback) const; // whether there is somebody to tell
    };

    void QueuePage(IAPPageType page, const std::string& productId) const;
    void ConnectToStore();
    void AskStoreAgain();
    bool CanPurchase(const std::string& productId) const;
    void WaitForStore();
    OpenPurchase Close(const Product& purchase);
    void TellWayBack(const Product& purchase, const PurchaseNote& note) const;

    static bool WasPaid(const Product& purchase);
    static Task<void> ProcessPayouts(Ref<IAPManager> self, Product purchase, PurchaseNote note);
    bool IsPlayerAway() const;
    static bool BringsTime(const Product& purchase);
    void ProcessPayout(const PayoutDefinition& payout, const std::string& productId);
    static void ProcessCoinPurchase(Text productId, int amount);
    static void ProcessLivesPurchase(Text productId, int amount);
    static void ProcessInfiniteLivesPurchase(int minutes, Text productId);
    static bool ProcessItemPayout(Text subtype, int quantity, Text productId);
    static void ProcessPowerupPurchase(int number, int amount, Text productId);
    static void ProcessInfinitePowerupPurchase(int number, int minutes, Text productId);
    static void ProcessBoosterPurchase(int number, int amount, Text productId);
    static void ProcessInfiniteBoosterPurchase(int number, int minutes, Text productId);

    Ref<Store> _store;
    Ref<ProductCatalog> _catalog;
    float _patienceSeconds = 30; // with a store that does not answer
    float _retrySeconds = 10;    // after it has refused to start

    bool _isInitialized = false;
    std::vector<ProductDefinition> _products;
    std::optional<double> _secondsSinceRefusal;
    mutable bool _isPriceMissed = false; // somebody has looked for one
    AnalyticsContext _analytics;
    std::pair<std::string, Goods> _order;
    std::map<std::string, OpenPurchase> _openPurchases;        // by note
    std::map<std::string, std::string> _processedTransactions; // in this run, with their products
    double _lastTouch = 0;                                     // in real seconds

    static inline LastingSlot<IAPManager> _instance{"Boot/Purchases"};
};

}
