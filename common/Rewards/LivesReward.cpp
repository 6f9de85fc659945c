/*
 * Implements the two rewards about lives: a number of them, and a time without losing any. Each
 * can describe itself as an event parameter, grant itself through the progression handler and
 * compare itself with another of its class.
 */
#include "common/Rewards/LivesReward.h"

#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

std::optional<EventRewardParameter> LivesReward::GetEventRewardParameter() const {
    return EventRewardParameter{.EventReward = EventRewardType::Lives, .RewardQuantity = Quantity};
}

void LivesReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    progression.UpdateLives(Quantity, grant.subsource, grant.source, grant.transactionId);
}

bool LivesReward::SameAsInternal(const Reward& other) const {
    // The cast holds because SameAs compares the classes before it calls this.
    return Quantity == static_cast<const LivesReward&>(other).Quantity;
}

std::optional<EventRewardParameter> InfiniteLivesReward::GetEventRewardParameter() const {
    // Uses the same whole minutes as GrantTo, so the amount described is the amount granted.
    return EventRewardParameter{.EventReward = EventRewardType::InfiniteLives,
                                .RewardQuantity = TimeSpan.GetWholeMinutes()};
}

void InfiniteLivesReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    progression.SetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME, TimeSpan.GetWholeMinutes(),
                                   grant.source, grant.subsource, grant.transactionId);
    // Comes after the new end time is set, so that the timer manager updates with it in place.
    NewLivesTimerManager::Instance()->UpdateState();
}

bool InfiniteLivesReward::SameAsInternal(const Reward& other) const {
    return TimeSpan.SameAs(static_cast<const InfiniteLivesReward&>(other).TimeSpan);
}

DESCRIBE(LivesReward) {
    Field<&Self::Quantity>();
}
DESCRIBE(InfiniteLivesReward) {
    Field<&Self::TimeSpan>();
}

}
