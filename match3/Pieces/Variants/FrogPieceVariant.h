#pragma once
#include "match3/Pieces/Variants/MoveStateChangePieceVariant.h"

namespace Match3 {

class Tile;

// Is collected at the bottom like a duck. But after each move in which it has not come down, and is not about
// to, it jumps over the piece above it.
class FrogPieceVariant : public MoveStateChangePieceVariant {
    DESCRIBED(FrogPieceVariant, MoveStateChangePieceVariant)
public:
    static constexpr std::string_view JUMP_TRIGGER_NAME = "JUMP";
    enum class ActionState { NONE, MOVE_MADE, DO_JUMP, IS_JUMPING, MATCHING };
    enum class JumpStatus { START, CANCEL, WAIT };

    bool IsValidMatch(Match3::PieceType) override { return _currState == ActionState::MATCHING; }
    bool CanBeHit() override { return false; }
    VariantExplodeAnimationSystem* GetVariantExplodeAnimationSystem() override;
    void OnSwapped(bool forceSwap) override;
    void OnFalling() override { _didFall = true; }

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, Match3::PieceType swappedPieceType) override;

private:
    JumpStatus CanInitiateJump() const;
    JumpStatus CheckGround(Vector2Int pos) const;
    JumpStatus CanDoJump(const Tile* above) const;
    bool MayGoOn(JumpStatus status); // what is cancelled is forgotten
    void DoJump(Tile& above);
    void OnJumpComplete() { _currState = ActionState::NONE; }

    Ref<Animator> _animator;
    ActionState _currState = ActionState::NONE;
    std::optional<int> _swappedFromRow; // where the player has taken it in this move
    bool _didFall = false;
};

// A frog leaps off the board; then it flies to its goal.
class FrogExplodeAnimationSystem : public VariantExplodeAnimationSystem {
    DESCRIBED(FrogExplodeAnimationSystem, VariantExplodeAnimationSystem)
public:
    void SetUp(Vector3 piecePosition);
    void PlaySound() override;
};

}
