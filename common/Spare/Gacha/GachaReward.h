#pragma once
#include "common/Rewards/Views/RewardIcon.h"
#include "common/Spare/Gacha/GachaBox.h"

namespace Common {

// A box as a reward. Granting it rolls the box and grants what was rolled; one whose box nobody knows can't be
// granted.
class GachaReward : public Reward {
    DESCRIBED(GachaReward, Reward)
public:
    static constexpr const char* REWARD_TYPE = "GachaReward";

    std::string GachaBoxName;
    mutable std::vector<RewardPtr> RolledRewards; // of the latest grant, for the dialog that presents it

    std::optional<GachaBox> GetGachaBox() const;
    std::optional<EventRewardParameter> GetEventRewardParameter() const override { return std::nullopt; }
    bool CanPurchase() const override { return Reward::CanPurchase() && GetGachaBox(); }

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    bool SameAsInternal(const Reward& other) const override {
        return GachaBoxName == static_cast<const GachaReward&>(other).GachaBoxName;
    }
};

class GachaRewardIcon : public RewardIcon {
    DESCRIBED(GachaRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override { return GachaReward::StaticType; }

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    Ref<Image> _image;
};

}
