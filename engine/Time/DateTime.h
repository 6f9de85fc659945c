#pragma once
#include "engine/Time/TimeSpan.h"

namespace Engine {

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A date with its time of day, from 0001-01-01 00:00:00 to the last tick of 9999, in ticks of 100 ns. Both
// ends are ordinary values; sums that go beyond stay at them. A date-time does not know its zone: the game
// counts in UTC, and TimeZone turns a value into the player's own time where it is shown.
class DateTime {
public:
    constexpr DateTime() = default;
    // Parts that no calendar has are brought to the nearest that it has: 31 April is 30 April.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);

    static constexpr DateTime FromTicks(std::int64_t ticks) {
        DateTime value;
        value._ticks = ticks < 0 ? 0 : ticks > LastTick ? LastTick : ticks;
        return value;
    }
    static constexpr DateTime MinValue() { return {}; }
    static constexpr DateTime MaxValue() { return FromTicks(LastTick); }
    static DateTime FromUnixSeconds(std::int64_t seconds);

    constexpr std::int64_t Ticks() const { return _ticks; }
    // Whole seconds since 1970, kept within 32 bits.
    int UnixSeconds() const;
    std::int64_t UnixMilliseconds() const;

    int Year() const { return Parts().year; }
    int Month() const { return Parts().month; }
    int Day() const { return Parts().day; }
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    DayOfWeek GetDayOfWeek() const {
        return static_cast<DayOfWeek>((_ticks / TimeSpan::TicksPerDay + 1) % 7);
    }
    // Midnight of the same day.
    constexpr DateTime Date() const { return FromTicks(_ticks - _ticks % TimeSpan::TicksPerDay); }
    constexpr TimeSpan TimeOfDay() const { return TimeSpan::FromTicks(_ticks % TimeSpan::TicksPerDay); }
    static int DaysInMonth(int year, int month);

    // By the calendar: 31 January plus one month is the last day of February.
    DateTime AddMonths(int months) const;
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }

    constexpr auto operator<=>(const DateTime&) const = default;
    constexpr DateTime operator+(TimeSpan span) const {
        return FromTicks((TimeSpan::FromTicks(_ticks) + span).Ticks());
    }
    constexpr DateTime operator-(TimeSpan span) const {
        return FromTicks((TimeSpan::FromTicks(_ticks) - span).Ticks());
    }
    constexpr TimeSpan operator-(DateTime other) const { return TimeSpan::FromTicks(_ticks - other._ticks); }
    constexpr DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    constexpr DateTime& operator-=(TimeSpan span) { return *this = *this - span; }

    // Reads exactly what the pattern says, e.g. "dd/MM/yyyy h:mm tt". See ToText for the letters. What the
    // pattern leaves out is that of 0001-01-01 00:00:00.
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);
    // Reads the default text, "u" and ISO 8601, the last turned into UTC if it names a zone.
    static std::optional<DateTime> Parse(std::string_view text);

private:
    static constexpr std::int64_t LastTick = 3'155'378'975'999'999'999;
    struct CalendarDay {
        int year, month, day;
    };
    CalendarDay Parts() const;

    std::int64_t _ticks = 0;
};

// Without a pattern "MM/dd/yyyy HH:mm:ss", in every locale the same. "u" is "yyyy-MM-dd HH:mm:ssZ".
// Letters: y M d H h m s f F tt (AM, PM), ddd dddd MMM MMMM (English names); all else stands for itself,
// letters behind a backslash or in quotes. Two digits of a year are those from 1950 to 2049.
std::string ToText(DateTime value, std::string_view pattern = {});

// ISO 8601, as JSON has it: "2024-06-03T09:00:00Z"; fractions only where there are any. The offset is that of
// the zone which the value is in; none is UTC.
std::string ToIsoText(DateTime value, std::optional<TimeSpan> offset = {});

// As it stands in JSON: ISO 8601 in UTC.
template <>
struct CustomValue<DateTime> {
    static Json ToJson(const DateTime& value);
    static void FromJson(DateTime& value, const Json& json);
};

}
