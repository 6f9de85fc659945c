#pragma once
#include "common/Namespaces.h"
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

    void SpawnCoins(const SceneObject& origin);

protected:
    void OnCreated() override;

private:
    Routine Fly(Vector3 origin);

    Ref<CoinsHUDView> coinsHUDView;
    Ref<FlyToTargetUI> coinFlyingUI;
    Ref<SceneObject> rewardTarget, defaultCoinParent;
    std::string coinsAppearSoundId, coinCollectedSoundId;
    float _delayBetweenCoins = 0.1f;

    int _flights = 0;
};

}
