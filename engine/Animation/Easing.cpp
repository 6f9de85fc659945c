/*
 * Maps progress, clamped to 0 to 1, onto a curve from 0 to 1; the Back and Elastic curves leave
 * that range on the way.
 */
#include "engine/Animation/Easing.h"

namespace Engine {

float Ease(Easing easing, float t) {
    t = Clamp01(t);
    const float rest = 1 - t;
    constexpr float Swing = 1.70158f;
    switch (easing) {
    case Easing::Linear:
        return t;
    case Easing::Smooth:
        return t * t * (3 - 2 * t);
    case Easing::In:
        return t * t * t;
    case Easing::Out:
        return 1 - rest * rest * rest;
    case Easing::InBack:
        return t * t * ((Swing + 1) * t - Swing);
    case Easing::OutBack:
        return 1 - rest * rest * ((Swing + 1) * rest - Swing);
    case Easing::OutElastic:
        // The ends are given exactly, since the formula misses 1 slightly at t = 1.
        return t == 0 || t == 1 ? t : std::pow(2.0f, -9 * t) * std::sin((t * 8 - 0.75f) * 2 * Pi / 3) + 1;
    case Easing::OutBounce: {
        constexpr float Drop = 7.5625f, Part = 2.75f;
        if (t < 1 / Part) return Drop * t * t;
        // Each arc is the same parabola, shifted and raised. At t = 0.5 the first fits: 0.5 - 1.5
        // / 2.75 is about -0.045, giving about 0.766.
        for (const auto& [end, middle, height] :
             {Vector3(2, 1.5f, 0.75f), Vector3(2.5f, 2.25f, 0.9375f), Vector3(9, 2.625f, 0.984375f)}) {
            if (t >= end / Part) continue;
            t -= middle / Part;
            return Drop * t * t + height;
        }
        return 1;
    }
    case Easing::Hold:
        return t < 1 ? 0 : 1;
    }
    return t;
}

}
