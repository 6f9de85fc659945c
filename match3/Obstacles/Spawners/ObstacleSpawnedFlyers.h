#pragma once
#include "match3/Collection/FlyingGemToTile.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

// Becomes a piece where it lands. It turns the piece there into its own type, which counts that one as matched,
// or it takes the place of all that its shape covers.
class ObstacleSpawnedFlyingGem : public FlyingGemToTile {
    DESCRIBED(ObstacleSpawnedFlyingGem, FlyingGemToTile)
protected:
    void OnReachedDestination() override;

private:
    void SpawnNewPiece();
    void RemoveOldPiece(const std::vector<Vector2Int>& shape);

    PieceType _pieceType = PieceType::NONE;
    bool _replaceExistingPiece = false;
};

// Becomes an obstacle where it lands. A crate takes the piece's place.
class ObstacleSpawnedFlyingObstacle : public FlyingGemToTile {
    DESCRIBED(ObstacleSpawnedFlyingObstacle, FlyingGemToTile)
public:
    static bool IsAnyHeadingFor(const Tile& tile);
    ObstacleType GetObstacleType() const { return _obstacle; }

protected:
    void OnCreated() override;
    void OnReachedDestination() override;

private:
    static inline AppStatic<std::vector<Ref<ObstacleSpawnedFlyingObstacle>>> AllFlying;

    ObstacleType _obstacle = ObstacleType::GRASS_2;
    Ref<SceneObject> _onCompleteParticlesTemplate;
    std::string _onCompleteSfx;
};

// A bird out of a birdhouse: where it lands there is a duck.
class BirdhouseFlyingGem : public FlyingGemToTile {
    DESCRIBED(BirdhouseFlyingGem, FlyingGemToTile)
protected:
    void OnReachedDestination() override;
};

}
