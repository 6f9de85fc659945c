/*
 * Finds out whether the player can still make a match and, when he cannot, rearranges or recolours
 * the pieces until he can. Shuffle works through ever stronger means: deals by chance, more deals
 * after a few pieces changed colour, and at last painting a single move onto the board. Each trial
 * is written to the real board, because the checks for moves and matches read tiles and pieces
 * there, so a failed step has to be undone before the next begins. If nothing helps, the layout is
 * remembered, and IsHopeless ends later calls early until it differs.
 */
#include "match3/Matching/NoMovesRemainingCalculator.h"

#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

// It stands on a tile, but is still its spawner's.
static bool WaitsInSpawner(const Piece& piece) {
    return piece.IsSpawningOrServing() && !piece.GetTile()->CanHoldPiece();
}

bool NoMovesRemainingCalculator::IsEverythingAtRest() {
    return Board::Instance()->IsBoardAtRest(true);
}

PieceType NoMovesRemainingCalculator::GetPieceType(Vector2Int pos) {
    const Tile* tile = Board::Instance()->GetTile(pos);
    const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
    return piece != nullptr && piece->IsColorPiece() && !WaitsInSpawner(*piece) ? piece->GetPieceType()
                                                                                : PieceType::NONE;
}

bool NoMovesRemainingCalculator::TileCannotMatch(Vector2Int pos) {
    const Tile* tile = Board::Instance()->GetTile(pos);
    return tile != nullptr && tile->ObstacleBlocksMatching();
}

// A piece that already lies there has to be swipable, since it would move the other way. True also
// means that the tile exists, which CanMatch and MakeMove rely on when they dereference it.
bool NoMovesRemainingCalculator::CanMoveInto(Vector2Int pos) {
    const Tile* tile = Board::Instance()->GetTile(pos);
    if (tile == nullptr || !tile->CanHoldPiece() || tile->ObstacleBlocksMatching()) return false;
    const Piece* piece = tile->GetPiece();
    return piece == nullptr || piece->GetCurrentPieceVariant()->IsSwipable;
}

void NoMovesRemainingCalculator::TellOfNoMove() {
    if (TutorialManager* pim = TutorialManager::Instance()) pim->Load("NoMoves", false);
}

// ---- dealing

NoMovesRemainingCalculator::Dealt NoMovesRemainingCalculator::GetDealt(bool allowSpecialPieces) {
    // Tile i and piece i belong together, which Deal relies on. Whatever is not an obstacle piece
    // is taken, not colours alone.
    Dealt dealt;
    for (Tile* tile : Board::Instance()->GetAllTiles()) {
        Piece* piece = tile->GetPiece();
        if (piece == nullptr || tile->ObstacleBlocksMatching() || WaitsInSpawner(*piece)) continue;
        const bool isCoin = piece->GetPieceType() == PieceType::COIN;
        if (piece->IsObstaclePiece() && !(isCoin && allowSpecialPieces)) continue;
        dealt.tiles.push_back(tile);
        dealt.pieces.push_back(piece);
    }
    return dealt;
}

void NoMovesRemainingCalculator::Deal(const Dealt& dealt) {
    for (size_t i = 0; i < dealt.tiles.size(); i++) {
        dealt.tiles[i]->SetPiece(dealt.pieces[i]);
        dealt.pieces[i]->SetTile(dealt.tiles[i], false);
    }
}

// Takes its list by value, so the caller's order survives for a Deal that undoes this one. The
// swaps go from the back: with three pieces, slot 2 trades with one of 0 to 2, then slot 1 with 0
// or 1.
void NoMovesRemainingCalculator::DealByChance(Dealt dealt) {
    for (size_t left = dealt.pieces.size(); left > 1; left--) {
        std::swap(dealt.pieces[left - 1], dealt.pieces[size_t(Random::Range(0, int(left)))]);
    }
    Deal(dealt);
}

// All go through the shuffling state, also those that stay where they are.
void NoMovesRemainingCalculator::OnValidShuffleFound() {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        Piece* piece = tile->GetPiece();
        if (piece != nullptr && !WaitsInSpawner(*piece)) piece->OnShuffled();
    }
}

