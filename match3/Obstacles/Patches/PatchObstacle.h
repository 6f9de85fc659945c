#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Match3 {

// Base of obstacles of any shape whose tiles take their hits one by one. It stands on its first tile.
class PatchObstacle : public BlockObstacle {
    DESCRIBED(PatchObstacle, BlockObstacle)
public:
    void OnHit(int numHits) override { OnHit(numHits, *GetTile()); }
    virtual void OnHit(int numHits, Tile& tile) = 0;

protected:
    Ref<SceneObject> _helperParent;
};

// One of its other tiles. It remembers for itself who has hit it, so a match beside two tiles hits both.
class PatchHelperObstacle : public HelperObstacle {
    DESCRIBED(PatchHelperObstacle, HelperObstacle)
public:
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    void OnHit(int numHits) override;
};

}
