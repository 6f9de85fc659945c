/*
 * Collects hits up to a full charge, throws when the animator enters SPAWN, and closes once
 * nothing more is owed. OnHit raises the counter and shows it to the animator; OnSpawn hands the
 * throw to GemSpawnObstacleManager and takes the charge off again. The derived kinds supply Spawn,
 * which picks a tile, launches a flyer and adds to the manager's count for the obstacle type.
 * GetOwed reads that count, so it governs both whether hits are taken and when the spawner closes.
 */
#include "match3/Obstacles/Spawners/SpawnerObstacle.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Obstacles/Spawners/Landing.h"
#include "match3/Obstacles/Spawners/ObstacleSpawnedFlyers.h"
#include "match3/Powerups/BurstsDataManager.h"

namespace Match3 {

// ---- filling up

void SpawnerObstacle::OnCreated() {
    StatesOf(*_animator).AddListener(int(AnimatorStates::SPAWN), this, &SpawnerObstacle::OnSpawn);
}

void SpawnerObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    GemSpawnObstacleManager::Instance()->Activate(type);
}

int SpawnerObstacle::GetOwed() const {
    const LevelGoal* goal = GameModeMatch3::Instance()->GetGoal(_goalType);
    // With a threshold of 12 and 5 spawned, 7 are owed. A negative count is taken as zero, and the
    // result can fall below zero, which is why CanSpawn tests for more than 0.
    return (goal != nullptr ? goal->Threshold() : 0) -
           std::max(0, GemSpawnObstacleManager::Instance()->GetSpawnedCount(_obstacleType));
}

void SpawnerObstacle::OnHit(int numHits) {
    if (_closed || !CanSpawn()) return;
    // The counter stops at a full charge: 2 and a hit of 4 give 3, and the surplus is lost.
    SetHitCounter(std::min(_hitCounter + numHits, HITS_FOR_SPAWN));
    // Played after the counter has changed, because GetHitSfx looks for a sound by the new value
    // and falls back to the common one.
    PlayOverlap(GetHitSfx());
}

void SpawnerObstacle::SetHitCounter(int hits) {
    _hitCounter = hits;
    _animator->SetInteger(NameOf(AnimatorParams::Hits), hits);
    // At work only while a full charge waits for the animator to reach SPAWN.
    SetAtWork(hits == HITS_FOR_SPAWN);
}

const std::string& SpawnerObstacle::GetHitSfx() const {
    const auto own = std::ranges::find(_indexedHitSfx, _hitCounter, &IndexedHitSfx::HitIndex);
    return own != _indexedHitSfx.end() ? own->HitSfxName : _hitSfx;
}

void SpawnerObstacle::OnSpawn() {
    GemSpawnObstacleManager::Instance()->SpawnGem(*this, HITS_FOR_SPAWN);
    // A full charge of 3 goes back to 0, which also ends the work state and lets new hits count.
    SetHitCounter(_hitCounter - HITS_FOR_SPAWN);
}

void SpawnerObstacle::OnFrame() {
    // Checked each frame, because other spawners of the same type can use up what the goal still
    // needs.
    if (ShouldClose()) Close();
}

void SpawnerObstacle::Close() {
    PlayOverlap(_closeObstacleSfx);
    _closed = true;
    SetAtWork(false);
    _animator->SetBool(NameOf(AnimatorParams::Closed), true);
}

// ---- pieces

void GemSpawnObstacle::SetObstacleType(ObstacleType type) {
    SpawnerObstacle::SetObstacleType(type);
    if (type == ObstacleType::MAGICHAT)
        BurstsDataManager::Instance()->AddValidDiscoPieceType(PieceType::PURPLE);
}

int GemSpawnObstacle::GetSpawnsRemaining() const {
    // With 7 owed and a starting total of 4 for this gem type, 11 remain. A type without a total
    // adds nothing.
    return GetOwed() +
           PieceCollectionManager::Instance()->GetCollectablesStartingTotal(_spawnInfo.GemType).value_or(0);
}

Tile* GemSpawnObstacle::ChooseTile() {
    const std::vector<Tile*> filled = Landing::FindTiles(
        [](const Tile* tile) { return tile->GetPiece() != nullptr && Landing::IsAvailableTile(tile); });
    // When no available tile holds a piece, the second search can find only empty ones.
    return Landing::ChooseAny(!filled.empty() ? filled : Landing::FindTiles(Landing::IsAvailableTile));
}

void GemSpawnObstacle::Spawn() {
    PlayOverlap(_spawnInfo.SpawnSfx);
    Tile* tile = ChooseTile();
    // Leaving before the count goes up means that a gem without a place is still owed.
    if (tile == nullptr) return;
    // Keeps later searches off this tile while the flyer is on its way.
    Landing::Claim(*tile, *this);
    Landing::Throw(*_spawnInfo.FlyingGemTemplate, GetTile()->Owner().Position(), *tile);
    GemSpawnObstacleManager::Instance()->IncrementSpawnCount(_obstacleType);
}

// ---- obstacles

Tile* ObstacleSpawnObstacle::ChooseTile() const {
    const Obstacle* kind =
        GameModeMatch3::Instance()->GameSettings().GetObstacleTemplate(_flyingTemplate->GetObstacleType());
    if (kind == nullptr) return nullptr;
    return Landing::ChooseAny(Landing::FindTiles([kind](const Tile* tile) {
        // Obstacles are thrown without a claim on the tile, so the check for flyers under way is
        // what stops two from heading for the same one.
        return !tile->IsMissingTile() && kind->IsValidSpawnLocation(*tile) &&
               !ObstacleSpawnedFlyingObstacle::IsAnyHeadingFor(*tile);
    }));
}

void ObstacleSpawnObstacle::Spawn() {
    PlayOverlap(_spawnSfx);
    Tile* tile = ChooseTile();
    if (tile == nullptr) return;
    const Vector3 from = GetTile()->Owner().Position();
    Landing::Throw(*_flyingTemplate, from, *tile);
    GemSpawnObstacleManager::Instance()->IncrementSpawnCount(_obstacleType);
    ShowEffect(_spawnParticlesTemplate, from);
}

DESCRIBE(SpawnerObstacle) {
    Field<&Self::_animator>();
    Field<&Self::_hitSfx>();
    Field<&Self::_indexedHitSfx>();
    Field<&Self::_closeObstacleSfx>();
}
DESCRIBE(GemSpawnObstacleInfo) {
    Field<&Self::GemType>();
    Field<&Self::FlyingGemTemplate>();
    Field<&Self::SpawnSfx>();
}
DESCRIBE(GemSpawnObstacle) {
    Field<&Self::_spawnInfo>();
}
DESCRIBE(ObstacleSpawnObstacle) {
    Field<&Self::_flyingTemplate>();
    Field<&Self::_spawnSfx>();
    Field<&Self::_spawnParticlesTemplate>();
}

}
