#pragma once
#include "engine/Time/Clock.h"

namespace Engine {

// Measures real time as the game's clock has it. Made standing still; may be stopped and go on.
class Stopwatch {
public:
    static Stopwatch StartNew() {
        Stopwatch watch;
        watch.Start();
        return watch;
    }

    void Start() {
        if (!_startedAt) _startedAt = Clock::RealSeconds();
    }
    void Stop() {
        _secondsBefore = Seconds();
        _startedAt.reset();
    }
    void Reset() { *this = {}; }
    void Restart() { *this = StartNew(); }

    bool IsRunning() const { return _startedAt.has_value(); }
    double Seconds() const { return _secondsBefore + (_startedAt ? Clock::RealSeconds() - *_startedAt : 0); }
    TimeSpan Elapsed() const { return TimeSpan::FromSeconds(Seconds()); }
    std::int64_t ElapsedMilliseconds() const { return static_cast<std::int64_t>(Seconds() * 1000); }

private:
    double _secondsBefore = 0;
    std::optional<double> _startedAt;
};

}
