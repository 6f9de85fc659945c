#pragma once
#include "common/Rewards/Reward.h"

namespace Common {

enum class ChestType { NONE = 0, TIER_1 = 1, TIER_2 = 2, TIER_3 = 3 };

// Several rewards in one box, granted together or not at all. Its contents come from tables and are no part
// of its saved form: a chest that was read back is empty and can't be granted.
class ChestReward : public Reward {
    DESCRIBED(ChestReward, Reward)
public:
    static constexpr const char* REWARD_TYPE = "ChestReward";

    Common::ChestType ChestType = ChestType::NONE;
    std::string ChestName;

    ChestReward() = default;
    explicit ChestReward(std::vector<std::shared_ptr<NonChestReward>> rewards)
        : _rewards(std::move(rewards)) {}

    std::vector<std::shared_ptr<NonChestReward>> GetRewards() const { return _rewards; }
    // Names the chest's icon: "chest_tier_1".
    std::string GetDisplayKey() const;

    std::optional<EventRewardParameter> GetEventRewardParameter() const override { return std::nullopt; }
    bool CanPurchase() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    // No two chests are the same, not even one and itself.
    bool SameAsInternal(const Reward& other) const override { return false; }

private:
    std::vector<std::shared_ptr<NonChestReward>> _rewards;
};

}
