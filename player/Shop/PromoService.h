#pragma once
#include "common/Loading/InitializationModule.h"
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Container/Container.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Platform/Store.h"
#include "player/Shop/Campaigns.h"

namespace Snorb {

// A special offer: when it runs, what it pays, and whether it costs money or coins.
struct PromoConfigScriptableData : CampaignWindow {
    RECORD(PromoConfigScriptableData, CampaignWindow)
    PromoConfigScriptableData(); // runs for a day from now

    std::string PromoID;
    bool Enabled = true;
    std::string ProductID;
    ProductType StoreProductType = ProductType::Consumable;
    LocalisedText TitleText;
    bool Timed = true;              // by its window; else by LevelUnlock
    std::string ExpireDurationText; // days:hours:minutes:seconds
    std::vector<EventRewardParameter> PromoRewards;
    bool DisabledOffline = false; // not for under-age players
    std::string CtaButtonName;
    int LevelUnlock = 0;
    int ForceShowAmount = 2; // advert breaks, after which the no-ads offer opens by itself
    std::string AnalyticsItemType, AnalyticsItemName, AnalyticsSubsource;
    bool HardCurrencyPurchasable = false;
    int HardCurrencyPrice = 550;

    // How long it runs for a player, from the first sight of it.
    TimeSpan ExpireDuration() const;
    bool CanBeShown() const;
    std::string ConvertPromoToJSON() const { return {}; } // promotions are only ever read
};

// The promotions that the game has without the remote configuration. Only remote ones get a product in the store.
class PromoRegistry : public DataAsset {
    DESCRIBED(PromoRegistry, DataAsset)
public:
    std::vector<PromoConfigScriptableData> Promos;
};

enum class PromoServiceState { None, UnInitialized, Initialized };

// Finds promotions, remembers which were first seen when and which were bought, and pays them. It listens to the
// store's purchases from the start.
class PromoService : public Disposable {
public:
    using Text = std::string_view;
    static constexpr const char* InitialOfferId = "Promo_InitialOffer";
    static constexpr const char* NoAdsOfferId = "Promo_NoAdsOffer";

    explicit PromoService(const PromoRegistry& localPromoRegistry);
    void Dispose() override;

    // Reads the remote promotions.
    static void Initialize();
    static PromoServiceState State();
    static const std::vector<PromoConfigScriptableData>& RemotePromoRegistry();
    // Also when the player's purchases have come from another computer.
    static Event<>& OnPromoRemoteConfigRead();

    // A remote one before a packaged one; or none.
    const PromoConfigScriptableData* GetPromoConfig(Text id) const;

    bool IsPromoShown(const std::string& id) const { return _shownPromos.contains(id); }
    void PromoShown(std::string id);
    // Asking starts it, where it has not started.
    DateTime GetPromoStartTime(const std::string& id);
    void PromoStarted(const std::string& id);
    // Whether it ran for a while only, and that is over.
    bool IsOver(const PromoConfigScriptableData& promo);

    bool IsPromoPurchased(const std::string& id) const { return _purchasedPromos.contains(id); }
    // Pays it, and flies the rewards from that point of the screen or its middle. The price is the caller's business.
    void PurchasePromo(const std::string& id, Text source = {}, Text subsource = {},
                       bool sendCurrencyAnalytics = false, std::optional<Vector3> from = {});

private:
    using Rewards = std::vector<EventRewardParameter>;

    void PayOrder(const std::string& id);
    void Pay(const std::string& id, const Rewards& rewards, Text source, Text subsource,
             bool sendCurrencyAnalytics, std::optional<Vector3> from = {});
    void LoadSave();
    void OnSaveArrived();
    void Save() const;

    const PromoRegistry& _localPromoRegistry;
    std::set<std::string> _purchasedPromos, _shownPromos;
    std::map<std::string, DateTime> _startedPromos;
    ListenerId _purchaseListener;
};

// Reads the promotions and has their products added to the store. Under-age players get none.
class InitializePromoConfigs : public InitializationModule {
    DESCRIBED(InitializePromoConfigs, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
