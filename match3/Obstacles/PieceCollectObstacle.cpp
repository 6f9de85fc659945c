/*
 * Handles the pieces that an obstacle collects, from claim to arrival. CanCollect checks the
 * colour and can claim a piece at once, SpawnFlyingPiece picks the destination, and FlyPiece
 * creates the flyer, whose arrival leads to FinishCollect.
 */
#include "match3/Obstacles/PieceCollectObstacle.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyingPiece.h"

namespace Match3 {

bool PieceCollectObstacle::CanCollect(PieceType pieceType, bool doCollect) {
    if (TotalRemaining < 1 || pieceType != GetColorType()) return false;
    // The bool counts as 1 or 0, so a mere question changes nothing. Claiming before the flight
    // keeps the total right: with 1 left, a second piece is refused while the first is still in
    // the air.
    TotalRemaining -= doCollect;
    return true;
}

void PieceCollectObstacle::SpawnFlyingPiece(PieceType pieceType, const Tile& originTile) {
    const SceneObject& destination = _destination != nullptr ? *_destination : Owner();
    // This callback holds a bare this, so it relies on FlyPiece to check that the obstacle still
    // exists before calling it.
    FlyPiece(pieceType, originTile, destination.Position(), [this] { FinishCollect(); });
}

void PieceCollectObstacle::FlyPiece(PieceType pieceType, const Tile& originTile, Vector3 destPos,
                                    std::function<void()> onArrived) {
    const Vector2Int pos = originTile.BoardPos();
    FlyingPiece& piece = *Instantiate(*_flyingPieceTemplate);
    piece.Owner().SetName("FlyingPiece(" + std::string(NameOf(pieceType)) + ")_" + std::to_string(pos.x) +
                          "_" + std::to_string(pos.y));
    Board::Instance()->GetBoardView().AddChildToPowerupParent(piece.Owner());
    piece.Init(originTile.Owner().Position(), destPos, pieceType,
               [self = Ref<PieceCollectObstacle>(this), onArrived] {
                   if (self != nullptr) onArrived();
               });
}

DESCRIBE(PieceCollectObstacle) {
    Field<&Self::_flyingPieceTemplate>();
    Field<&Self::_destination>();
    Field<&Self::_flyingPieceSpawnDelay>();
}

}
