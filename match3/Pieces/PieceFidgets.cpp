/*
 * Counts down a wait and, when it runs out, draws one tile and lets its piece hop if that piece is
 * interactable.
 */
#include "match3/Pieces/PieceFidgets.h"

#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceHintController.h"

namespace Match3 {

void PieceFidgets::OnFrame() {
    _wait -= float(Clock::StepSeconds());
    const Board* board = Board::Instance();
    if (_wait > 0 || board == nullptr || board->GetAllTiles().empty()) return;
    // The wait restarts before the draw, so an unsuitable tile just costs this turn. A pause of
    // 0.8 gives 0.32 to 1.28 seconds.
    _wait = _pause * _random.Range(0.4f, 1.6f);
    const Board::TileList& tiles = board->GetAllTiles();
    const Tile* tile = tiles[size_t(_random.Range(0, int(tiles.size())))];
    const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
    if (piece == nullptr || !piece->IsInteractable()) return;
    if (PieceHintController* motion = piece->GetComponentInChildren<PieceHintController>()) motion->Fidget();
}

DESCRIBE(PieceFidgets) {
    Field<&Self::_pause>();
}

}
