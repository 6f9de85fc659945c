#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceType.h"
#include "match3/Powerups/Powerup.h"

namespace Match3 {

class HitterInfo;

// Fires powerups: each operation copies the powerup's template from the level's settings into the board
// view's firing layer, so that the board does not rest while it works, and starts it. It holds nothing
// itself.
class PowerupsFactory : public Component {
    DESCRIBED(PowerupsFactory, Component)
public:
    static PowerupsFactory* Instance() { return _instance.Get(); }

    using Combo = std::shared_ptr<HitterInfo>; // that launches several rockets
    virtual void CreateVerticalRocket(Vector2Int boardPos, const Combo& combo, bool helicopterFerried);
    virtual void CreateHorizontalRocket(Vector2Int boardPos, const Combo& combo, bool helicopterFerried);
    virtual void CreateBomb(Vector2Int boardPos, bool isBigBomb, bool helicopterFerried);
    // One of several that count as one: they share the tiles hit and the source.
    void CreateBomb(Vector2Int boardPos, SharedHitSet hitTiles, Object* source);
    // The offset says to which side it glides first, when several start at once.
    virtual void CreateHelicopter(Vector2Int boardPos, PieceType powerupToFerry, bool hitAdjacent,
                                  int spawnOffsetIndex);
    // Without a colour it takes the most numerous one.
    virtual void CreateDisco(Vector2Int boardPos, PieceType targetColor, PieceType powerup,
                             const std::vector<Tile*>& matchedTiles);
    virtual void CreateDiscoBomb(Vector2Int boardPos);
    virtual void CreateRocketBomb(Tile& powerTile, Piece& matchedPiece);
    bool ShouldRotateHelicopter() const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<PowerupsFactory> _instance;
};

}
