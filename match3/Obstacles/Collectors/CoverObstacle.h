#pragma once
#include "match3/Obstacles/PieceCollectObstacle.h"

namespace Match3 {

// Base of the collecting obstacles that hide a rectangle of the board, at least two tiles each way, with all
// that lies there.
class CoverObstacle : public PieceCollectObstacle {
    DESCRIBED(CoverObstacle, PieceCollectObstacle)
public:
    static constexpr int BEHIND_OBSTACLE_HIGHEST_LAYER_ORDER = -2;
    static constexpr float GRASS_MASK_PADDING = 0.15f;

    bool BlocksMatching() const override { return true; }
    ObstacleLayer GetObstacleLayer() const override { return ObstacleLayer::TOP; }

protected:
    // False, and it is gone, where it is too small.
    bool Cover();
    Vector2 Size() const { return {float(_width), float(_height)}; }
    void AdjustBehindLayerObstacles(bool show) const;

    Ref<SceneObject> _helperParent;

private:
    // Both are scaled to what it covers, the second a little beyond.
    Ref<SceneObject> _noGrassMaskTransform, _grassMaskTransform;
};

}
