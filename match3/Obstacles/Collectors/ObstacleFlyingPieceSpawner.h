#pragma once
#include "match3/Collection/PieceCollectionManager.h"

namespace Match3 {

// Sends matched pieces into the collecting obstacles of one kind. They fill up one after another, in the order
// of the level file. Several pieces of one tile leave with a pause between them.
class ObstacleFlyingPieceSpawner : public Component, public IFlyingPieceSpawner {
    DESCRIBED(ObstacleFlyingPieceSpawner, Component)
public:
    Match3::ObstacleType ObstacleType() const override { return _obstacleType; }
    void AddOrderedObstacle(PieceCollectObstacle& obstacle, int order) override;
    void Reset() override;

    bool IsAcceptablePieceType(PieceType type) const {
        return std::ranges::count(_acceptablePieceTypes, type) > 0;
    }
    // The first that wants such a piece; on demand it claims one.
    PieceCollectObstacle* GetValidObstacle(PieceType type, bool doCollect) const;
    bool CanMatch(PieceType type) override { return GetValidObstacle(type, false) != nullptr; }
    void NotifyMatch(PieceType type, Tile& spawnTile) override;
    std::optional<int> GetCollectableStartingTotal(PieceType type) override;
    std::optional<int> GetCollectableTotalRemaining(PieceType type) override;

private:
    struct Flight {
        PieceType type;
        Ref<PieceCollectObstacle> obstacle;
    };
    Routine Release(Ref<Tile> tile);

    Match3::ObstacleType _obstacleType = Match3::ObstacleType::NONE;
    std::vector<PieceType> _acceptablePieceTypes;
    std::multimap<int, Ref<PieceCollectObstacle>> _orderedObstacles;
    std::map<uint64_t, std::vector<Flight>> _spawns; // of the tiles that are sending, by id
    std::map<PieceType, int> _startingTotals;
    float _spawnDelay = -1; // that of its first obstacle
};

}
