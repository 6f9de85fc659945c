/*
 * Keeps a short queue of waiting pieces over the first real tile below the spawner and refills it
 * while that tile is free. Each frame it looks for the landing tile again, moves itself directly
 * over it, marks it as claimed and creates pieces up to the wanted number. Waiting pieces ask by
 * identity where they stand, where to fall and whether they may go, and an empty answer means that
 * they wait elsewhere. A piece leaves the queue only through RemovePending or a new Init.
 */
#include "match3/Pieces/PieceSpawner.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceFactory.h"
#include "match3/Pieces/PieceSpawnerManager.h"

namespace Match3 {

int PieceSpawner::IndexOf(const Piece& piece) const {
    const auto found = std::find(_pendingPieces.begin(), _pendingPieces.end(), &piece);
    return found != _pendingPieces.end() ? int(found - _pendingPieces.begin()) : -1;
}

std::optional<Vector2Int> PieceSpawner::GetBoardPos(const Piece& piece) const {
    const int index = IndexOf(piece);
    // The queue stacks upwards: at (3, 9) the oldest piece stands at (3, 9) and the third at (3,
    // 11). When an older one is removed, the rest each move down by one.
    return index >= 0 ? std::optional(_boardPos + Vector2Int(0, index)) : std::nullopt;
}

std::optional<Vector2> PieceSpawner::GetServeDest(const Piece& piece) const {
    if (IndexOf(piece) < 0) return std::nullopt;
    // The target is the cell right under the spawner, a little above its rest position.
    return Board::Instance()->GetBoardView().GetTileRestPos(_boardPos - Vector2Int(0, 1)) + Vector2(0, 0.05f);
}

std::optional<bool> PieceSpawner::ShouldServe(Piece& piece) const {
    // No answer differs from false here: false means that the piece waits in this queue but has no
    // tile to go to yet.
    if (IndexOf(piece) < 0) return std::nullopt;
    return FallCalculator::Instance()->GetNextTile(_boardPos, piece, false) != nullptr;
}

void PieceSpawner::RemovePending(const Piece& piece) {
    std::erase(_pendingPieces, &piece);
}

// ---- one of this game

void Match3PieceSpawner::Init(Tile* tile, int column) {
    _pendingPieces.clear();
    _tile = tile;
    _landingTile = nullptr;
    // Without a tile the spawner starts one row above the board: with a height of 9 that is y = 9,
    // over row 8. UpdateSpawnInfo may then move _boardPos, but _originalYPos keeps the start, or
    // -1 for a column.
    _boardPos = tile != nullptr ? tile->BoardPos() : Vector2Int(column, Board::Instance()->Height());
    _originalYPos = tile != nullptr ? _boardPos.y : -1;
    Owner().SetLocalPosition(Board::Instance()->GetBoardView().GetTileRestPos(_boardPos));
    UpdateSpawnInfo();
    Owner().SetName("PieceSpawner_" + std::to_string(_boardPos.x) + "_" + std::to_string(_boardPos.y));
}

Tile* Match3PieceSpawner::FirstRealTileBelow() const {
    // Holes and absent tiles are passed over, so a spawner above a column with missing top tiles
    // still finds the first usable one.
    for (int y = _boardPos.y - 1; y >= 0; y--) {
        Tile* tile = Board::Instance()->GetTile(_boardPos.x, y);
        if (tile != nullptr && !tile->IsMissingTile()) return tile;
    }
    return nullptr;
}

void Match3PieceSpawner::UpdateSpawnInfo() {
    Tile* tile = FirstRealTileBelow();
    // The search stops at the first real tile even if that one is blocked. Tiles below it are not
    // tried, and the spawner has no landing tile until the block is gone.
    const bool isBlocked = tile == nullptr || !tile->CanHoldPiece() ||
                           (tile->GetPiece() != nullptr && tile->GetPiece()->IsIndestructibleObstaclePiece());
    SetLandingTile(isBlocked ? nullptr : tile);
}

void Match3PieceSpawner::SetLandingTile(Tile* tile) {
    if (tile == _landingTile.Get()) return;
    // The claim has to be taken off the old tile here, because later frames only update the claim
    // of the current one.
    if (_landingTile != nullptr) _landingTile->IsClaimedBySpawningGem = false;
    // This has to be set before the next call, which reads the landing tile to find the new
    // position.
    _landingTile = tile;
    if (tile != nullptr) SetPositionOverLandingTile();
    if (_spriteMask != nullptr) _spriteMask->SetActive(tile != nullptr);
}

void Match3PieceSpawner::SetPositionOverLandingTile() {
    const Board& board = *Board::Instance();
    _tile = board.GetTileAbove(*_landingTile);
    _boardPos = _tile != nullptr ? _tile->BoardPos() : Vector2Int(_landingTile->BoardPos().x, board.Height());
    Owner().SetLocalPosition(board.GetBoardView().GetTileRestPos(_boardPos));
}

void Match3PieceSpawner::OnFrame() {
    const GameModeBase* mode = GameModeBase::Instance();
    if (mode == nullptr || !mode->IsLoaded()) return;
    UpdateSpawnInfo();
    if (_landingTile == nullptr) return;
    // This is written each frame, so the claim also goes away once the tile is filled or a flying
    // gem claims it.
    _landingTile->IsClaimedBySpawningGem = CanSpawn();
    // Each pass adds one piece to the queue, which ends the loop at _pendingSpawnLength.
    while (_landingTile->IsClaimedBySpawningGem && int(_pendingPieces.size()) < _pendingSpawnLength)
        SpawnPending();
}

bool Match3PieceSpawner::CanSpawn() const {
    // A piece of the board that stands here must fall before another can come.
    const Piece* here = _tile != nullptr ? _tile->GetPiece() : nullptr;
    // A piece from the spawner's own queue may stand on this tile without blocking it.
    if (here != nullptr && IndexOf(*here) < 0) return false;
    const Tile* tile = FirstRealTileBelow();
    return tile != nullptr && tile->CanHoldPiece() && tile->GetPiece() == nullptr &&
           !tile->IsClaimedByFlyingGem;
}

void Match3PieceSpawner::SpawnPending() {
    _pendingPieces.push_back(
        PieceFactory::Instance()->CreatePendingPiece(_boardPos.x, _originalYPos, 0, 0, _tile));
}

DESCRIBE(PieceSpawner) {}
DESCRIBE(Match3PieceSpawner) {
    Field<&Self::_spriteMask>();
    Field<&Self::_pendingSpawnLength>();
}

}
