#pragma once
#include <chrono>
#include <optional>

namespace Engine {

// What one frame may spend on bringing in pictures and making letters. A screen that opens wants more of them than fit
// into a frame; while it fades or slides in, nobody misses those that come a frame or two later.
class LoadingTime {
public:
    using Duration = std::chrono::steady_clock::duration;

    // What passes while this lives is taken from what is left.
    class Spending {
    public:
        explicit Spending(LoadingTime& time) : _time(time) {}
        ~Spending() {
            if (_time.left) *_time.left -= std::chrono::steady_clock::now() - _begin;
        }

    private:
        LoadingTime& _time;
        const std::chrono::steady_clock::time_point _begin = std::chrono::steady_clock::now();
    };

    bool IsUp() const { return left && *left <= Duration::zero(); }

    std::optional<Duration> left; // none: as long as it takes, and the frame is whole
};

}
