/*
 * Answers two questions about the board as it stands: where a piece falls next, and whether a
 * place can still be filled from above. The first walks down from the piece, the second searches
 * upwards row by row. They meet in ShouldServePiece, where a sideways step is refused as long as
 * the search finds supply from straight above. The search keeps its answers in members shared by
 * its calls, and they hold for one outermost HasFallablePiece only, since the board may change
 * before the next.
 */
#include "match3/Matching/FallCalculator.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceSpawnerManager.h"

namespace Match3 {

namespace {
constexpr Vector2Int Down{0, -1}, DownLeft{-1, -1}, DownRight{1, -1}, Up{0, 1};
}

Tile* FallCalculator::GetNextTile(const Piece& piece) const {
    return GetNextTile(Board::Instance()->GetBoardPos(piece), piece, true);
}

Tile* FallCalculator::GetNextTile(Vector2Int boardPos, const Piece& piece, bool checkDiagonal) const {
    if (piece.GetTile() != nullptr && piece.GetTile()->HasObstacle(ObstacleType::CURTAIN)) return nullptr;
    // A group falls as one block, and its master moves it.
    if (piece.MasterPiece() != nullptr) return nullptr;
    // A group gets its answer here and goes straight down or nowhere; the diagonals below are for
    // single pieces.
    if (const auto& group = piece.GetTetheredPieces(); group.size() > 1)
        return GetNextTileForGroup(boardPos, Down, piece, true, group);
    if (Tile* below = GetNextTile(boardPos, Down, piece, true)) return below;
    if (!checkDiagonal || !piece.FallDiagonally()) return nullptr;
    // The diagonals pass false, so a hole ends a sideways way, while the straight way above
    // crosses it.
    if (Tile* left = GetNextTile(boardPos, DownLeft, piece, false)) return left;
    return GetNextTile(boardPos, DownRight, piece, false);
}

// The furthest place on an unbroken way; it may cross holes but not end in one.
Tile* FallCalculator::GetNextTile(Vector2Int piecePos, Vector2Int dir, const Piece& piece,
                                  bool fallThroughEmpty) const {
    Tile* result = nullptr;
    // From (3,5) with a hole at (3,4), a free (3,3) and a piece at (3,2) the result is (3,3). Were
    // (3,3) taken too, the walk would end with nothing, because the hole is passed but not
    // remembered.
    for (Vector2Int p = piecePos + dir; IsValidNextTile(piecePos, p, piece, fallThroughEmpty); p = p + dir) {
        if (!IsOnMissingTile(piece, p)) result = Board::Instance()->GetTile(p);
    }
    return result;
}

// What is quick to see comes first; who has precedence is asked last.
bool FallCalculator::IsValidNextTile(Vector2Int originalPiecePos, Vector2Int piecePos, const Piece& piece,
                                     bool fallThroughEmpty) const {
    const Board& board = *Board::Instance();
    if (board.GetTile(piecePos) == nullptr) return false;
    const auto& shape = piece.GetShapeOffsets();
    // Every cell of the shape has to find room, not just the anchor. The piece itself does not
    // count as an obstacle, since a shape of several cells may move onto places that it still
    // covers.
    return std::all_of(shape.begin(), shape.end(), [&](Vector2Int offset) {
        const Tile* tile = board.GetTile(piecePos + offset);
        if (tile == nullptr || (tile->IsMissingTile() && !fallThroughEmpty)) return false;
        if (tile->GetPiece() != nullptr && tile->GetPiece() != &piece) return false;
        return !tile->IsClaimedByFlyingGem && !tile->ObstacleBlocksFalling() &&
               !PieceSpawnerManager::Instance()->HasPieceSpawner(tile->BoardPos(), false) &&
               ShouldServePiece(originalPiecePos + offset, piecePos + offset);
    });
}

// One cell over a hole is enough: a wide piece may not come to rest half on a hole, so GetNextTile
// looks further down.
bool FallCalculator::IsOnMissingTile(const Piece& piece, Vector2Int piecePos) {
    const auto& shape = piece.GetShapeOffsets();
    return std::any_of(shape.begin(), shape.end(), [piecePos](Vector2Int offset) {
        const Tile* tile = Board::Instance()->GetTile(piecePos + offset);
        return tile == nullptr || tile->IsMissingTile();
    });
}

// Nobody slides into what can still be filled from above. Of the two upper neighbours one is preferred: the
// other may only come when no more pieces reach the first one's place.
bool FallCalculator::ShouldServePiece(Vector2Int pieceSource, Vector2Int pieceDest) const {
    if (pieceSource.x == pieceDest.x) return true;
    if (HasFallablePiece(pieceDest + Up, true, false, true)) return false;
    // Even columns prefer the right neighbour, odd ones the left: for (2,4) it is (3,5), for (3,4)
    // it is (2,5). In the last column of a board nine wide, 8, the preferred place would be in
    // column 9; Search answers false there, so the left neighbour may come.
    const Vector2Int preferred(pieceDest.x + GetPreferenceForColumn(pieceDest.x), pieceDest.y + 1);
    return pieceSource == preferred || !HasFallablePiece(preferred, false, true, true);
}

// Moves the block by its anchor, the lower left cell, one row per call, and returns the deepest
// anchor tile at which the whole block fits. A block of 2x2 at (4,5) with rows 4 and 3 free and a
// piece at (5,2) gets (4,3). The list has to contain the master as well: after one step down a
// block two high still covers the master's old place, which would otherwise block it.
Tile* FallCalculator::GetNextTileForGroup(Vector2Int piecePos, Vector2Int dir, const Piece& piece,
                                          bool fallThroughEmpty,
                                          const std::vector<Ref<Piece>>& tetheredPieces) const {
    const Board& board = *Board::Instance();
    const auto isOwn = [&](const Piece* other) {
        return std::find(tetheredPieces.begin(), tetheredPieces.end(), other) != tetheredPieces.end();
    };
    const Vector2Int p = piecePos + dir;
    Tile* tile = board.GetTile(p);
    if (tile == nullptr || PieceSpawnerManager::Instance()->HasPieceSpawner(p, false)) return nullptr;
    const auto crossHole = [&]() -> Tile* {
        return fallThroughEmpty ? GetNextTileForGroup(p, dir, piece, fallThroughEmpty, tetheredPieces)
                                : nullptr;
    };
    if (tile->IsMissingTile()) return crossHole();
    if (tile->ObstacleBlocksFalling() || tile->GetPiece() != nullptr) return nullptr;
    for (int column = 0; column < piece.Width(); column++) {
        for (int row = 0; row < piece.Height(); row++) {
            const Tile* cell = board.GetTile(p + Vector2Int(column, row));
            if (cell == nullptr || cell->ObstacleBlocksFalling() || cell->IsClaimedByFlyingGem)
                return nullptr;
            if (cell->GetPiece() != nullptr && !isOwn(cell->GetPiece())) return nullptr;
            // A hole under any cell means that the block cannot rest here, so it either passes on
            // or gets no tile at all.
            if (cell->IsMissingTile()) return crossHole();
        }
    }
    // Nothing deeper means that this row is the last that fits.
    Tile* deeper = GetNextTileForGroup(p, dir, piece, fallThroughEmpty, tetheredPieces);
    return deeper != nullptr ? deeper : tile;
}

// ---- what may still come from above

bool FallCalculator::HasFallablePiece(Vector2Int boardPos, bool fallThroughEmpty, bool checkingDiagonal,
                                      bool checkForLoadedPieceSpawner) const {
    // Only the outermost call starts a new search. Raising the number makes all older answers
    // stale without clearing them; it is 1 at the first search, so fresh entries, which hold 0,
    // are not taken for answers.
    if (_depth == 0) {
        const Board& board = *Board::Instance();
        _answers.resize(size_t(board.Width()) * size_t(board.Height()) * 8);
        _search++;
    }
    _depth++;
    const bool found = Search(boardPos, fallThroughEmpty, checkingDiagonal, checkForLoadedPieceSpawner);
    _depth--;
    return found;
}

bool FallCalculator::Search(Vector2Int p, bool fallThroughEmpty, bool checkingDiagonal,
                            bool checkForLoadedPieceSpawner) const {
    const Board& board = *Board::Instance();
    // The column is checked before the height: above the top edge counts as supply, but beside the
    // board there is none, however high.
    if (p.x < 0 || p.x >= board.Width()) return false;
    if (p.y >= board.Height()) return true;
    if (p.y < 0) return false;
    const size_t flags =
        size_t(fallThroughEmpty) | size_t(checkingDiagonal) << 1 | size_t(checkForLoadedPieceSpawner) << 2;
    // Eight entries for each place, one for each set of flags, as the same place may answer
    // differently for each. With a height of 9, place (2,3) and flags 5 give (2 * 9 + 3) * 8 + 5 =
    // 173.
    const size_t place = (size_t(p.x) * size_t(board.Height()) + size_t(p.y)) * 8 + flags;
    if (_answers[place].search == _search) return _answers[place].found;
    _visits++;
    // The answer can be stored afterwards because each further Search looks one row higher: it
    // cannot come back to this place and has to end at the top.
    const bool found = CanBeReached(p, fallThroughEmpty, checkingDiagonal, checkForLoadedPieceSpawner);
    _answers[place] = {_search, found};
    return found;
}

bool FallCalculator::CanBeReached(Vector2Int p, bool fallThroughEmpty, bool checkingDiagonal,
                                  bool checkForLoadedPieceSpawner) const {
    // Asked before the tile, so a spawner counts even at a place that has none.
    if (PieceSpawnerManager::Instance()->HasPieceSpawner(p, checkForLoadedPieceSpawner)) return true;
    const Tile* tile = Board::Instance()->GetTile(p);
    if (tile == nullptr) return false;
    if (tile->IsMissingTile()) return fallThroughEmpty && Search(p + Up, true, false, true);
    if (!tile->CanHoldPiece()) return false;
    if (const Piece* piece = tile->GetPiece()) {
        if (checkingDiagonal && !piece->FallDiagonally()) return false;
        if (piece->Width() > 1 || piece->Height() > 1) {
            // A block moves as a whole, so any of its pieces is answered for by the master: it
            // counts when the block can go down at least one row from the master's tile.
            const Piece* master = piece->GetTetheredPieces().empty() ? piece->MasterPiece() : piece;
            const Tile* anchor = master != nullptr ? master->GetTile() : nullptr;
            return anchor != nullptr &&
                   GetNextTileForGroup(anchor->BoardPos(), Down, *master, fallThroughEmpty,
                                       master->GetTetheredPieces()) != nullptr;
        }
        if (piece->GetShapeOffsets().size() > 1) {
            return GetNextTile(piece->GetTile()->BoardPos(), Down, *piece, fallThroughEmpty) != nullptr;
        }
    }
    if (Search(p + Up, true, false, false)) return true;
    // Sideways supply may not come through holes, which matches the diagonal steps of GetNextTile.
    return _canFallDiagonally && (Search(p + Vector2Int(-1, 1), false, true, true) ||
                                  Search(p + Vector2Int(1, 1), false, true, true));
}

DESCRIBE(FallCalculator) {
    Field<&Self::_canFallDiagonally>();
}

}
