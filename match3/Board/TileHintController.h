#pragma once
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"

namespace Match3 {

class Tile;

// The glow with which a tile hints at a move. The tile sets itself when it starts.
class TileHintController : public Component {
    DESCRIBED(TileHintController, Component)
public:
    void SetTile(Tile& tile);
    virtual void BuildHintBorders(const std::vector<Tile*>& tiles) = 0;
    virtual void TogglePieceHighlight(bool turnOn);
    virtual void ShimmyPiece(Directions direction);
    virtual void TurnOffHintEffects() = 0;

protected:
    Ref<Tile> _tile;
};

}
