#pragma once
#include "common/Namespaces.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Scene/Component.h"

namespace Common {
class CoinsHUDView;
class FlyToTargetUI;
}

namespace Snorb {

// Pays the few coins that a Snorbel in the feed now and then holds out, and lets them fly to the feed's own counter.
class PlayerFeedRewardManager : public Component {
    DESCRIBED(PlayerFeedRewardManager, Component)
public:
    static constexpr int CoinsInAFlight = 5;

    static PlayerFeedRewardManager* Instance() { return *_instance; }

    void SpawnCoins(const SceneObject& origin, std::function<void()> onComplete = {});

protected:
    void OnCreated() override { *_instance = this; }

private:
    Routine Fly(Vector3 origin, std::function<void()> onComplete);

    static inline AppStatic<Ref<PlayerFeedRewardManager>> _instance;

    Ref<CoinsHUDView> coinsHUDView;
    Ref<FlyToTargetUI> coinFlyingUI;
    Ref<SceneObject> rewardTarget, defaultCoinParent;
    std::string coinsAppearSoundId, coinCollectedSoundId;
    float _delayBetweenCoins = 0.1f;

    int _flights = 0;
};

}
