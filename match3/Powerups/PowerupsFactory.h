#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Piece;
class Tile;

// Fires powerups: each operation makes the powerup's object in the board view's firing layer, so that the
// board does not rest while it works, and starts it.
class PowerupsFactory : public Component {
    DESCRIBED(PowerupsFactory, Component)
public:
    static PowerupsFactory* Instance() { return _instance.Get(); }

    virtual void CreateVerticalRocket(Vector2Int boardPos, Object* origin, bool helicopterFerried) = 0;
    virtual void CreateHorizontalRocket(Vector2Int boardPos, Object* origin, bool helicopterFerried) = 0;
    virtual void CreateBomb(Vector2Int boardPos, bool isBigBomb, bool helicopterFerried) = 0;
    virtual void CreateHelicopter(Vector2Int boardPos, PieceType powerupToFerry, bool hitAdjacent,
                                  int spawnOffsetIndex) = 0;
    virtual void CreateDisco(Vector2Int boardPos, PieceType targetColor, PieceType powerup,
                             const std::vector<Tile*>& matchedTiles) = 0;
    virtual void CreateDiscoBomb(Vector2Int boardPos) = 0;
    virtual void CreateRocketBomb(Tile& powerTile, Piece& matchedPiece) = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<PowerupsFactory> _instance;
};

}
