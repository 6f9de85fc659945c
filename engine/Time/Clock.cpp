#include "engine/Time/Clock.h"

#include "engine/Core/AppStatic.h"
#include "engine/Time/TimeZone.h"

namespace Engine {

namespace {

using Steady = std::chrono::steady_clock;

struct ClockState {
    double stepSeconds = 0;
    double gameSeconds = 0;
    std::int64_t steps = 0;
    Steady::time_point start = Steady::now();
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
    if (state->drivenSeconds) *state->drivenSeconds += seconds;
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
    return std::chrono::duration<double>(Steady::now() - state->start).count();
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
    state->drivenSeconds = RealSeconds();
    SetUtcNow(utcNow);
}

void Clock::Pass(TimeSpan time) {
    SetUtcNow(UtcNow());
    const std::chrono::duration<double> seconds(time.TotalSeconds());
    if (state->drivenSeconds) *state->drivenSeconds += seconds.count();
    state->start -= std::chrono::duration_cast<Steady::duration>(seconds);
}

void Clock::SetUtcNow(DateTime utcNow) {
    state->utcAtStart = utcNow - TimeSpan::FromSeconds(RealSeconds());
}

}
