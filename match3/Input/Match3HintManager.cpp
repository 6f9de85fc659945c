/*
 * Shows the player possible moves, one after another, while nothing else happens. RunHints starts
 * a chain of routines when the board and the input are at rest, and takes everything back through
 * Reset when they no longer are. The chain waits, gathers hints by category, and then goes round
 * between ShowHint and WaitForNextHint until it is reset. _currentState is NONE only while no
 * chain runs, which keeps RunHints from starting a second one.
 */
#include "match3/Input/Match3HintManager.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

using Category = Match3HintManager::HintCategories;
using Moves = NoMovesRemainingCalculator;

namespace {

// Order plays no part, and equal sets cover each other.
bool Covers(const std::vector<Ref<Tile>>& tiles, const std::vector<Ref<Tile>>& others) {
    return std::all_of(others.begin(), others.end(), [&tiles](const Ref<Tile>& tile) {
        return std::find(tiles.begin(), tiles.end(), tile) != tiles.end();
    });
}

// The level has begun anew since.
bool IsGone(const Match3HintManager::HintInfo& hint) {
    // A hint without tiles is not gone. That lets RunHints start before anything has been shown.
    return std::find(hint.Tiles.begin(), hint.Tiles.end(), nullptr) != hint.Tiles.end();
}

// One in a chain or under a cover can be neither fired nor combined.
bool HasFreePowerup(const Tile& tile) {
    const Piece* piece = tile.GetPiece();
    return piece != nullptr && piece->IsPowerup() && !tile.ObstacleBlocksMatching();
}

}

// ---- the cycle

bool Match3HintManager::IsEverythingAtRest() {
    const Board& board = *Board::Instance();
    return !board.GetBoardView().HasExplodingObstacles() && board.IsBoardAtRest(false);
}

void Match3HintManager::RunHints() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    if (mode == nullptr || !mode->HintSystemEnabled()) return;
    if (!ProgressionHandler::Instance()->GetHintsEnabled()) return;
    HandlePlayerClicks* input = HandlePlayerClicks::Instance();
    const bool isBusy = input != nullptr && !input->IsAtRest();
    if (TutorialManager::IsRunning() || isBusy || IsGone(_currHint) || !IsEverythingAtRest()) {
        Reset();
    } else if (_currentState == HintState::NONE) {
        StartRoutine(DoCheckForHint());
    }
}

void Match3HintManager::Reset() {
    // RunHints may call this again and again while the board is busy; without a running chain
    // there is nothing to undo.
    if (_currentState == HintState::NONE) return;
    StopAllRoutines();
    _currentState = HintState::NONE;
    _currIndex = 0;
    // Emptying the current hint matters as much as the effects: if it kept its lost tiles, IsGone
    // would stay true and RunHints would never start again.
    for (Tile* tile : std::exchange(_currHint, {}).Tiles) {
        if (tile != nullptr) tile->TurnOffHintEffects();
    }
    _hintDict.clear();
}

Routine Match3HintManager::DoCheckForHint() {
    _currentState = HintState::INITIAL_WAIT;
    co_await Seconds(_waitSeconds);
    CalculateHints();
    if (_hintsToShow.empty()) {
        // Back at NONE, the next RunHints waits and searches anew, so a board without hints is
        // looked at again later.
        Reset();
    } else {
        StartRoutine(ShowHint());
    }
}

Routine Match3HintManager::ShowHint() {
    _currentState = HintState::SHOWING;
    _currHint = _hintsToShow[_currIndex];
    // Tiles may have gone since the list was made, and the loops below use them without a test.
    if (IsGone(_currHint)) {
        Reset();
        co_return;
    }
    // Only hints for a swap have a matching tile. Combos and single powerups get an outline but no
    // lit pieces.
    const bool isSwap = _currHint.MatchingTile != nullptr;
    // The outline runs round the tiles that the match will take; lit up are the pieces that make it, where they lie now.
    std::vector<Tile*> outline;
    for (Tile* tile : _currHint.Tiles) {
        if (tile != _currHint.MatchingTile) outline.push_back(tile);
        // With A and B in place, M to be moved and S the open cell, the outline runs round A, B
        // and S, while A, B and M light up.
        if (isSwap && tile != _currHint.SwapTile) tile->TogglePieceHighlight(true);
    }
    // A second loop, because each tile needs the whole outline to know where its borders run.
    for (Tile* tile : outline) tile->BuildHintBorders(outline);

    const Directions direction = GetDirections(_currHint);
    if (_currHint.HintCategory == Category::COMBO) {
        // The two powerups lean towards each other. In a swap only the piece to be moved leans,
        // towards the open cell.
        _currHint.Tiles[0]->ShimmyPiece(direction);
        _currHint.Tiles[1]->ShimmyPiece(Opposite(direction));
    } else if (isSwap) {
        _currHint.MatchingTile->ShimmyPiece(direction);
    }

    co_await Seconds(_waitSeconds);
    for (Tile* tile : _currHint.Tiles) {
        // The wait may have outlived some of the tiles.
        if (tile != nullptr) tile->TurnOffHintEffects();
    }
    StartRoutine(WaitForNextHint());
}

