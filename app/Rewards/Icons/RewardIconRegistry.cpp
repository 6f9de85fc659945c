/*
 * Turns a reward into an icon on screen, starting from either the player's reward type or the
 * event reward record. Plain player types go to the registry's own list of pairs; custom ones, and
 * all event rewards, are looked up by id in the event icon dictionary, except that Snorbels ids
 * from the player's side share one registry icon. Both Create overloads follow the same path: find
 * the template, copy it under the parent, give it the reward, then fit it if asked. A failed
 * lookup travels up as null and nothing is created.
 */
#include "app/Rewards/Icons/RewardIconRegistry.h"

#include "app/Rewards/Icons/PKXRewardIcon.h"
#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "engine/Core/Describe.h"

namespace Snorb {

const PKXRewardIcon* RewardIconRegistry::GetRewardIcon(RewardType rewardType) const {
    const auto found = std::ranges::find(_rewardIconTypePairs, rewardType, &RewardIconTypePair::RewardType);
    if (found != _rewardIconTypePairs.end()) return found->RewardIcon;
    Log::Warning(Format("Sprite with RewardType {0} not found.", rewardType));
    return nullptr;
}

// The id is ignored, so "Snorbels-A" and "Snorbels-B" get the same icon.
const PKXRewardIcon* RewardIconRegistry::GetSnorbelsIcon(std::string_view) const {
    return _snorbRewardIcon;
}

// Works on its own copy, so the caller's reward keeps its full id; only the lookup sees the
// shortened one.
EventRewardParameter RewardExtensions::GetCustomReward(EventRewardParameter reward) {
    if (EventRewardParameterExtensions::IsBackgroundReward(reward)) reward.CustomReward = "Background";
    if (EventRewardParameterExtensions::IsStickerReward(reward)) reward.CustomReward = "Sticker";
    return reward;
}

const PKXRewardIcon* RewardIconRegistryService::GetRewardIcon(RewardType rewardType,
                                                              std::string_view customReward) const {
    if (rewardType != RewardType::Custom) return _registry.GetRewardIcon(rewardType);
    const EventRewardParameter reward =
        RewardExtensions::GetCustomReward(EventRewardParameter::OfCustom(std::string(customReward)));
    // Matches the word at any position in the id, and comes before the dictionary, which is
    // therefore not asked about these ids.
    if (reward.CustomReward.find("Snorbels") != std::string::npos)
        return _registry.GetSnorbelsIcon(customReward);
    const EventRewardIconParameter* entry = GetRewardIcon(reward);
    return entry != nullptr ? As<PKXRewardIcon>(entry->RewardIconTemplate.Get()) : nullptr;
}

const EventRewardIconParameter*
RewardIconRegistryService::GetRewardIcon(const EventRewardParameter& reward) const {
    return EventRewardIconDictionaryDataAsset::Current()->GetRewardIconParameter(
        RewardExtensions::GetCustomReward(reward));
}

PKXRewardIcon* RewardIconRegistryService::Create(const PKXReward& reward, SceneObject& parent, bool showText,
                                                 bool fit) const {
    const PKXRewardIcon* source = GetRewardIcon(reward.RewardType, reward.CustomReward);
    // An unknown type or id ends here, before anything has been added to the parent.
    if (source == nullptr) return nullptr;
    PKXRewardIcon* icon = Instantiate(*source, &parent);
    icon->SetIcon(reward, showText);
    if (fit) icon->FitInto(parent);
    return icon;
}

BaseEventRewardIcon* RewardIconRegistryService::Create(const EventRewardParameter& reward,
                                                       SceneObject& parent, bool showText, bool fit) const {
    const EventRewardIconParameter* entry = GetRewardIcon(reward);
    if (entry == nullptr) return nullptr;
    BaseEventRewardIcon* icon = Instantiate(*entry->RewardIconTemplate, &parent);
    icon->SetIcon(reward, showText);
    if (fit) icon->FitInto(parent);
    return icon;
}

DESCRIBE(RewardIconRegistry::RewardIconTypePair) {
    Field<&Self::RewardType>();
    Field<&Self::RewardIcon>();
}
DESCRIBE(RewardIconRegistry) {
    Field<&Self::_rewardIconTypePairs>("rewardIconTypePairs");
    Field<&Self::_snorbRewardIcon>();
}

}
