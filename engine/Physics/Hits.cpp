/*
 * Answers point, ray and circle queries by asking each registered shape how far a path runs before
 * it touches. Every query goes through Search, which hands on hits in order of registration, so
 * each does its own choosing: by depth, by distance, or by sorted insertion.
 */
#include "engine/Physics/Hits.h"

#include "engine/Core/AppStatic.h"

namespace Engine {

namespace {

AppStatic<std::vector<HitShape*>> shapes;

template <class Visit>
void Search(const HitShape::Path& path, uint32_t mask, const Visit& visit) {
    for (HitShape* shape : *shapes) {
        // The shift comes before the &: mask 5 lets layers 0 and 2 through, while layer 1 gives 2
        // & 1 = 0.
        if ((mask >> shape->Owner().Layer() & 1) == 0) continue;
        const float distance = shape->Reach(path);
        if (distance >= 0) visit(Hit{shape, distance, path.from + path.direction * distance});
    }
}

}

void Hits::Add(HitShape& shape) {
    shapes->push_back(&shape);
}
void Hits::Remove(HitShape& shape) {
    std::erase(*shapes, &shape);
}

HitShape* Hits::At(Vector2 point, uint32_t mask) {
    HitShape* nearest = nullptr;
    Search({point, {}, 0, 0}, mask, [&nearest](const Hit& hit) {
        // Smaller z is nearer; at equal z the shape registered earlier stays.
        if (nearest == nullptr || hit.shape->Owner().Position().z < nearest->Owner().Position().z)
            nearest = hit.shape;
    });
    return nearest;
}

Hit Hits::Ray(Vector2 from, Vector2 direction, float length, uint32_t mask) {
    Hit first;
    Search({from, direction.Normalized(), length, 0}, mask, [&first](const Hit& hit) {
        if (!first || hit.distance < first.distance) first = hit;
    });
    return first;
}

int Hits::Sweep(Vector2 from, Vector2 to, float radius, uint32_t mask, std::span<Hit> hits) {
    const Vector2 way = to - from;
    size_t count = 0;
    Search({from, way.Normalized(), way.Length(), radius}, mask, [&](const Hit& hit) {
        size_t at = count;
        while (at > 0 && hits[at - 1].distance > hit.distance) at--;
        // No room, and nothing farther to push out; an empty span always ends here.
        if (at == hits.size()) return;
        if (count < hits.size()) count++;
        // With room for three, 3 arriving at 2, 5 moves 5 up. With room for two, 5 is overwritten.
        std::move_backward(hits.begin() + ptrdiff_t(at), hits.begin() + ptrdiff_t(count) - 1,
                           hits.begin() + ptrdiff_t(count));
        hits[at] = hit;
    });
    return int(count);
}

}
