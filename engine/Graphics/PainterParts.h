#pragma once
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/TextLayout.h"

namespace Engine {

// Shared by the sources of the Painter alone.

inline constexpr float LeastBackdropHeight = 960;

inline uint32_t PackColor(const Color& color, bool multiplied = false) {
    const auto byte = [](float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); };
    const float factor = multiplied ? Clamp01(color.a) : 1;
    return byte(color.r * factor) | byte(color.g * factor) << 8 | byte(color.b * factor) << 16 |
           byte(color.a) << 24;
}

// The colour of each place of a rectangle.
struct Painter::Colors {
    Colors(Rect rect, const Paint& paint, bool multiplied = false)
        : multiplied(multiplied || paint.blend == Blend::Multiply),
          flat(PackColor(paint.color, this->multiplied)), rect(rect), paint(paint) {}

    uint32_t At(float x, float y) const {
        if (!paint.gradient) return flat;
        const Gradient& g = *paint.gradient;
        float u = rect.width != 0 ? (x - rect.x) / rect.width : 0,
              v = rect.height != 0 ? (y - rect.y) / rect.height : 0;
        // The picture is mirrored, its gradient is not.
        if (paint.flipX) u = 1 - u;
        if (paint.flipY) v = 1 - v;
        return PackColor(paint.color *
                             Lerp(Lerp(g.lowerLeft, g.lowerRight, u), Lerp(g.upperLeft, g.upperRight, u), v),
                         multiplied);
    }

    bool multiplied; // with their alpha
    uint32_t flat;
    Rect rect;
    const Paint& paint;
};

// Where a picture's pixels are: the part of the picture that was not cut away (0 to 1, y up), and its place
// on the texture.
struct Painter::Source {
    const Texture* texture = nullptr;
    float x0 = 0, y0 = 0, x1 = 1, y1 = 1;
    float u0 = 0, v0 = 0, u1 = 1, v1 = 1; // of its upper left and lower right corner

    float U(float x) const { return u0 + (x - x0) / (x1 - x0) * (u1 - u0); }
    float V(float y) const { return v1 + (y - y0) / (y1 - y0) * (v0 - v1); }
};

struct Painter::Letter {
    const DynamicAtlas::Slot* slot;
    const TextLayout::Character* character;
    const Color* color; // of its layer
    Vector2 pen, at;    // in units, and in whole pixels
    bool isMoved, isSharp;
};

inline void Painter::Corner(Vector2 position, float u, float v, uint32_t color) {
    Vertex& vertex = _vertices.emplace_back();
    vertex.x = position.x;
    vertex.y = position.y;
    std::memcpy(&vertex.r, &color, 4);
    vertex.u = u;
    vertex.v = v;
}

}
