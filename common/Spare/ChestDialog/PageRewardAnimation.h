#pragma once
#include "common/Rewards/Views/RewardIcon.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"
#include "engine/UI/Canvas.h"

namespace Engine {
class Canvas;
}

namespace Common {

// What happens when the icon of a reward is collected from a page or dialog: coins fly into their counter,
// and so on. A copy of a template is made for each run, and removes itself when all has arrived.
class PageRewardAnimation : public Component {
    DESCRIBED(PageRewardAnimation, Component)
public:
    // The key chooses among the flights of RewardUIManager.
    void Run(RewardIcon& icon, const std::string& key = {}, SceneObject* parent = nullptr);
    virtual const Type& GetRewardType() const = 0;
    virtual bool IsFor(const RewardIcon& icon) const;

    Event<const Common::Reward*> completed;

protected:
    virtual void RunInternal(RewardIcon& icon, const std::string& key, SceneObject* parent) = 0;
    void OnComplete();
    RewardIcon* Icon() const { return _icon; }
    const std::shared_ptr<Common::Reward>& Reward() const { return _reward; }

    Ref<SceneObject> parentTransform;

private:
    std::vector<std::string> _rewardTypes; // classes of rewards that it is for
    Ref<RewardIcon> _icon;
    std::shared_ptr<Common::Reward> _reward;
};

// The coins are the player's already, but count as on their way until each has arrived.
class CoinRewardAnimation : public PageRewardAnimation {
    DESCRIBED(CoinRewardAnimation, PageRewardAnimation)
public:
    const Type& GetRewardType() const override;

protected:
    void RunInternal(RewardIcon& icon, const std::string& key, SceneObject* parent) override;
    void OnDestroyed() override; // whoever ends it early leaves no coin in the air

private:
    void OnCoinsArrived(int amount);
    void Finish();
    int _onTheirWay = 0;
};

class InfiniteLivesRewardAnimation : public PageRewardAnimation {
    DESCRIBED(InfiniteLivesRewardAnimation, PageRewardAnimation)
public:
    const Type& GetRewardType() const override;

protected:
    void RunInternal(RewardIcon& icon, const std::string& key, SceneObject* parent) override;
};

// Lives show in their counter by themselves.
class LivesRewardAnimation : public PageRewardAnimation {
    DESCRIBED(LivesRewardAnimation, PageRewardAnimation)
public:
    const Type& GetRewardType() const override;

protected:
    void RunInternal(RewardIcon& icon, const std::string& key, SceneObject* parent) override;
};

// A set of them.
class PageRewardAnimations : public Component {
    DESCRIBED(PageRewardAnimations, Component)
public:
    // The first that is for the icon, else the default one, which may be none.
    PageRewardAnimation* GetAnimation(const RewardIcon& icon) const;

private:
    Ref<PageRewardAnimation> _defaultAnimation;
    std::vector<Ref<PageRewardAnimation>> _animations;
};

// Runs the animations of a scene's reward pages. The latest one counts.
class PageRewardAnimationsManager : public Component {
    DESCRIBED(PageRewardAnimationsManager, Component)
public:
    static PageRewardAnimationsManager* Instance() { return _instance.Get(); }

    PageRewardAnimation* GetRewardAnimation(const RewardIcon& icon) const;
    bool HasRewardAnimation(const RewardIcon& icon) const { return GetRewardAnimation(icon) != nullptr; }
    void Run(RewardIcon& icon) const;
    Canvas* RewardsCanvas() const { return _rewardsCanvas; }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<PageRewardAnimationsManager> _instance;
    Ref<PageRewardAnimations> _defaultAnimations, _animationOverrides;
    Ref<Canvas> _rewardsCanvas;
};

}
