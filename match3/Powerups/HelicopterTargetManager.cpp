/*
 * Chooses what a helicopter flies to and registers that choice, so that several helicopters spread
 * over the board. GetTarget scores the candidate tiles, groups them by score from the highest
 * down, and takes a random valid target from the first group that has one;
 * GetInternalPriorityTarget may then swap it for a related one. The winner is claimed in
 * BurstsDataManager, the state shared by all helicopters: claims there lower later scores and
 * decide in IsValidTarget whether a target is still open or still held. Init must run before
 * GetTarget, because scoring and claiming read the helicopter. With a carried powerup, a tile is
 * scored by all that the powerup would cover from there.
 */
#include "match3/Powerups/HelicopterTargetManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Obstacles/Layers/HoneyObstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceVariant.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Powerups/Helicopter.h"

namespace Match3 {

using Kind = HelicopterTarget::Kind;

namespace {

// The game mode and the bursts manager are dereferenced unchecked and must exist before any
// scoring. Only the collection and jelly managers may be absent.
GameModeBase& Mode() {
    return *GameModeBase::Instance();
}
BurstsDataManager& Bursts() {
    return *BurstsDataManager::Instance();
}
// Empty when there is no collection manager; callers then treat the type as not being collected.
std::optional<int> Wanted(PieceType type) {
    const PieceCollectionManager* hub = PieceCollectionManager::Instance();
    return hub != nullptr ? hub->GetCollectableTotalRemaining(type) : std::nullopt;
}
bool IsGoalPiece(const Piece& piece) {
    return Mode().HasGoalRemaining(GoalsManager::GetPieceGoal(piece.GetPieceType()), piece.GetColorType());
}

}

// ---- targets

HelicopterTarget::HelicopterTarget(const Match3::Tile& tile)
    : PrimaryTargetType(Kind::TILE), Tile(&tile), IsBurstTarget(true) {}

// A target given neither piece nor obstacle becomes a burst target whatever its kind, so
// HasDetails accepts it with the tile alone.
HelicopterTarget::HelicopterTarget(Kind kind, const Match3::Tile& tile, const Match3::Piece* piece,
                                   const Match3::Obstacle* obstacle)
    : PrimaryTargetType(kind), Tile(&tile), Piece(piece), Obstacle(obstacle),
      IsMovingTarget(piece != nullptr), IsBurstTarget(piece == nullptr && obstacle == nullptr) {}

bool HelicopterTarget::HasDetails() {
    if (Tile == nullptr) return false;
    if (IsBurstTarget || Piece != nullptr || Obstacle != nullptr) return true;
    // The constructors leave IsBurstTarget off only if a piece or an obstacle was given, so
    // reaching this point means that neither is there any more and nothing is left to follow.
    IsMovingTarget = false;
    return false;
}

// The helicopter is kept by pointer and must outlive the use of this manager. Its PowerupToFerry
// is copied, so a later change to it is not noticed here.
void HelicopterTargetManager::Init(const Helicopter& helicopter, bool spreadJelly) {
    _helicopter = &helicopter;
    _powerupToFerry = helicopter.PowerupToFerry;
    _spreadJelly = spreadJelly;
}

// ---- what a hit is worth

int HelicopterTargetManager::GetPieceValue(const Tile& tile, const Piece& piece) const {
    const PieceType type = piece.GetPieceType();
    // What is carried would meet the obstacle first. Zero here makes GetValueOfSingleTile look at
    // the obstacle's value instead.
    if (_powerupToFerry != PieceType::NONE && tile.ObstacleBlocksMatching()) return 0;
    if (piece.GetShapeOffsets().size() > 1) return BASE_GOAL_VALUE;
    if (piece.IsObstaclePiece() && !piece.IsIndestructibleObstaclePiece()) return BASE_GOAL_VALUE;
    if (IsGoalPiece(piece)) return BASE_GOAL_VALUE;
    // With 3 still wanted and 2 helicopters on their way to that type the piece counts; with 3 on
    // their way it doesn't, and only the check of the tiles above can still give it a value.
    if (const auto wanted = Wanted(type); wanted && Bursts().GetNumHelicoptersTargetingColor(type) < *wanted)
        return BASE_GOAL_VALUE;
    // An ordinary piece is worth something when a goal piece above could fall then.
    const Board& board = *Board::Instance();
    // The walk ends at the top of the column or at the first obstacle that blocks falling, since
    // nothing above that could come down.
    for (const Tile* above = board.GetTileAbove(tile); above != nullptr; above = board.GetTileAbove(*above)) {
        const Obstacle* obstacle = above->GetObstacleOnTop();
        if (obstacle != nullptr && obstacle->BlocksFalling()) return 0;
        const Piece* other = above->GetPiece();
        if (other != nullptr && other->IsIndestructibleObstaclePiece() && IsGoalPiece(*other))
            return BASE_GOAL_VALUE;
    }
    return 0;
}

int HelicopterTargetManager::GetObstacleValue(const Tile& tile, const Obstacle& obstacle) const {
    // Jelly is worth nothing as an obstacle; GetValueOfSingleTile rewards tiles that lack it
    // instead.
    if (!obstacle.CanBeHit() || obstacle.GetObstacleType() == ObstacleType::JELLY) return 0;
    const Piece* piece = tile.GetPiece();
    // When grass is the one goal left, grass with an ordinary piece on it counts double, so it
    // ranks above grass that is empty or holds a powerup.
    if (piece != nullptr && obstacle.IsGrass() &&
        Mode().HasGoalRemaining(GoalType::GRASS, obstacle.GetColorType()) &&
        Mode().GetRemainingGoals().size() == 1)
        return piece->IsPowerup() ? BASE_GOAL_VALUE : 2 * BASE_GOAL_VALUE;
    return BASE_GOAL_VALUE;
}

// An empty result rules the tile out, while zero or less only ranks it low. The kind goes in and
// out: TILE stays TILE, anything else is replaced by what gave the tile its value.
std::optional<int> HelicopterTargetManager::GetValueOfSingleTile(const Tile* tile, Kind& kind) const {
    if (tile == nullptr || tile->IsMissingTile()) return {};
    const Obstacle* obstacle = tile->GetObstacleOnTop();
    int pieceValue = 0, obstacleValue = 0;
    if (const Piece* piece = tile->GetPiece()) {
        const bool canBeHit = piece->IsValidPowerupTarget() && piece->CanBeHit();
        // A piece that can't be hit rules out its tile, unless it is a powerup or an obstacle that
        // blocks matching lies over it.
        if (!canBeHit && !piece->IsPowerup() && !tile->ObstacleBlocksMatching()) return {};
        pieceValue = GetPieceValue(*tile, *piece);
    }
    // The obstacle is asked only if the piece is worth nothing, so one tile never earns both
    // values.
    if (pieceValue <= 0 && obstacle != nullptr) obstacleValue = GetObstacleValue(*tile, *obstacle);
    int value = pieceValue + obstacleValue;

    const JellyManager* jelly = JellyManager::Instance();
    if (_spreadJelly && obstacle == nullptr && jelly != nullptr && !jelly->HasTileWithJelly(*tile, false) &&
        Mode().HasGoalRemaining(GoalType::JELLY, PieceType::NONE)) {
        value += BASE_GOAL_VALUE;
        kind = Kind::TILE;
    } else if (kind != Kind::TILE) {
        // A worthless piece under a valuable obstacle gives OBSTACLE. If both are worth 0 the
        // result is PIECE, even on a tile without a piece.
        kind = value >= 1 && pieceValue <= obstacleValue ? Kind::OBSTACLE : Kind::PIECE;
    }
    // Each helicopter already on its way costs one point, so a tile worth 0 with two under way
    // ends at -2.
    return value - DevalueMultiTarget(*tile, kind);
}

// How many others are on their way there.
int HelicopterTargetManager::DevalueMultiTarget(const Tile& tile, Kind kind) const {
    const Obstacle* obstacle = tile.GetObstacleOnTop();
    const Piece* piece = tile.GetPiece();
    switch (kind) {
    case Kind::OBSTACLE:
        if (obstacle == nullptr || !obstacle->DoesDevalueHelicopterMultiTarget()) return 0;
        return Bursts().GetNumHelicoptersTargeting(*obstacle);
    case Kind::PIECE: {
        PieceVariant* variant = piece != nullptr ? piece->GetCurrentPieceVariant() : nullptr;
        // A piece without a variant is still devalued; only a variant can opt out.
        if (piece == nullptr || (variant != nullptr && !variant->DoesDevalueHelicopterMultiTarget()))
            return 0;
        return Bursts().GetNumHelicoptersTargeting(*piece);
    }
    case Kind::TILE:
        return Bursts().GetNumHelicoptersTargeting(tile);
    default:
        return 0;
    }
}

// Rockets cover their whole column or row, whatever stands in between. A bomb of radius 2 at (4,4)
// covers (6,2) but not (7,4). The centre itself is covered in these three cases, and other
// powerups cover nothing.
bool HelicopterTargetManager::IsCoveredByPowerup(Vector2Int center, Vector2Int pos) const {
    const Vector2Int way = pos - center;
    switch (_powerupToFerry) {
    case PieceType::ROCKET_VERTICAL:
        return way.x == 0;
    case PieceType::ROCKET_HORIZONTAL:
        return way.y == 0;
    case PieceType::BOMB: {
        const int radius = Mode().GameSettings().BombRadius;
        return std::abs(way.x) <= radius && std::abs(way.y) <= radius;
    }
    default:
        return false;
    }
}

// Of every tile, for its own sake.
HelicopterTargetManager::TileValues HelicopterTargetManager::GetTileValues() const {
    TileValues values;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        // Going in as TILE, the kind stays so, and the devaluation counts claims on the tile
        // itself. Those include the ones that AdjustTileBurstTargets adds for covered tiles.
        Kind kind = Kind::TILE;
        if (const auto value = GetValueOfSingleTile(tile, kind))
            values.emplace_back(tile->BoardPos(), *value);
    }
    return values;
}

