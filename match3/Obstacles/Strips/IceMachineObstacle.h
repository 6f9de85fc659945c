#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Match3 {

class IceMachineView;

// A crusher on its first tile and a strip over the others. Each hit draws in the farthest tile; with the last
// of them the machine goes and counts. Its helpers pass their hits on, so one match or powerup hits it once.
class IceMachineObstacle : public BlockObstacle {
    DESCRIBED(IceMachineObstacle, BlockObstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    bool CanBeHit() const override { return HitsRemaining > 0; }
    bool IsStrip() const override { return true; }
    void OnHit(int numHits) override;
    void OnMatch() override;

protected:
    void OnCreated() override;

    Ref<IceMachineView> _currentView; // none without a direction
    std::string _hitSfxName, _matchSfxName;

private:
    void HitMachine();
    void OnMatchAnimation();

    Ref<IceMachineView> _horizontalView, _verticalView;
    Ref<SceneObject> _helperParent;
    std::vector<Ref<HelperObstacle>> _helperObstacles; // the nearest first
};

}
