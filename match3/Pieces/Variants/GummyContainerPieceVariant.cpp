/*
 * Counts the hits on a gummy container until it breaks, then queues one flying template with
 * GummySpawnManager for each tile it covers. The animator is told the hits taken, not the hits
 * left.
 */
#include "match3/Pieces/Variants/GummyContainerPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/GummySpawnManager.h"
#include "match3/Obstacles/Spawners/ObstacleSpawnedFlyers.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void GummyContainerPieceVariant::OnSelected() {
    HitsRemaining = HITS_TO_BREAK;
    PlayOverlap(SoundDictionary::GUMMY_CONTAINER_LAND);
    FitCollider(_gummyWidth, _gummyHeight);
}

bool GummyContainerPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    // A refused hit returns false just like one that only damages, but before anything is counted
    // or shown.
    if (!AcceptHit(source, match)) return false;
    // Clamped at zero, so a blow of 3 on a fresh container gives the animator 2 and not 3.
    HitsRemaining = std::max(0, HitsRemaining - numHits);
    _animator->SetInteger(ANIMATOR_PARAM, HITS_TO_BREAK - HitsRemaining);
    ShowEffect(_onHitParticlesTemplate, Owner().Position()); // the variant lies in the middle of its tiles
    if (HitsRemaining > 0) {
        SoundManager::TryPlaySingle(SoundDictionary::GUMMY_CONTAINER_HIT);
        return false;
    }
    SoundManager::TryPlaySingle(SoundDictionary::GUMMY_CONTAINER_MATCH);
    for (const Tile* tile : GetPiece()->GetAllTiles()) {
        if (tile != nullptr) GummySpawnManager::Instance()->QueueSpawn(*tile, *_flyingTemplate);
    }
    return true;
}

DESCRIBE(GummyContainerPieceVariant) {
    Field<&Self::_animator>();
    Field<&Self::_gummyWidth>();
    Field<&Self::_gummyHeight>();
    Field<&Self::_flyingTemplate>();
    Field<&Self::_onHitParticlesTemplate>();
}

}
