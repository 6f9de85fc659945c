/*
 * Implements a chest that is granted as a whole. CanPurchase asks every reward inside before
 * GrantTo passes the same grant to each, so an empty chest, or one with a missing or refusing
 * reward, gives nothing.
 */
#include "common/Rewards/ChestReward.h"

#include "engine/Core/Describe.h"

namespace Common {

std::string ChestReward::GetDisplayKey() const {
    std::string key = "chest_" + std::string(NameOf(ChestType));
    // The cast comes first because tolower is undefined for negative char values.
    for (char& c : key) c = char(std::tolower(static_cast<unsigned char>(c)));
    return key;
}

bool ChestReward::CanPurchase() const {
    return !_rewards.empty() && Reward::CanPurchase() &&
           std::all_of(_rewards.begin(), _rewards.end(),
                       [](const auto& reward) { return reward != nullptr && reward->CanPurchase(); });
}

void ChestReward::GrantTo(ProgressionHandler& progression, const Grant& grant) const {
    for (const std::shared_ptr<NonChestReward>& reward : _rewards) {
        static_cast<const Reward&>(*reward).GrantTo(progression, grant);
    }
}

DESCRIBE(ChestReward) {
    Field<&Self::ChestType>();
    Field<&Self::_rewards>();
    Field<&Self::ChestName>();
}

}
