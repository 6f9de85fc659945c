/*
 * Wears a safe down by the full strength of each hit and shows a worse stage until the count is
 * used up. The goal is counted once, when it opens.
 */
#include "match3/Obstacles/Blocks/SafeObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void SafeObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = MAX_HITS;
    ShowStage(_pieceRenderers, HitsRemaining);
}

void SafeObstacle::OnHit(int numHits) {
    HitsRemaining -= numHits;
    // Comes before the check, so the opening hit has its effect too.
    ShowHitEffect(_onHitEffectTemplates, _hitEffectIndex++, Owner().Position());
    // A hit of 2 with 1 left gives -1, hence the comparison with 1; ShowStage below gets only
    // counts above zero.
    if (HitsRemaining < 1) return OnMatch();
    _animator->SetTrigger(SHAKE_TRIGGER);
    SoundManager::TryPlaySingle(SoundDictionary::SAFE_HIT);
    ShowStage(_pieceRenderers, HitsRemaining);
}

void SafeObstacle::OnMatch() {
    SoundManager::TryPlaySingle(SoundDictionary::SAFE_MATCH);
    CountGoal();
    Burst();
}

DESCRIBE(SafeObstacle) {
    Field<&Self::_pieceRenderers>();
    Field<&Self::_animator>();
    Field<&Self::_onHitEffectTemplates>();
}

}
