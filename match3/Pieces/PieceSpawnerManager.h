#pragma once
#include "match3/Board/Board.h"

namespace Match3 {

class PieceSpawner;

// Owns the spawners of a level: one above every column and those that the level puts on its tiles.
class PieceSpawnerManager : public Component {
    DESCRIBED(PieceSpawnerManager, Component)
public:
    static PieceSpawnerManager* Instance() { return _instance.Get(); }

    void Init(const Board::TileList& tiles, const LevelConfigFile& config);
    // (1000, 1000), far outside, for a piece that no spawner knows.
    Vector2 GetServeDest(const Piece& piece) const;
    Vector2Int GetBoardPos(const Piece& piece) const;
    bool ShouldServe(Piece& piece) const;
    bool HasPieceSpawner(Vector2Int position, bool checkIfLoaded) const;
    const std::vector<Ref<PieceSpawner>>& Spawners() const { return _spawners; }
    void RemoveFromPending(const Piece& piece);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    void Add(Tile* tile, int column);

    static inline InstanceSlot<PieceSpawnerManager> _instance;
    Ref<PieceSpawner> _pieceSpawnerObjectTemplate;
    bool _allowInBoardSpawners = true;
    std::vector<Ref<PieceSpawner>> _spawners;
};

}
