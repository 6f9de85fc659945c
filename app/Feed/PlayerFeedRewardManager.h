#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {
class Cargo;
class CoinsHUDView;
class FlyToTargetUI;
}

namespace Snorb {

// Lets coins fly to the feed's own counter, and pays the few that a Snorbel in the feed now and then holds out.
class PlayerFeedRewardManager : public Component {
    DESCRIBED(PlayerFeedRewardManager, Component)
public:
    static constexpr int CoinsInAFlight = 5;

    void SpawnCoins(const SceneObject& origin);
    // Some that were paid for a post, once it has slid in.
    void ShowCoins(int amount);

protected:
    void OnCreated() override;

private:
    Routine FlyOverNewPost(std::vector<Cargo> coins);
    Routine Fly(Vector3 origin, std::vector<Cargo> coins);

    Ref<CoinsHUDView> coinsHUDView;
    Ref<FlyToTargetUI> coinFlyingUI;
    Ref<SceneObject> rewardTarget, defaultCoinParent;
    std::string coinsAppearSoundId, coinCollectedSoundId;
    float _delayBetweenCoins = 0.1f;

    int _flights = 0;
};

}
