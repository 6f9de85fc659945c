/*
 * Checks the offers of sale events against the store's catalogue. Validate collects messages for
 * one step, while WhyUnusable stops at the first reason why the whole definition can't be used.
 */
#include "common/Events/Offers/IAPEventStepData.h"

#include "common/Purchases/IAPManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Platform/Store.h"
#include "engine/Text/Format.h"

namespace Common {

std::string IAPEventStepData::Validate(int childIndex) const {
    const std::string text = BaseEventStepData::Validate(childIndex);
    if (ProductID.empty())
        return text + Format("\nThe event step at index [{0}] has an empty Product ID!", childIndex);
    // A free step needs no product. If the catalogue doesn't load the list is empty, and every
    // other ID is reported as invalid.
    if (IsFreeReward() || std::ranges::count(IAPEventDataAsset::GetAllProductIDs(), ProductID) > 0)
        return text;
    return text + Format("\nThe event step at index [{0}] has an invalid Product ID!", childIndex);
}

std::vector<std::string> IAPEventDataAsset::GetAllProductIDs() {
    std::vector<std::string> ids;
    if (const auto* catalog = Assets::Load<ProductCatalog>("Shop/ProductCatalog")) {
        for (const ProductDefinition& product : catalog->products) ids.push_back(product.id);
    }
    return ids;
}

// Who pays for an offer must not get the shop's coins in its place, nor another sale's offer.
std::string IAPEventDataAsset::WhyUnusable() const {
    for (const IAPEventStepData& step : _eventSteps) {
        if (step.StepRewards.empty())
            return Format("_stepRewards: expected what \"{0}\" brings", step.ProductID);
        const ProductDefinition* product = IAPManager::InCatalog(step.ProductID);
        // The product must exist and have at least one payout whose subtype is this event's IapID.
        // With IapID "SaleA", a product whose payouts are all "SaleB" is refused. The null test
        // comes first, as the payouts are read through the pointer.
        if (!step.IsFreeReward() &&
            (product == nullptr ||
             std::ranges::count(product->payouts, IapID(), &PayoutDefinition::subtype) == 0))
            return Format("ProductID: expected a product that is sold as {0}, found \"{1}\"", IapID(),
                          step.ProductID);
    }
    // The base class is asked last, once all steps have passed.
    return BaseEventDataAsset::WhyUnusable();
}

DESCRIBE(IAPEventStepData) {
    Field<&Self::ProductID>();
    Field<&Self::IsVideoAd>();
    Field<&Self::AnalyticsItemType>();
    Field<&Self::AnalyticsItemName>();
}

DESCRIBE(IAPEventDataAsset) {
    Field<&Self::_analyticsSubsource>();
    Field<&Self::_eventSteps>();
}

}
