/*
 * Finds icon templates and makes icons from them, for rewards by their class and for chests by
 * their type. The manager holds both tables as assets and instantiates what they return. A missing
 * table, template or reward ends in a null icon, so callers have to check the result.
 */
#include "common/Rewards/RewardsManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"

namespace Common {

const RewardIcon* RewardIcons::GetRewardIcon(const Reward& reward) const {
    const auto found = std::find_if(_icons.begin(), _icons.end(), [&reward](const Ref<RewardIcon>& icon) {
        // Compares type objects by address, so a template for a base class doesn't serve its
        // subclasses. Empty entries in the table are passed over.
        return icon != nullptr && &icon->GetRewardType() == &reward.GetType();
    });
    return found != _icons.end() ? found->Get() : nullptr;
}

const RewardIcon* ChestIcons::GetChestTemplate(ChestType chestType) const {
    for (const ChestIconInfo& info : _icons) {
        if (info.ChestType == chestType) return info.Template;
    }
    Log::Error(Format("Cannot find chest icon for: {0}", chestType));
    return nullptr;
}

void RewardsManager::OnCreated() {
    // Only the manager that gets the instance slot is kept across scenes.
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

RewardIcon* RewardsManager::CreateRewardIcon(std::shared_ptr<Reward> reward) const {
    if (reward == nullptr) {
        Log::Error("No reward in reward group");
        return nullptr;
    }
    const RewardIcon* source = _rewardIcons != nullptr ? _rewardIcons->GetRewardIcon(*reward) : nullptr;
    if (source == nullptr) {
        // GetName is "Unknown" unless the reward's class overrides it, so the message may not tell
        // which class lacks an icon.
        Log::Error("Cannot find reward icon for: " + reward->GetName());
        return nullptr;
    }
    RewardIcon* icon = Instantiate(*source);
    // The reward is moved only now, after the lookup and the error message have used it.
    icon->Init(std::move(reward));
    return icon;
}

RewardIcon* RewardsManager::ShowIcon(std::shared_ptr<Reward> reward, SceneObject& parent,
                                     std::optional<Vector2> size) {
    // Without a manager the reward is dropped and nothing is logged here.
    RewardIcon* icon = Instance() != nullptr ? Instance()->CreateRewardIcon(std::move(reward)) : nullptr;
    if (icon == nullptr) return nullptr;
    icon->SetParent(parent);
    if (size) icon->Owner().GetRect()->SetSize(*size);
    return icon;
}

RewardIcon* RewardsManager::CreateChestIcon(ChestType chestType) const {
    // A missing table gives null silently, while a type that the table lacks is logged by
    // GetChestTemplate.
    const RewardIcon* source = _chestIcons != nullptr ? _chestIcons->GetChestTemplate(chestType) : nullptr;
    return source != nullptr ? Instantiate(*source) : nullptr;
}

DESCRIBE(RewardIcons) {
    Field<&Self::_icons>();
}
DESCRIBE(ChestIconInfo) {
    Field<&Self::ChestType>();
    Field<&Self::Template>();
}
DESCRIBE(ChestIcons) {
    Field<&Self::_icons>();
}
DESCRIBE(RewardsManager) {
    Field<&Self::_chestIcons>();
    Field<&Self::_rewardIcons>();
}

}
