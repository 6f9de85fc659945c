#pragma once
#include "engine/Graphics/Painter.h"

namespace Engine {

// Builds the band along a line of points, for trails. Kept by who draws, so that its memory is used again.
class Ribbon {
public:
    void Clear();
    // From the head to the tail; the next call of Finish ends the line. Several lines make one mesh.
    void Add(Vector2 position, float width, Color color) { _line.push_back({position, width, color}); }
    void Finish();
    // The picture's height lies across the band, its width along each line.
    void Draw(Painter& painter, const Sprite* sprite, const Matrix& place, Blend blend) const;

private:
    struct Joint {
        Vector2 position;
        float width;
        Color color;
    };
    std::vector<Joint> _line;
    std::vector<Painter::Point> _points;
    std::vector<int> _indices;
};

}
