#pragma once
#include "common/Rewards/Reward.h"
#include "common/Rewards/SerializableTimeSpan.h"

namespace Common {

// Lives on top of those that the player has, also beyond the maximum. Chests don't hold it.
class LivesReward : public Reward {
    DESCRIBED(LivesReward, Reward)
public:
    static constexpr const char* REWARD_TYPE = "LivesReward";
    int Quantity = 0;

    std::optional<EventRewardParameter> GetEventRewardParameter() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    bool SameAsInternal(const Reward& other) const override;
};

// A time in which entering a level costs no life. Only whole minutes are granted.
class InfiniteLivesReward : public Reward {
    DESCRIBED(InfiniteLivesReward, Reward)
public:
    static constexpr const char* REWARD_TYPE = "InfiniteLivesReward";
    SerializableTimeSpan TimeSpan;

    std::optional<EventRewardParameter> GetEventRewardParameter() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    bool SameAsInternal(const Reward& other) const override;
};

}