// One colour ends with three pieces or more: one that had two gains one, else the first gains two.
void NoMovesRemainingCalculator::ReplacePieces(bool allowSpecialPieces) {
    std::vector<std::pair<PieceType, std::vector<Piece*>>> groups;
    for (Piece* piece : GetDealt(allowSpecialPieces).pieces) {
        const PieceType type = piece->GetPieceType();
        auto group =
            std::find_if(groups.begin(), groups.end(), [type](const auto& g) { return g.first == type; });
        if (group == groups.end()) group = groups.insert(groups.end(), {type, {}});
        group->second.push_back(piece);
    }
    const GemSpawnObstacleManager* spawners = GemSpawnObstacleManager::Instance();
    const bool hasMagicHat = spawners != nullptr && spawners->HasObstacleType(ObstacleType::MAGICHAT);
    // While the spawners report a MAGICHAT, purple pieces neither gain another nor give one up.
    const auto isChangeable = [hasMagicHat](PieceType type) {
        return IsColorPiece(type) && !(hasMagicHat && type == PieceType::PURPLE);
    };

    // With colours A 2, B 1 and C 4 in that order, A is the target and needs one more, which the
    // first B piece gives. With one piece of each, count is 2, and B and C give one piece each.
    PieceType target = PieceType::NONE;
    int count = 1;
    for (const auto& [type, pieces] : groups) {
        if (target == PieceType::NONE && isChangeable(type) && pieces.size() >= 2) target = type;
    }
    if (target == PieceType::NONE) {
        count = 2;
        for (const auto& [type, pieces] : groups) {
            if (target == PieceType::NONE && isChangeable(type)) target = type;
        }
    }
    if (target == PieceType::NONE) return;

    for (const auto& [type, pieces] : groups) {
        if (count == 0) return;
        if (type == target || !isChangeable(type)) continue;
        pieces.front()->SetPieceType(target);
        count--;
    }
    // Coins come last, and unlike a colour they may give up several pieces. They are in the groups
    // only if GetDealt let them through.
    for (const auto& [type, pieces] : groups) {
        if (type != PieceType::COIN) continue;
        for (Piece* coin : pieces) {
            if (count-- <= 0) return;
            coin->SetPieceType(target);
        }
    }
}

// ---- moves

bool Match3NoMovesRemainingCalculator::NeedsReshuffle() {
    // False while anything moves, as the answer would be about a board that is still changing; the
    // caller has to ask again later.
    if (!IsEverythingAtRest()) return false;
    HandlePlayerClicks* input = HandlePlayerClicks::Instance();
    return (input == nullptr || input->IsAtRest()) && !HasMovesRemaining();
}

bool Match3NoMovesRemainingCalculator::HasMovesRemaining() {
    const std::vector<const MatchPattern*> patterns = PatternsOfMoves();
    if (patterns.empty()) return false;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (tile->ObstacleBlocksMatching()) continue;
        if (tile->GetPiece() != nullptr && tile->GetPiece()->IsPowerup()) return true; // a tap fires it
        for (const MatchPattern* pattern : patterns) {
            if (CanMatch(*pattern, tile->BoardPos())) return true;
        }
    }
    return false;
}

std::vector<const MatchPattern*> Match3NoMovesRemainingCalculator::PatternsOfMoves() {
    std::vector<const MatchPattern*> patterns = MatchCalculator::Instance()->GetPatterns(MatchType::NORMAL);
    for (const MatchPattern* pattern : MatchCalculator::Instance()->GetPatterns(MatchType::HELICOPTER)) {
        patterns.push_back(pattern);
    }
    return patterns;
}

// Takes each cell in turn as the one still to be filled, so a pattern of three cells gives up to
// three tries per position.
bool Match3NoMovesRemainingCalculator::CanMatch(const MatchPattern& pattern, Vector2Int pos) {
    for (size_t i = 0; i < pattern._matchingCells.size(); i++) {
        if (CanMatch(pattern, pos, i)) return true;
    }
    return false;
}

