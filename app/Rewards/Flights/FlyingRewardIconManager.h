#pragma once
#include "common/Rewards/Cargo.h"
#include "engine/Scene/Component.h"
#include "player/Rewards/PKXReward.h"

namespace Common {
class FlyToTargetUI;
}

namespace Engine {
struct Sprite;
}

namespace Snorb {

class RewardIconRegistryService;

// Sends streams of small icons to their counters. The action is run at every landing, so that a counter can follow.
// It pays nothing. For a kind without an entry the first three forms do nothing at all: never wait for them.
class FlyingRewardIconManager : public Component {
    DESCRIBED(FlyingRewardIconManager, Component)
public:
    using Action = std::function<void()>;

    struct FlyingIconListItem {
        RECORD(FlyingIconListItem)
        RewardType rewardType = RewardType::None; // None stands in for event rewards that have no entry
        std::string customType;
        Ref<FlyToTargetUI> rewardIconTemplate;
        Ref<Sprite> texture;
        bool hideTextElements = false, overrideSize = false;
        Vector2 size;
        Ref<SceneObject> flyToTarget, flyFromSource;
        float delayBetweenSpawns = 0, flightSpeed = 1000;
        std::string appearSoundId, collectSoundId;
    };

    // At most maxFlyingItems.
    void StartFlyingIconsEffect(RewardType rewardType, int amount, SceneObject* target,
                                std::optional<Vector3> startPosition);
    // So many icons. Who asks for them knows what they carry.
    void StartFlyingIconsEffect(RewardType rewardType, int amount, Action onLanding);
    void StartFlyingIconsEffect(RewardType rewardType, std::string_view customType, int amount,
                                Action onLanding);
    // The reward's own icon, at most maxFlyingItems times. When it can't fly, the action is run once.
    void StartFlyingIconsEffect(const EventRewardParameter& reward, Action onLanding);

private:
    const FlyingIconListItem* Find(RewardType rewardType,
                                   std::optional<std::string_view> customType = {}) const;
    Routine Stream(FlyingIconListItem entry, std::vector<Cargo> icons, std::optional<Vector3> start,
                   Action onLanding, std::optional<EventRewardParameter> shown = {});
    FlyToTargetUI& MakeIcon(const FlyingIconListItem& entry,
                            const std::optional<EventRewardParameter>& shown);

    Ref<SceneObject> _flyingEffectContainer;
    Ref<FlyToTargetUI> _genericFlyingIconTemplate;
    float _delayBeforeSpawns = 0.5f;
    int _maxFlyingItems = 10;
    bool _randomizeSpawns = true;
    Vector2 _maxOffset{80, 0};
    std::vector<FlyingIconListItem> _rewards;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
};

}
