/*
 * Turns lines of joints into one triangle mesh: Finish gives each joint two points, half its width
 * to either side, and empties the line. Clear starts a new mesh; without it the old one grows on.
 */
#include "engine/Effects/Ribbon.h"

namespace Engine {

void Ribbon::Clear() {
    _line.clear();
    _points.clear();
    _indices.clear();
}

void Ribbon::Finish() {
    const size_t count = _line.size();
    Vector2 across;
    for (size_t i = 0; i < count && count > 1; i++) {
        const Joint& joint = _line[i];
        const Vector2 way =
            (_line[std::min(i + 1, count - 1)].position - _line[i > 0 ? i - 1 : 0].position).Normalized();
        if (way != Vector2()) across = {-way.y, way.x}; // where it stands still the band keeps its direction
        const Vector2 side = across * (joint.width / 2);
        const float along = 1 - float(i) / float(count - 1);
        const int at = int(_points.size());
        _points.push_back({joint.position + side, {along, 1}, joint.color});
        _points.push_back({joint.position - side, {along, 0}, joint.color});
        // From the second joint on, two triangles tie this pair to the one before: joint 1 gives
        // 0, 1, 2 and 1, 3, 2.
        if (i > 0) _indices.insert(_indices.end(), {at - 2, at - 1, at, at - 1, at + 1, at});
    }
    _line.clear();
}

void Ribbon::Draw(Painter& painter, const Sprite* sprite, const Matrix& place, Blend blend) const {
    if (!_indices.empty()) painter.DrawMesh(sprite, _points, _indices, place, blend);
}

}
