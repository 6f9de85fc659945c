/*
 * Finds matches by laying the patterns over a snapshot of the colours. CalcMatchesPattern does the
 * work, from the best type down to NORMAL, and the growing list of matches is also the record of
 * which tiles are taken. CalcMatchesIncluding and CalcAutoMatches then strike out what their
 * caller should not handle. For the automatic ones a second, more generous test looks at what
 * could still form: CanMatch also counts moving pieces and, through FallCalculator, empty tiles
 * that may be filled.
 */
#include "match3/Matching/MatchCalculator.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

// The board as a search sees it: one look at each tile in place of one for every pattern that covers it.
struct MatchCalculator::Colors {
    // The members are built in the order of their declaration, so width and height have to stay
    // before all, and all before free. Places without a colour piece keep the zero value of
    // PieceType, which Fits has to see as NONE.
    explicit Colors(const TileSpan& swappedTiles)
        : width(Board::Instance()->Width()), height(Board::Instance()->Height()),
          all(size_t(width) * size_t(height)), free(all.size()) {
        size_t i = 0;
        for (const Tile* tile : Board::Instance()->GetAllTiles()) {
            const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
            if (piece != nullptr && piece->IsColorPiece()) {
                all[i] = piece->GetPieceType();
                if (IsMatch(all[i], tile, swappedTiles, false)) free[i] = all[i];
            }
            // Counts empty entries too. Fits finds (x, y) at x * height + y, so GetAllTiles has to
            // run column by column from the bottom and leave no place out: with a height of 9,
            // (2,3) is entry 21.
            i++;
        }
    }
    // The places where a pattern may be laid so that all of it is on the board: the first, and one beyond the last.
    std::pair<Vector2Int, Vector2Int> Anchors(const MatchPattern& pattern) const {
        // For the cells (0,0), (1,0), (2,0) on a 9x9 board the anchors run from (0,0) up to, but
        // without, (7,9). A cell (-1,0) would make x start at 1. A pattern larger than the board
        // leaves an empty range, and the loops in CalcMatches do nothing.
        Vector2Int first(0, 0), end(width, height);
        for (const Vector2Int cell : pattern._matchingCells) {
            first = {std::max(first.x, -cell.x), std::max(first.y, -cell.y)};
            end = {std::min(end.x, width - cell.x), std::min(end.y, height - cell.y)};
        }
        return {first, end};
    }
    // Checks no bounds, so the anchor has to come from Anchors: a cell above the top of a column
    // would otherwise be read as the bottom of the next one.
    bool Fits(const MatchPattern& pattern, Vector2Int anchor) const {
        const int at = anchor.x * height + anchor.y;
        // The colour comes from all, as the anchor need not be one of the cells. If it is, the
        // loop still demands that it may match now.
        const PieceType color = all[size_t(at)];
        if (color == PieceType::NONE) return false;
        for (const Vector2Int cell : pattern._matchingCells) {
            if (free[size_t(at + cell.x * height + cell.y)] != color) return false;
        }
        return true;
    }

    int width, height;
    std::vector<PieceType> all, free; // of every colour piece, and of those that may match now
};

MatchList MatchCalculator::CalcMatchesIncluding(const TileSpan& swappedTiles) const {
    MatchList matches = CalcMatchesPattern(swappedTiles);
    // The patterns were laid over the whole board, so matches elsewhere are left to the automatic
    // pass. With no swapped tiles nothing remains.
    std::erase_if(matches, [&](const MatchPtr& match) {
        return std::none_of(swappedTiles.begin(), swappedTiles.end(),
                            [&](Tile* tile) { return match->Contains(tile); });
    });
    return matches;
}

MatchList MatchCalculator::CalcAutoMatches(bool waitForLargerMatches) const {
    MatchList matches = CalcMatchesPattern({});
    if (waitForLargerMatches) {
        // A match struck out here is not lost: nothing is remembered, so a later pass finds it
        // again if it still stands.
        std::erase_if(matches, [this](const MatchPtr& match) {
            return !AreTilesAboveAtRest(*match) || HasPotentialLargerMatch(*match);
        });
    }
    return matches;
}

// What comes first takes the tiles: a later match that touches an earlier one joins it, or is dropped.
MatchList MatchCalculator::CalcMatchesPattern(const TileSpan& swappedTiles) const {
    MatchList matches;
    // Each swapped powerup gets a match of its own, so swapping two of them gives two matches. The
    // tiles must not be null.
    for (Tile* tile : swappedTiles) {
        if (tile->GetPiece() == nullptr || !tile->GetPiece()->IsPowerup()) continue;
        const MatchPtr& used = matches.emplace_back(std::make_shared<Match>());
        used->MyMatchType = MatchType::POWERUP_USED;
        used->Tiles.push_back(tile);
    }
    // Only one of the two disco types is searched, and patterns are chosen by their exact type, so
    // each type needs entries of its own in _patterns.
    const bool isSuper = ProgressionHandler::Instance()->IsSuperDiscoBallActive();
    const Colors colors(swappedTiles);
    CalcMatches(colors, matches, isSuper ? MatchType::SUPER_DISCO : MatchType::DISCO, true);
    CalcMatches(colors, matches, MatchType::BOMB, true);
    CalcMatches(colors, matches, MatchType::ROCKET_HORIZONTAL, true);
    CalcMatches(colors, matches, MatchType::ROCKET_VERTICAL, true);
    // A helicopter pattern that touches a better match is dropped in place of enlarging it. A
    // NORMAL one does join: if a helicopter holds (0,0), (1,0), (0,1) and (1,1), a row from (0,0)
    // to (2,0) adds (2,0) to it.
    CalcMatches(colors, matches, MatchType::HELICOPTER, false);
    CalcMatches(colors, matches, MatchType::NORMAL, true);
    return matches;
}