// True when all cells but one show the same colour and the last has it too or can get it by a
// swap. Take cells (0, 0), (1, 0), (2, 0) at pos (3, 4) with index 1: (3, 4) and (5, 4) must
// agree, and a neighbour of (4, 4) such as (4, 5) can bring the third piece.
bool Match3NoMovesRemainingCalculator::CanMatch(const MatchPattern& pattern, Vector2Int pos,
                                                size_t tileIndexToChange) {
    const std::vector<Vector2Int>& cells = pattern._matchingCells;
    // The colour is read from a cell other than the one to fill, so a pattern needs at least two
    // cells.
    const PieceType color = GetPieceType(pos + cells[tileIndexToChange == 0 ? 1 : 0]);
    if (color == PieceType::NONE) return false;
    for (size_t i = 0; i < cells.size(); i++) {
        if (i == tileIndexToChange) continue;
        if (GetPieceType(pos + cells[i]) != color || TileCannotMatch(pos + cells[i])) return false;
    }
    const Vector2Int target = pos + cells[tileIndexToChange];
    if (TileCannotMatch(target)) return false;
    // A match that already lies there counts as a move too, so Shuffle has to ask HasReadyMatch
    // separately when automatches are not wanted.
    if (GetPieceType(target) == color) return true;
    if (!CanMoveInto(target)) return false;
    for (const Tile* tile : Board::Instance()->GetAdjacentTiles(*Board::Instance()->GetTile(target))) {
        // A neighbour inside the pattern cannot be the source, as moving it would open a new gap
        // there.
        if (!IsCell(pattern, pos, tile->BoardPos()) && !tile->ObstacleBlocksMatching() &&
            GetPieceType(tile->BoardPos()) == color) {
            return true;
        }
    }
    return false;
}

bool Match3NoMovesRemainingCalculator::IsCell(const MatchPattern& pattern, Vector2Int pos, Vector2Int other) {
    const auto& cells = pattern._matchingCells;
    return std::find(cells.begin(), cells.end(), other - pos) != cells.end();
}

// ---- a reshuffle

static std::vector<PieceType> TypesOf(const std::vector<Piece*>& pieces) {
    std::vector<PieceType> types;
    for (const Piece* piece : pieces) types.push_back(piece->GetPieceType());
    return types;
}

static void SetTypes(const std::vector<Piece*>& pieces, const std::vector<PieceType>& types) {
    for (size_t i = 0; i < pieces.size(); i++) {
        if (pieces[i]->GetPieceType() != types[i]) pieces[i]->SetPieceType(types[i]);
    }
}

void Match3NoMovesRemainingCalculator::Shuffle(int maxShuffles, bool allowAutomatches,
                                               bool allowSpecialPieces, bool didReplacement) {
    // Kept for the whole run: each deal by chance starts from this list, and a failed search goes
    // back to it.
    const Dealt before = GetDealt(allowSpecialPieces);
    if (IsHopeless()) return;
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) input->OnShuffle();
    const auto findDeal = [&] {
        for (int i = 0; i < maxShuffles; i++) {
            DealByChance(before);
            if (HasMovesRemaining() && (allowAutomatches || !HasReadyMatch())) return true;
        }
        Deal(before); // the pieces have not moved, so the tiles must not say so
        return false;
    };
    if (findDeal()) return OnValidShuffleFound();
    if (!didReplacement) {
        Log::Info("Cannot find valid shuffle configuration. Replacing pieces and trying again");
        // Saved before the colours change. findDeal has put the pieces back by now, so
        // ReplacePieces sees the same ones that are listed in before.
        const std::vector<PieceType> types = TypesOf(before.pieces);
        ReplacePieces(allowSpecialPieces);
        if (findDeal()) return OnValidShuffleFound();
        SetTypes(before.pieces, types); // they may lie in a row now
    }
    // The last resort moves nothing and only recolours, so the pieces must be back on their tiles
    // with their own colours.
    if (MakeMove(before)) return OnValidShuffleFound();
    Log::Error("Cannot find valid shuffle configuration even after replacing pieces.");
    _hopeless = Layout();
    TellOfNoMove();
}

