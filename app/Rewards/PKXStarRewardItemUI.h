#pragma once
#include "common/Rewards/Views/RewardItemUI.h"

namespace Snorb {

// The star of a won level on its way to the level button, which hears when it sets out and when it lands.
class PKXStarRewardItemUI : public StarRewardItemUI {
    DESCRIBED(PKXStarRewardItemUI, StarRewardItemUI)
public:
    static Event<>& OnStarRewardInitialized() { return *_onStarRewardInitialized; }
    static Event<>& OnStarRewardComplete() { return *_onStarRewardComplete; }

    void Init(SceneObject* destination, int amount, int numKey) override;
    void Complete() override;

private:
    SceneObject* MakeHere(const SceneObject* effect) const;
    void OnPrepToMove();

    static inline AppStatic<Event<>> _onStarRewardInitialized, _onStarRewardComplete;

    Ref<SceneObject> _sceneObjectToInstantiate;             // where it lands
    Ref<SceneObject> _sceneObjectToInstantiateOnPrepToMove; // where it sets out
    Ref<SceneObject> _prepToMoveParticles;
};

}
