#pragma once
#include "match3/Obstacles/Patches/SoilObstacle.h"

namespace Match3 {

class SpriteMaskAutotiler;

class BubbleBathHelperObstacle : public SoilHelperObstacle {
    DESCRIBED(BubbleBathHelperObstacle, SoilHelperObstacle)
public:
    void HandleMaskAutotiling(const SpriteAutotiler::Neighbours& matrix);

private:
    Ref<SpriteMaskAutotiler> spriteMaskAutotiler;
};

// How soil looks in this game: a tub of foam, which masks keep inside its rim.
class BubbleBathObstacle : public SoilObstacle {
    DESCRIBED(BubbleBathObstacle, SoilObstacle)
public:
    void SetObstacleType(ObstacleType type) override;

private:
    Ref<SpriteMaskAutotiler> spriteMaskAutotiler;
};

}
