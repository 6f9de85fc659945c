/*
 * Copies a tile template for each position of the level and puts the copies in place, then in a
 * separate step raises the picture of tiles that have open space above. CreateTiles works with the
 * board it is given and returns the tiles to the caller, while StretchTiles reads them back
 * through Board::Instance, so the board must hold them by then.
 */
#include "match3/Board/TileFactory.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Levels/LevelConfigFile.h"

namespace Match3 {

std::vector<Board::TileList> TileFactory::CreateTiles(const Board& board, const LevelConfigFile& config) {
    const Tile* source = GameModeBase::Instance()->GameSettings().TileTemplate;
    if (source == nullptr) source = _tileTemplate;
    std::vector<Board::TileList> columns;
    for (int x = 0; x < config.Width; x++) {
        // Columns are filled from y = 0 up, holes included, so that result[x][y] is the tile at
        // (x, y).
        Board::TileList& column = columns.emplace_back();
        for (int y = 0; y < config.Height; y++) {
            Tile* tile = Instantiate(*source, _tilesParent);
            tile->SetBoardPos({x, y});
            tile->Owner().SetLocalPosition(board.GetBoardView().GetTileRestPos({x, y}));
            tile->Owner().SetName("Tile_" + std::to_string(x) + "_" + std::to_string(y));
            tile->SetMissingTile(config.IsMissingTile(x, y));
            column.push_back(tile);
        }
    }
    return columns;
}

void TileFactory::StretchTiles() {
    if (!_stretchTopTiles) return;
    const Board& board = *Board::Instance();
    for (Tile* tile : board.GetAllTiles()) {
        if (tile->IsMissingTile()) continue;
        const Tile* above = board.GetTileAbove(*tile);
        // A hole above counts like the end of the board: if (2, 4) is a hole, the tile at (2, 3)
        // is stretched.
        if (above == nullptr || above->IsMissingTile()) tile->StretchImage();
    }
}

DESCRIBE(TileFactory) {
    Field<&Self::_tileTemplate>();
    Field<&Self::_tilesParent>();
    Field<&Self::_stretchTopTiles>();
}

}
