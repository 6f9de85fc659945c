#pragma once
#include "engine/Assets/Asset.h"
#include "player/Rewards/PKXReward.h"

namespace Common {
class BaseEventRewardIcon;
struct EventRewardIconParameter;
}

namespace Snorb {

class PKXRewardIcon;

// The icon template of each of the game's kinds of reward.
class RewardIconRegistry : public DataAsset {
    DESCRIBED(RewardIconRegistry, DataAsset)
public:
    struct RewardIconTypePair {
        RECORD(RewardIconTypePair)
        Snorb::RewardType RewardType = Snorb::RewardType::None;
        Ref<PKXRewardIcon> RewardIcon;
    };

    // Warns when there is none.
    const PKXRewardIcon* GetRewardIcon(RewardType rewardType) const;
    const PKXRewardIcon* GetSnorbelsIcon(std::string_view customReward) const;

private:
    std::vector<RewardIconTypePair> _rewardIconTypePairs; // the first of a type counts
    Ref<PKXRewardIcon> _snorbRewardIcon;
};

// Finds the icon of a reward of either vocabulary; none where there is none.
//
//   _rewardIconRegistryService->Create(reward, *_slot);   // the right icon, as large as the slot
class RewardIconRegistryService {
public:
    explicit RewardIconRegistryService(const RewardIconRegistry& registry) : _registry(registry) {}

    const PKXRewardIcon* GetRewardIcon(RewardType rewardType, std::string_view customReward) const;
    const EventRewardIconParameter* GetRewardIcon(const EventRewardParameter& reward) const;

    // A copy of the icon under the parent, showing the reward. With `fit` it takes the parent's size, else it keeps its own.
    PKXRewardIcon* Create(const PKXReward& reward, SceneObject& parent, bool showText = true,
                          bool fit = true) const;
    BaseEventRewardIcon* Create(const EventRewardParameter& reward, SceneObject& parent, bool showText = true,
                                bool fit = true) const;

private:
    const RewardIconRegistry& _registry;
};

class RewardExtensions {
public:
    // All backgrounds share one icon, and so do all stickers: the reward with the id under which that stands.
    static EventRewardParameter GetCustomReward(EventRewardParameter reward);
};

}
