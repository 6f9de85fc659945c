#pragma once
#include "match3/Obstacles/Obstacle.h"

namespace Match3 {

class FlyingPiece;

// Base of obstacles that want a number of pieces of their colour: matched ones are claimed, fly in, and count
// when they arrive. The collection hub sends them.
class PieceCollectObstacle : public Obstacle {
    DESCRIBED(PieceCollectObstacle, Obstacle)
public:
    int TotalRemaining = 0; // not claimed yet
    float FlyingPieceSpawnDelay() const { return _flyingPieceSpawnDelay; }

    // Whether it wants one more of this type; on demand that one is claimed.
    virtual bool CanCollect(PieceType pieceType, bool doCollect);
    virtual void SpawnFlyingPiece(PieceType pieceType, const Tile& originTile);
    virtual void FinishCollect() = 0; // one has arrived

    // No hit does anything to it.
    void OnTileMatched(Object*, int) override {}
    void OnAdjacentTileMatched(Match*, int) override {}
    bool BlocksFalling() const override { return true; }
    bool CanBeHit() const override { return false; }
    void OnHit(int) override {}

protected:
    // What follows its arrival does not happen once the obstacle is gone.
    void FlyPiece(PieceType pieceType, const Tile& originTile, Vector3 destPos,
                  std::function<void()> onArrived);

    Ref<FlyingPiece> _flyingPieceTemplate;
    float _flyingPieceSpawnDelay = 0.15f;
    Ref<SceneObject> _destination; // of the pieces; the obstacle itself where none is set
};

}
