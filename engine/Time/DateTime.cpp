/*
 * Converts date-times between a count of 100 ns ticks since 0001-01-01, calendar parts, Unix time
 * and text. The constructor and Parts are the two directions of the calendar arithmetic, and both
 * rest on DaysBefore and DaysInMonth. Reading and writing text walk the same TimePattern tokens,
 * so a letter added to one switch needs its counterpart in the other and a place in dateLetters.
 * The Parse without a pattern tries fixed patterns in turn, and the JSON conversion builds on it
 * and on ToIsoText.
 */
#include "engine/Time/DateTime.h"

#include "engine/Core/Json.h"
#include "engine/Time/TimePattern.h"
#include <span>

namespace Engine {

static constexpr std::string_view dateLetters = "yMdHhmsfFt";
static constexpr std::string_view defaultPattern = "MM/dd/yyyy HH:mm:ss";
static constexpr std::string_view sortablePattern = "yyyy-MM-dd HH:mm:ss\\Z";
// Ticks from 0001-01-01 to 1970-01-01: DaysBefore(1970) is 719,162 days of 864,000,000,000 ticks
// each.
static constexpr std::int64_t unixEpoch = 621'355'968'000'000'000;

static constexpr std::string_view monthNames[] = {"January",   "February", "March",    "April",
                                                  "May",       "June",     "July",     "August",
                                                  "September", "October",  "November", "December"};
static constexpr std::string_view dayNames[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                "Thursday", "Friday", "Saturday"};

// Days before the year, counted from 0001-01-01.
static int DaysBefore(int year) {
    // Counts the full years and adds their leap days. For 2001 that is 2000 * 365 + 500 - 20 + 5 =
    // 730,485.
    const int full = year - 1;
    return full * 365 + full / 4 - full / 100 + full / 400;
}

int DateTime::DaysInMonth(int year, int month) {
    // Century years are leap years only when 400 divides them: 2000 has 29 days in February, 1900
    // has 28.
    if (month == 2) return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0) ? 29 : 28;
    return month == 4 || month == 6 || month == 9 || month == 11 ? 30 : 31;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond) {
    year = std::clamp(year, 1, 9999);
    month = std::clamp(month, 1, 12);
    // Year and month are clamped first because they decide how many days the month has. The 1 is
    // taken off because the first day of the calendar is day 0.
    int days = DaysBefore(year) + std::clamp(day, 1, DaysInMonth(year, month)) - 1;
    for (int m = 1; m < month; m++) days += DaysInMonth(year, m);
    _ticks = TimeSpan(days, std::clamp(hour, 0, 23), std::clamp(minute, 0, 59), std::clamp(second, 0, 59),
                      std::clamp(millisecond, 0, 999))
                 .Ticks();
}

DateTime::CalendarDay DateTime::Parts() const {
    const int days = static_cast<int>(_ticks / TimeSpan::TicksPerDay);
    // The guess is never too low, as no year is shorter than 365 days, so walking down is enough.
    // 2024-12-31 is day 739,250: the guess is 2026, 2025 starts one day too late, and 2024 fits.
    int year = std::min(days / 365 + 1, 9999);
    while (DaysBefore(year) > days) year--;
    // From here the day counts from 0 within the year, then within the month, hence the 1 added at
    // the end.
    int rest = days - DaysBefore(year);
    int month = 1;
    while (rest >= DaysInMonth(year, month)) rest -= DaysInMonth(year, month++);
    return {year, month, rest + 1};
}

DateTime DateTime::AddMonths(int months) const {
    const CalendarDay from = Parts();
    // Months are counted from a year 0, so 12 is January of year 1. 2024-01-31 plus one month is
    // 24,289, which splits into 2024 and 1, February; the constructor then brings day 31 down to
    // 29. The 64-bit sum holds any int of months.
    const std::int64_t month = from.year * 12LL + from.month - 1 + months;
    if (month < 12) return MinValue();
    if (month >= 10000 * 12) return MaxValue();
    return DateTime(static_cast<int>(month / 12), static_cast<int>(month % 12) + 1, from.day) + TimeOfDay();
}

// Far beyond the calendar's ends, yet small enough that the ticks fit.
DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
    // The upper limit comes to 5 * 10^18 ticks, which still fits in 64 bits with the epoch added;
    // FromTicks then cuts the result to the calendar.
    const auto kept = std::clamp<std::int64_t>(seconds, -100'000'000'000, 500'000'000'000);
    return FromTicks(unixEpoch + kept * TimeSpan::TicksPerSecond);
}

