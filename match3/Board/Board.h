#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class BoardView;
class LevelConfigFile;
class Piece;
class Tile;

// The level's grid of tiles: built from a level file, it knows which tile lies where and whether everything
// has come to rest. x counts columns from the left, y rows from the bottom. Pieces stand on the tiles and
// move themselves; the board never moves any.
class Board : public Component {
    DESCRIBED(Board, Component)
public:
    using TileList = std::vector<Ref<Tile>>;

    static Board* Instance() { return _instance.Get(); }

    int Width() const { return _width; }
    int Height() const { return _height; }
    LevelConfigFile* GetLevelConfigFile() const { return _levelConfig.get(); }
    BoardView& GetBoardView() const;
    const std::vector<TileList>& TileRows() const { return _tileRows; } // by column

    void Init(std::shared_ptr<LevelConfigFile> config);
    // Destroys all tiles and pieces. Until the next Init, look-ups answer none.
    void Clear();

    const TileList& GetAllTiles() const { return _allTiles; } // column by column, from below
    Tile* GetTile(int x, int y) const;
    Tile* GetTile(Vector2Int pos) const { return GetTile(pos.x, pos.y); }
    Tile* GetTileAbove(const Tile& tile) const;
    // Left, above, right, below; missing tiles are among them.
    std::vector<Tile*> GetAdjacentTiles(const Tile& source) const;
    std::vector<Tile*> GetRowOfTiles(int y) const;    // empty outside the board
    const TileList* GetColumnOfTiles(int x) const;    // none outside the board
    Vector2Int GetBoardPos(const Piece& piece) const; // also of one that waits in a spawner
    // Some of the tiles whose colour piece rests and can be matched, drawn by chance; fewer where there are
    // not so many.
    std::vector<Tile*> GetRandomTilesWithBasicPiece(int numTiles) const;

    // What a level waits for before the next thing may happen. Firing powerups count; exploding obstacles on
    // demand.
    bool IsBoardAtRest(bool checkExplodingObstacles = false) const;
    static bool IsAtRest(const Tile& tile);
    int GetTileCountThatCanHavePieces() const;

protected:
    void OnCreated() override;

private:
    static bool IsAboutToBeEntered(const Tile& tile);
    void SetAllTiles();

    static inline InstanceSlot<Board> _instance;
    int _width = 0, _height = 0;
    std::vector<TileList> _tileRows;
    TileList _allTiles;
    std::shared_ptr<LevelConfigFile> _levelConfig;
    Ref<BoardView> _boardView;
};

}
