#include "match3/Effects/ShakeTransformEffect.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Time/Clock.h"
#include "match3/Effects/MatchEffectsFactory.h"

namespace Match3 {

void ShakeTransformEffect::Begin() {
    if (_shakeRoutine.IsRunning()) {
        _shakeRoutine.Stop();
    } else {
        _originalStartPos = Owner().LocalPosition();
    }
    _shakeRoutine = StartRoutine(Shake());
}

Routine ShakeTransformEffect::Shake() {
    const float depth = Owner().LocalPosition().z;
    for (float left = _duration; left > 0; left -= float(Clock::StepSeconds())) {
        const Vector2 away = Random::InsideUnitCircle() * (_strength * left / _duration);
        Owner().SetLocalPosition({_originalStartPos + away, depth});
        co_await NextFrame();
    }
    Owner().SetLocalPosition({_originalStartPos, depth});
}

DESCRIBE(ShakeTransformEffect) {
    Field("_duration", &Self::_duration);
    Field("_strength", &Self::_strength);
}
DESCRIBE(MatchEffectsFactory) {}
DESCRIBE(PowerupGlow) {}

}