int DateTime::UnixSeconds() const {
    // The division rounds towards zero, so half a second before 1970 gives 0, not -1.
    const std::int64_t seconds = (_ticks - unixEpoch) / TimeSpan::TicksPerSecond;
    return static_cast<int>(
        std::clamp<std::int64_t>(seconds, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

std::int64_t DateTime::UnixMilliseconds() const {
    return (_ticks - unixEpoch) / TimeSpan::TicksPerMillisecond;
}

// Takes one of the names, whole or its first three letters, off the front of the text.
static bool TakeName(std::string_view& text, std::span<const std::string_view> names, bool whole,
                     int& index) {
    for (std::size_t i = 0; i < names.size(); i++) {
        // Matching is case-sensitive, and the index counts from 0. It is left alone when no name
        // fits.
        const std::string_view name = whole ? names[i] : names[i].substr(0, 3);
        if (!text.starts_with(name)) continue;
        text.remove_prefix(name.size());
        index = static_cast<int>(i);
        return true;
    }
    return false;
}

// "AM", "PM", or their first letters, in any case.
static bool TakeHalf(std::string_view& text, int length, int& half) {
    const std::size_t size = std::min(length, 2);
    if (text.size() < size) return false;
    // Clearing bit 0x20 turns an ASCII small letter into its capital, so "pm" and "PM" read alike.
    const char first = text[0] & ~0x20;
    if ((first != 'A' && first != 'P') || (size == 2 && (text[1] & ~0x20) != 'M')) return false;
    half = first == 'P' ? 1 : 0;
    text.remove_prefix(size);
    return true;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
    if (pattern.empty()) pattern = defaultPattern;
    if (pattern == "u") pattern = sortablePattern;
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, fraction = 0;
    // -1 means that the text named no half of the day or no weekday, so the checks after the loop
    // can pass over them.
    int half = -1, weekday = -1;
    bool twelve = false;
    TimePattern reader(pattern, dateLetters);
    TimePattern::Token token;
    while (reader.Next(token)) {
        // One letter accepts one or two digits, two letters demand both: "M" reads "6" and "06",
        // "MM" only "06".
        const int least = std::min(token.length, 2);
        bool read = false;
        switch (token.letter) {
        case 'y':
            read = TimePattern::TakeNumber(text, token.length, token.length < 3 ? 2 : token.length, year);
            // 49 becomes 2049 and 50 becomes 1950.
            if (token.length < 3) year += year < 50 ? 2000 : 1900;
            break;
        case 'M':
            if (token.length > 2) {
                read = TakeName(text, monthNames, token.length > 3, month);
                // The names count from 0, the months from 1.
                month++;
            } else {
                read = TimePattern::TakeNumber(text, least, 2, month);
            }
            break;
        case 'd':
            read = token.length > 2 ? TakeName(text, dayNames, token.length > 3, weekday)
                                    : TimePattern::TakeNumber(text, least, 2, day);
            break;
        case 'h':
            twelve = true;
            [[fallthrough]];
        case 'H':
            read = TimePattern::TakeNumber(text, least, 2, hour);
            break;
        case 'm':
            read = TimePattern::TakeNumber(text, least, 2, minute);
            break;
        case 's':
            read = TimePattern::TakeNumber(text, least, 2, second);
            break;
        case 'f':
        case 'F':
            read = TimePattern::TakeFraction(text, token, fraction);
            break;
        case 't':
            read = TakeHalf(text, token.length, half);
            break;
        default:
            read = text.starts_with(token.literal);
            if (read) text.remove_prefix(1);
        }
        if (!read) return {};
    }
    // Text left over after the last token means that it did not match the pattern.
    if (!text.empty()) return {};
    if (twelve) {
        if (hour < 1 || hour > 12) return {};
        // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13. Without an AM or PM the hour stays
        // as written.
        if (half >= 0) hour = hour % 12 + 12 * half;
    }
    // Has to be checked before the constructor runs, which would quietly turn 31 April into 30
    // April.
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > DaysInMonth(year, month))
        return {};
    if (hour > 23 || minute > 59 || second > 59) return {};
    const DateTime value = DateTime(year, month, day, hour, minute, second) + TimeSpan::FromTicks(fraction);
    // A weekday in the text never sets the date, but it must agree with it: "Mon" fits 2024-06-03,
    // "Tue" makes the whole text fail.
    if (weekday >= 0 && weekday != static_cast<int>(value.GetDayOfWeek())) return {};
    return value;
}

// What stands behind the seconds of an ISO text: nothing, Z or an offset such as +02:00.
static std::optional<TimeSpan> ParseOffset(std::string_view text) {
    if (text.empty() || text == "Z" || text == "z") return TimeSpan::Zero();
    const bool east = text.front() == '+';
    if (!east && text.front() != '-') return {};
    text.remove_prefix(1);
    auto offset = TimeSpan::Parse(text, "hh\\:mm");
    // Offsets may come with or without the colon, as +02:00 or +0200.
    if (!offset) offset = TimeSpan::Parse(text, "hhmm");
    if (!offset || east) return offset;
    return -*offset;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    if (const auto value = Parse(text, defaultPattern)) return value;
    if (const auto value = Parse(text, "yyyy-MM-dd")) return value;
    // The length of "yyyy-MM-dd HH:mm:ss". The size check below also makes it valid to look at
    // text[10].
    constexpr std::size_t secondsEnd = 19;
    if (text.size() < secondsEnd) return {};
    auto value =
        Parse(text.substr(0, secondsEnd), text[10] == 'T' ? "yyyy-MM-dd\\THH:mm:ss" : "yyyy-MM-dd HH:mm:ss");
    if (!value) return {};
    text.remove_prefix(secondsEnd);
    if (text.starts_with('.')) {
        text.remove_prefix(1);
        int fraction = 0;
        const std::size_t before = text.size();
        // A run of F is content with no digits at all, so the size is compared to refuse a bare
        // point. Digits beyond the seventh are finer than a tick and are skipped by the next loop.
        if (!TimePattern::TakeFraction(text, {'F', 7}, fraction) || text.size() == before) return {};
        while (!text.empty() && text.front() >= '0' && text.front() <= '9') text.remove_prefix(1);
        *value += TimeSpan::FromTicks(fraction);
    }
    const auto offset = ParseOffset(text);
    if (!offset) return {};
    // Local time less its offset is UTC: 09:00 at +02:00 becomes 07:00.
    return *value - *offset;
}

std::string ToText(DateTime value, std::string_view pattern) {
    if (pattern.empty()) pattern = defaultPattern;
    if (pattern == "u") pattern = sortablePattern;
    const int year = value.Year(), month = value.Month(), hour = value.Hour();
    std::string text;
    TimePattern reader(pattern, dateLetters);
    TimePattern::Token token;
    while (reader.Next(token)) {
        const int width = std::min(token.length, 2);
        switch (token.letter) {
        case 'y':
            // Up to two letters write the year within its century, so 2005 is "05" with "yy";
            // longer runs write it in full, padded with zeros.
            text += TimePattern::Padded(token.length < 3 ? year % 100 : year, token.length);
            break;
        case 'M':
            if (token.length > 2) {
                text += monthNames[month - 1].substr(0, token.length > 3 ? std::string_view::npos : 3);
            } else {
                text += TimePattern::Padded(month, width);
            }
            break;
        case 'd':
            if (token.length > 2) {
                const auto name = dayNames[static_cast<int>(value.GetDayOfWeek())];
                text += name.substr(0, token.length > 3 ? std::string_view::npos : 3);
            } else {
                text += TimePattern::Padded(value.Day(), width);
            }
            break;
        case 'H':
            text += TimePattern::Padded(hour, width);
            break;
        case 'h':
            // Midnight and noon are both written as 12, and 13 as 1.
            text += TimePattern::Padded(hour % 12 == 0 ? 12 : hour % 12, width);
            break;
        case 'm':
            text += TimePattern::Padded(value.Minute(), width);
            break;
        case 's':
            text += TimePattern::Padded(value.Second(), width);
            break;
        case 'f':
        case 'F':
            // The rest within a second is below 10,000,000 ticks, so it fits an int and the seven
            // digits of Fraction.
            text += TimePattern::Fraction(static_cast<int>(value.Ticks() % TimeSpan::TicksPerSecond), token);
            break;
        case 't':
            text += std::string_view(hour < 12 ? "AM" : "PM").substr(0, width);
            break;
        default:
            text += token.literal;
        }
    }
    return text;
}

std::string ToIsoText(DateTime value, std::optional<TimeSpan> offset) {
    // F would drop the zeros but not the point before them, so whole seconds need a pattern
    // without one.
    const bool whole = value.Ticks() % TimeSpan::TicksPerSecond == 0;
    const std::string text = ToText(value, whole ? "yyyy-MM-dd\\THH:mm:ss" : "yyyy-MM-dd\\THH:mm:ss.FFFFFFF");
    if (!offset) return text + "Z";
    // The sign is written here because the pattern holds only hours and minutes. The offset is
    // just appended; the value must already be in that zone.
    return text + (*offset < TimeSpan::Zero() ? "-" : "+") + ToText(*offset, "hh\\:mm");
}

Json CustomValue<DateTime>::ToJson(const DateTime& value) {
    return ToIsoText(value);
}

void CustomValue<DateTime>::FromJson(DateTime& value, const Json& json) {
    const auto parsed = DateTime::Parse(json.AsText());
    // Throws before value is assigned, so a text that cannot be read leaves the old value in
    // place.
    if (!parsed) throw JsonError("Expected a date-time, found \"" + json.AsText() + "\"", json.Line());
    value = *parsed;
}

}
