#pragma once
#include "common/Events/EventGoals.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceInfo.h"

namespace Match3 {

class Piece;
class PieceCollectObstacle;
class Tile;

// Sends pieces to their displays on the screen. May be absent: then they count at once.
class IFlyingPieceSpawner {
public:
    virtual void NotifyMatch(PieceType type, Tile& spawnTile) = 0;
    virtual void Reset() = 0;
    virtual void OnEndGameSequenceStart() {}
    virtual void OnResumeGame() {}
    // Of an obstacle that collects: whether it wants this type.
    virtual bool CanMatch(PieceType type) = 0;
    // How many of them it wanted at first, and how many it still wants; none when it wants no such piece.
    virtual std::optional<int> GetCollectableStartingTotal(PieceType type) { return {}; }
    virtual std::optional<int> GetCollectableTotalRemaining(PieceType type) { return {}; }
    // The kind of obstacle that it sends pieces to, and one of them; those with a lower index are served
    // first.
    virtual Match3::ObstacleType ObstacleType() const { return Match3::ObstacleType::NONE; }
    virtual void AddOrderedObstacle(PieceCollectObstacle& obstacle, int index) {}

protected:
    virtual ~IFlyingPieceSpawner() = default;
};

// The level's collection hub: hears of every piece and obstacle that goes, and counts it toward the goals,
// the live events and the obstacles that collect pieces.
class PieceCollectionManager : public Component {
    DESCRIBED(PieceCollectionManager, Component)
public:
    static PieceCollectionManager* Instance() { return _instance.Get(); }

    void NofityMatch(const PieceInfo& pieceInfo, Tile& spawnTile, Vector3 position);
    void NotifyObstacleMatched(Match3EventGoalTypes event, Vector3 position);
    void NotifyPowerupFormed(PieceType powerupType, int amount);
    void NotifyComboFormed(Vector3 position);
    void NotifyPieceReplacedByPowerupEvent(Match3EventGoalTypes replacedGemType, int replacedGemAmount,
                                           Match3EventGoalTypes powerupType, int powerupAmount);
    void NotifyPieceReplacedByPowerup(PieceType type, Tile& spawnTile);

    // Nothing happens where the level has no spawner for that kind.
    void AddCollectObstacle(ObstacleType type, PieceCollectObstacle& obstacle, int index);
    // Of all collecting obstacles together; none when none collects that colour.
    std::optional<int> GetCollectablesStartingTotal(PieceType color) const;
    std::optional<int> GetCollectableTotalRemaining(PieceType color) const;

    static Match3EventGoalTypes GetEventGoalType_Goal(PieceType type);
    static Match3EventGoalTypes GetEventGoalType_Powerup(PieceType type);
    static void UpdateEventStats(Match3EventGoalTypes type, int amount);
    static void ShowDingDong(Match3EventGoalTypes type, int amount, Vector3 position);

    // After each move: the moved piece, its partner, and what the partner was.
    Event<Piece*, Piece*, PieceType> OnMoveComplete;
    void Reset();
    void OnEndGameSequenceStart();
    void OnResumeGame();

protected:
    void OnCreated() override;

private:
    bool DoSpawnFlyingPieceUI(PieceType type) const;
    void NotifyCollectors(PieceType type, Tile& spawnTile);
    std::optional<int> SumOf(std::optional<int> (IFlyingPieceSpawner::*ask)(PieceType),
                             PieceType color) const;

    static inline InstanceSlot<PieceCollectionManager> _instance;
    std::vector<Ref<IFlyingPieceSpawner>> _obstacleFlyingPieceSpawners;
    Ref<IFlyingPieceSpawner> _flyingPieceUISpawner;
};

}
