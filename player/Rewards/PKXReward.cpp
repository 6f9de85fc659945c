/*
 * Chooses between a table's ordinary rewards and their replacement, and reads the kind and the
 * bare id out of a custom reward.
 */
#include "player/Rewards/PKXReward.h"

#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "player/Consent/DataCollectionManager.h"

namespace Snorb {

const EventRewardParameterExtensions::Rewards&
EventRewardParameterExtensions::ForThisPlayer(const Rewards& rewards, const Rewards& withoutFeed) {
    // An empty replacement means that the ordinary list serves everyone. The result refers to one
    // of the arguments, which must outlive it.
    return DataCollectionManager::IsDataCollectionDisabled() && !withoutFeed.empty() ? withoutFeed : rewards;
}

bool EventRewardParameterExtensions::SuitsAChild(const Rewards& rewards, const Rewards& withoutFeed) {
    // Tests the list that a player without data collection would get. Coins pass; a single Key
    // makes the whole list unsuitable.
    return std::ranges::none_of(withoutFeed.empty() ? rewards : withoutFeed, [](const auto& reward) {
        return IsStickerReward(reward) || IsBackgroundReward(reward) || reward.CustomReward == "Key" ||
               reward.CustomReward == "SeasonToken";
    });
}

bool EventRewardParameterExtensions::Names(const EventRewardParameter& reward, std::string_view word) {
    // The word may stand anywhere in the id, in any case.
    return reward.EventReward == EventRewardType::Custom && ContainsIgnoreCase(reward.CustomReward, word);
}

std::string EventRewardParameterExtensions::CleanCustomId(const EventRewardParameter& reward) {
    std::string id = reward.CustomReward;
    for (const std::string word : {"Background", "Sticker", "Snorbels", "Chest"}) {
        if (!ContainsIgnoreCase(id, word)) continue;
        for (size_t at = 0; at < id.size(); at++) {
            // The word goes together with its dash, so Sticker-12 becomes 12.
            if (StartsWithIgnoreCase(std::string_view(id).substr(at), word + "-"))
                return id.erase(at, word.size() + 1);
        }
        // Only the first word found counts; without a dash after it the id stays whole.
        break;
    }
    return id;
}

DESCRIBE(PKXReward) {
    Field<&Self::RewardType>();
    Field<&Self::Amount>();
    Field<&Self::CustomReward>();
}

}
