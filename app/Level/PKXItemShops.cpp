/*
 * Reports sales from the booster and powerup shops to analytics. Each popup notes whether the
 * player can pay, lets the base class handle the purchase, and passes the item to ReportSale,
 * which sends the items gained and the coins spent as separate events.
 */
#include "app/Level/PKXItemShops.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"

namespace Snorb {

namespace {

struct Shop {
    std::string_view name, kind, payout, source;
};

void ReportSale(const Shop& shop, const BoosterOrPowerupInfo& item) {
    // The prefix and the item's number form the lookup key: "Boost" and 2 give "Boost2". A key
    // without a name logs two errors and sends no event.
    const std::string payout = Format("{0}{1}", shop.payout, item.NumKey);
    const std::string_view name = AnalyticsEventUtility::GetAnalyticsPayoutName(payout);
    if (name.empty()) {
        for (const char* what : {"currency", "item"})
            Log::Error(Format("{0}: Unexpected {1} name for {2} index: {3}", shop.name, what, shop.kind,
                              item.NumKey));
        return;
    }
    if (item.QuickBuyAmount > 0)
        AnalyticsEventService::SendCurrencyEvent(item.QuickBuyAmount, 0, name, shop.source, "");
    // An item that costs nothing reports only its gain.
    if (item.QuickBuyCost > 0)
        AnalyticsEventService::SendSpendCurrencyEvent(item.QuickBuyCost, 0, EventRewardType::Coins,
                                                      "gameplay", shop.source, {}, 0, {}, name);
}

}

void PKXBoosterShopPopup::OnPurchase() {
    // Asked before the purchase, since paying lowers the balance: with 900 coins and a price of
    // 900, asking afterwards would say no.
    const bool isSold = CanAfford();
    BoosterShopPopup::OnPurchase();
    if (isSold) ReportSale({"PKXBoosterShopPopup", "booster", "Boost", "boosterShop"}, *_currItemInfo);
}

void PKXPowerupShopPopup::OnPurchase() {
    // As in the booster shop, the answer has to be taken before the coins are.
    const bool isSold = CanAfford();
    PowerupShopPopup::OnPurchase();
    if (isSold) ReportSale({"PKXPowerupShopPopup", "powerup", "Powerup", "powerupShop"}, *_currItemInfo);
}

DESCRIBE(PKXBoosterShopPopup) {}
DESCRIBE(PKXPowerupShopPopup) {}

}
