#pragma once
#include "match3/Board/Board.h"

namespace Match3 {

// Makes the tiles of a level, one for every position, missing ones too.
class TileFactory : public Component {
    DESCRIBED(TileFactory, Component)
public:
    static TileFactory* Instance() { return _instance.Get(); }

    std::vector<Board::TileList> CreateTiles(const Board& board, const LevelConfigFile& config); // by column
    // Tiles with nothing above them are drawn a little higher.
    void StretchTiles();

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<TileFactory> _instance;
    Ref<Tile> _tileTemplate; // unless the settings name one
    Ref<SceneObject> _tilesParent;
    bool _stretchTopTiles = false;
};

}
