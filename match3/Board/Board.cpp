/*
 * Builds the level's grid and answers questions about it: which tile lies where, which pieces can
 * be drawn by chance, and whether everything has come to rest. Init fills _tileRows by column and
 * flattens it into _allTiles, and the other methods read these two lists. Whether the board rests
 * is judged tile by tile, with help from the spawners and the fall calculator, after the view has
 * been asked for powerups at work.
 */
#include "match3/Board/Board.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Board/TileFactory.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceFactory.h"
#include "match3/Pieces/PieceSpawnerManager.h"
#include "match3/Powerups/BurstsDataManager.h"

namespace Match3 {

void Board::OnCreated() {
    _instance.Replace(*this);
    _boardView = GetComponent<BoardView>();
}

BoardView& Board::GetBoardView() const {
    return *_boardView;
}

// Each step relies on those before it.
void Board::Init(std::shared_ptr<LevelConfigFile> config) {
    PieceCollectionManager::Instance()->Reset();
    _levelConfig = std::move(config);
    // The size must be set before CenterOnCamera, which reads it back through Width and Height.
    _width = _levelConfig->Width;
    _height = _levelConfig->Height;
    _tileRows = TileFactory::Instance()->CreateTiles(*this, *_levelConfig);
    SetAllTiles();
    TileFactory::Instance()->StretchTiles();
    _boardView->CenterOnCamera();
    ObstacleFactory::Instance()->CreateInitialObstacles(*this, *_levelConfig);
    PieceFactory::Instance()->CreateInitialPieces(*this, _levelConfig);
    BurstsDataManager::Instance()->Init(*_levelConfig);
    PieceSpawnerManager::Instance()->Init(_allTiles, *_levelConfig);
    if (JellyManager* jelly = JellyManager::Instance()) jelly->Init();
    if (LevelGoalsUI* goals = LevelGoalsUI::Instance()) goals->Init(_levelConfig->Goals, false);
}

void Board::Clear() {
    // The lists keep their length, but references to destroyed tiles read as null, so loops over
    // _allTiles test for that.
    _boardView->ClearGrid();
}

void Board::SetAllTiles() {
    _allTiles.clear();
    // With columns of 9 tiles, the tile at (2, 3) gets index 2 * 9 + 3 = 21.
    for (const TileList& column : _tileRows) _allTiles.insert(_allTiles.end(), column.begin(), column.end());
}

Tile* Board::GetTile(int x, int y) const {
    // Negative values are ruled out before the casts, which would turn them into huge indices.
    if (x < 0 || size_t(x) >= _tileRows.size() || y < 0 || size_t(y) >= _tileRows[size_t(x)].size())
        return nullptr;
    return _tileRows[size_t(x)][size_t(y)];
}

Tile* Board::GetTileAbove(const Tile& tile) const {
    return GetTile(tile.BoardPos() + Vector2Int(0, 1));
}

std::vector<Tile*> Board::GetAdjacentTiles(const Tile& source) const {
    std::vector<Tile*> tiles;
    for (const Vector2Int offset :
         {Vector2Int(-1, 0), Vector2Int(0, 1), Vector2Int(1, 0), Vector2Int(0, -1)}) {
        // Neighbours off the board are left out, so a corner tile yields two.
        if (Tile* tile = GetTile(source.BoardPos() + offset)) tiles.push_back(tile);
    }
    return tiles;
}

std::vector<Tile*> Board::GetRowOfTiles(int y) const {
    std::vector<Tile*> tiles;
    for (int x = 0; x < int(_tileRows.size()); x++) {
        if (Tile* tile = GetTile(x, y)) tiles.push_back(tile);
    }
    return tiles;
}

const Board::TileList* Board::GetColumnOfTiles(int x) const {
    return x >= 0 && size_t(x) < _tileRows.size() ? &_tileRows[size_t(x)] : nullptr;
}

Vector2Int Board::GetBoardPos(const Piece& piece) const {
    if (const Tile* tile = piece.GetTile()) return tile->BoardPos();
    return PieceSpawnerManager::Instance()->GetBoardPos(piece);
}

std::vector<Tile*> Board::GetRandomTilesWithBasicPiece(int numTiles) const {
    std::vector<Tile*> candidates, chosen;
    if (numTiles < 1) return chosen;
    for (Tile* tile : _allTiles) {
        const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
        if (piece == nullptr || !piece->IsColorPiece() || !piece->IsInteractable()) continue;
        if (!tile->ObstacleBlocksMatching()) candidates.push_back(tile);
    }
    // Each drawn tile leaves the candidates, so none is chosen twice. With 3 candidates and
    // numTiles at 5, the loop ends after 3.
    while (!candidates.empty() && int(chosen.size()) < numTiles) {
        const auto index = candidates.begin() + Random::Range(0, int(candidates.size()));
        chosen.push_back(*index);
        candidates.erase(index);
    }
    return chosen;
}

bool Board::IsBoardAtRest(bool checkExplodingObstacles) const {
    if (_boardView->HasFiringPowerups()) return false;
    if (checkExplodingObstacles && _boardView->HasExplodingObstacles()) return false;
    // A tile that is gone counts as resting, so a cleared board does not hold up the level.
    return std::all_of(_allTiles.begin(), _allTiles.end(),
                       [](const Ref<Tile>& tile) { return tile == nullptr || IsAtRest(*tile); });
}

// An occupied tile is judged by its piece, an empty one by whether something is still going to
// fall into it.
bool Board::IsAtRest(const Tile& tile) {
    const PieceSpawnerManager& spawners = *PieceSpawnerManager::Instance();
    if (Piece* piece = tile.GetPiece()) {
        // One that waits in a spawner over a full column may wait for long.
        return piece->IsAtRest() || (piece->IsSpawningOrServing() && !spawners.ShouldServe(*piece));
    }
    // Nothing else ever comes to where a spawner stands.
    if (spawners.HasPieceSpawner(tile.BoardPos(), false))
        return !spawners.HasPieceSpawner(tile.BoardPos(), true);
    // Both tests are needed: the calculator may find no piece for this tile while one diagonally
    // above is still about to move.
    return !FallCalculator::Instance()->HasFallablePiece(tile.BoardPos(), false, false, true) &&
           !IsAboutToBeEntered(tile);
}

// What no spawner reaches still sinks together, and a piece lies still for a moment before it falls.
bool Board::IsAboutToBeEntered(const Tile& tile) {
    if (!tile.CanHoldPiece()) return false;
    // Straight above first, then the upper left and upper right, from where a piece can slide in.
    for (const int side : {0, -1, 1}) {
        Vector2Int pos = tile.BoardPos() + Vector2Int(side, 1);
        const Tile* above = Instance()->GetTile(pos);
        // Pieces fall behind missing tiles, so the search climbs past them, but only straight up.
        // For a tile at (3, 2) with holes at (3, 3) and (3, 4), the piece at (3, 5) is tested.
        while (side == 0 && above != nullptr && above->IsMissingTile())
            above = Instance()->GetTile(pos = pos + Vector2Int(0, 1));
        const Piece* piece = above != nullptr ? above->GetPiece() : nullptr;
        // Any next tile will do; it need not be this one, so a piece above that is about to slide
        // elsewhere also keeps this tile from resting.
        if (piece != nullptr && !piece->IsLocked() &&
            FallCalculator::Instance()->GetNextTile(*piece) != nullptr)
            return true;
    }
    return false;
}

int Board::GetTileCountThatCanHavePieces() const {
    int count = _width;
    for (const Ref<Tile>& tile : _allTiles) count += tile != nullptr && !tile->IsMissingTile();
    return count;
}

// No field is described, since OnCreated and Init fill them.
DESCRIBE(Board) {}

}
