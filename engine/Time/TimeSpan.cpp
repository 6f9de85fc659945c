#include "engine/Time/TimeSpan.h"

#include "engine/Core/Json.h"
#include "engine/Time/TimePattern.h"

namespace Engine {

static constexpr std::string_view spanLetters = "dhmsfF";

TimeSpan TimeSpan::FromUnits(double count, std::int64_t ticksPerUnit) {
    const double ticks = std::round(count * static_cast<double>(ticksPerUnit));
    if (std::isnan(ticks)) return Zero();
    if (ticks >= 0x1p63) return MaxValue();
    if (ticks <= -0x1p63) return MinValue();
    return FromTicks(static_cast<std::int64_t>(ticks));
}

static std::optional<TimeSpan> Combined(int days, int hours, int minutes, int seconds, int fraction) {
    if (days > TimeSpan::MaxValue().Days() || hours > 23 || minutes > 59 || seconds > 59) return {};
    return TimeSpan(days, hours, minutes, seconds) + TimeSpan::FromTicks(fraction);
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text, std::string_view pattern) {
    if (pattern.empty()) return Parse(text);
    int days = 0, hours = 0, minutes = 0, seconds = 0, fraction = 0;
    TimePattern reader(pattern, spanLetters);
    TimePattern::Token token;
    while (reader.Next(token)) {
        const int most = token.length == 1 ? 2 : token.length;
        bool read = false;
        switch (token.letter) {
        case 'd':
            read =
                TimePattern::TakeNumber(text, token.length, token.length == 1 ? 8 : std::min(most, 8), days);
            break;
        case 'h':
            read = TimePattern::TakeNumber(text, token.length, most, hours);
            break;
        case 'm':
            read = TimePattern::TakeNumber(text, token.length, most, minutes);
            break;
        case 's':
            read = TimePattern::TakeNumber(text, token.length, most, seconds);
            break;
        case 'f':
        case 'F':
            read = TimePattern::TakeFraction(text, token, fraction);
            break;
        default:
            read = text.starts_with(token.literal);
            if (read) text.remove_prefix(1);
        }
        if (!read) return {};
    }
    if (!text.empty()) return {};
    return Combined(days, hours, minutes, seconds, fraction);
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
    constexpr std::string_view space = " \t\r\n";
    while (!text.empty() && space.find(text.front()) != space.npos) text.remove_prefix(1);
    while (!text.empty() && space.find(text.back()) != space.npos) text.remove_suffix(1);
    const bool negative = text.starts_with('-');
    if (negative) text.remove_prefix(1);

    const auto take = [&](char sign) {
        if (!text.starts_with(sign)) return false;
        text.remove_prefix(1);
        return true;
    };
    int parts[4] = {};
    int count = 0;
    int fraction = 0;
    bool daysSeen = false;
    do {
        if (count == 4 || !TimePattern::TakeNumber(text, 1, 8, parts[count])) return {};
        count++;
        if (count == 1 && take('.')) {
            daysSeen = true;
            if (!TimePattern::TakeNumber(text, 1, 2, parts[count++])) return {};
        }
    } while (take(':'));
    if (count > 2 && take('.') && (text.empty() || !TimePattern::TakeFraction(text, {'F', 7}, fraction)))
        return {};
    if (!text.empty() || (daysSeen && count < 3)) return {};

    daysSeen = daysSeen || count == 1 || count == 4;
    const int* const clock = parts + (daysSeen ? 1 : 0);
    const auto span =
        Combined(daysSeen ? parts[0] : 0, count == 1 ? 0 : clock[0], count == 1 ? 0 : clock[1],
                 daysSeen ? (count == 4 ? clock[2] : 0) : (count == 3 ? clock[2] : 0), fraction);
    if (!span) return {};
    return negative ? -*span : *span;
}

std::string ToText(TimeSpan span, std::string_view pattern) {
    const bool plain = pattern.empty();
    const auto size = span.Ticks() < 0 ? 0 - static_cast<std::uint64_t>(span.Ticks()) : span.Ticks();
    const auto days = size / TimeSpan::TicksPerDay;
    const int fraction = static_cast<int>(size % TimeSpan::TicksPerSecond);
    std::string text;
    if (plain) {
        if (span < TimeSpan::Zero()) text += '-';
        pattern = days == 0 ? (fraction == 0 ? "hh\\:mm\\:ss" : "hh\\:mm\\:ss\\.fffffff")
                            : (fraction == 0 ? "d\\.hh\\:mm\\:ss" : "d\\.hh\\:mm\\:ss\\.fffffff");
    }
    TimePattern reader(pattern, spanLetters);
    TimePattern::Token token;
    while (reader.Next(token)) {
        switch (token.letter) {
        case 'd':
            text += TimePattern::Padded(days, token.length);
            break;
        case 'h':
            text += TimePattern::Padded(size / TimeSpan::TicksPerHour % 24, token.length);
            break;
        case 'm':
            text += TimePattern::Padded(size / TimeSpan::TicksPerMinute % 60, token.length);
            break;
        case 's':
            text += TimePattern::Padded(size / TimeSpan::TicksPerSecond % 60, token.length);
            break;
        case 'f':
        case 'F':
            text += TimePattern::Fraction(fraction, token);
            break;
        default:
            text += token.literal;
        }
    }
    return text;
}

Json CustomValue<TimeSpan>::ToJson(const TimeSpan& span) {
    return ToText(span);
}

void CustomValue<TimeSpan>::FromJson(TimeSpan& span, const Json& json) {
    const auto parsed = TimeSpan::Parse(json.AsText());
    if (!parsed) throw JsonError("Expected a time span, found \"" + json.AsText() + "\"", json.Line());
    span = *parsed;
}

}