Routine Match3HintManager::WaitForNextHint() {
    _currentState = HintState::WAITING;
    // Three hints are shown as 0, 1, 2 and then 0 again. The list can't be empty here, since
    // DoCheckForHint starts the showing only when there is something in it.
    _currIndex = (_currIndex + 1) % _hintsToShow.size();
    co_await Seconds(_waitSeconds);
    StartRoutine(ShowHint());
}

Directions Match3HintManager::GetDirections(const HintInfo& info) {
    const bool isCombo = info.HintCategory == Category::COMBO;
    const Tile* from = isCombo ? info.Tiles[0] : info.MatchingTile;
    const Tile* to = isCombo ? info.Tiles[1] : info.SwapTile;
    if (from == nullptr || to == nullptr) return Directions::NONE;
    return DirectionOf(to->BoardPos() - from->BoardPos());
}

// ---- what there is to show

void Match3HintManager::CalculateHints() {
    // FindValidHints asks only whether a category exists, and BuildHintsToShow leaves empty ones
    // behind, so the map has to start out bare.
    _hintDict.clear();
    std::vector<const MatchPattern*> patterns; // the best first
    // This order lets a formation be found before plain matches at the same tile, which are then
    // not searched for at all. Plain ones found at earlier tiles remain, but BuildHintsToShow
    // passes them over.
    for (const MatchType type :
         {MatchType::SUPER_DISCO, MatchType::DISCO, MatchType::BOMB, MatchType::ROCKET_HORIZONTAL,
          MatchType::ROCKET_VERTICAL, MatchType::HELICOPTER, MatchType::NORMAL}) {
        const auto more = MatchCalculator::Instance()->GetPatterns(type);
        patterns.insert(patterns.end(), more.begin(), more.end());
    }
    std::set<const Tile*> visited;
    for (Tile* tile : Board::Instance()->GetAllTiles()) {
        if (!tile->ObstacleBlocksMatching() && tile->GetPiece() != nullptr) {
            if (HasFreePowerup(*tile)) {
                AddPowerupHints(*tile, visited);
            } else {
                for (const MatchPattern* pattern : patterns) TryAddHint(*pattern, tile->BoardPos());
            }
        }
        visited.insert(tile);
    }
    RearrangeHints();
    BuildHintsToShow();
}

void Match3HintManager::AddPowerupHints(Tile& tile, std::set<const Tile*>& visited) {
    bool isAlone = true;
    for (Tile* other : Board::Instance()->GetAdjacentTiles(tile)) {
        if (!HasFreePowerup(*other)) continue;
        isAlone = false;
        // A pair is added when its first tile is looked at and skipped at the second. The
        // neighbour still counts there, so the second powerup is not taken for a lone one.
        if (visited.count(other) != 0) continue;
        const bool hasDisco = tile.GetPiece()->IsDiscoType() || other->GetPiece()->IsDiscoType();
        AddHint(Category::COMBO, {.Tiles = {&tile, other}, .ContainsDisco = hasDisco});
    }
    if (isAlone) AddHint(Category::STANDALONE_BURST, {.Tiles = {&tile}});
}

void Match3HintManager::TryAddHint(const MatchPattern& pattern, Vector2Int pos) {
    for (size_t i = 0; i < pattern._matchingCells.size(); i++) TryAddHint(pattern, pos, i);
}

