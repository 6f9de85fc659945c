/*
 * Lets a developer put an obstacle or a piece onto the running board. Both tools look up their
 * tiles through TileAt, which gives null when there is no board, and empty them with Clear before
 * anything new goes in.
 */
#include "match3/Debug/BoardTools.h"

#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Debug/Match3InGameDebugController.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceFactory.h"

namespace Match3 {

namespace {

Tile* TileAt(int x, int y) {
    return Board::Instance() != nullptr ? Board::Instance()->GetTile(x, y) : nullptr;
}

void Clear(Tile& tile) {
    if (Piece* piece = tile.GetPiece()) piece->Owner().Destroy();
    // The tile is made to forget the piece as well, so it doesn't go on pointing at a destroyed
    // one.
    tile.SetPiece(nullptr);
}

}

void DebugPlaceObstacle::Run() {
    Tile* tile = TileAt(_boardPos.x, _boardPos.y);
    if (tile == nullptr) return;
    Clear(*tile);
    ObstacleFactory::Instance()->CreateObstacle(_obstacleType, PieceType::NONE, _boardPos.x, _boardPos.y);
}

void DebugReplacePiece::Run() {
    if (TileAt(_position.x, _position.y) == nullptr) return;
    Piece* piece = PieceFactory::Instance()->CreatePiece(_pieceType);
    if (piece == nullptr) return;
    std::vector<Tile*> tiles;
    for (const Vector2Int offset : piece->GetShapeOffsets())
        tiles.push_back(TileAt(_position.x + offset.x, _position.y + offset.y));
    // All tiles are checked before the first is cleared. If one cell of a two-cell piece lies off
    // the board, the new piece is destroyed and the board stays as it was.
    if (tiles.empty() || std::ranges::count(tiles, nullptr) > 0) return piece->Owner().Destroy();
    for (Tile* tile : tiles) {
        Clear(*tile);
        tile->SetPiece(piece);
    }
    // Every covered tile points to the piece, while the piece itself is given the first tile of
    // its shape.
    piece->SetTile(tiles.front(), true);
}

DESCRIBE(DebugPlaceObstacle) {
    Field<&Self::_boardPos>();
    Field<&Self::_obstacleType>();
}

DESCRIBE(DebugReplacePiece) {
    Field<&Self::_position>();
    Field<&Self::_pieceType>();
}

DESCRIBE(DebugTiles) {
    Field<&Self::UseDebugTiles>();
    Field<&Self::DebugTilePositions>();
}

DESCRIBE(DebugKeys) {
    Field<&Self::_endGameWin>();
    Field<&Self::_endGameLose>();
}

DESCRIBE(PKXDebugKeys) {
    Field<&Self::_previousLevelKeyCode>();
    Field<&Self::_nextLevelKeyCode>();
    Field<&Self::_debugController>();
}

}
