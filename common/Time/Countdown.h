#pragma once
#include "common/Namespaces.h"
#include "engine/Time/TimeSpan.h"

namespace Common {

// How the game writes a time that runs out, in whole seconds: "0:09", "29:59", "1:04:05", "2d 3h". What is
// over stays at 0, and what lies beyond all counting at the most.
class Countdown {
public:
    static int SecondsOf(TimeSpan left) {
        constexpr double Most = std::numeric_limits<int>::max();
        return int(std::clamp(std::ceil(left.TotalSeconds()), 0., Most));
    }
    static std::string Text(int seconds);
};

}
