/*
 * Grants boosts and powerups to the player's progression, compares them and translates them for
 * events. The number of the enum value carries all of this: it is the key under which an item is
 * granted, it picks the end time of an infinite boost, and it finds the event kind in a list.
 * Renumbering BoostType or PowerupType would therefore change what players receive.
 */
#include "match3/Items/ItemRewards.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Match3 {

// The kinds stand in the order of the items' numbers, from 1.
static EventRewardParameter Parameter(int number, std::initializer_list<EventRewardType> kinds,
                                      int quantity) {
    // Number 2 of {Rockets, Bombs, DiscoBalls} reads place 1, Bombs. NONE is 0 and falls outside,
    // as does a number past the end; both give Coins with the quantity unchanged.
    const bool isKnown = number >= 1 && number <= int(kinds.size());
    return {.EventReward = isKnown ? kinds.begin()[number - 1] : EventRewardType::Coins,
            .RewardQuantity = quantity};
}

std::optional<EventRewardParameter> BoostReward::GetEventRewardParameter() const {
    using enum EventRewardType;
    return Parameter(int(BoostType), {Rockets, Bombs, DiscoBalls}, Quantity);
}

void BoostReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    progression.UpdateBoost(int(BoostType), Quantity, grant.source, grant.subsource, grant.transactionId, "");
}

bool BoostReward::SameAsInternal(const Reward& other) const {
    // The cast needs a BoostReward; the quantity is left to the base to compare.
    return BoostType == static_cast<const BoostReward&>(other).BoostType &&
           QuantityReward::SameAsInternal(other);
}

std::optional<EventRewardParameter> InfiniteBoostReward::GetEventRewardParameter() const {
    using enum EventRewardType;
    // What counts as quantity here is minutes, not pieces.
    return Parameter(int(BoostType), {InfiniteRockets, InfiniteBombs, InfiniteDiscoBalls},
                     TimeSpan.GetWholeMinutes());
}

void InfiniteBoostReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    using Stats = Common::StatDescriptions;
    // Each boost has an end time of its own, told apart by its number, so time for bombs leaves
    // that for rockets alone.
    progression.SetInfiniteEndTime(Stats::Numbered(Stats::INFINITE_BOOST_END_TIME, int(BoostType)),
                                   TimeSpan.GetWholeMinutes(), grant.source, grant.subsource,
                                   grant.transactionId);
}

bool InfiniteBoostReward::SameAsInternal(const Reward& other) const {
    const auto& boost = static_cast<const InfiniteBoostReward&>(other);
    return BoostType == boost.BoostType && TimeSpan.SameAs(boost.TimeSpan);
}

std::optional<EventRewardParameter> PowerupReward::GetEventRewardParameter() const {
    using enum EventRewardType;
    // Must keep the order of PowerupType: SHUFFLE is 4 and reads the fourth entry.
    return Parameter(int(PowerupType), {Hammers, HorizontalSweepers, VerticalSweepers, Shufflers}, Quantity);
}

void PowerupReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    progression.UpdatePowerup(int(PowerupType), Quantity, grant.source, grant.subsource, grant.transactionId,
                              "");
}

bool PowerupReward::SameAsInternal(const Reward& other) const {
    const auto& powerup = static_cast<const PowerupReward&>(other);
    return PowerupType == powerup.PowerupType && Quantity == powerup.Quantity;
}

DESCRIBE(BoostReward) {
    Field<&Self::BoostType>();
}

DESCRIBE(InfiniteBoostReward) {
    Field<&Self::BoostType>();
    Field<&Self::TimeSpan>();
}

DESCRIBE(PowerupReward) {
    Field<&Self::PowerupType>();
    Field<&Self::Quantity>();
}

}
