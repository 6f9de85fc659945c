/*
 * Finds how far a circle can travel along a path before it touches a box or a circle: 0 if it
 * touches at the start, -1 if it doesn't touch within the path's length. Both shapes grow by the
 * moving circle's radius, so that it can be treated as a point, and share ReachCircle for what is
 * round. The path's direction has to have length 1. Shapes are known to Hits while enabled.
 */
#include "engine/Physics/HitShape.h"

#include "engine/Core/Describe.h"
#include "engine/Physics/Hits.h"

namespace Engine {

namespace {

float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}

// The way to a circle round the origin.
float ReachCircle(Vector2 from, Vector2 direction, float length, float radius) {
    // From (-5, 0) along (1, 0) with radius 2: outside is 21, approach 5 and root 4, so the way is
    // 5 - 2 = 3. A negative root passes by, an approach of 0 or less leads away.
    const float outside = Dot(from, from) - radius * radius;
    if (outside <= 0) return 0;
    const float approach = -Dot(from, direction), root = approach * approach - outside;
    if (approach <= 0 || root < 0) return -1;
    const float way = approach - std::sqrt(root);
    return way <= length ? way : -1;
}

}

void HitShape::OnEnabled() {
    Hits::Add(*this);
}
void HitShape::OnDisabled() {
    Hits::Remove(*this);
}

// ---- box

float HitBox::Reach(const Path& path) const {
    const Matrix& world = Owner().World();
    const Vector2 right = world.right, up = world.up, way = path.from - Center();
    const float width2 = Dot(right, right), height2 = Dot(up, up), room = path.length + path.radius;
    // Most boxes are far away: this says so without a root.
    const float corner2 = (_size.x * _size.x * width2 + _size.y * _size.y * height2) / 4;
    // Twice the sum of two squares is at least the square of the sum, so this drops no box within
    // reach. A side without length would be divided by below.
    if (Dot(way, way) > 2 * (room * room + corner2) || width2 == 0 || height2 == 0) return -1;

    // The path as the box sees it, which lies round the origin and is not turned.
    const float width = std::sqrt(width2), height = std::sqrt(height2);
    const Vector2 half(std::abs(_size.x) * width / 2, std::abs(_size.y) * height / 2);
    const Vector2 from(Dot(way, right) / width, Dot(way, up) / height);

    const Vector2 outside(std::max(std::abs(from.x) - half.x, 0.0f),
                          std::max(std::abs(from.y) - half.y, 0.0f));
    if (Dot(outside, outside) <= path.radius * path.radius) return 0;
    if (outside.x > room || outside.y > room) return -1;

    // First against the box that is larger by the radius, then, where that is met at a corner, against the
    // round corner.
    const Vector2 direction(Dot(path.direction, right) / width, Dot(path.direction, up) / height);
    float enter = 0, leave = path.length;
    for (float Vector2::* axis : {&Vector2::x, &Vector2::y}) {
        // With half 1, radius 0.5, start -4 and speed 1, reach is 1.5 and the path is within this
        // axis from 2.5 to 5.5. The box is met where both axes overlap.
        const float reach = half.*axis + path.radius, start = from.*axis, speed = direction.*axis;
        if (speed == 0) {
            if (std::abs(start) > reach) return -1;
            continue;
        }
        const float a = (-reach - start) / speed, b = (reach - start) / speed;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    if (enter > leave) return -1;
    const Vector2 met = from + direction * enter;
    // Beside a flat side the larger box is exact; beyond both sides its corner is too sharp, so
    // the round one decides.
    if (std::abs(met.x) <= half.x || std::abs(met.y) <= half.y) return enter;
    const Vector2 corner(std::copysign(half.x, met.x), std::copysign(half.y, met.y));
    return ReachCircle(from - corner, direction, path.length, path.radius);
}

// ---- circle

float HitCircle::WorldRadius() const {
    const Matrix& world = Owner().World();
    // The longer axis decides, so an unevenly scaled circle stays round.
    return _radius * std::max(Vector2(world.right).Length(), Vector2(world.up).Length());
}

float HitCircle::Reach(const Path& path) const {
    return ReachCircle(path.from - Center(), path.direction, path.length, path.radius + WorldRadius());
}

DESCRIBE(HitShape) {
    Field<&Self::_offset>("offset");
}
DESCRIBE(HitBox) {
    Field<&Self::_size>("size");
}
DESCRIBE(HitCircle) {
    Field<&Self::_radius>("radius");
}

}
