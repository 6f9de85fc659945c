#include "match3/Effects/ShakeTransformEffect.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Time/Clock.h"

namespace Match3 {

void ShakeTransformEffect::Begin() {
    _currStartPos = Owner().LocalPosition();
    if (_shakeRoutine.IsRunning()) {
        _shakeRoutine.Stop();
    } else {
        _originalStartPos = _currStartPos;
    }
    _shakeRoutine = StartRoutine(Shake());
}

// A hard jolt, and then to and fro: every other step stands still.
Routine ShakeTransformEffect::Shake() {
    float time = 0;
    for (int step = 0; time < _duration; step++) {
        const bool isAway = step < 2 || step % 2 != 0;
        Owner().SetLocalPosition(isAway ? _currStartPos + Random::InsideUnitCircle() * _strength
                                        : _currStartPos);
        time += float(Clock::StepSeconds());
        co_await NextFrame();
    }
    Owner().SetLocalPosition(_originalStartPos);
}

DESCRIBE(ShakeTransformEffect) {
    Field("_duration", &Self::_duration);
    Field("_strength", &Self::_strength);
}

}
