/*
 * Sums rewards of the same kind and custom id: 5 coins, 1 bomb and 3 coins become 8 coins and 1
 * bomb.
 */
#include "common/Rewards/MergedRewards.h"

#include "common/Values/Sums.h"

#include <algorithm>

namespace Common {

std::vector<EventRewardParameter> MergedRewards(const std::vector<EventRewardParameter>& rewards) {
    std::vector<EventRewardParameter> merged;
    for (const EventRewardParameter& reward : rewards) {
        const auto same = std::ranges::find_if(merged, [&](const EventRewardParameter& other) {
            return other.EventReward == reward.EventReward && other.CustomReward == reward.CustomReward;
        });
        // The match above ignores the skin names, so merging skins would lose all but the first
        // one's.
        if (same == merged.end() || reward.EventReward == EventRewardType::IdleSkin) {
            merged.push_back(reward);
        } else {
            same->RewardQuantity = SaturatedSum(same->RewardQuantity, reward.RewardQuantity);
        }
    }
    return merged;
}

}
