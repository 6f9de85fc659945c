/*
 * Sends moles down on hits and brings one up again after a move that left the box alone.
 * _actionState holds the two apart: a hit sets HIT until a mole has hidden, and a finished move
 * asks for REVERT only from NONE. OnFrame carries that out once the board has settled, unless a
 * hit has replaced it meanwhile. _hitIndex and HitsRemaining always add up to the number of moles.
 */
#include "match3/Obstacles/Blocks/MoleBoxObstacle.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

// ---- one mole

void MolePiece::AddOnHideListener(std::function<void()> action) {
    StatesOf(*_animator).AddListener(int(AnimationStates::HIDE), std::move(action));
}

void MolePiece::Show() {
    _animator->SetTrigger(NameOf(AnimationStates::SHOW));
}

void MolePiece::Hit() {
    // A SHOW that has not been taken up yet would otherwise be left to bring the mole up again
    // after it hides.
    _animator->ResetTrigger(NameOf(AnimationStates::SHOW));
    _animator->SetTrigger(NameOf(AnimationStates::HIDE));
    ShowEffect(_onMatchedEffectTemplate, Owner().Position());
}

// ---- the box

void MoleBoxObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    for (SceneObject* hole : _molePieceTransforms) {
        _moles.push_back(Instantiate(*_molePieceTemplate, hole));
        _moles.back()->AddOnHideListener([this] { OnMoleHideComplete(); });
    }
    HitsRemaining = int(_moles.size());
    if (PieceCollectionManager* hub = PieceCollectionManager::Instance())
        hub->OnMoveComplete.Add(this, &MoleBoxObstacle::OnMoveComplete);
}

void MoleBoxObstacle::OnHit(int numHits) {
    // This also overwrites a waiting REVERT, so a powerup set off by the move can still keep the
    // moles down.
    _actionState = ActionState::HIT;
    // With 4 up, a hit of 2 sends one down and a hit of 4 sends down all.
    for (int left = numHits < HitsRemaining ? 1 : HitsRemaining; left > 0; left--) {
        _moles[_hitIndex++]->Hit();
        HitsRemaining--;
        CountGoal();
    }
    SoundManager::TryPlayRestart(SoundDictionary::MOLE_HIT);
    _animator->SetTrigger(HIT_TRIGGER);
    if (HitsRemaining < 1) OnMatch();
}

void MoleBoxObstacle::OnMoleHideComplete() {
    // Only HIT is ended here; MATCHING must stay, or a finished move could bring up a mole in a
    // box that is going.
    if (_actionState == ActionState::HIT) _actionState = ActionState::NONE;
}

void MoleBoxObstacle::OnMatch() {
    _actionState = ActionState::MATCHING;
    SoundManager::TryPlaySingle(SoundDictionary::MOLE_BOX_MATCH);
    Burst();
}

// ---- coming up again; a hit that the move still brings prevents it

void MoleBoxObstacle::OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType) {
    // A move that ends during HIT asks for nothing, and a second one during REVERT is dropped, so
    // one mole comes up for both.
    if (_actionState != ActionState::NONE) return;
    _movedPiece = movedPiece;
    _swappedPiece = swappedPiece;
    _actionState = ActionState::REVERT;
}

bool MoleBoxObstacle::IsMoveOver() const {
    // A missing piece counts as at rest.
    if (_movedPiece != nullptr && !_movedPiece->IsAtRest()) return false;
    if (_swappedPiece != nullptr && !_swappedPiece->IsAtRest()) return false;
    return !Board::Instance()->GetBoardView().HasFiringPowerups();
}

void MoleBoxObstacle::OnFrame() {
    if (_actionState == ActionState::REVERT && IsMoveOver()) Revert();
}

void MoleBoxObstacle::Revert() {
    _actionState = ActionState::NONE;
    _movedPiece = _swappedPiece = nullptr;
    if (_hitIndex == 0) return;
    HitsRemaining++;
    // The last one down comes up first. With 2 of 4 down, _hitIndex goes from 2 to 1, mole 1 shows
    // and HitsRemaining goes from 2 to 3.
    _moles[--_hitIndex]->Show();
    SoundManager::TryPlayRestart(SoundDictionary::MOLE_SHOW);
    CountGoal(-1);
}

DESCRIBE(MolePiece) {
    Field<&Self::_animator>();
    Field<&Self::_onMatchedEffectTemplate>();
}
DESCRIBE(MoleBoxObstacle) {
    Field<&Self::_molePieceTransforms>();
    Field<&Self::_molePieceTemplate>();
    Field<&Self::_animator>();
}

}
