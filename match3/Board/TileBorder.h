#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

class Tile;

// The outline that a tile contributes to the board's edge. BoardView builds all of them when the level
// starts, in this order: SetBorder for all, AdjustCorner for all, a frame later GenerateLines for all.
class TileBorder : public Component {
    DESCRIBED(TileBorder, Component)
public:
    virtual void SetBorder(Tile& tile) = 0;
    virtual void AdjustCorner() = 0;
    virtual void GenerateLines(bool tileBackingActive) = 0;
};

}
