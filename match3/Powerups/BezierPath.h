#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"

#include <optional>
#include <vector>

namespace Match3 {

// The way of something that flies over the board, with points along it that were stored when it was made. Its
// end may move afterwards; the stored points stay.
class BezierPath {
public:
    void CreateBezier2(Vector3 p0, Vector3 p1, Vector3 p2, int numVertices);
    void CreateBezier3(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, int numVertices);

    int NumVertices() const { return int(_vertices.size()); }
    void SetNumVertices(int count); // all at the origin
    void SetVertex(int index, Vector3 vertex);
    std::optional<Vector3> GetVertex(int index) const;
    // On the curve itself, between its ends. None before it was made.
    std::optional<Vector3> GetPosition(float t) const;
    bool IsTOrMorePercentThroughCurve(float tPercent, int index) const;
    void SetEndPoint(Vector3 endPos);

private:
    void Create(std::vector<Vector3> points, int numVertices);

    std::vector<Vector3> _points, _vertices;
};

}
