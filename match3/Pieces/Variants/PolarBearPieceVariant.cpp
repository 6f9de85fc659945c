/*
 * Takes a bear through two phases: hits wear down the ice, then OnFrame waits for the freed bear
 * to reach the bottom. HitsRemaining marks the phase, since CanBeHit turns false once it drops
 * below 1. OnMatched therefore returns false even for the freeing hit, and the piece is broken
 * from OnFrame instead.
 */
#include "match3/Pieces/Variants/PolarBearPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void PolarBearPieceVariant::OnSelected() {
    MultiHitPieceVariant::OnSelected();
    FitCollider(_bearWidth, bearHeight);
}

bool PolarBearPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    if (_matched) return true;
    if (!CanBeHit() || !CountHit(numHits, source, match)) return false;
    if (HitsRemaining > 0) {
        _animator->SetTrigger(RUN_TRIGGER);
    } else {
        _rend->SetSprite(_visualsList.back()); // also where one hit did it all
    }
    SoundManager::TryPlayRestart(HitsRemaining < 1 ? SoundDictionary::POLAR_BEAR_FREED
                                                   : SoundDictionary::POLAR_BEAR_HIT);
    return false;
}

void PolarBearPieceVariant::OnFrame() {
    if (CanBeHit() || !HasReachedBottom(_bearWidth)) return;
    FlyToUIParent::Launch(_goalFlyerTemplate, GoalType::POLARBEAR, _rend->Owner().Position(),
                          float(_bearWidth));
    // Set before OnBroken, so that from here on OnMatched answers true and IsValidMatch accepts
    // every type.
    _matched = true;
    SoundManager::TryPlayRestart(SoundDictionary::POLAR_BEAR_MATCH);
    GetPiece()->OnBroken(false, Match3::PieceType::NONE, nullptr, nullptr);
}

DESCRIBE(PolarBearPieceVariant) {
    Field<&Self::_goalFlyerTemplate>();
    Field<&Self::_bearWidth>();
    Field<&Self::bearHeight>();
}

}
