/*
 * Turns the way from a remembered start to the finger's present place into one of four directions,
 * or NONE. Both classes set their start in StartSwiping and only read it in CheckForSwipe, so a
 * check can be repeated during a drag.
 */
#include "match3/Input/Match3Swiping.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Tile.h"
#include "match3/Input/RaycastTile.h"

namespace Match3 {

void GameDistanceMatch3Swiping::StartSwiping() {
    if (!GetMousePositionGame::Run(_startPos)) Log::Error("Error calculating mouse position");
}

Directions GameDistanceMatch3Swiping::CheckForSwipe() {
    Vector2 pos;
    return GetMousePositionGame::Run(pos) ? DirectionOf(pos - _startPos) : Directions::NONE;
}

Directions GameDistanceMatch3Swiping::DirectionOf(Vector2 offset) {
    const float x = std::abs(offset.x), y = std::abs(offset.y);
    // Exactly the limit is not yet a swipe. At 0.53, (0.6, -0.7) gives DOWN and (0.5, 0.5) gives
    // NONE; of equal ways the sideways one wins.
    if (std::max(x, y) <= DistanceForSwipe()) return Directions::NONE;
    if (x >= y) return offset.x > 0 ? Directions::RIGHT : Directions::LEFT;
    return offset.y > 0 ? Directions::UP : Directions::DOWN;
}

void TileSwitchMatch3Swiping::StartSwiping() {
    _startTile = GetTileUnderMouse::Run();
}

Directions TileSwitchMatch3Swiping::CheckForSwipe() {
    const Tile *start = _startTile, *current = GetTileUnderMouse::Run();
    if (start == nullptr || current == nullptr) return Directions::NONE;
    return DirectionOf(current->BoardPos() - start->BoardPos());
}

DESCRIBE(Match3Swiping) {}
DESCRIBE(GameDistanceMatch3Swiping) {}
DESCRIBE(TileSwitchMatch3Swiping) {}

}
