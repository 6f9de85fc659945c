#pragma once
#include "engine/Animation/Easing.h"
#include "engine/Tasks/Routine.h"

namespace Engine {

// Moves a value over seconds of game time: `apply` is given the eased share of the way, 0 at once and exactly 1
// in the last step. Without any time it only gets the 1.
//   co_await Tween(0.3f, Easing::OutBack, [&](float t) { Owner().SetLocalScale(Lerp(from, to, t)); });
Routine Tween(float seconds, Easing easing, std::function<void(float)> apply);

// The same for who steps it from a frame hook.
//   if (_fade.IsRunning()) _group->SetAlpha(_fade.Step());
class TweenClock {
public:
    void Start(float seconds, Easing easing = Easing::Linear);
    void Stop() { _isRunning = false; }
    // Until the step that answered 1.
    bool IsRunning() const { return _isRunning; }
    // Lets one step's time pass, and answers the eased share of the way.
    float Step();
    float Value() const;

private:
    float _seconds = 0, _elapsed = 0;
    Easing _easing = Easing::Linear;
    bool _isRunning = false;
};

}
