#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"
#include "engine/Physics/Hits.h"

namespace Match3 {

class Tile;

// Finds what of the board lies under the first touch, as the main camera sees it: nothing where something lies over the
// board. Tiles are found by their hit boxes, on the layer that the settings name.
struct RaycastTile {
    static bool Run(Hit& hit);
    static HitShape* At(Vector2 world); // touched or not
};

// Where on the board the touch is. Beside the board there is no answer.
struct GetMousePositionGame {
    static bool Run(Vector2& position);
};

struct GetTileUnderMouse {
    static Tile* Run();
};

// The other way round: where on the screen a finger meets the middle of the tile.
Vector2 ScreenPlaceOf(const Tile& tile);

}
