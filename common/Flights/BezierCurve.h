#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"

namespace Common {

// The way of everything that flies from one place to another: from p0 to p2, drawn towards p1. Nothing lies before its
// ends or beyond them.
class BezierCurve {
public:
    BezierCurve(Vector3 p0, Vector3 p1, Vector3 p2) : _p0(p0), _p1(p1), _p2(p2) {}

    Vector3 GetPosition(float t) const { return Lerp(Lerp(_p0, _p1, t), Lerp(_p1, _p2, t), t); }
    // For a goal that moves.
    void SetEndPoint(Vector3 p2) { _p2 = p2; }

private:
    Vector3 _p0, _p1, _p2;
};

}
