#pragma once
#include "common/Namespaces.h"
#include "engine/Time/TimeSpan.h"

namespace Common {

class Countdown {
public:
    // Whole seconds, of which the last one counts to its end. What is over stays at 0, and what lies beyond all counting
    // at the most.
    static int SecondsOf(TimeSpan left) {
        constexpr double Most = std::numeric_limits<int>::max();
        return int(std::clamp(std::ceil(left.TotalSeconds()), 0., Most));
    }
};

}
