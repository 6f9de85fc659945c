/*
 * Runs a piece whose hits left are also its picture index, so that its start state can set both.
 * SetExtraDetails turns the state into a number of hits, and CountHit from the base calls the
 * IncrementSprite below after each hit. The last hit shows an effect and reports the break;
 * earlier ones only animate and sound. The burst animation is a separate object that is made from
 * the game's settings.
 */
#include "match3/Pieces/Variants/PiggyBankPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void PiggyBankPieceVariant::SetExtraDetails(int startState, const std::vector<std::string>&) {
    // With 4 pictures, state 2 gives 3 hits and state 9 is cut to 4; a negative state still gives
    // 1. _numHits is set too, because OnSelected refills HitsRemaining from it.
    HitsRemaining = _numHits = std::max(1, std::min(startState, int(_visualsList.size()) - 1) + 1);
    IncrementSprite();
}

void PiggyBankPieceVariant::OnSelected() {
    MultiHitPieceVariant::OnSelected();
    IncrementSprite();
}

void PiggyBankPieceVariant::IncrementSprite() {
    // 3 hits left show picture 2, and 1 left shows picture 0. At zero or less the last picture
    // stays.
    if (HitsRemaining >= 1 && HitsRemaining <= int(_visualsList.size()))
        _rend->SetSprite(_visualsList[size_t(HitsRemaining - 1)]);
}

bool PiggyBankPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    if (!CountHit(numHits, source, match)) return false;
    if (HitsRemaining < 1) {
        ShowEffect(_onMatchedEffectTemplate, Owner().Position());
        SoundManager::TryPlayRestart(SoundDictionary::PIGGY_BANK_MATCH);
        return true;
    }
    _animator->SetTrigger(RUN_TRIGGER);
    SoundManager::TryPlayRestart(HitsRemaining == 1   ? SoundDictionary::ICE_BREAK_SFX_KEY
                                 : HitsRemaining == 2 ? SoundDictionary::ICE_CRACK_SFX_KEY
                                                      : SoundDictionary::PIGGY_BANK_MATCH);
    return false;
}

VariantExplodeAnimationSystem* PiggyBankPieceVariant::GetVariantExplodeAnimationSystem() {
    const SceneObject* blueprint =
        GameModeBase::Instance()->GameSettings().PiggyBankExplodeAnimationSystemTemplate;
    // Without a template there is no burst animation, and the caller gets null.
    if (blueprint == nullptr) return nullptr;
    return Instantiate(*blueprint, CopyOptions{.position = Owner().Position()})
        ->GetComponent<VariantExplodeAnimationSystem>();
}

void PiggyBankExplodeAnimationSystem::OnCreated() {
    _animatorStateHandler->AddListener(FINISH_STATE, [this] { Owner().Destroy(); });
}

DESCRIBE(PiggyBankPieceVariant) {
    Field<&Self::_onMatchedEffectTemplate>();
}
DESCRIBE(PiggyBankExplodeAnimationSystem) {}

}
