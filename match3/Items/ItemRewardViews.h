/*
 * Pairs each of the three item rewards with an icon class and an animation class. GetRewardType
 * names the reward class that a view is made for, and the overrides that read a reward cast it to
 * that class without a check. The lists of sprites belong to the single icon object and come from
 * its described fields.
 */
#pragma once
#include "common/Rewards/Views/RewardAnimationsManager.h"
#include "common/Rewards/Views/RewardIcon.h"
#include "match3/Items/ItemRewards.h"

namespace Engine {
struct Sprite;
}

namespace Match3 {

// How boosts and powerups look as rewards, and how they arrive.

struct BoostIcon {
    // A row of the list that an icon searches by kind. The member has the same name as its type,
    // hence the full Match3:: before the type.
    RECORD(BoostIcon)
    Match3::BoostType BoostType = Match3::BoostType::NONE;
    Ref<Engine::Sprite> Sprite;
};

struct PowerupIcon {
    RECORD(PowerupIcon)
    Match3::PowerupType PowerupType = Match3::PowerupType::NONE;
    Ref<Engine::Sprite> Sprite;
};

// Lets the base set itself up first and then adds only the picture.
class BoostRewardIcon : public QuantityRewardIcon {
    DESCRIBED(BoostRewardIcon, QuantityRewardIcon)
public:
    const Type& GetRewardType() const override { return BoostReward::StaticType; }

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    std::vector<BoostIcon> _boostIcons;
    Ref<Image> _image;
};

// Stands on RewardIcon directly, since its reward carries a time span and no quantity.
class InfiniteBoostRewardIcon : public RewardIcon {
    DESCRIBED(InfiniteBoostRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override { return InfiniteBoostReward::StaticType; }

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    std::vector<BoostIcon> _boostIcons;
    Ref<Image> _image;
};

// PowerupReward is no QuantityReward, so this icon looks after its own count.
class PowerupRewardIcon : public RewardIcon {
    DESCRIBED(PowerupRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override { return PowerupReward::StaticType; }
    void ShowCount() override; // also of a single one

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    std::vector<PowerupIcon> _powerupIcons;
    Ref<Image> _image;
    // May be left empty; both methods check for that before they use it.
    Ref<Text> _countText;
};

// Boosts show on their toggles by themselves.
class BoostRewardAnimation : public RewardAnimation {
    DESCRIBED(BoostRewardAnimation, RewardAnimation)
public:
    const Type& GetRewardType() const override { return BoostReward::StaticType; }
    void Run(std::shared_ptr<Reward>, const std::string&, SceneObject*) override {}
};

class InfiniteBoostRewardAnimation : public RewardAnimation {
    DESCRIBED(InfiniteBoostRewardAnimation, RewardAnimation)
public:
    const Type& GetRewardType() const override { return InfiniteBoostReward::StaticType; }
    // The reward must not be null, as it is read at once. The amount handed on is its whole
    // minutes.
    void Run(std::shared_ptr<Reward> reward, const std::string& key, SceneObject* parent) override;
};

class PowerupRewardAnimation : public RewardAnimation {
    DESCRIBED(PowerupRewardAnimation, RewardAnimation)
public:
    const Type& GetRewardType() const override { return PowerupReward::StaticType; }
    void Run(std::shared_ptr<Reward> reward, const std::string& key, SceneObject* parent) override;
};

}
