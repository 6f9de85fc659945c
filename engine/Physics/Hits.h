#pragma once
#include "engine/Physics/HitShape.h"

#include <span>

namespace Engine {

struct Hit {
    HitShape* shape = nullptr;
    float distance = 0; // from the start, 0 when that lies inside
    Vector2 point;      // where the ray, or the centre of the circle, is then

    explicit operator bool() const { return shape != nullptr; }
};

// Finds the hit shapes of the world as it stands at this moment. Bit n of a mask chooses objects of layer n.
class Hits {
public:
    static constexpr uint32_t AllLayers = ~0u;

    // The shape that covers the point; of several, the one nearest to the viewer.
    static HitShape* At(Vector2 point, uint32_t mask = AllLayers);
    // The first shape on the way; the direction may have any length.
    static Hit Ray(Vector2 from, Vector2 direction, float length, uint32_t mask = AllLayers);
    // What a moving circle touches, the nearest first, as far as there is room. Answers how many.
    static int Sweep(Vector2 from, Vector2 to, float radius, uint32_t mask, std::span<Hit> hits);

private:
    friend class HitShape;
    static void Add(HitShape& shape);
    static void Remove(HitShape& shape);
};

}
