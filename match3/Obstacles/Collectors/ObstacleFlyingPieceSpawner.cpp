/*
 * Assigns matched pieces to obstacles and spaces out their flights. NotifyMatch claims a place at
 * once and queues the flight under its tile, so a match that follows sees the claim even while the
 * piece still waits. Release empties one tile's queue and then removes it.
 */
#include "match3/Obstacles/Collectors/ObstacleFlyingPieceSpawner.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/PieceCollectObstacle.h"

namespace Match3 {

void ObstacleFlyingPieceSpawner::AddOrderedObstacle(PieceCollectObstacle& obstacle, int order) {
    _orderedObstacles.emplace(order, &obstacle);
    if (_spawnDelay < 0) _spawnDelay = obstacle.FlyingPieceSpawnDelay();
    _startingTotals[obstacle.GetColorType()] += obstacle.TotalRemaining;
}

void ObstacleFlyingPieceSpawner::Reset() {
    // Routines go first, as a running Release holds a reference into _spawns.
    StopAllRoutines();
    _orderedObstacles.clear();
    _spawns.clear();
    _startingTotals.clear();
}

PieceCollectObstacle* ObstacleFlyingPieceSpawner::GetValidObstacle(PieceType type, bool doCollect) const {
    if (!IsAcceptablePieceType(type)) return nullptr;
    for (const auto& [order, obstacle] : _orderedObstacles) {
        if (obstacle != nullptr && obstacle->CanCollect(type, doCollect)) return obstacle;
    }
    return nullptr;
}

void ObstacleFlyingPieceSpawner::NotifyMatch(PieceType type, Tile& spawnTile) {
    PieceCollectObstacle* obstacle = GetValidObstacle(type, true);
    if (obstacle == nullptr) return;
    // A new entry means that no routine serves this tile yet; an existing one is worked off by the
    // routine already running.
    const auto [queue, isNew] = _spawns.try_emplace(spawnTile.Id());
    queue->second.push_back({type, obstacle});
    if (isNew) StartRoutine(Release(&spawnTile));
}

Routine ObstacleFlyingPieceSpawner::Release(Ref<Tile> tile) {
    // A map does not move its entries, so this stays valid while other tiles are added.
    std::vector<Flight>& queue = _spawns[tile.Id()];
    while (!queue.empty() && tile != nullptr) {
        const Flight next = queue.front();
        queue.erase(queue.begin());
        if (next.obstacle != nullptr) next.obstacle->SpawnFlyingPiece(next.type, *tile);
        // The pause follows the last piece too, so one that is matched meanwhile keeps its
        // distance.
        co_await Seconds(_spawnDelay);
    }
    _spawns.erase(tile.Id());
}

std::optional<int> ObstacleFlyingPieceSpawner::GetCollectableStartingTotal(PieceType type) {
    const auto found = _startingTotals.find(type);
    if (found == _startingTotals.end() || !IsAcceptablePieceType(type)) return {};
    return found->second;
}

std::optional<int> ObstacleFlyingPieceSpawner::GetCollectableTotalRemaining(PieceType type) {
    int total = 0;
    for (const auto& [order, obstacle] : _orderedObstacles) {
        // Asks with false, which claims nothing.
        if (obstacle != nullptr && obstacle->CanCollect(type, false)) total += obstacle->TotalRemaining;
    }
    if (total < 1 || !IsAcceptablePieceType(type)) return {};
    return total;
}

DESCRIBE(ObstacleFlyingPieceSpawner) {
    Field<&Self::_obstacleType>("ObstacleType");
    Field<&Self::_acceptablePieceTypes>();
}

}
