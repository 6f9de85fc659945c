/*
 * Flips a piece between open and closed, with the animator confirming each change. OnMoveComplete
 * only notes that a move has ended; OnFrame starts the flip once the base class allows it, and the
 * listeners OnClose and OnOpen finish it through Settle. _transitionState goes from NONE to
 * CAN_TRANSITION to IS_TRANSITIONING and back, so a move that ends during a flip is not noted.
 */
#include "match3/Pieces/Variants/BowTiePieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/Consumable.h"
#include "match3/Powerups/Rocket.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void BowTiePieceVariant::OnStarted() {
    _myPieceType = Match3::PieceType::BOWTIE;
    MoveStateChangePieceVariant::OnStarted();
    _animatorStateHandler->AddListener(int(ActiveState::CLOSED), this, &BowTiePieceVariant::OnClose);
    _animatorStateHandler->AddListener(int(ActiveState::OPEN), this, &BowTiePieceVariant::OnOpen);
}

void BowTiePieceVariant::SetExtraDetails(int startState, const std::vector<std::string>&) {
    constexpr int Either = 2;
    _initialStateSet = true;
    // Accepts 0, 1 and 2, where 2 leaves the choice to a random draw. Any other number is logged
    // and keeps the present state, for which the animator is still triggered below.
    if (startState < 0 || startState > Either) {
        Log::Error("Start State of " + std::to_string(startState) +
                   " is not a valid State for BowTiePieceVariants");
    } else {
        _activeState = ActiveState(startState == Either ? Random::Range(0, 2) : startState);
        _rend->SetSprite(_activeState == ActiveState::OPEN ? _openedSprite : _closedSprite);
    }
    // Passes false so that the state just chosen is played and not flipped.
    DoTransition(false);
}

// ---- opening and closing

void BowTiePieceVariant::OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, Match3::PieceType) {
    if (!Owner().IsActive() || _transitionState != TransitionState::NONE ||
        _activeState == ActiveState::MATCHING || IsShut())
        return;
    RememberMove(movedPiece, swappedPiece);
    _transitionState = TransitionState::CAN_TRANSITION;
}

void BowTiePieceVariant::OnFrame() {
    // MATCHING is tested again here because a hit can arrive between the noted move and this
    // frame.
    if (_transitionState == TransitionState::CAN_TRANSITION && _activeState != ActiveState::MATCHING &&
        CanInitiateTransition())
        DoTransition(true);
}

void BowTiePieceVariant::DoTransition(bool swapState) {
    _transitionState = TransitionState::IS_TRANSITIONING;
    OnTransition();
    // The state changes before the animation plays, so CanBeHit follows at once: an open bow tie
    // stops taking ordinary hits as soon as it starts to close.
    if (swapState) _activeState = _activeState == ActiveState::OPEN ? ActiveState::CLOSED : ActiveState::OPEN;
    _animator->SetTrigger(NameOf(_activeState));
}

void BowTiePieceVariant::OnClose() {
    _rend->SetSprite(_closedSprite);
    Settle(ActiveState::CLOSED, SoundDictionary::BOW_TIE_CLOSE);
}

void BowTiePieceVariant::OnOpen() {
    _rend->SetSprite(_openedSprite);
    Settle(ActiveState::OPEN, SoundDictionary::BOW_TIE_OPEN);
}

void BowTiePieceVariant::Settle(ActiveState state, const char* sound) {
    _activeState = state;
    _transitionState = TransitionState::NONE;
    // Reads and clears the flag in one step, so later changes are heard.
    if (std::exchange(_initialStateSet, false)) return;
    const Tile* tile = GetPiece()->GetTile();
    if (tile == nullptr || !tile->ObstacleBlocksMatching()) SoundManager::TryPlaySingle(sound);
}

// ---- the end

bool BowTiePieceVariant::OnMatched(int numHits, Object* source, Match*) {
    // A refused hit leaves before the state changes, so a closed bow tie goes on opening and
    // closing.
    if (!CanBeHit() && numHits != Rocket::HitsThatDestroyAll && As<Consumable>(source) == nullptr)
        return false;
    _activeState = ActiveState::MATCHING;
    ShowEffect(_onMatchedEffectTemplate, Owner().Position());
    SoundManager::TryPlayRestart(SoundDictionary::BOW_TIE_MATCH);
    return true;
}

DESCRIBE(BowTiePieceVariant) {
    Field<&Self::_rend>();
    Field<&Self::_openedSprite>();
    Field<&Self::_closedSprite>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_onMatchedEffectTemplate>();
}

}
