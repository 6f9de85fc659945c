#pragma once
#include "common/Rewards/Views/RewardIcon.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Assets/Asset.h"

namespace Common {

// The icon templates, one for each class of rewards.
class RewardIcons : public DataAsset {
    DESCRIBED(RewardIcons, DataAsset)
public:
    // None where there is none for exactly this class.
    const RewardIcon* GetRewardIcon(const Reward& reward) const;

private:
    std::vector<Ref<RewardIcon>> _icons;
};

struct ChestIconInfo {
    RECORD(ChestIconInfo)
    Common::ChestType ChestType = Common::ChestType::NONE;
    Ref<RewardIcon> Template;
};

class ChestIcons : public DataAsset {
    DESCRIBED(ChestIcons, DataAsset)
public:
    const RewardIcon* GetChestTemplate(ChestType chestType) const;

private:
    std::vector<ChestIconInfo> _icons;
};

// Makes the icons with which rewards are shown. Lives to the end of the run.
class RewardsManager : public Component {
    DESCRIBED(RewardsManager, Component)
public:
    static RewardsManager* Instance() { return _instance.Get(); }

    // Both stand in the scene without a parent, or are none where there is no template.
    RewardIcon* CreateRewardIcon(std::shared_ptr<Reward> reward) const;
    RewardIcon* CreateChestIcon(ChestType chestType) const;
    // An icon that fills the parent, or has this size in it. None where there is no manager or no template.
    static RewardIcon* ShowIcon(std::shared_ptr<Reward> reward, SceneObject& parent,
                                std::optional<Vector2> size = {});

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<RewardsManager> _instance;
    Ref<ChestIcons> _chestIcons;
    Ref<RewardIcons> _rewardIcons;
};

}