int HelicopterTargetManager::GetPowerupValue(Vector2Int center, const TileValues& values) const {
    int sum = 0;
    for (const auto& [pos, value] : values) {
        // Negative values count too, so tiles that others have already claimed pull the sum down.
        if (IsCoveredByPowerup(center, pos)) sum += value;
    }
    return sum;
}

// The covered tiles are worked out anew on each call, so giving claims back needs the same centre
// and the same carried powerup as claiming them. The centre is skipped because Claim registers the
// target there separately.
void HelicopterTargetManager::AdjustTileBurstTargets(const Tile& center, bool claim) const {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (tile == &center || !IsCoveredByPowerup(center.BoardPos(), tile->BoardPos())) continue;
        if (claim) {
            Bursts().AddHelicopterTarget(tile, PieceType::NONE);
        } else {
            Bursts().RemoveHelicopterTarget(tile, PieceType::NONE);
        }
    }
}

bool HelicopterTargetManager::HasHighestPriorityTarget(const Tile& tile) const {
    const Piece* piece = tile.GetPiece();
    if (piece != nullptr && Bursts().HasHighPriorityHelicopterPiece(piece->GetPieceType())) return true;
    // Looks through all obstacles of the tile, not just the one on top.
    const auto& obstacles = tile.GetObstacles();
    return std::any_of(obstacles.begin(), obstacles.end(), [](const Obstacle* obstacle) {
        return obstacle != nullptr && Bursts().HasHighPriorityHelicopterObstacle(obstacle->GetObstacleType());
    });
}

