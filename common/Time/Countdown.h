#pragma once
#include "common/Namespaces.h"
#include "engine/Time/TimeSpan.h"

namespace Common {

// How the game writes a time that runs out, in whole seconds: "0:09", "29:59", "1:04:05", "2d 3h". What is
// over stays at 0.
class Countdown {
public:
    static int SecondsOf(TimeSpan left) { return std::max(0, int(std::ceil(left.TotalSeconds()))); }
    static std::string Text(int seconds);
};

}
