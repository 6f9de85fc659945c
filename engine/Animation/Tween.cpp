/*
 * Both ways to tween share one clock: the routine applies the value for time zero, then waits a
 * frame before each step until the clock stops.
 */
#include "engine/Animation/Tween.h"

#include "engine/Time/Clock.h"

namespace Engine {

Routine Tween(float seconds, Easing easing, std::function<void(float)> apply) {
    TweenClock clock;
    clock.Start(seconds, easing);
    apply(clock.Value());
    while (seconds > 0 && clock.IsRunning()) {
        co_await NextFrame();
        apply(clock.Step());
    }
}

void TweenClock::Start(float seconds, Easing easing) {
    _seconds = seconds;
    _elapsed = 0;
    _easing = easing;
    _isRunning = true;
}

float TweenClock::Step() {
    _elapsed += float(Clock::StepSeconds());
    if (_elapsed >= _seconds) _isRunning = false;
    return Value();
}

float TweenClock::Value() const {
    // Tested before the division, so zero seconds gives 1 instead of 0/0.
    return _elapsed >= _seconds ? 1 : Ease(_easing, _elapsed / _seconds);
}

}