// ---- the choice

bool HelicopterTargetManager::IsOnlyGrassLeft() const {
    return Mode().GetRemainingGoals().size() == 1 &&
           (Mode().HasGoalRemaining(GoalType::GRASS, PieceType::NONE) ||
            Mode().HasGoalRemaining(GoalType::GRASS, PieceType::PURPLE));
}

bool HelicopterTargetManager::IsCandidate(const Tile& tile) const {
    const Piece* piece = tile.GetPiece();
    const Obstacle* obstacle = tile.GetObstacleOnTop();
    // With nothing on it, a tile is of use only for spreading jelly.
    if (tile.IsMissingTile() || (piece == nullptr && obstacle == nullptr && !_spreadJelly)) return false;
    if (piece != nullptr && piece->IsIndestructibleObstaclePiece() && !tile.ObstacleBlocksMatching())
        return false;
    if (obstacle != nullptr && !obstacle->CanBeHit()) return false;
    // The player keeps his powerups, unless there is more to gain, or honey or a roof tile takes the hit.
    return piece == nullptr || !piece->IsPowerup() || HasHighestPriorityTarget(tile) ||
           (obstacle != nullptr && (obstacle->GetType().IsA(HoneyObstacle::StaticType) || IsOnlyGrassLeft()));
}

// It shall be seen flying.
int HelicopterTargetManager::DevalueNearStart(const Tile& tile, int score) const {
    // Only the columns within one of the start are devalued, at any height. From (4,4), a score of
    // 3 at (5,2) becomes 2, and at (4,4) it becomes 1. A score of 1 or more never drops below 1,
    // so a useful tile still beats a useless one; 0 may become -2.
    const Vector2Int way = tile.BoardPos() - _helicopter->BoardPos;
    if (std::abs(way.x) > 1) return score;
    const int less = score - (way.y < -1 ? 1 : 2);
    return score >= 1 ? std::max(less, 1) : less;
}

