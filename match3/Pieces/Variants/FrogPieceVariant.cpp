/*
 * Takes a frog through at most one jump per move, as a state machine polled by OnFrame.
 * OnMoveComplete sets MOVE_MADE, CanInitiateJump leads on to DO_JUMP and CanDoJump to IS_JUMPING,
 * and the state returns to NONE once the piece is interactable or falling. Each check answers
 * START to go on, WAIT to be asked again next frame, or CANCEL to drop the jump until another
 * move. Reaching the bottom overrides all this and breaks the piece.
 */
#include "match3/Pieces/Variants/FrogPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

namespace {

bool IsFrog(const Piece* piece) {
    return piece != nullptr && piece->GetPieceType() == PieceType::FROG;
}

}

void FrogPieceVariant::OnStarted() {
    _myPieceType = Match3::PieceType::FROG;
    MoveStateChangePieceVariant::OnStarted();
}

void FrogPieceVariant::OnSwapped(bool forceSwap) {
    const Tile* tile = GetPiece()->GetTile();
    // Forced swaps leave no record, so they cannot make OnMoveComplete skip a jump.
    if (tile != nullptr && !forceSwap) _swappedFromRow = tile->BoardPos().y;
}

void FrogPieceVariant::OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, Match3::PieceType) {
    const Piece* piece = GetPiece();
    // Taken and cleared before any early return, so that a row from this move is not judged in the
    // next.
    const std::optional<int> from = std::exchange(_swappedFromRow, {});
    if (_currState != ActionState::NONE || piece->GetTile() == nullptr || piece->IsLocked()) return;
    const bool wasSwapped = from && (piece == movedPiece || piece == swappedPiece);
    // Rows count up from the bottom: a frog swapped from row 5 to row 4 has come down and stays,
    // while one swapped sideways within row 5 goes on to jump.
    if (wasSwapped && piece->GetTile()->BoardPos().y < *from) return;
    // Earlier falls no longer count. OnFalling raises the flag again if the frog drops while the
    // jump is pending, and CanInitiateJump then cancels it.
    _didFall = false;
    RememberMove(movedPiece, nullptr);
    _currState = ActionState::MOVE_MADE;
}

void FrogPieceVariant::OnFrame() {
    Piece& piece = *GetPiece();
    if (HasReachedBottom()) {
        _currState = ActionState::MATCHING;
        return piece.OnBroken(false, Match3::PieceType::NONE, nullptr, nullptr);
    }
    if (_currState == ActionState::MOVE_MADE) {
        if (MayGoOn(CanInitiateJump())) _currState = ActionState::DO_JUMP;
    } else if (_currState == ActionState::DO_JUMP) {
        Tile* above = Board::Instance()->GetTileAbove(*piece.GetTile());
        if (MayGoOn(CanDoJump(above))) DoJump(*above);
    } else if (_currState == ActionState::IS_JUMPING && (piece.IsInteractable() || piece.IsFalling())) {
        OnJumpComplete();
    }
}

bool FrogPieceVariant::MayGoOn(JumpStatus status) {
    if (status == JumpStatus::CANCEL) {
        _didFall = false;
        _currState = ActionState::NONE;
    }
    return status == JumpStatus::START;
}

// ---- whether it jumps

FrogPieceVariant::JumpStatus FrogPieceVariant::CanInitiateJump() const {
    if (_didFall) return JumpStatus::CANCEL;
    // A moved piece that was forming a powerup is waited for until it has finished forming, any
    // other until it is at rest.
    if (const Piece* moved = _movedPiece;
        moved != nullptr && (_movedPieceWasForming ? moved->IsFormingPowerup() : !moved->IsAtRest()))
        return JumpStatus::WAIT;
    const Tile& tile = *GetPiece()->GetTile();
    const Tile* above = Board::Instance()->GetTileAbove(tile);
    if (above == nullptr || above->IsMissingTile() || IsFrog(above->GetPiece())) return JumpStatus::CANCEL;
    // Tested before the blocking obstacle, so a blocked tile that a helicopter is bound for gives
    // WAIT and not CANCEL.
    if (above->IsClaimedByFlyingGem || BurstsDataManager::Instance()->ContainsHelicopterTarget(*above))
        return JumpStatus::WAIT;
    if (above->ObstacleBlocksFalling()) return JumpStatus::CANCEL;
    return CheckGround(tile.BoardPos());
}

