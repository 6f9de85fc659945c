/*
 * Keeps game time, which grows by the length of each step, beside real time, which comes from the
 * device's uptime or, in a driven run, from the steps too. All of it lives in one shared state
 * record. Once UTC has been set it is stored as its value at second 0 and follows the real
 * seconds; until then it is read from the system clock.
 */
#include "engine/Time/Clock.h"

#include "engine/Core/AppStatic.h"
#include "engine/Time/TimeZone.h"

namespace Engine {

namespace {

// Unlike the steady clock it goes on while the computer sleeps.
double UptimeSeconds() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

struct ClockState {
    double stepSeconds = 0;
    double gameSeconds = 0;
    std::int64_t steps = 0;
    double start = UptimeSeconds();
    double lastStep = 0; // in real seconds
    // Set while the steps drive the real seconds.
    std::optional<double> drivenSeconds;
    // UTC at second 0 of the run, once somebody has set it.
    std::optional<DateTime> utcAtStart;
};

AppStatic<ClockState> state;

}

void Clock::Advance(double seconds) {
    state->stepSeconds = seconds;
    state->gameSeconds += seconds;
    state->steps++;
    // Moved on before lastStep is taken, so that in a driven run SecondsSinceStep is 0 right after
    // a step.
    if (state->drivenSeconds) *state->drivenSeconds += seconds;
    state->lastStep = RealSeconds();
}

double Clock::StepSeconds() {
    return state->stepSeconds;
}
double Clock::GameSeconds() {
    return state->gameSeconds;
}
std::int64_t Clock::Steps() {
    return state->steps;
}

double Clock::RealSeconds() {
    if (state->drivenSeconds) return *state->drivenSeconds;
    return UptimeSeconds() - state->start;
}

double Clock::SecondsSinceStep() {
    return RealSeconds() - state->lastStep;
}

DateTime Clock::UtcNow() {
    if (state->utcAtStart) return *state->utcAtStart + TimeSpan::FromSeconds(RealSeconds());
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    const auto ticks =
        std::chrono::duration_cast<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>(
            sinceEpoch);
    return DateTime::FromUnixSeconds(0) + TimeSpan::FromTicks(ticks.count());
}

DateTime Clock::LocalNow() {
    return TimeZone::ToLocal(UtcNow());
}

void Clock::DriveBySteps(DateTime utcNow) {
    // Has to come before SetUtcNow, which counts back from the real seconds: at 12.7 they become
    // 12, and UTC at second 0 is utcNow less 12 seconds.
    state->drivenSeconds = std::floor(RealSeconds()); // whole, so that every run rounds alike
    SetUtcNow(utcNow);
}

bool Clock::IsDrivenBySteps() {
    return state->drivenSeconds.has_value();
}

void Clock::Pass(TimeSpan time) {
    Sleep(time);
    // Moving the last step along leaves SecondsSinceStep as it was, whereas Sleep alone makes it
    // grow.
    state->lastStep += time.TotalSeconds();
}

void Clock::Sleep(TimeSpan time) {
    // Ties UTC to the real seconds before they jump, so that it jumps with them. From here on
    // IsSet is true.
    SetUtcNow(UtcNow());
    if (state->drivenSeconds) *state->drivenSeconds += time.TotalSeconds();
    state->start -= time.TotalSeconds();
}

void Clock::SetUtcNow(DateTime utcNow) {
    state->utcAtStart = utcNow - TimeSpan::FromSeconds(RealSeconds());
}

bool Clock::IsSet() {
    return state->utcAtStart.has_value();
}

}