HelicopterTargetPtr HelicopterTargetManager::GetTarget(const HelicopterTargetPtr& previous) {
    // A target that still holds keeps its claim and must not be claimed twice. The claim of one
    // that fails is not released here.
    if (previous != nullptr && IsValidTarget(*previous, true)) return previous;
    constexpr int PriorityValue = 1000;
    // Highest score first. Scores of zero and below stay in the map, so something is hit even when
    // nothing valuable is open.
    std::map<int, Targets, std::greater<>> byScore;
    Kind kind = Kind::NONE;
    const TileValues values = _powerupToFerry != PieceType::NONE ? GetTileValues() : TileValues();
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (tile == nullptr || !IsCandidate(*tile)) continue;
        int score = HasHighestPriorityTarget(*tile) ? PriorityValue : 0;
        // Here the tile's own value may be missing, since only the sum over the covered tiles
        // matters, and nearness to the start costs nothing.
        if (_powerupToFerry != PieceType::NONE) {
            score += GetPowerupValue(tile->BoardPos(), values);
            kind = Kind::TILE;
        } else {
            const std::optional<int> value = GetValueOfSingleTile(tile, kind);
            if (!value) continue;
            score = DevalueNearStart(*tile, score + *value);
        }
        HelicopterTarget target(*tile);
        if (kind == Kind::OBSTACLE) target = {kind, *tile, nullptr, tile->GetObstacleOnTop()};
        if (kind == Kind::PIECE) target = {kind, *tile, tile->GetPiece(), nullptr};
        byScore[score].push_back(std::make_shared<HelicopterTarget>(target));
    }
    // If a group has no valid target, or the swap finds none, the next lower score gets its turn.
    // The claim is made before returning, so the next helicopter already sees it.
    for (const auto& [score, targets] : byScore) {
        HelicopterTargetPtr target = ChooseRandomValidTarget(targets);
        if (target != nullptr) target = GetInternalPriorityTarget(target, targets);
        if (target == nullptr) continue;
        Claim(*target);
        return target;
    }
    return nullptr;
}

