#pragma once
#include "engine/Time/Clock.h"
#include "engine/View/Drawing.h"

namespace Common {

// A screen comes into sight once it can be drawn whole, or after a while all the same. Where nobody watches, at once.
class Entrance {
public:
    void Begin() { _secondsLeft = Longest; }
    // Asked once a step.
    bool IsAwaited() {
        _secondsLeft = Engine::Drawing::IsWhole() ? 0 : _secondsLeft - float(Engine::Clock::StepSeconds());
        return _secondsLeft > 0;
    }

private:
    static constexpr float Longest = 2;
    float _secondsLeft = 0;
};

}
