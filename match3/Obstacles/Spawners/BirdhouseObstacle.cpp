/*
 * Wears a birdhouse down through its visible stages and then releases birds onto the board. OnHit
 * shows each step and calls OnMatch when no hits are left, which counts the goal and begins the
 * release. Each AttemptToSpawn picks a tile through ChooseTile, claims it and throws one bird
 * there.
 */
#include "match3/Obstacles/Spawners/BirdhouseObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/Landing.h"
#include "match3/Obstacles/Spawners/ObstacleSpawnedFlyers.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void BirdhouseObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = MAX_HITS;
    ShowStage(_pieceRenderers, HitsRemaining);
}

void BirdhouseObstacle::OnTileMatched(Object* source, int numHits) {
    // A match on its tile does nothing unless the source is a powerup or a consumable.
    if (IsPowerupOrConsumable(source)) BlockObstacle::OnTileMatched(source, numHits);
}

void BirdhouseObstacle::OnHit(int numHits) {
    HitsRemaining -= numHits;
    // The effect index moves by one per call, so a single call with numHits of 2 skips a stage but
    // not an effect.
    ShowHitEffect(_onHitEffectTemplates, _hitEffectIndex++, Owner().Position());
    // Overshooting hits can take the count below zero, hence the test for less than one. The
    // opening hit returns before the advance trigger and the hit sound.
    if (HitsRemaining < 1) return OnMatch();
    _animator->SetTrigger(ADVANCE_TRIGGER);
    SoundManager::TryPlaySingle(SoundDictionary::BIRDHOUSE_HIT);
    // With the flag set, the renderers are left for the animation to switch.
    if (!_changeVisibleStageThroughAnimation) ShowStage(_pieceRenderers, HitsRemaining);
}

void BirdhouseObstacle::OnMatch() {
    SoundManager::TryPlaySingle(SoundDictionary::BIRDHOUSE_MATCH);
    CountGoal();
    BeginRelease(NUM_BIRDS_TO_SPAWN);
}

// ---- the birds

// A bird also takes a piece that falls or is going. One that is being swapped or served would not stay there.
bool BirdhouseObstacle::IsAvailableTile(const Tile* tile) {
    if (!Landing::IsFree(tile)) return false;
    const Piece* piece = tile->GetPiece();
    if (piece == nullptr) return !tile->IsClaimedBySpawningGem;
    // A valid powerup target will do. Any other piece passes only if it does not count as staying
    // and is not the master piece of a powerup being formed.
    return piece->IsValidPowerupTarget() ||
           (Landing::StayingPiece(*tile) == nullptr && !piece->IsMasterPieceInPowerupForming());
}

// The top row that has pieces; for want of any, some row with empty tiles.
Tile* BirdhouseObstacle::ChooseTile() {
    std::map<int, std::vector<Tile*>> filled, empty;
    for (Tile* tile : Landing::FindTiles(IsAvailableTile))
        (tile->GetPiece() != nullptr ? filled : empty)[tile->BoardPos().y].push_back(tile);
    // The map is sorted by y, so its last entry is the highest row. With pieces available in rows
    // 2 and 5 and an empty tile in row 7, the choice falls in row 5.
    if (!filled.empty()) return Landing::ChooseAny(filled.rbegin()->second);
    if (empty.empty()) return nullptr;
    // The row is drawn before the tile, so a row with one empty tile is as likely as a row with
    // five.
    return Landing::ChooseAny(std::next(empty.begin(), Random::Range(0, int(empty.size())))->second);
}

bool BirdhouseObstacle::AttemptToSpawn() {
    static constexpr Vector2 Doors[NUM_BIRDS_TO_SPAWN] = {{0, 0.5f}, {-0.25f, 0.25f}, {0.25f, 0.25f}};
    Tile* tile = ChooseTile();
    // Nothing has been claimed or thrown yet, so a failed attempt leaves the board as it was.
    if (tile == nullptr) return false;
    Landing::Claim(*tile, *this);
    // _spawned selects the door, so it must be below NUM_BIRDS_TO_SPAWN whenever an attempt is
    // made.
    Landing::Throw(*_flyingBirdTemplate, Owner().Position() + Vector3(Doors[_spawned]), *tile);
    return true;
}

DESCRIBE(BirdhouseObstacle) {
    Field<&Self::_pieceRenderers>();
    Field<&Self::_flyingBirdTemplate>();
    Field<&Self::_animator>();
    Field<&Self::_changeVisibleStageThroughAnimation>();
    Field<&Self::_onHitEffectTemplates>();
}

}