void HelicopterTargetManager::Claim(HelicopterTarget& target) const {
    if (target.PrimaryTargetType == Kind::OBSTACLE && target.Obstacle != nullptr) {
        // Remembered separately because IsValidTarget overwrites target.Obstacle on later checks.
        target.ClaimedObstacle = target.Obstacle;
        Bursts().AddHelicopterTarget(*target.Obstacle, *_helicopter);
    } else if (target.PrimaryTargetType == Kind::PIECE && target.Piece != nullptr) {
        Bursts().AddHelicopterTarget(*target.Piece, *_helicopter);
    } else if (target.PrimaryTargetType == Kind::TILE) {
        // A claim on a tile doesn't name the helicopter, unlike those on pieces and obstacles.
        Bursts().AddHelicopterTarget(target.Tile, PieceType::NONE);
    }
    if (_powerupToFerry != PieceType::NONE) AdjustTileBurstTargets(*target.Tile, true);
}

bool HelicopterTargetManager::IsColorOverTargeted(const Piece& piece) const {
    const std::optional<int> wanted = Wanted(piece.GetPieceType());
    // Strictly more: with 3 wanted, 3 helicopters may all go on, and a fourth makes it too many.
    // GetPieceValue asks for fewer than wanted because it is about sending one more.
    return wanted && Bursts().GetNumHelicoptersTargetingColor(piece.GetPieceType()) > *wanted;
}

// With isOwn it asks whether this helicopter's target still holds, otherwise whether there is room
// for another helicopter. It also changes the target, leaving in Obstacle the last one that can be
// hit, or the first that is always worth it.
bool HelicopterTargetManager::IsValidTarget(HelicopterTarget& target, bool isOwn) const {
    if (!target.HasDetails()) return false;
    const Piece* piece = target.Piece;
    const Kind kind = target.PrimaryTargetType;
    int neededHits = 0, helicopters = 0;
    bool isAlwaysWorthIt = false;
    if (piece != nullptr) {
        const bool canBeHit =
            piece->IsValidPowerupTarget() && !piece->IsIndestructibleObstaclePiece() && piece->CanBeHit();
        if (!canBeHit && !target.Tile->ObstacleBlocksMatching()) return false;
        // Only obstacle pieces add needed hits. An ordinary piece adds none and so depends on the
        // checks for existing claims at the end.
        if (canBeHit && piece->IsObstaclePiece()) neededHits = piece->GetCurrentPieceVariant()->HitsRemaining;
        helicopters = Bursts().GetNumHelicoptersTargeting(*piece);
    }
    for (const Obstacle* obstacle : target.Tile->GetObstacles()) {
        if (obstacle == nullptr || !obstacle->CanBeHit()) continue;
        target.Obstacle = obstacle;
        isAlwaysWorthIt = obstacle->CanAlwaysBeTargetedByHelicopters();
        if (isAlwaysWorthIt) break;
        // Hits and helicopters are summed over the whole stack: layers with 2 and 1 hits left need
        // 3, so with 2 helicopters under way there is room for one more. A teacup shelf counts as
        // one hit, whatever it has left.
        neededHits += obstacle->GetObstacleType() == ObstacleType::TEACUPSHELF ? 1 : obstacle->HitsRemaining;
        helicopters += Bursts().GetNumHelicoptersTargeting(*obstacle);
    }
    const Obstacle* obstacle = target.Obstacle;
    if (isOwn) {
        if (piece != nullptr && IsColorOverTargeted(*piece)) return false;
        if (kind == Kind::OBSTACLE)
            return obstacle != nullptr && Bursts().IsHelicopterTargeting(*obstacle, *_helicopter);
        if (kind == Kind::PIECE)
            return piece != nullptr && Bursts().IsHelicopterTargeting(*piece, *_helicopter);
        // Tile claims carry no helicopter, so it is enough that the tile is claimed at all.
        return kind == Kind::TILE && Bursts().ContainsHelicopterTarget(*target.Tile);
    }
    if (kind == Kind::NONE) return false;
    // Once enough helicopters are under way, only a target without any claim passes below, except
    // for a tile without a hittable obstacle while jelly is being spread.
    if (isAlwaysWorthIt || neededHits > helicopters) return true;
    if (kind == Kind::OBSTACLE) return obstacle == nullptr || !Bursts().ContainsHelicopterTarget(*obstacle);
    if (kind == Kind::PIECE) return piece == nullptr || !Bursts().ContainsHelicopterTarget(*piece);
    return (obstacle == nullptr && _spreadJelly) || !Bursts().ContainsHelicopterTarget(*target.Tile);
}

