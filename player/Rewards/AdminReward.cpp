/*
 * Turns the gifts of a server message into rewards that can be paid, leaving out the others
 * without a word.
 */
#include "player/Rewards/AdminReward.h"

#include "engine/Core/Describe.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

static bool IsOneThing(const EventRewardParameter& reward) {
    // A dash marks an id that names a single thing, such as Sticker-5; Key has none and is
    // counted.
    return reward.EventReward == EventRewardType::Custom &&
           reward.CustomReward.find('-') != std::string::npos;
}

std::vector<EventRewardParameter> AdminRewardEntry::Payable() const {
    std::vector<EventRewardParameter> payable;
    for (const AdminReward& gift : Rewards) {
        const auto kind = ParseEnum<EventRewardType>(gift.Type).value_or(EventRewardType::None);
        EventRewardParameter reward = EventRewardParameter::Of(kind, gift.Amount);
        reward.CustomReward = gift.CustomType;
        // A single thing needs no amount: Sticker-5 with 0 can stay, while Coins with 0 is
        // dropped.
        if (PKXGiveReward::CanGive(reward) && (gift.Amount > 0 || IsOneThing(reward)))
            payable.push_back(std::move(reward));
    }
    return payable;
}

DESCRIBE(AdminReward) {
    Field<&Self::Type>();
    Field<&Self::CustomType>("custom_type");
    Field<&Self::Amount>();
}

DESCRIBE(AdminRewardEntry) {
    Field<&Self::Header>();
    Field<&Self::Message>();
    Field<&Self::Rewards>();
}

}
