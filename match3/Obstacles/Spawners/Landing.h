#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

namespace Match3 {

// Where the things come down that obstacles throw on the board.
class FlyingGemToTile;
class Piece;
class Tile;

namespace Landing {

// Nothing blocks the tile, nothing else is on its way there, and it is empty or holds a colour that may be
// replaced.
bool IsFree(const Tile* tile);
// That, and nothing moves there or is about to.
bool IsAvailableTile(const Tile* tile);
std::vector<Tile*> FindTiles(const std::function<bool(const Tile*)>& test); // in the board's order
Tile* ChooseAny(const std::vector<Tile*>& tiles);                           // none of none

// Nothing falls into the tile, and its piece waits for what comes.
void Claim(Tile& tile, Object& source);
// The tile's piece, unless that is on its way off the board.
Piece* StayingPiece(const Tile& tile);
// A copy of the flyer sets off. The board does not rest before it has landed, and a retry ends it.
void Throw(const FlyingGemToTile& blueprint, Vector3 from, Tile& dest);

}

}
