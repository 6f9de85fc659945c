#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"

namespace Match3 {

// On the board; y grows upward.
enum class Directions { NONE, UP, DOWN, LEFT, RIGHT };

constexpr Vector2Int OffsetOf(Directions direction) {
    switch (direction) {
    case Directions::UP:
        return {0, 1};
    case Directions::DOWN:
        return {0, -1};
    case Directions::LEFT:
        return {-1, 0};
    case Directions::RIGHT:
        return {1, 0};
    default:
        return {0, 0};
    }
}

}