// It does not jump where what it sits on is about to go.
FrogPieceVariant::JumpStatus FrogPieceVariant::CheckGround(Vector2Int pos) const {
    const BurstsDataManager& bursts = *BurstsDataManager::Instance();
    // Walks down the column: a frog in row 3 has rows 2, 1 and 0 checked in that order, unless one
    // of them settles the answer sooner.
    for (int y = pos.y - 1; y >= 0; y--) {
        const Tile& tile = *Board::Instance()->GetTile(pos.x, y);
        if (tile.IsMissingTile()) continue;
        if (bursts.ContainsHelicopterTarget(tile)) return JumpStatus::WAIT;
        if (const Obstacle* obstacle = tile.GetTopFallBlockingObstacle()) {
            if (obstacle->GetDamageState() != DamageStates::NONE) return JumpStatus::WAIT;
            const int helicopters = bursts.GetNumHelicoptersTargeting(*obstacle);
            // With 2 hits left, two helicopters cancel the jump over any obstacle. A single one
            // cancels it only over a strip, through the test further down; an obstacle that is not
            // a strip still holds and gives START.
            if (helicopters > 0 && helicopters >= obstacle->HitsRemaining) return JumpStatus::CANCEL;
            if (!obstacle->IsStrip()) return JumpStatus::START;
            if (helicopters > 0) return JumpStatus::CANCEL;
            continue;
        }
        const Piece* piece = tile.GetPiece();
        if (piece == nullptr || piece->IsFalling()) return JumpStatus::CANCEL;
        const int helicopters = bursts.GetNumHelicoptersTargeting(*piece);
        // The test against zero matters when HitsRemaining is 0: without it, a piece that no
        // helicopter targets would cancel the jump.
        if (helicopters > 0 && helicopters >= piece->GetCurrentPieceVariant()->HitsRemaining)
            return JumpStatus::CANCEL;
        if ((piece->IsBeingConsumed() || piece->IsBeingMatched()) && !piece->WasAutomatched())
            return JumpStatus::CANCEL;
    }
    return JumpStatus::START;
}

FrogPieceVariant::JumpStatus FrogPieceVariant::CanDoJump(const Tile* above) const {
    // At least a frame has passed since CanInitiateJump, so the tile above is looked at again. An
    // empty tile or a busy piece only delays the jump; a frog or a large piece ends it.
    if (above == nullptr || above->ObstacleBlocksFalling()) return JumpStatus::CANCEL;
    const Piece* other = above->GetPiece();
    if (!GetPiece()->IsInteractable() || other == nullptr) return JumpStatus::WAIT;
    if (IsFrog(other) || IsLargePiece(other->GetPieceType())) return JumpStatus::CANCEL;
    return other->IsInteractable() ? JumpStatus::START : JumpStatus::WAIT;
}

void FrogPieceVariant::DoJump(Tile& above) {
    _currState = ActionState::IS_JUMPING;
    OnTransition();
    _animator->SetTrigger(JUMP_TRIGGER_NAME);
    SoundManager::TryPlaySingle(SoundDictionary::FROG_JUMP);
    // The upper piece is sent off first, while the frog's tile is still the one it is to take
    // over.
    above.GetPiece()->OnSwapped(*GetPiece()->GetTile(), false, true, false, false);
    GetPiece()->OnSwapped(above, true, true, false, false);
}

// ---- off the board

VariantExplodeAnimationSystem* FrogPieceVariant::GetVariantExplodeAnimationSystem() {
    const SceneObject* blueprint =
        GameModeBase::Instance()->GameSettings().FrogExplodeAnimationSystemTemplate;
    if (blueprint == nullptr) return nullptr;
    auto* system =
        Instantiate(*blueprint, {.parent = &GetPiece()->Owner()})->GetComponent<FrogExplodeAnimationSystem>();
    system->SetUp(Owner().Position());
    return system;
}

void FrogExplodeAnimationSystem::SetUp(Vector3 piecePosition) {
    PlaySound();
    // The position is captured by value because the callback runs after SetUp has returned.
    AddListenerToExplode([piecePosition] {
        FlyToUIParent::Launch(GameModeBase::Instance()->GameSettings().FlyingFrogTemplate, GoalType::FROG,
                              piecePosition);
    });
}

void FrogExplodeAnimationSystem::PlaySound() {
    SoundManager::TryPlayRestart(SoundDictionary::FROG_MATCH);
}

DESCRIBE(FrogPieceVariant) {
    Field<&Self::_animator>();
}
DESCRIBE(FrogExplodeAnimationSystem) {}

}
