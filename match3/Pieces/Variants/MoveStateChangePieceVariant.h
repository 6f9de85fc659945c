#pragma once
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

// Base of pieces that change after each of the player's moves, once the moved pieces rest and no powerup
// fires.
class MoveStateChangePieceVariant : public PieceVariant {
    DESCRIBED(MoveStateChangePieceVariant, PieceVariant)
public:
    enum class TransitionState { NONE, CAN_TRANSITION, IS_TRANSITIONING };

protected:
    void OnStarted() override; // subclasses set their type first
    virtual void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece,
                                Match3::PieceType swappedPieceType) = 0;
    virtual bool CanInitiateTransition();
    void RememberMove(Piece* movedPiece, Piece* swappedPiece);
    void OnTransition();

    TransitionState _transitionState = TransitionState::NONE;
    Ref<Piece> _movedPiece, _swappedPiece;
    bool _movedPieceWasForming = false;
    Match3::PieceType _myPieceType = Match3::PieceType::NONE;
};

}
