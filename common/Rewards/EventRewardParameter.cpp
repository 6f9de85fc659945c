/*
 * Implements the plain reward record that the other reward code passes around: its named fields,
 * two ways to build one, and questions about its kind. OfCustom builds on Of, which leaves
 * whatever it isn't given at the member defaults.
 */
#include "common/Rewards/EventRewardParameter.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(EventRewardParameter) {
    Field<&Self::EventReward>();
    Field<&Self::CustomReward>();
    Field<&Self::IdleBusinessName>();
    Field<&Self::IdleDecorationName>();
    Field<&Self::IdleSkinName>();
    Field<&Self::RewardQuantity>();
    Field<&Self::ShowFromPromo>();
    Field<&Self::IsInChest>();
    Field<&Self::IsChasePrize>();
}

EventRewardParameter EventRewardParameter::Of(EventRewardType kind, int quantity) {
    EventRewardParameter reward;
    reward.EventReward = kind;
    reward.RewardQuantity = quantity;
    return reward;
}

EventRewardParameter EventRewardParameter::OfCustom(std::string id, int quantity) {
    EventRewardParameter reward = Of(EventRewardType::Custom, quantity);
    reward.CustomReward = std::move(id);
    return reward;
}

bool EventRewardParameter::RewardTypeIsInfinite() const {
    switch (EventReward) {
    case EventRewardType::InfiniteLives:
    case EventRewardType::InfiniteRockets:
    case EventRewardType::InfiniteBombs:
    case EventRewardType::InfiniteDiscoBalls:
    // The multiplier belongs here although its name doesn't say so: its quantity is a time as
    // well.
    case EventRewardType::x2Multiplier:
        return true;
    default:
        return false;
    }
}

// Empty parts keep their separators, so a reward without any of the three names gives "__".
std::string EventRewardParameter::GetIdleSkinNameFormatted() const {
    return IdleBusinessName + "_" + IdleDecorationName + "_" + IdleSkinName;
}

}
