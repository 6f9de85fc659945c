#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/AppStatic.h"
#include "player/Rewards/PKXReward.h"
#include "player/Rewards/RewardFlights.h"

#include <deque>

namespace Common {
class FlyToTargetUI;
}

namespace Snorb {

class FlyingRewardIconManager;
class RewardIconRegistryService;

// Flies rewards that have been paid to their places in the main menu: one icon at once, or a queue of small ones.
class PKXRewardSpawnManager : public Component, public RewardFlights {
    DESCRIBED(PKXRewardSpawnManager, Component)
public:
    using Action = std::function<void()>;

    struct PKXRewardFlyingListItem {
        RECORD(PKXRewardFlyingListItem)
        Snorb::RewardType RewardType = Snorb::RewardType::None;
        Ref<FlyToTargetUI> FlyingUiTargetTemplate;
        Ref<SceneObject> FlyToTarget;
    };
    struct FlyingRewardTarget {
        RECORD(FlyingRewardTarget)
        // None: all that are not named, but custom ones.
        Common::EventRewardType EventRewardType = Common::EventRewardType::None;
        std::string CustomReward;
        Ref<SceneObject> FlyToTarget;
    };
    struct RewardTargetByKey {
        RECORD(RewardTargetByKey)
        std::string Key;
        std::vector<FlyingRewardTarget> flyToTargets;
    };

    static constexpr const char* DefaultKey = "default";

    static PKXRewardSpawnManager* Instance() { return _instance.Get(); }

    // From anywhere; they fly when the menu has come to rest.
    static void QueueStaticRewards(RewardType rewardType, int amount) {
        (*_flyingUiDictionary)[rewardType] += amount;
    }
    void QueueRewards(RewardType rewardType, int amount, float delayBetweenRewards, float defaultDelay = 0,
                      Action onComplete = {});
    void ProcessRewards() { StartRoutine(Release()); }

    // From a point of the screen, or its middle; to the target, or to the one that the key names for such a reward. The
    // action is not run for coins, nor when there is nowhere to fly to. A target that moves may be flown to where it is now.
    void SpawnReward(const EventRewardParameter& reward, std::optional<Vector3> pos, SceneObject* target,
                     SceneObject* rewardParent = nullptr, std::string_view key = DefaultKey,
                     bool useInstantiatedTarget = false, Action onComplete = {});
    void SpawnReward(EventRewardType rewardType, int amount, std::string customKey,
                     bool useInstantiatedTarget, Action onComplete, std::optional<Vector3> pos = {});
    void SpawnReward(const PKXReward& reward, bool useInstantiatedTarget, Action onComplete,
                     std::optional<Vector3> pos = {});

    // What was bought waits until the store's dialogs are closed.
    void Fly(const EventRewardParameter& reward, std::optional<Vector3> from, SceneObject* target) override;

    const std::vector<FlyingRewardTarget>* GetRewardTargetByKey(std::string_view key) const;

protected:
    void OnCreated() override;
    void OnDestroyed() override { LeaveRole(); }
    void OnStarted() override { StartRoutine(ReleaseWhenAtRest()); }

private:
    Routine ReleaseWhenAtRest();
    Routine Release();
    SceneObject* TargetOf(const EventRewardParameter& reward, std::string_view key) const;

    static inline InstanceSlot<PKXRewardSpawnManager> _instance;
    static inline AppStatic<std::map<RewardType, int>> _flyingUiDictionary;

    Ref<SceneObject> _defaultFlyingTargetParent;
    std::vector<PKXRewardFlyingListItem> _rewards;
    Ref<FlyingRewardIconManager> _flyingRewardIconManager;
    std::vector<RewardTargetByKey> _rewardTargetByKeys;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;

    std::deque<Ref<FlyToTargetUI>> _flyToTargetUis;
    float _delayBetweenRewards = 0.15f, _defaultDelay = 0;
    int _waiting = 0; // for the store's dialogs
};

// Where in the main menu a custom reward belongs; none for one without a place, and outside the menu.
class FlyToDestinationHelper {
public:
    static SceneObject* GetFlyToDestForCustomReward(const PKXReward& reward) {
        return Find(reward.CustomReward);
    }
    static SceneObject* GetFlyToDestForCustomReward(const EventRewardParameter& reward) {
        return Find(reward.CustomReward);
    }

private:
    static SceneObject* Find(std::string_view customReward);
};

}
