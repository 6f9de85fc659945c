#pragma once
#include "engine/Scene/Component.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Helicopter;
class Obstacle;
class Piece;
class Tile;

// Where a helicopter flies to.
struct HelicopterTarget {
    enum class Kind { NONE, TILE, PIECE, OBSTACLE };

    Kind PrimaryTargetType;
    Ref<Match3::Tile> Tile;
    Ref<Match3::Piece> Piece;
    Ref<Match3::Obstacle> Obstacle; // looking at the target may choose another one of its tile
    Ref<Match3::Obstacle> ClaimedObstacle;
    bool IsMovingTarget = false; // a piece, which is followed where it falls
    bool IsBurstTarget = false;  // the tile itself

    HelicopterTarget(const Match3::Tile& tile);
    HelicopterTarget(Kind kind, const Match3::Tile& tile, const Match3::Piece* piece,
                     const Match3::Obstacle* obstacle);
    // False once the piece or obstacle is gone.
    bool HasDetails();
};
using HelicopterTargetPtr = std::shared_ptr<HelicopterTarget>;

// Chooses where its helicopter is of most use: what a hit would do for the goals counts, what other
// helicopters have claimed counts less. What it chooses it claims in the BurstsDataManager; the helicopter
// releases it.
class HelicopterTargetManager : public Component {
    DESCRIBED(HelicopterTargetManager, Component)
public:
    static constexpr int BASE_GOAL_VALUE = 10;

    void Init(const Helicopter& helicopter, bool spreadJelly);
    // The previous target as long as it is still worth it, else a new one; none when nothing is.
    HelicopterTargetPtr GetTarget(const HelicopterTargetPtr& previous);
    // Whether another helicopter should fly there; of its own target: whether it should go on.
    bool IsValidTarget(HelicopterTarget& target, bool isOwn) const;
    // Claims or releases every tile that the carried powerup would clear from there, but that one.
    void AdjustTileBurstTargets(const Tile& tile, bool claim) const;

    // What a hit on the tile would be worth; none when it can't be hit. The kind goes from tile to tile: once
    // it is TILE it stays so.
    std::optional<int> GetValueOfSingleTile(const Tile* tile, HelicopterTarget::Kind& kind) const;

private:
    using Targets = std::vector<HelicopterTargetPtr>;
    using TileValues = std::vector<std::pair<Vector2Int, int>>;

    int GetPieceValue(const Tile& tile, const Piece& piece) const;
    int GetObstacleValue(const Tile& tile, const Obstacle& obstacle) const;
    int DevalueMultiTarget(const Tile& tile, HelicopterTarget::Kind kind) const;
    TileValues GetTileValues() const;
    int GetPowerupValue(Vector2Int center, const TileValues& values) const;
    bool IsCoveredByPowerup(Vector2Int center, Vector2Int pos) const;
    bool HasHighestPriorityTarget(const Tile& tile) const;
    bool IsCandidate(const Tile& tile) const;
    bool IsOnlyGrassLeft() const;
    int DevalueNearStart(const Tile& tile, int score) const;
    bool IsColorOverTargeted(const Piece& piece) const;

    HelicopterTargetPtr ChooseRandomValidTarget(Targets targets) const;
    HelicopterTargetPtr GetInternalPriorityTarget(const HelicopterTargetPtr& target,
                                                  const Targets& targets) const;
    void Claim(HelicopterTarget& target) const;

    Ref<Helicopter> _helicopter;
    PieceType _powerupToFerry = PieceType::NONE;
    bool _spreadJelly = false;
};

}
