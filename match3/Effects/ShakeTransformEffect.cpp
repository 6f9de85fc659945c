/*
 * Moves its object at random around a remembered place until the time is up, then puts it back.
 */
#include "match3/Effects/ShakeTransformEffect.h"

#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"

namespace Match3 {

void ShakeTransformEffect::Begin() {
    if (_shakeRoutine.IsRunning()) {
        _shakeRoutine.Stop();
        // Undoes the broken-off shake first, or its offset would be taken as the new resting
        // place.
        Owner().SetLocalPosition(_startPos);
    }
    _startPos = Owner().LocalPosition();
    _shakeRoutine = StartRoutine(Shake());
}

// A hard jolt, and then to and fro: every other step stands still.
Routine ShakeTransformEffect::Shake() {
    TweenClock clock;
    clock.Start(_duration);
    for (int step = 0; clock.Value() < 1; step++) {
        // Steps 0 and 1 are away, 2 at rest, 3 away, 4 at rest.
        const bool isAway = step < 2 || step % 2 != 0;
        Owner().SetLocalPosition(isAway ? _startPos + Random::InsideUnitCircle() * _strength : _startPos);
        clock.Step();
        co_await NextFrame();
    }
    Owner().SetLocalPosition(_startPos);
}

DESCRIBE(ShakeTransformEffect) {
    Field<&Self::_duration>();
    Field<&Self::_strength>();
}

}
