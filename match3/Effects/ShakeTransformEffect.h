#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

// Shakes its object for a moment. However many shakes run into one another, it ends where it stood before the
// first.
class ShakeTransformEffect : public Component {
    DESCRIBED(ShakeTransformEffect, Component)
public:
    void Begin();

private:
    Routine Shake();

    float _duration = 0.1f, _strength = 0.1f; // seconds, world units
    Vector2 _startPos;
    RoutineHandle _shakeRoutine;
};

}