// The pattern stands there but for one cell.
void Match3HintManager::TryAddHint(const MatchPattern& pattern, Vector2Int pos, size_t tileIndexToChange) {
    const std::vector<Vector2Int>& cells = pattern._matchingCells;
    // The colour comes from the first cell that is not the open one, so a pattern needs at least
    // two cells.
    const PieceType color = Moves::GetPieceType(pos + cells[tileIndexToChange == 0 ? 1 : 0]);
    if (color == PieceType::NONE) return;
    std::vector<Vector2Int> used;
    for (size_t i = 0; i < cells.size(); i++) {
        if (i == tileIndexToChange) continue;
        const Vector2Int cell = pos + cells[i];
        if (Moves::TileCannotMatch(cell) || Moves::GetPieceType(cell) != color) return;
        used.push_back(cell);
    }
    // For cells (0,0), (1,0) and (2,0) at position (4,2) with the last one open, (4,2) and (5,2)
    // must share a colour, and a piece for (6,2) is looked for.
    FindValidHints(pattern._matchType, color, pos + cells[tileIndexToChange], used);
}

// A neighbour of the open cell can be moved into it.
void Match3HintManager::FindValidHints(MatchType matchType, PieceType pieceType, Vector2Int pos,
                                       const std::vector<Vector2Int>& usedPositions) {
    const bool isBurst = Match::IsBurstMatchType(matchType);
    // Beside anything better nobody looks at plain moves.
    if (!isBurst && (_hintDict.count(Category::COMBO) != 0 || _hintDict.count(Category::FORMATION) != 0))
        return;
    Board& board = *Board::Instance();
    // An open cell that already has the colour needs no move, so there is nothing to hint at.
    if (!Moves::CanMoveInto(pos) || Moves::GetPieceType(pos) == pieceType) return;
    Tile* swapTile = board.GetTile(pos);
    for (Tile* matchingTile : board.GetAdjacentTiles(*swapTile)) {
        const Vector2Int from = matchingTile->BoardPos();
        // A piece that is already part of the pattern can't fill the gap without leaving another.
        if (std::find(usedPositions.begin(), usedPositions.end(), from) != usedPositions.end()) continue;
        if (matchingTile->ObstacleBlocksMatching() || Moves::GetPieceType(from) != pieceType) continue;
        HintInfo hint{.MatchingTile = matchingTile, .SwapTile = swapTile};
        for (const Vector2Int used : usedPositions) hint.Tiles.push_back(board.GetTile(used));
        hint.Tiles.push_back(matchingTile);
        hint.Tiles.push_back(swapTile);
        hint.ContainsDisco = matchType == MatchType::DISCO || matchType == MatchType::SUPER_DISCO;
        if (!isBurst) {
            AddHint(Category::NORMAL, std::move(hint));
        } else if (!HasLargerFormationMatch(hint)) {
            AddHint(Category::FORMATION, std::move(hint));
        }
    }
}

// Also drops those that the new one covers.
bool Match3HintManager::HasLargerFormationMatch(const HintInfo& usedInfo) {
    const auto list = _hintDict.find(Category::FORMATION);
    if (list == _hintDict.end()) return false;
    bool isCovered = false;
    std::erase_if(list->second, [&](const HintInfo& other) {
        // If A, B, C and D are stored, a new A, B, C is refused. The other way round, the stored
        // three are erased and the four take their place. An equal set counts as covered, so the
        // same tiles are not listed twice.
        if (!Covers(other.Tiles, usedInfo.Tiles)) return Covers(usedInfo.Tiles, other.Tiles);
        isCovered = true;
        return false;
    });
    return isCovered;
}

void Match3HintManager::AddHint(HintCategories category, HintInfo info) {
    info.HintCategory = category;
    _hintDict[category].push_back(std::move(info));
}

// In any order, but a disco ball comes first.
void Match3HintManager::RearrangeHints() {
    for (auto& [category, hints] : _hintDict) {
        if (hints.size() < 2) continue;
        Random::Shuffle(hints);
        const auto disco =
            std::find_if(hints.begin(), hints.end(), [](const HintInfo& hint) { return hint.ContainsDisco; });
        // A swap and not a sort: one hint with a disco ball moves to the front, and the others
        // stay shuffled.
        if (disco != hints.end()) std::swap(*disco, hints.front());
    }
}

void Match3HintManager::BuildHintsToShow() {
    _hintsToShow = _hintDict[Category::COMBO];
    // Combos are followed by the first category that has anything. With one combo, no formation
    // and four plain matches, five hints are shown and lone powerups are left out.
    for (const Category category : {Category::FORMATION, Category::NORMAL, Category::STANDALONE_BURST}) {
        const HintList& hints = _hintDict[category];
        if (hints.empty()) continue;
        _hintsToShow.insert(_hintsToShow.end(), hints.begin(), hints.end());
        break;
    }
}

DESCRIBE(Match3HintManager) {
    Field<&Self::_hintDuration>();
}

}
