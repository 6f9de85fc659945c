/*
 * Counts the hits on a chain down and lets its links show the count. SetObstacleType needs
 * HitsRemaining to be set already, since it decides which links appear. A hit from the tile goes
 * through OnTileMatched to OnHit, which breaks or shakes links, or passes on to OnMatch when the
 * count runs out.
 */
#include "match3/Obstacles/ChainObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- one link

void ChainBreakablePiece::OnCreated() {
    _animatorStateHandler->AddListenerExit(int(AnimationState::SHAKE), this,
                                           &ChainBreakablePiece::OnShakeComplete);
}

void ChainBreakablePiece::Shake() {
    // The flag stays set until OnShakeComplete clears it on leaving the state; otherwise the link
    // would be asked to shake again.
    _animator->SetBool(NameOf(AnimationState::SHAKE), true);
}

void ChainBreakablePiece::OnShakeComplete() {
    _animator->SetBool(NameOf(AnimationState::SHAKE), false);
}

// ---- the chain

void ChainObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    if (int(_pieces.size()) < HitsRemaining) {
        Log::Error("Missing sprite for Chain " + std::to_string(HitsRemaining));
    } else if (HitsRemaining > 0) {
        // With four links and three hits, links 0 to 2 appear and link 3 starts hidden.
        for (int i = 0; i < int(_pieces.size()); i++) _pieces[size_t(i)]->Init(i < HitsRemaining);
    } else {
        Log::Error("Chain cannot have " + std::to_string(HitsRemaining) + " hits remaining!");
    }
}

bool ChainObstacle::BlocksMatching() const {
    const Tile* tile = GetTile();
    return tile == nullptr || !tile->HasObstacle(ObstacleType::HONEY);
}

void ChainObstacle::OnTileMatched(Object* source, int numHits) {
    if (AcceptsTileHit(source)) OnHit(numHits);
}

void ChainObstacle::OnHit(int numHits) {
    HitsRemaining -= numHits;
    if (HitsRemaining < 1) return OnMatch();
    SoundManager::TryPlayRestart(SoundDictionary::CHAIN_HIT);
    // The level may ask for more hits than there are links.
    const int links = std::min(HitsRemaining, int(_pieces.size()));
    // Of three links with one hit taken, links is 2, so link 2 breaks while 0 and 1 shake. While
    // at least as many hits are left as there are links, none breaks.
    if (links < int(_pieces.size())) _pieces[size_t(links)]->Break();
    for (int i = 0; i < links; i++) _pieces[size_t(i)]->Shake();
}

void ChainObstacle::OnMatch() {
    SoundManager::TryPlayRestart(SoundDictionary::CHAIN_MATCH);
    ShowEffect(_onMatchedEffectTemplate, Owner().Position());
    CountAndLeave();
}

DESCRIBE(ChainBreakablePiece) {
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
}
DESCRIBE(ChainObstacle) {
    Field<&Self::_pieces>();
    Field<&Self::_onMatchedEffectTemplate>();
}

}