std::vector<uint64_t> Match3NoMovesRemainingCalculator::Layout() {
    // Two numbers per tile: the piece's id, or 0 for none, and whether a piece can move in.
    // Colours are left out, so recolouring alone does not end a hopeless verdict.
    std::vector<uint64_t> layout;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        layout.push_back(tile->GetPiece() != nullptr ? tile->GetPiece()->Id() : 0);
        layout.push_back(CanMoveInto(tile->BoardPos()));
    }
    return layout;
}

// With the first of the level's colours that leaves no ready match. False, and nothing changed, without one.
bool Match3NoMovesRemainingCalculator::Paint(const std::vector<Piece*>& pieces) {
    const std::vector<PieceType> before = TypesOf(pieces);
    for (const PieceInfoPtr& gem : Board::Instance()->GetLevelConfigFile()->GetAvailableGems()) {
        if (!IsColorPiece(gem->PieceType)) continue;
        for (Piece* piece : pieces) piece->SetPieceType(gem->PieceType);
        // The whole board is checked, so a match elsewhere rules the colour out as well.
        if (!HasReadyMatch()) return true;
    }
    SetTypes(pieces, before);
    return false;
}

// By colours alone: a piece that was just painted is not at rest yet, and the match calculator would skip it.
bool Match3NoMovesRemainingCalculator::HasReadyMatch() {
    for (const MatchPattern* pattern : PatternsOfMoves()) {
        for (const Tile* tile : Board::Instance()->GetAllTiles()) {
            const auto& cells = pattern->_matchingCells;
            const Vector2Int pos = tile->BoardPos();
            const PieceType color = GetPieceType(pos + cells.front());
            const auto fits = [&](Vector2Int cell) {
                return GetPieceType(pos + cell) == color && !TileCannotMatch(pos + cell);
            };
            if (color != PieceType::NONE && std::all_of(cells.begin(), cells.end(), fits)) return true;
        }
    }
    return false;
}

// Recolours just the pieces of one possible move. False where the board has no place for any.
bool Match3NoMovesRemainingCalculator::MakeMove(const Dealt& dealt) {
    const Board& board = *Board::Instance();
    // Despite its name it gives whatever dealt piece lies there, and null where there is none or
    // where the obstacle blocks falling.
    const auto colorPieceAt = [&](Vector2Int pos) -> Piece* {
        for (size_t i = 0; i < dealt.tiles.size(); i++) {
            if (dealt.tiles[i]->BoardPos() == pos && !dealt.tiles[i]->ObstacleBlocksFalling())
                return dealt.pieces[i];
        }
        return nullptr;
    };
    for (const MatchPattern* pattern : PatternsOfMoves()) {
        const auto& cells = pattern->_matchingCells;
        for (const Tile* anchor : board.GetAllTiles()) {
            // Each cell takes its turn as the hole that the player will fill. For three cells in a
            // row with the middle one as the hole, members holds the two outer pieces and one
            // neighbour of the hole, and Paint gives these three the same colour.
            for (const Vector2Int hole : cells) {
                const Vector2Int target = anchor->BoardPos() + hole;
                if (!CanMoveInto(target)) continue;
                // The piece in the hole keeps its colour. If that is the colour being tried, the
                // pattern is complete at once, and Paint turns it down through HasReadyMatch.
                std::vector<Piece*> members;
                for (const Vector2Int cell : cells) {
                    if (cell != hole) members.push_back(colorPieceAt(anchor->BoardPos() + cell));
                }
                for (const Tile* source : board.GetAdjacentTiles(*board.GetTile(target))) {
                    if (IsCell(*pattern, anchor->BoardPos(), source->BoardPos())) continue;
                    members.push_back(colorPieceAt(source->BoardPos()));
                    // A missing piece sits in the list as null and must not reach Paint, which
                    // dereferences each entry.
                    const bool isWhole = std::find(members.begin(), members.end(), nullptr) == members.end();
                    if (isWhole && Paint(members)) return true;
                    members.pop_back();
                }
            }
        }
    }
    return false;
}

DESCRIBE(NoMovesRemainingCalculator) {}
DESCRIBE(Match3NoMovesRemainingCalculator) {}

}
