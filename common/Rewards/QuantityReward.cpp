/*
 * Implements the rewards that are just a number: coins, which are added through the progression
 * handler, and extra maximum lives, which can only be described.
 */
#include "common/Rewards/QuantityReward.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

std::optional<EventRewardParameter> CoinsReward::GetEventRewardParameter() const {
    return EventRewardParameter{.EventReward = EventRewardType::Coins, .RewardQuantity = Quantity};
}

void CoinsReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    progression.AddCoins(Quantity, grant.source, grant.subsource, grant.itemCount, grant.details,
                         grant.transactionId);
}

std::optional<EventRewardParameter> ExtraMaxLivesReward::GetEventRewardParameter() const {
    return EventRewardParameter{.EventReward = EventRewardType::ExtraMaxLives, .RewardQuantity = Quantity};
}

// Replaces the base's path altogether, so GrantTo is never reached from here: the call logs an
// error and returns false.
bool ExtraMaxLivesReward::Purchase(std::string_view, std::string_view, std::string_view, int,
                                   std::string_view, std::string_view) const {
    Log::Error("ExtraMaxLivesReward Purchase is not implemented");
    return false;
}

// The quantity is described on the class that declares it; the two classes below add no fields.
DESCRIBE(QuantityReward) {
    Field<&Self::Quantity>();
}
DESCRIBE(CoinsReward) {}
DESCRIBE(ExtraMaxLivesReward) {}

}
