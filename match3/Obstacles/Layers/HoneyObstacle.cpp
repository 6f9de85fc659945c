/*
 * Takes a tile's cover from its pouring to its removal. SpawnIn starts the pouring and hangs the
 * obstacle where it keeps the board busy; the listener set in OnCreated ends that through
 * OnFinished, and LetPieceGo delays the blocking while the piece below is still being matched.
 * Hits on the tile and from the side each pass a rule of the base class and meet in OnHit, where
 * one is enough.
 */
#include "match3/Obstacles/Layers/HoneyObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void HoneyObstacle::OnCreated() {
    if (_animator != nullptr)
        StatesOf(*_animator).AddListener(int(AnimationState::FINISHED), this, &HoneyObstacle::OnFinished);
}

void HoneyObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    _matchSfx = SoundDictionary::HONEY_MATCH;
}

// ---- being poured

bool HoneyObstacle::IsValidSpawnLocation(const Tile& tile) const {
    return !tile.ObstacleBlocksFalling() && !tile.ObstacleBlocksMatching() &&
           !tile.HasObstacle(ObstacleType::HONEY);
}

void HoneyObstacle::SpawnIn() {
    if (_animator == nullptr) return;
    _animationState = AnimationState::SPAWN;
    _animator->SetBool(NameOf(AnimationState::SPAWN), true);
    // Read before KeepBoardBusy hangs the obstacle elsewhere; OnFinished needs it to put it back.
    _restParent = Owner().Parent();
    KeepBoardBusy(); // which moves there are is not known before it has set
}

void HoneyObstacle::OnFinished() {
    _animator->SetBool(NameOf(AnimationState::SPAWN), false);
    _animationState = AnimationState::NONE;
    Owner().SetParent(_restParent);
    StartRoutine(LetPieceGo());
}

// While the flag is up, BlocksMatching answers false although the state is NONE again. The piece
// is fetched anew each frame, since the tile may have lost it in the meantime.
Routine HoneyObstacle::LetPieceGo() {
    _blockingMatchingPiece = true;
    for (const Piece* piece = GetTile()->GetPiece(); piece != nullptr && piece->IsBeingMatched();
         piece = GetTile()->GetPiece())
        co_await NextFrame();
    _blockingMatchingPiece = false;
}

// ---- hits

void HoneyObstacle::OnTileMatched(Object* source, int numHits) {
    if (DefaultCheckForAllowHit(source)) OnHit(numHits);
}

void HoneyObstacle::OnAdjacentTileMatched(Match* match, int numHits) {
    if (AcceptsSideHit(match)) OnHit(numHits);
}

// The number of hits is ignored, as the first one ends it. Sound and effect come before OnMatch,
// which destroys the owner whose position the effect needs.
void HoneyObstacle::OnHit(int) {
    if (_animationState != AnimationState::NONE) return;
    CountGoal();
    SoundManager::TryPlayRestart(_matchSfx);
    ShowEffect(_onMatchedEffectTemplate, Owner().Position());
    OnMatch();
}

// ---- the roof tile

void RoofTileObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    _matchSfx = SoundDictionary::ROOF_TILE_MATCH;
}

// AcceptsTileHit turns away matches and also handles the rockets of a rocket-bomb, which the base
// version here does not.
void RoofTileObstacle::OnTileMatched(Object* source, int numHits) {
    if (AcceptsTileHit(source)) OnHit(numHits);
}

DESCRIBE(HoneyObstacle) {
    Field<&Self::_onMatchedEffectTemplate>();
    Field<&Self::_animator>();
}
DESCRIBE(RoofTileObstacle) {}

}
