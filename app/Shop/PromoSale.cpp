#include "app/Shop/PromoSale.h"

#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Purchases/IAPManager.h"
#include "player/Shop/PromoService.h"

namespace Snorb::PromoSale {

void ShowRewards(const PromoConfigScriptableData& promo, SceneObject& parent, const SceneObject& slot,
                 RewardIconRegistryService& icons) {
    parent.DestroyChildren();
    for (const EventRewardParameter& reward : promo.PromoRewards) {
        if (icons.GetRewardIcon(reward) != nullptr)
            icons.Create(reward, *Instantiate(slot, {.parent = &parent}));
    }
}

std::string Price(const PromoConfigScriptableData& promo) {
    if (const Product* product = IAPManager::Instance()->GetProduct(promo.ProductID))
        return product->metadata.localizedPriceString;
    Log::Warning("Can't find offer product: " + promo.ProductID);
    return IAPManager::GetNoPriceString();
}

void Purchase(const PromoConfigScriptableData& promo, Component& seller, std::function<void(Outcome)> onEnd) {
    const auto end = [&](Outcome outcome, LogLevel level, const char* words) {
        return [onEnd, outcome, level, line = "IAP: Promo " + promo.ProductID + words] {
            Log::Write(level, line);
            onEnd(outcome);
        };
    };
    IAPManager::Instance()->SetOrder(promo.PromoID, promo.PromoRewards);
    IAPManager::Instance()->PurchaseProduct(
        promo.ProductID, end(Outcome::Success, LogLevel::Info, " purchased successfully"),
        end(Outcome::Failure, LogLevel::Warning, "  purchase failed!"),
        end(Outcome::Deferred, LogLevel::Warning, " purchase deferred!"), &seller);
}

}
