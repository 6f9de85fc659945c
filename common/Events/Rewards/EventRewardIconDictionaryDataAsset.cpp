/*
 * Finds the icon template and the display name for a reward or a chest in two tables, and checks
 * the reward table for gaps and duplicates. Both lookups scan in table order and hand out a
 * pointer into the asset's own vector, or null, so a result is good only while the asset lives and
 * its tables stay unchanged. Mistakes does the checking for both Validate, which returns a report,
 * and OnLoaded, which throws.
 */
#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"

#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

std::string EventRewardIconParameter::GetRewardName(const EventRewardParameter& reward,
                                                    std::vector<TextArgument> args) const {
    // The handler may have no name for a skin, in which case the entry's own text is used. So args
    // must not be moved into this call: it is still needed below.
    if (RewardType == EventRewardType::IdleSkin) {
        if (const std::optional<std::string> name =
                EventManager::RewardsHandler()->GetIdleRewardName(reward, args))
            return *name;
    }
    // SetArguments works on a copy, so the shared entry keeps its bare text for the next reward.
    LocalisedText name = RewardName;
    name.SetArguments(std::move(args));
    return name.Text();
}

const EventRewardIconDictionaryDataAsset* EventRewardIconDictionaryDataAsset::Current() {
    return EventManager::Instance()->RewardIconDictionary();
}

const EventRewardIconParameter*
EventRewardIconDictionaryDataAsset::GetRewardIconParameter(const EventRewardParameter& reward) const {
    // A skin that the handler rejects gives null without a line in the log, unlike a reward that
    // has no entry.
    if (reward.EventReward == EventRewardType::IdleSkin &&
        !EventManager::RewardsHandler()->IsIdleRewardValid(reward))
        return nullptr;
    // The first match wins, so order matters for custom ids. With entries "Sticker" and
    // "Sticker-Gold", the reward "Sticker-Gold-7" fits both, and the narrower entry has to stand
    // first to be found. "Stickers" fits neither, as the hyphen is part of the compared prefix.
    for (const EventRewardIconParameter& entry : _rewardIconDictionary) {
        if (entry.RewardType != reward.EventReward) continue;
        if (entry.RewardType != EventRewardType::Custom || entry.CustomReward == reward.CustomReward ||
            reward.CustomReward.starts_with(entry.CustomReward + "-"))
            return &entry;
    }
    Log::Error(Format("Events/RewardIcons has no icon for {0} {1}", reward.EventReward, reward.CustomReward));
    return nullptr;
}

const ChestEventRewardIconParameter*
EventRewardIconDictionaryDataAsset::GetChestIconParameter(ChestRewardType type) const {
    // A type without an entry gives null and, unlike a missing reward, logs nothing.
    const auto found =
        std::ranges::find(_chestRewardIconDictionary, type, &ChestEventRewardIconParameter::ChestType);
    return found != _chestRewardIconDictionary.end() ? &*found : nullptr;
}

// Empty means that nothing was found. If entry 2 has no icon and shares its name with entry 5, the
// text is "2:", then "Missing Reward Icon" and "Identical Reward Name at 5" on lines of their own.
// A blank line parts one entry from the next. Only the reward table is looked at.
std::string EventRewardIconDictionaryDataAsset::Mistakes() const {
    std::string all;
    for (size_t i = 0; i < _rewardIconDictionary.size(); i++) {
        const EventRewardIconParameter& entry = _rewardIconDictionary[i];
        const bool isCustom = entry.RewardType == EventRewardType::Custom;
        std::string text;
        if (isCustom && entry.CustomReward.empty()) text += "\nMissing Custom Reward";
        if (entry.RewardIconTemplate == nullptr) text += "\nMissing Reward Icon";
        if (entry.RewardName.IsEmpty()) text += "\nMissing Reward Name";
        // Starting at i + 1 reports each pair once, under the earlier entry: equal names at 0, 2
        // and 5 give two lines under 0 and one under 2. Names are compared across all reward
        // types, ids only between custom entries.
        for (size_t j = i + 1; j < _rewardIconDictionary.size(); j++) {
            const EventRewardIconParameter& later = _rewardIconDictionary[j];
            if (isCustom && later.RewardType == EventRewardType::Custom &&
                later.CustomReward == entry.CustomReward)
                text += Format("\nIdentical Custom Reward at {0}", j);
            if (later.RewardName == entry.RewardName) text += Format("\nIdentical Reward Name at {0}", j);
        }
        if (!text.empty()) all += Format("{0}{1}:{2}", all.empty() ? "" : "\n\n", i, text);
    }
    return all;
}

std::string EventRewardIconDictionaryDataAsset::Validate() const {
    const std::string mistakes = Mistakes();
    return mistakes.empty() ? "Dictionary is valid, no duplicate or missing items found." : mistakes;
}

// A single mistake is enough to throw, and the error carries the whole list, not just the first
// find.
void EventRewardIconDictionaryDataAsset::OnLoaded() {
    if (const std::string mistakes = Mistakes(); !mistakes.empty()) throw JsonError(mistakes);
}

DESCRIBE(EventRewardIconParameter) {
    Field<&Self::RewardType>();
    Field<&Self::CustomReward>();
    Field<&Self::RewardIconTemplate>();
    Field<&Self::RewardName>();
}

DESCRIBE(ChestEventRewardIconParameter) {
    Field<&Self::ChestType>();
    Field<&Self::ChestIconTemplate>();
    Field<&Self::ChestName>();
}

DESCRIBE(EventRewardIconDictionaryDataAsset) {
    Field<&Self::_rewardIconDictionary>();
    Field<&Self::_chestRewardIconDictionary>();
}

}
