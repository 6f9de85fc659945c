/*
 * Computes a curve from three or four control points and samples it into a list of vertices.
 * Create stores the points first, since GetPosition reads them for each sample. Later calls to
 * GetPosition work from the control points and not from the samples.
 */
#include "match3/Powerups/BezierPath.h"

#include "engine/Core/Log.h"

namespace Match3 {

void BezierPath::CreateBezier2(Vector3 p0, Vector3 p1, Vector3 p2, int numVertices) {
    Create({p0, p1, p2}, numVertices);
}

void BezierPath::CreateBezier3(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, int numVertices) {
    Create({p0, p1, p2, p3}, numVertices);
}

// The end itself is never stored.
void BezierPath::Create(std::vector<Vector3> points, int numVertices) {
    _points = std::move(points);
    SetNumVertices(numVertices);
    // Four vertices lie at t = 0, 0.25, 0.5 and 0.75.
    for (int i = 0; i < numVertices; i++) SetVertex(i, *GetPosition(float(i) / float(numVertices)));
}

void BezierPath::SetNumVertices(int count) {
    _vertices.assign(size_t(std::max(count, 0)), Vector3());
}

void BezierPath::SetVertex(int index, Vector3 vertex) {
    if (index < 0 || index >= NumVertices())
        return Log::Error("Index out of bounds. Escaping SetPosition method");
    _vertices[size_t(index)] = vertex;
}

std::optional<Vector3> BezierPath::GetVertex(int index) const {
    if (index < 0 || index >= NumVertices()) return std::nullopt;
    return _vertices[size_t(index)];
}

std::optional<Vector3> BezierPath::GetPosition(float t) const {
    if (_points.empty()) return std::nullopt;
    // De Casteljau's method: each pass blends neighbours and leaves one point fewer. At t = 0.5, x
    // values 0, 4, 4 become 2, 4 and then 3. It overwrites the points, hence the copy.
    std::vector<Vector3> points = _points;
    for (size_t left = points.size() - 1; left > 0; left--) {
        for (size_t i = 0; i < left; i++) points[i] = Lerp(points[i], points[i + 1], t);
    }
    return points.front();
}

bool BezierPath::IsTOrMorePercentThroughCurve(float tPercent, int index) const {
    if (tPercent > 1 || index >= NumVertices()) return false;
    // tPercent is a fraction: with 10 vertices and 0.25 the bound is floor(2.5) = 2, so index 2
    // already counts.
    return index >= int(std::floor(float(NumVertices()) * tPercent));
}

void BezierPath::SetEndPoint(Vector3 endPos) {
    if (!_points.empty()) _points.back() = endPos;
}

}
