#pragma once
#include <chrono>
#include <ctime>
#include <optional>

namespace Engine {

// What one frame may spend on bringing in pictures and making letters. A screen that opens wants more of them than fit
// into a frame, and is seen once all of them are there (engine/View/Drawing.h).
class LoadingTime {
public:
    using Duration = std::chrono::steady_clock::duration;

    // The processor time of this thread.
    static Duration WorkSoFar() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
    }

    // The work that this thread does while this lives is taken from what is left. Waiting is not: a driver that draws
    // without a graphics card lets a new letter wait for all that stands before it, which the frame costs anyway.
    class Spending {
    public:
        explicit Spending(LoadingTime& time) : _time(time) {}
        ~Spending() {
            if (_time.left) *_time.left -= WorkSoFar() - _begin;
        }

    private:
        LoadingTime& _time;
        const Duration _begin = WorkSoFar();
    };

    bool IsUp() const { return left && *left <= Duration::zero(); }

    std::optional<Duration> left; // none: as long as it takes, and the frame is whole
    Duration patience{};          // how long it may still wait for pages that are being read
};

}
