#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

#include <optional>

namespace Match3 {

class Piece;
class Tile;

// Keeps pieces ready above the first real tile below it, until they can fall in. PieceSpawnerManager owns all
// of them; the pieces serve themselves.
class PieceSpawner : public Component {
    DESCRIBED(PieceSpawner, Component)
public:
    // On a tile of the board, or above a column.
    virtual void Init(Tile* tile, int column) = 0;
    virtual void UpdateSpawnInfo() = 0;

    Vector2Int BoardPos() const { return _boardPos; }
    int OriginalYPos() const { return _originalYPos; } // -1 above a column

    // All answer nothing for a piece that does not wait here.
    std::optional<Vector2Int> GetBoardPos(const Piece& piece) const;
    std::optional<Vector2> GetServeDest(const Piece& piece) const;
    std::optional<bool> ShouldServe(Piece& piece) const;
    const std::vector<Ref<Piece>>& PendingPieces() const { return _pendingPieces; }
    void RemovePending(const Piece& piece);
    bool HasLoadedSpawner(Vector2Int position) const {
        return position == _boardPos && !_pendingPieces.empty();
    }

protected:
    int IndexOf(const Piece& piece) const; // -1 for none

    std::vector<Ref<Piece>> _pendingPieces; // the oldest first
    Ref<Tile> _tile;
    Vector2Int _boardPos;
    int _originalYPos = -1;
};

// Follows the first real tile below it and fills that as soon as it is free.
class Match3PieceSpawner : public PieceSpawner {
    DESCRIBED(Match3PieceSpawner, PieceSpawner)
public:
    void Init(Tile* tile, int column) override;
    void UpdateSpawnInfo() override;
    bool CanSpawn() const;

protected:
    void OnFrame() override;

private:
    Tile* FirstRealTileBelow() const;
    void SpawnPending();
    void SetLandingTile(Tile* tile);
    void SetPositionOverLandingTile();

    Ref<SceneObject> _spriteMask;
    int _pendingSpawnLength = 1;
    Ref<Tile> _landingTile;
};

}
