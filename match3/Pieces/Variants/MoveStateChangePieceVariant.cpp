/*
 * Lets a subclass hold its change back until the two pieces of the player's last move lie still:
 * OnStarted subscribes the handler to finished moves, RememberMove keeps the pair,
 * CanInitiateTransition is the test, and OnTransition forgets the pair.
 */
#include "match3/Pieces/Variants/MoveStateChangePieceVariant.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void MoveStateChangePieceVariant::OnStarted() {
    if (PieceCollectionManager* hub = PieceCollectionManager::Instance())
        hub->OnMoveComplete.Add(this, &MoveStateChangePieceVariant::OnMoveComplete);
}

bool MoveStateChangePieceVariant::CanInitiateTransition() {
    // A null piece counts as resting, so after OnTransition only firing powerups can hold a change
    // back.
    if (_movedPiece != nullptr && !_movedPiece->IsAtRest()) return false;
    if (_swappedPiece != nullptr && !_swappedPiece->IsAtRest()) return false;
    return !Board::Instance()->GetBoardView().HasFiringPowerups();
}

void MoveStateChangePieceVariant::RememberMove(Piece* movedPiece, Piece* swappedPiece) {
    _movedPiece = movedPiece;
    _swappedPiece = swappedPiece;
    _movedPieceWasForming = movedPiece != nullptr && movedPiece->IsFormingPowerup();
}

void MoveStateChangePieceVariant::OnTransition() {
    _movedPiece = _swappedPiece = nullptr;
    _movedPieceWasForming = false;
}

DESCRIBE(MoveStateChangePieceVariant) {}

}
