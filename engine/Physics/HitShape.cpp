#include "engine/Physics/HitShape.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Physics/Hits.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

struct Circles {
    std::vector<HitCircle*> enabled;
    bool areWatched = false;
};

AppStatic<Circles> circles;

float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}

// The way to a circle round the origin.
float ReachCircle(Vector2 from, Vector2 direction, float length, float radius) {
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
    for (float Vector2::*axis : {&Vector2::x, &Vector2::y}) {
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
    if (std::abs(met.x) <= half.x || std::abs(met.y) <= half.y) return enter;
    const Vector2 corner(std::copysign(half.x, met.x), std::copysign(half.y, met.y));
    return ReachCircle(from - corner, direction, path.length, path.radius);
}

// ---- circle

float HitCircle::WorldRadius() const {
    const Matrix& world = Owner().World();
    return _radius * std::max(Vector2(world.right).Length(), Vector2(world.up).Length());
}

float HitCircle::Reach(const Path& path) const {
    return ReachCircle(path.from - Center(), path.direction, path.length, path.radius + WorldRadius());
}

bool HitCircle::Touches(const HitCircle& other) const {
    const Vector2 way = other.Center() - Center();
    const float reach = WorldRadius() + other.WorldRadius();
    return Dot(way, way) <= reach * reach;
}

void HitCircle::OnEnabled() {
    HitShape::OnEnabled();
    circles->enabled.push_back(this);
    if (!std::exchange(circles->areWatched, true))
        World::AddWork(World::Phase::Layout, &HitCircle::FindContacts);
}

void HitCircle::OnDisabled() {
    HitShape::OnDisabled();
    std::erase(circles->enabled, this);
    for (const Ref<HitCircle>& other : std::exchange(_touching, {})) {
        if (other != nullptr) contactEnded(*other);
    }
    for (HitCircle* other : std::vector(circles->enabled)) {
        if (!other->_touching.empty()) other->EndContact(*this);
    }
}

void HitCircle::EndContact(HitCircle& other) {
    if (std::erase(_touching, &other) > 0) contactEnded(other);
}

// Only circles to which somebody listens are compared with the others, so a board full of them costs nothing.
void HitCircle::FindContacts() {
    std::vector<Ref<HitCircle>> all;
    for (HitCircle* circle : circles->enabled) {
        if (circle->contactBegan.IsEmpty() && circle->contactEnded.IsEmpty()) continue;
        if (all.empty()) all.assign(circles->enabled.begin(), circles->enabled.end());
    }
    for (const Ref<HitCircle>& circle : all) {
        if (circle == nullptr || (circle->contactBegan.IsEmpty() && circle->contactEnded.IsEmpty())) continue;
        circle->FindOwnContacts(all);
    }
}

void HitCircle::FindOwnContacts(const std::vector<Ref<HitCircle>>& all) {
    for (const Ref<HitCircle>& other : all) {
        if (!IsActiveAndEnabled()) return; // a listener may have switched either off
        if (other == nullptr || !other->IsActiveAndEnabled() || &other->Owner() == &Owner()) continue;
        const bool touched = std::find(_touching.begin(), _touching.end(), other) != _touching.end();
        if (Touches(*other) == touched) continue;
        if (touched) {
            EndContact(*other);
        } else {
            _touching.push_back(other);
            contactBegan(*other);
        }
    }
}

DESCRIBE(HitShape) {
    Field<&Self::_offset>("offset");
}
DESCRIBE(HitBox) {
    Field<&Self::_size>("size");
}
DESCRIBE(HitCircle) {
    Field<&Self::_radius>("radius");
    Field<&Self::contactBegan>();
    Field<&Self::contactEnded>();
}

}
