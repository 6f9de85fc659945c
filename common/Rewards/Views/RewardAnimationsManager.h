#pragma once
#include "common/Rewards/Reward.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Assets/Asset.h"

namespace Common {

// How a reward arrives within a level. Its kinds belong to the level's own code.
class RewardAnimation : public Component {
    DESCRIBED(RewardAnimation, Component)
public:
    virtual const Type& GetRewardType() const = 0;
    virtual void Run(std::shared_ptr<Reward> reward, const std::string& key, SceneObject* parent) = 0;
};

class AllRewardAnimations : public DataAsset {
    DESCRIBED(AllRewardAnimations, DataAsset)
public:
    // None where there is none for exactly this class.
    RewardAnimation* GetAnimation(const Reward& reward) const;

private:
    std::vector<Ref<RewardAnimation>> _animations;
};

// Holds them for whoever gives rewards in a level. Lives to the end of the run.
class RewardAnimationsManager : public Component {
    DESCRIBED(RewardAnimationsManager, Component)
public:
    static RewardAnimationsManager* Instance() { return _instance.Get(); }
    const Common::AllRewardAnimations* AllRewardAnimations() const { return _allRewardAnimations; }

protected:
    void OnCreated() override {
        if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
    }

private:
    static inline InstanceSlot<RewardAnimationsManager> _instance;
    Ref<Common::AllRewardAnimations> _allRewardAnimations;
};

}
