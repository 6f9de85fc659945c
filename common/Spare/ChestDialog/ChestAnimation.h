#pragma once
#include "common/Rewards/Reward.h"
#include "common/Singletons/SceneSingleton.h"
#include "engine/Assets/Asset.h"

namespace Engine {
class Text;
}

namespace Common {

// The chest of the chest dialog. Its animator stands on the same object.
class ChestAnimation : public Component {
    DESCRIBED(ChestAnimation, Component)
public:
    void ShowCount(int count);
    void HideCount();

protected:
    void OnCreated() override { HideCount(); }

private:
    Ref<Text> _countText;
    Ref<SceneObject> _countTextParent;
};

struct ChestAnimationDescription {
    RECORD(ChestAnimationDescription)
    std::string Key;
    Ref<ChestAnimation> Template;
};

class AllChestAnimations : public DataAsset {
    DESCRIBED(AllChestAnimations, DataAsset)
public:
    const ChestAnimation* GetTemplate(std::string_view key) const; // none, and an error, for an unknown key

private:
    std::vector<ChestAnimationDescription> _descriptions;
};

class ChestAnimationsManager : public SceneSingleton<ChestAnimationsManager> {
    DESCRIBED(ChestAnimationsManager, SceneSingleton<ChestAnimationsManager>)
public:
    const ChestAnimation* GetTemplate(std::string_view chestKey) const {
        return _allChestAnimations->GetTemplate(chestKey);
    }

private:
    Ref<AllChestAnimations> _allChestAnimations;
};

// Reveals one reward of a chest in a way of its own, and says when the player has seen enough.
class ChestCustomRewardView : public Component {
    DESCRIBED(ChestCustomRewardView, Component)
public:
    virtual void Show(std::shared_ptr<Reward> reward, std::function<void()> onComplete) = 0;
    virtual void Hide() = 0;
};

struct ChestCustomRewardViewData {
    RECORD(ChestCustomRewardViewData)
    std::shared_ptr<Reward> RewardType; // any reward of the kind that is meant
    Ref<ChestCustomRewardView> View;
};

// Which kinds of reward have such a view.
class ChestGameSettings : public SceneSingleton<ChestGameSettings> {
    DESCRIBED(ChestGameSettings, SceneSingleton<ChestGameSettings>)
public:
    const ChestCustomRewardView* GetCustomRewardView(const Reward& reward) const;
    bool HasCustomRewardView(const Reward& reward) const { return GetCustomRewardView(reward) != nullptr; }

private:
    std::vector<ChestCustomRewardViewData> _customRewardViews;
};

}