// Takes the list by value, so shuffling leaves the caller's group in its order.
HelicopterTargetPtr HelicopterTargetManager::ChooseRandomValidTarget(Targets targets) const {
    Random::Shuffle(targets);
    for (const HelicopterTargetPtr& target : targets) {
        if (IsValidTarget(*target, false)) return target;
    }
    return nullptr;
}

// Of targets worth the same, some kinds are better finished than begun.
HelicopterTargetPtr HelicopterTargetManager::GetInternalPriorityTarget(const HelicopterTargetPtr& target,
                                                                       const Targets& targets) const {
    const auto hasBeenHit = [](const HelicopterTargetPtr& other) {
        const Piece* piece = other->Piece;
        return piece != nullptr && piece->GetPieceType() == PieceType::LANTERN &&
               piece->GetCurrentPieceVariant()->HasBeenHit();
    };
    // A lantern not yet hit gives way to one of the same score that has been. If there are such
    // lanterns but none is valid, the result is null and GetTarget moves on to the next score.
    if (target->Piece != nullptr && target->Piece->GetPieceType() == PieceType::LANTERN) {
        Targets hit;
        if (!hasBeenHit(target))
            std::copy_if(targets.begin(), targets.end(), std::back_inserter(hit), hasBeenHit);
        return hit.empty() ? target : ChooseRandomValidTarget(hit);
    }

    Obstacle* obstacle = target->Obstacle;
    const HelperObstacle* helper = As<HelperObstacle>(obstacle);
    // A helper obstacle stands in for its parent, so the parent is asked where the most hits are
    // left.
    if (const auto* uneven =
            As<IUnevenObstacle>(helper != nullptr ? helper->ParentObstacle.Get() : obstacle)) {
        std::vector<Tile*> tiles = uneven->GetTilesWithMostHits();
        if (tiles.empty()) return target;
        Random::Shuffle(tiles);
        // This tile comes from the obstacle and need not be in the group, so it is checked anew;
        // if it fails, the first choice stands.
        const auto better = std::make_shared<HelicopterTarget>(Kind::OBSTACLE, *tiles.front(), nullptr,
                                                               tiles.front()->GetObstacleOnTop());
        return IsValidTarget(*better, false) ? better : target;
    }

    const auto isMoleBox = [](const HelicopterTargetPtr& other) {
        return other->Obstacle != nullptr && other->Obstacle->GetObstacleType() == ObstacleType::MOLEBOX;
    };
    if (!isMoleBox(target)) return target;
    // The map is ascending, so boxes with 1 hit left are tried before those with 2.
    std::map<int, Targets> byHits;
    for (const HelicopterTargetPtr& other : targets) {
        if (isMoleBox(other)) byHits[other->Obstacle->HitsRemaining].push_back(other);
    }
    for (const auto& [hits, group] : byHits) {
        if (const HelicopterTargetPtr best = ChooseRandomValidTarget(group)) return best;
    }
    return nullptr;
}

DESCRIBE(HelicopterTargetManager) {}

}
