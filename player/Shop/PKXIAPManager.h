#pragma once
#include "common/Purchases/IAPManager.h"

namespace Snorb {

// The game's purchases: green cash, the season pass and promotions beside the kit's payouts, and what analytics
// hears of each.
class PKXIAPManager : public IAPManager {
    DESCRIBED(PKXIAPManager, IAPManager)
public:
    static constexpr Text PayoutSubtypeCash = "GreenCash";
    static constexpr Text PayoutSubtypeSeasonPass = "SeasonPass";
    static constexpr Text PayoutSubtypePromo = "PROMO"; // anywhere in a promotion's id, in any case

    // Whoever listens pays, and saves that before returning.
    static Event<>& OnSeasonPassVipIAPPurchased();
    static Event<std::string>& OnPromoPurchased(); // with the promotion's id

    // Gives the store one more product for each promotion that is sold for money.
    void InitializeProductsFromRemote();
    // Nothing with endless boosters is, before all of them are open.
    bool IsForSale(Text productId) const override;

    void SendPurchaseEvent(const Product& purchase, Text details);
    void SendPurchaseFailedEvent(Text productId, Text failureReason);
    void SendPurchaseEditorEvent(Text /*productId*/, Text /*transactionId*/) {
    } // trial purchases are not reported

protected:
    void SendPurchaseAnalytics(const Product& purchase) override;
    bool ProcessGameSpecificPayout(const PayoutDefinition& payout) override;
    bool IsPayoutDue(const PayoutDefinition& payout, Text productId) const override;

private:
    static void ProcessGreenCashPurchase(int amount);
    static void ProcessSeasonPassPurchase();
    static std::string GetAnalyticsDetails(Text productId);
    static void ProcessPayoutsForAnalytics(const Product& purchase, Text details);
};

}
