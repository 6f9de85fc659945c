#pragma once
#include <compare>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

class Json;
template <class T>
struct CustomValue;

// A length of time, also a negative one, in ticks of 100 ns. Sums and products that do not fit stay at the
// ends.
class TimeSpan {
public:
    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
    static constexpr std::int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr std::int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr std::int64_t TicksPerDay = 24 * TicksPerHour;

    constexpr TimeSpan() = default;
    constexpr TimeSpan(int hours, int minutes, int seconds) : TimeSpan(0, hours, minutes, seconds) {}
    constexpr TimeSpan(int days, int hours, int minutes, int seconds, int milliseconds = 0)
        : _ticks(Kept(__int128(days) * TicksPerDay + __int128(hours) * TicksPerHour +
                      minutes * TicksPerMinute + seconds * TicksPerSecond +
                      milliseconds * TicksPerMillisecond)) {}

    static constexpr TimeSpan FromTicks(std::int64_t ticks) {
        TimeSpan span;
        span._ticks = ticks;
        return span;
    }
    static TimeSpan FromDays(double days) { return FromUnits(days, TicksPerDay); }
    static TimeSpan FromHours(double hours) { return FromUnits(hours, TicksPerHour); }
    static TimeSpan FromMinutes(double minutes) { return FromUnits(minutes, TicksPerMinute); }
    static TimeSpan FromSeconds(double seconds) { return FromUnits(seconds, TicksPerSecond); }
    static TimeSpan FromMilliseconds(double milliseconds) {
        return FromUnits(milliseconds, TicksPerMillisecond);
    }

    static constexpr TimeSpan Zero() { return {}; }
    static constexpr TimeSpan MinValue() { return FromTicks(std::numeric_limits<std::int64_t>::min()); }
    static constexpr TimeSpan MaxValue() { return FromTicks(std::numeric_limits<std::int64_t>::max()); }

    constexpr std::int64_t Ticks() const { return _ticks; }
    // The parts of the span: 1 day 2 hours has Hours() 2. A negative span has negative parts.
    constexpr int Days() const { return static_cast<int>(_ticks / TicksPerDay); }
    constexpr int Hours() const { return static_cast<int>(_ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(_ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(_ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(_ticks / TicksPerMillisecond % 1000); }
    // The whole span in one unit: 1 day 12 hours has TotalDays() 1.5.
    constexpr double TotalDays() const { return static_cast<double>(_ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return static_cast<double>(_ticks) / TicksPerHour; }
    constexpr double TotalMinutes() const { return static_cast<double>(_ticks) / TicksPerMinute; }
    constexpr double TotalSeconds() const { return static_cast<double>(_ticks) / TicksPerSecond; }
    // The span without its sign.
    constexpr TimeSpan Duration() const { return _ticks < 0 ? -*this : *this; }

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator-() const { return Zero() - *this; }
    constexpr TimeSpan operator+(TimeSpan other) const {
        std::int64_t sum = 0;
        if (!__builtin_add_overflow(_ticks, other._ticks, &sum)) return FromTicks(sum);
        return other._ticks < 0 ? MinValue() : MaxValue();
    }
    constexpr TimeSpan operator-(TimeSpan other) const {
        std::int64_t difference = 0;
        if (!__builtin_sub_overflow(_ticks, other._ticks, &difference)) return FromTicks(difference);
        return other._ticks < 0 ? MaxValue() : MinValue();
    }
    TimeSpan operator*(double factor) const { return FromUnits(factor, _ticks); }
    constexpr TimeSpan operator*(int factor) const {
        std::int64_t product = 0;
        if (!__builtin_mul_overflow(_ticks, static_cast<std::int64_t>(factor), &product))
            return FromTicks(product);
        return (_ticks < 0) == (factor < 0) ? MaxValue() : MinValue();
    }
    // How many times the other span fits in whole; 0 for an empty one.
    constexpr std::int64_t operator/(TimeSpan other) const {
        if (other._ticks == 0) return 0;
        if (other._ticks == -1) return (-*this)._ticks;
        return _ticks / other._ticks;
    }
    constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

    // Reads exactly what the pattern says, e.g. "d\.hh\:mm\:ss". See ToText for the letters.
    static std::optional<TimeSpan> Parse(std::string_view text, std::string_view pattern);
    // Reads [-][d.]hh:mm[:ss[.fffffff]], also d:hh:mm:ss or a number of days alone, with white space around
    // it.
    static std::optional<TimeSpan> Parse(std::string_view text);

private:
    static TimeSpan FromUnits(double count, std::int64_t ticksPerUnit);
    static constexpr std::int64_t Kept(__int128 ticks) {
        constexpr __int128 least = std::numeric_limits<std::int64_t>::min(),
                           most = std::numeric_limits<std::int64_t>::max();
        return std::int64_t(ticks < least ? least : ticks > most ? most : ticks);
    }

    std::int64_t _ticks = 0;
};

// Without a pattern [-][d.]hh:mm:ss[.fffffff]. In a pattern d are the days, h the hours of the day (0 to 23,
// so that a whole day reads 00:00:00), m, s and f or F the rest; the number of letters is the least number of
// digits, any other letter is written behind a backslash. A pattern never shows the sign.
std::string ToText(TimeSpan span, std::string_view pattern = {});

// As it stands in JSON: the default text.
template <>
struct CustomValue<TimeSpan> {
    static Json ToJson(const TimeSpan& span);
    static void FromJson(TimeSpan& span, const Json& json);
};

}
