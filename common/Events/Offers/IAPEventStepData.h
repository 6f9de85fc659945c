#pragma once
#include "common/Events/BaseEventDataAsset.h"

namespace Common {

// One offer: a product of the store, or a gift. The product needs a payout of the type Other whose subtype is the
// IapID of an event that sells it.
struct IAPEventStepData : BaseEventStepData {
    RECORD(IAPEventStepData, BaseEventStepData)
    static constexpr const char* FREEPRODUCTID = "FREE";

    std::string ProductID = FREEPRODUCTID;
    bool IsVideoAd = false; // a gift for watching an advert
    std::string AnalyticsItemType, AnalyticsItemName;

    bool IsFreeReward() const override { return ProductID == FREEPRODUCTID; }
    bool IsGift() const { return IsFreeReward() && !IsVideoAd; }
    std::string Validate(int childIndex) const override;
    bool IsInChest(const EventRewardParameter& reward) const {
        return reward.IsInChest && ChestType != ChestRewardType::None;
    }
};

// Base of the definitions of events that sell their steps.
class IAPEventDataAsset : public BaseEventDataAsset {
    DESCRIBED(IAPEventDataAsset, BaseEventDataAsset)

public:
    Steps BaseEventSteps() const override { return StepsOf(_eventSteps); }
    const std::vector<IAPEventStepData>& IAPEventSteps() const { return _eventSteps; }
    const std::string& AnalyticsSubsource() const { return _analyticsSubsource; }
    // Of the store's catalogue.
    static std::vector<std::string> GetAllProductIDs();
    std::string WhyUnusable() const override;

private:
    std::string _analyticsSubsource;
    std::vector<IAPEventStepData> _eventSteps;
};

}