void MatchCalculator::CalcMatches(const Colors& colors, MatchList& matches, MatchType matchType,
                                  bool overlap) const {
    for (const MatchPattern& pattern : _patterns) {
        if (pattern._matchType != matchType) continue;
        const auto [first, end] = colors.Anchors(pattern);
        for (int x = first.x; x < end.x; x++) {
            for (int y = first.y; y < end.y; y++) {
                if (!colors.Fits(pattern, {x, y})) continue;
                auto match = std::make_shared<Match>();
                match->MyMatchType = matchType;
                for (const Vector2Int cell : pattern._matchingCells) {
                    match->Tiles.push_back(Board::Instance()->GetTile(Vector2Int(x, y) + cell));
                }
                // Only the first match that is touched takes the new tiles. If the pattern touches
                // two, a tile can end up in both, which HandleBurst has to reckon with. Joining
                // also makes long rows: with a pattern of three, five in a row are found as 0-2,
                // 1-3 and 2-4 and become one match of five tiles.
                const auto existing =
                    std::find_if(matches.begin(), matches.end(), [&](const MatchPtr& earlier) {
                        return std::any_of(match->Tiles.begin(), match->Tiles.end(),
                                           [&](const Ref<Tile>& tile) { return earlier->Contains(tile); });
                    });
                if (existing == matches.end()) {
                    matches.push_back(std::move(match));
                } else if (overlap) {
                    (*existing)->Combine(*match);
                }
            }
        }
    }
}

// The piece at the anchor sets the colour, so an anchor that is empty or off the board gives no
// match, even if a piece could fall there.
bool MatchCalculator::CanMatch(Vector2Int startPos, const MatchPattern& pattern) const {
    const Board& board = *Board::Instance();
    const Tile* start = board.GetTile(startPos);
    const Piece* piece = start != nullptr ? start->GetPiece() : nullptr;
    if (piece == nullptr || !piece->IsColorPiece()) return false;
    return std::all_of(pattern._matchingCells.begin(), pattern._matchingCells.end(), [&](Vector2Int cell) {
        return IsMatch(piece->GetPieceType(), board.GetTile(startPos + cell), {}, true);
    });
}

bool MatchCalculator::IsMatch(PieceType pieceType, const Tile* tile, const TileSpan& swappedTiles,
                              bool ignoreInteractable) {
    if (tile == nullptr || tile->IsMissingTile() || tile->ObstacleBlocksFalling() ||
        tile->ObstacleBlocksMatching()) {
        return false;
    }
    if (const Piece* piece = tile->GetPiece()) {
        // A swapped tile counts although its piece may not be interactable at the moment;
        // otherwise the player's own move would not be found.
        return piece->GetPieceType() == pieceType &&
               (ignoreInteractable || piece->IsInteractable() ||
                std::find(swappedTiles.begin(), swappedTiles.end(), tile) != swappedTiles.end());
    }
    // An empty tile can only count in the test for what may still form. The colour of what will
    // fall in is not known, so it passes for any.
    return ignoreInteractable && tile->CanHoldPiece() &&
           FallCalculator::Instance()->HasFallablePiece(tile->BoardPos(), false, false, true);
}

bool MatchCalculator::AreTilesAboveAtRest(const Match& match) const {
    return std::all_of(match.Tiles.begin(), match.Tiles.end(), [](const Ref<Tile>& tile) {
        const Tile* above = Board::Instance()->GetTileAbove(*tile);
        return above == nullptr || above->IsAtRest();
    });
}

// Lays every better pattern so that each of its cells in turn falls on each tile of the match.
bool MatchCalculator::HasPotentialLargerMatch(const Match& match) const {
    for (const MatchType type : GetHigherPriorityMatches(match.MyMatchType)) {
        for (const MatchPattern& pattern : _patterns) {
            if (pattern._matchType != type) continue;
            for (const Ref<Tile>& tile : match.Tiles) {
                for (const Vector2Int cell : pattern._matchingCells) {
                    // Subtracting the cell gives the anchor that puts this cell on the tile: tile
                    // (4,3) and cell (1,0) give (3,3). The tile itself is then part of the
                    // pattern, so an anchor of another colour fails on it.
                    if (CanMatch(tile->BoardPos() - cell, pattern)) return true;
                }
            }
        }
    }
    return false;
}

std::vector<MatchType> MatchCalculator::GetHigherPriorityMatches(MatchType matchType) {
    using enum MatchType;
    switch (matchType) {
    case NORMAL:
        return {HELICOPTER, ROCKET_VERTICAL, ROCKET_HORIZONTAL, BOMB, DISCO};
    case HELICOPTER:
        return {ROCKET_VERTICAL, ROCKET_HORIZONTAL, BOMB, DISCO};
    case ROCKET_VERTICAL:
    case ROCKET_HORIZONTAL:
        return {BOMB, DISCO};
    case BOMB:
        return {DISCO};
    // Nothing is better than these, so such a match does not wait for growth.
    default:
        return {};
    }
}

// The pointers lead into _patterns and hold only as long as that list is not changed.
std::vector<const MatchPattern*> MatchCalculator::GetPatterns(MatchType matchType) const {
    std::vector<const MatchPattern*> patterns;
    for (const MatchPattern& pattern : _patterns) {
        if (pattern._matchType == matchType) patterns.push_back(&pattern);
    }
    return patterns;
}

DESCRIBE(MatchPattern) {
    Field<&Self::_matchType>();
    Field<&Self::_matchingCells>();
}
// With no entries here the search finds nothing but swapped powerups.
DESCRIBE(MatchCalculator) {
    Field<&Self::_patterns>();
}

}
