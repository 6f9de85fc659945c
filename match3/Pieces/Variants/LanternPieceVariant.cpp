/*
 * Counts the hits on a lantern and gives them all back after a later move. OnMoveComplete notes
 * the move if the lantern is damaged, OnFrame waits for the base class's consent, and Repair mends
 * it. The exit listeners added in OnStarted then free _transitionState for the next move.
 */
#include "match3/Pieces/Variants/LanternPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void LanternPieceVariant::OnStarted() {
    _myPieceType = Match3::PieceType::LANTERN;
    MoveStateChangePieceVariant::OnStarted();
    AnimatorStateHandler& states = StatesOf(*_animator);
    states.AddListenerExit(int(AnimationState::REVERT), [this] { _transitionState = TransitionState::NONE; });
    states.AddListenerExit(int(AnimationState::HIT), [this] { // a repair that waited is called off
        _transitionState = TransitionState::NONE;
        _isMatching = false;
    });
}

bool LanternPieceVariant::OnMatched(int numHits, Object* source, Match* match) {
    if (!AcceptHit(source, match)) return false;
    // Holds Repair back until the animator leaves its HIT state.
    _isMatching = true;
    HitsRemaining -= numHits;
    if (HitsRemaining < 1) {
        ShowEffect(_onMatchedEffectTemplate, Owner().Position());
        SoundManager::TryPlayRestart(SoundDictionary::LANTERN_MATCH);
        return true;
    }
    ShowDamage();
    _animator->SetTrigger(NameOf(AnimationState::HIT));
    SoundManager::TryPlayRestart(SoundDictionary::LANTERN_HIT);
    return false;
}

void LanternPieceVariant::ShowDamage() {
    // The check for an empty list also protects the size minus one below, which would wrap round
    // to a huge unsigned number.
    if (_changeSpriteThroughAnimation || _visualsList.empty()) return;
    // With 3 hits in all and 1 left the index is 2; a list of two sprites stops at index 1, its
    // last.
    _rend->SetSprite(_visualsList[std::min(size_t(_numHits - HitsRemaining), _visualsList.size() - 1)]);
}

// ---- mending

void LanternPieceVariant::OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, Match3::PieceType) {
    if (!Owner().IsActive() || !HasBeenHit() || IsShut() || _transitionState != TransitionState::NONE) return;
    RememberMove(movedPiece, swappedPiece);
    _transitionState = TransitionState::CAN_TRANSITION;
}

void LanternPieceVariant::OnFrame() {
    if (_transitionState == TransitionState::CAN_TRANSITION && !_isMatching && CanInitiateTransition())
        Repair();
}

void LanternPieceVariant::Repair() {
    _transitionState = TransitionState::IS_TRANSITIONING;
    OnTransition();
    // Restored before ShowDamage, which then works out index 0, the look without damage.
    HitsRemaining = _numHits;
    ShowDamage();
    SoundManager::TryPlayRestart(SoundDictionary::LANTERN_REVERT);
    _animator->SetTrigger(NameOf(AnimationState::REVERT));
}

DESCRIBE(LanternPieceVariant) {
    Field<&Self::_numHits>();
    Field<&Self::_visualsList>();
    Field<&Self::_onMatchedEffectTemplate>();
    Field<&Self::_rend>();
    Field<&Self::_animator>();
    Field<&Self::_changeSpriteThroughAnimation>();
}

}
