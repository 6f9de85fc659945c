#pragma once
#include "common/Rewards/QuantityReward.h"
#include "common/Rewards/SerializableTimeSpan.h"

namespace Match3 {

// The numbers under which the player owns them.
enum class BoostType { NONE, ROCKET, BOMB, DISCO_BALL };
enum class PowerupType { NONE, HAMMER, HORIZONTAL_SWEEPER, VERTICAL_SWEEPER, SHUFFLE };

// Boosts to take into levels.
class BoostReward : public QuantityReward {
    DESCRIBED(BoostReward, QuantityReward)
public:
    static constexpr const char* REWARD_TYPE = "BoostReward";
    Match3::BoostType BoostType = Match3::BoostType::NONE;
    std::optional<EventRewardParameter> GetEventRewardParameter() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    bool SameAsInternal(const Reward& other) const override;
};

// A time in which a boost comes along for nothing. Only whole minutes are granted.
class InfiniteBoostReward : public Reward {
    DESCRIBED(InfiniteBoostReward, Reward)
public:
    static constexpr const char* REWARD_TYPE = "InfiniteBoostReward";
    Match3::BoostType BoostType = Match3::BoostType::NONE;
    SerializableTimeSpan TimeSpan;
    std::optional<EventRewardParameter> GetEventRewardParameter() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    bool SameAsInternal(const Reward& other) const override;
};

// Powerups for the bar of a level.
class PowerupReward : public Reward {
    DESCRIBED(PowerupReward, Reward)
public:
    static constexpr const char* REWARD_TYPE = "PowerupReward";
    Match3::PowerupType PowerupType = Match3::PowerupType::NONE;
    int Quantity = 0;
    std::optional<EventRewardParameter> GetEventRewardParameter() const override;

protected:
    void GrantTo(ProgressionHandler& progression, const Grant& grant) const override;
    bool SameAsInternal(const Reward& other) const override;
};

}
