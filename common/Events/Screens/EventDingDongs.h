#pragma once
#include "common/Events/EventGoals.h"
#include "common/Events/Rewards/EventRewardIcons.h"
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class SpriteRenderer;
}

namespace Common {

// A ding-dong is a small notice, a picture and "+3", that pops up and is gone when its animator leaves state 0.

// Over the board, where something was collected for an event.
class EventDingDong : public Component {
    DESCRIBED(EventDingDong, Component)

public:
    void SetUpDingDong(const Sprite* goalIconSprite, int amount);
    void DestroyThis() { Owner().Destroy(); }

protected:
    void OnCreated() override;

private:
    Ref<SpriteRenderer> _iconSprite;
    float _iconSize = 0.6f; // in units of the world, whatever the picture's own
    Ref<Text> _amountText;
    Ref<AnimatorStateHandler> _dingDongAnimatorStateHandler;
};

// In a panel, for one reward of its step.
class EventDingDong_UI : public Component {
    DESCRIBED(EventDingDong_UI, Component)

public:
    void SetUpDingDong(const EventRewardParameter& reward, std::function<void()> onDingDongDestroyed);
    void DestroyThis() { Owner().Destroy(); }

private:
    Ref<Image> _iconSprite;
    Ref<SceneObject> _fixedRewardParent, _infiniteRewardParent;
    Ref<Text> _fixedRewardText, _infiniteRewardText;
    RewardTimeSuffixes _suffixes;
    Ref<AnimatorStateHandler> _dingDongAnimatorStateHandler;
};

// Hands out the places of a panel where its notices appear, one after the other.
class DingDongContainer_UI : public Component {
    DESCRIBED(DingDongContainer_UI, Component)

public:
    void SetActiveSpaces(int numSpaces);
    size_t SpotCount() const { return _rewardSpots.size(); }
    bool IsSpotAvailable() const;
    // When all are taken, the last one again.
    SceneObject* GetAvailableSpace();

private:
    int _maxIconsPerRow = 2;
    std::vector<Ref<SceneObject>> _rewardRows, _rewardSpots;
    size_t _numIconsUsed = 0;
};

// Makes both kinds. It lives to the end of the run.
class EventDingDongFactory : public Component {
    DESCRIBED(EventDingDongFactory, Component)

public:
    static EventDingDongFactory* Instance() { return _instance.Get(); }

    // Only for what a running event collects.
    void CreateDingDong(std::string_view goalType, int amount, Vector3 position) const;
    void CreateDingDong(Match3EventGoalTypes goalType, int amount, Vector3 position) const;
    void CreateRewardDingDong(const EventRewardParameter& reward, SceneObject* parentTransform,
                              std::function<void()> onDingDongDestroyed = {}) const;
    // Tells for a moment, over its button, that an advert is not there; nothing, once the button is gone.
    static std::function<void()> NoAdvertNotice(const SceneObject& button);

protected:
    void OnCreated() override;

private:
    void CreateNoAdvertNotice(const SceneObject& button);

    static inline InstanceSlot<EventDingDongFactory> _instance;

    Ref<EventDingDong> _dingDongTemplate;
    Ref<EventDingDong_UI> _rewardDingDongTemplate;
    Ref<SceneObject> _noAdvertTemplate, _noAdvertNotice;
};

}
