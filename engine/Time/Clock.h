#pragma once
#include "engine/Time/DateTime.h"

namespace Engine {

// All time that the game ever sees. The frame loop calls Advance once a step. The real clocks are the device's. A
// test, a headless run or one with a seed calls DriveBySteps: then they too move with the steps alone.
class Clock {
public:
    static void Advance(double seconds);

    // The latest step's length, the game time since the start, and how many steps it took.
    static double StepSeconds();
    static double GameSeconds();
    static std::int64_t Steps();

    // Seconds since the start of the run; never goes back. The computer's sleep counts.
    static double RealSeconds();
    // How much of that has gone by without a step: the computer slept, or the game was in the background.
    static double SecondsSinceStep();
    static DateTime UtcNow();
    static DateTime LocalNow();

    // From now on the real seconds advance with the steps only, and so does UTC, from the given time on.
    static void DriveBySteps(DateTime utcNow);
    static bool IsDrivenBySteps();
    // As if the device's clock was set: UTC goes on from there, the seconds since the start are not touched.
    static void SetUtcNow(DateTime utcNow);
    static bool IsSet(); // else UTC is what the device's clock says
    // As if the player had looked on for so long: all real clocks jump, game time does not.
    static void Pass(TimeSpan time);
    // As if the computer had slept for so long since the last step.
    static void Sleep(TimeSpan time);
};

}
