#pragma once
#include "common/Rewards/Reward.h"

namespace Common {

// A number of something.
class QuantityReward : public NonChestReward {
    DESCRIBED(QuantityReward, NonChestReward)
public:
    int Quantity = 0;

protected:
    bool SameAsInternal(const Reward& other) const override {
        return Quantity == static_cast<const QuantityReward&>(other).Quantity;
    }
};

class CoinsReward : public QuantityReward {
    DESCRIBED(CoinsReward, QuantityReward)
public:
    static constexpr const char* REWARD_TYPE = "CoinsReward";
    std::optional<EventRewardParameter> GetEventRewardParameter() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
};

// More lives than usual at a time. It only describes what a running event gives: the event itself raises the
// maximum, so it can't be granted.
class ExtraMaxLivesReward : public QuantityReward {
    DESCRIBED(ExtraMaxLivesReward, QuantityReward)
public:
    static constexpr const char* REWARD_TYPE = "ExtraMaxLivesReward";
    std::optional<EventRewardParameter> GetEventRewardParameter() const override;
    bool CanPurchase() const override { return false; }
    bool Purchase(std::string_view source, std::string_view subsource, std::string_view itemName,
                  int itemCount, std::string_view details, std::string_view transactionId) const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override {}
};

}
