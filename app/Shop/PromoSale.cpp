/*
 * Gives the screens that sell a promotion their row of reward icons, their price text and their
 * way to buy. Nothing is kept here between calls: products and the current order are held by
 * IAPManager. Purchase() turns the store's three callbacks into one that takes an Outcome.
 */
#include "app/Shop/PromoSale.h"

#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Purchases/IAPManager.h"
#include "engine/UI/Layout/LineLayout.h"
#include "player/Shop/PromoService.h"

namespace Snorb::PromoSale {

void ShowRewards(const EventRewardList& rewards, SceneObject& row, const SceneObject& slot,
                 RewardIconRegistryService& icons, bool showCustomAmounts) {
    row.DestroyChildren();
    // An equal share of the row, less the spacing: 600 wide with 4 rewards and a spacing of 10
    // leaves 140, so a slot of 160 shrinks to 140. Rewards without an icon count in the division
    // too.
    const float room =
        row.GetRect()->Size().x / float(rewards.size()) - row.GetComponent<HorizontalLayout>()->Spacing();
    for (const EventRewardParameter& reward : rewards) {
        if (icons.GetRewardIcon(reward) == nullptr) continue;
        SceneObject& item = *Instantiate(slot, {.parent = &row});
        const float side = std::min(item.GetRect()->Size().x, room);
        item.GetRect()->SetSizeDelta({side, side});
        // The flag matters for Custom rewards alone; for the others the argument is true whatever
        // the caller chose.
        icons.Create(reward, item, showCustomAmounts || reward.EventReward != EventRewardType::Custom);
    }
}

std::string Price(const PromoConfigScriptableData& promo) {
    if (const Product* product = IAPManager::Instance()->GetProduct(promo.ProductID))
        return product->metadata.localizedPriceString;
    Log::Warning("Can't find offer product: " + promo.ProductID);
    return IAPManager::GetNoPriceString();
}

void Purchase(const PromoConfigScriptableData& promo, Component& seller, std::function<void(Outcome)> onEnd) {
    // The captures by reference are used only while Purchase() runs. The inner function copies the
    // callback and the finished line, because it may run long after promo is gone.
    const auto end = [&](Outcome outcome, LogLevel level, const char* words) {
        return [onEnd, outcome, level, line = "IAP: Promo " + promo.ProductID + words] {
            Log::Write(level, line);
            onEnd(outcome);
        };
    };
    // The order has to be set first, so that it is in place before the purchase can call back.
    IAPManager::Instance()->SetOrder(promo.PromoID, promo.PromoRewards);
    IAPManager::Instance()->PurchaseProduct(
        promo.ProductID, end(Outcome::Success, LogLevel::Info, " purchased successfully"),
        end(Outcome::Failure, LogLevel::Warning, "  purchase failed!"),
        end(Outcome::Deferred, LogLevel::Warning, " purchase deferred!"), &seller);
}

}
