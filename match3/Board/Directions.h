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

constexpr Directions Opposite(Directions direction) {
    switch (direction) {
    case Directions::UP:
        return Directions::DOWN;
    case Directions::DOWN:
        return Directions::UP;
    case Directions::LEFT:
        return Directions::RIGHT;
    case Directions::RIGHT:
        return Directions::LEFT;
    default:
        return Directions::NONE;
    }
}

// Where a way leads on the whole: one that leads to the side at all counts as sideways.
constexpr Directions DirectionOf(Vector2Int way) {
    if (way.x != 0) return way.x < 0 ? Directions::LEFT : Directions::RIGHT;
    if (way.y != 0) return way.y < 0 ? Directions::DOWN : Directions::UP;
    return Directions::NONE;
}

// Only for exactly one step to a neighbour; NONE for every other way.
inline Directions ToDirections(Vector2 step) {
    for (const Directions direction :
         {Directions::UP, Directions::DOWN, Directions::LEFT, Directions::RIGHT}) {
        const Vector2Int offset = OffsetOf(direction);
        if ((step - Vector2(float(offset.x), float(offset.y))).Length() < 1e-5f) return direction;
    }
    return Directions::NONE;
}
inline Directions ToDirections(Vector2Int step) {
    return ToDirections(Vector2(float(step.x), float(step.y)));
}

}
