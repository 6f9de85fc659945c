#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Match3 {

class BreakablePiece;

// A statue that only powerups chip. The level says how many hits it takes.
class OwlStatueObstacle : public BlockObstacle {
    DESCRIBED(OwlStatueObstacle, BlockObstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    bool YieldsOnlyToPowerups() const override { return true; }
    void OnHit(int numHits) override;
    void OnMatch() override;

private:
    std::vector<Ref<BreakablePiece>> _pieces; // one for each hit; the first breaks last
};

}
