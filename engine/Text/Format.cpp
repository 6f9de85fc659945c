/*
 * Writes numbers as text and fills the placeholders of a pattern. A number is first split into
 * decimal digits and a point; Written then picks the plain, letter or picture form, and rounding
 * works on those digits, not on the binary value. Fixed and Grouped leave out the sign, which is
 * added once it is known whether rounding left more than zeros. FormatList reads each placeholder
 * and lets its argument write itself; what it cannot read is copied.
 */
#include "engine/Text/Format.h"

#include "engine/Text/Numbers.h"
#include <charconv>

namespace Engine {

namespace {

// A number as its decimal digits: 0.DIGITS times ten to the power of point. Formats round and cut these, so
// that what is shown follows from the number as people read it: 1.005 with two decimals is 1.01, whatever its
// last bit says.
struct Digits {
    bool negative = false;
    std::string digits;
    // 12.5 is "125" with 2, and 0.05 is "5" with -1. A zero may have no digits at all.
    int point = 0;

    // Keeps this many places after the decimal sign.
    void RoundTo(int decimals) {
        // Index of the first digit to drop. Below 0, even the place that decides the rounding is
        // an unwritten zero: 0.004 with one decimal gives -1 and becomes nothing.
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        if (kept < 0) {
            digits.clear();
            return;
        }
        const bool up = digits[kept] >= '5';
        digits.resize(kept);
        if (!up) return;
        // The carry runs left through the 9s. For 0.96 with one decimal, "9" turns to "0" and no
        // digit is left to raise, so a 1 goes in front and point grows: "10" with 1, which is 1.0.
        int i = kept - 1;
        while (i >= 0 && digits[i] == '9') digits[i--] = '0';
        if (i >= 0) {
            digits[i]++;
        } else {
            digits.insert(digits.begin(), '1');
            point++;
        }
    }

    bool IsZero() const { return digits.find_first_not_of('0') == std::string::npos; }

    // Empty if nothing stands before the decimal sign, so that the caller decides whether to show
    // a 0. Missing zeros are filled in: "1" with point 4 is "1000".
    std::string Whole() const {
        if (point <= 0) return "";
        std::string whole = digits.substr(0, point);
        whole.resize(point, '0');
        return IsZero() ? "" : whole;
    }

    std::string Decimals(int count) const {
        std::string decimals(count, '0');
        for (int i = 0; i < count; i++) {
            // Negative for zeros between the decimal sign and the first digit, past the end for
            // those behind the last; both keep their '0'.
            const int at = point + i;
            if (at >= 0 && at < static_cast<int>(digits.size())) decimals[i] = digits[at];
        }
        return decimals;
    }
};

template <class T>
Digits DigitsOf(T value) {
    char buffer[64];
    // Without a precision, to_chars gives the shortest digits that read back as the same T, so a
    // float of 0.1 yields just "1".
    const auto end =
        std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::scientific).ptr;
    const std::string_view text(buffer, end - buffer);
    const auto exponentAt = text.find('e');
    Digits result;
    result.negative = std::signbit(value);
    for (char c : text.substr(0, exponentAt)) {
        if (c != '.') result.digits += c;
    }
    std::string_view exponent = text.substr(exponentAt + 1);
    if (exponent.starts_with('+')) exponent.remove_prefix(1);
    std::from_chars(exponent.data(), exponent.data() + exponent.size(), result.point);
    // Scientific form has one digit before its decimal sign, Digits has none: 12.5 is 1.25e+01 and
    // becomes "125" with 2.
    result.point++;
    // This drops the sign of a negative zero as well.
    if (result.IsZero()) result = {};
    return result;
}

std::string Grouped(std::string_view whole, const NumberSymbols& symbols) {
    std::string text;
    int left = static_cast<int>(whole.size());
    for (char digit : whole) {
        text += digit;
        left--;
        // With a first group of 3 and others of 2, 1234567 is split where 5 and 3 digits are left:
        // 12,34,567.
        const int beyond = left - symbols.firstGroup;
        if (symbols.firstGroup > 0 && left > 0 && beyond >= 0 &&
            beyond % std::max(symbols.otherGroups, 1) == 0) {
            text += symbols.group;
        }
    }
    return text;
}

// "N2" -> 2
int Precision(std::string_view format, int otherwise) {
    // from_chars leaves this alone if no digits follow the letter, so "N" keeps the default.
    // "F500" is held to 99.
    int precision = otherwise;
    std::from_chars(format.data() + 1, format.data() + format.size(), precision);
    return std::clamp(precision, 0, 99);
}

bool IsLetterFormat(std::string_view format) {
    // The format must not be empty; Written handles that case before. The bit turns a capital
    // letter into a small one.
    const char c = format.front() | 0x20;
    return c >= 'a' && c <= 'z' && format.find_first_not_of("0123456789", 1) == format.npos;
}

std::string Fixed(Digits number, int decimals, bool grouped, const NumberSymbols& symbols) {
    number.RoundTo(decimals);
    std::string text = number.Whole();
    if (text.empty()) text = "0";
    if (grouped) text = Grouped(text, symbols);
    if (decimals > 0) text += symbols.decimal + number.Decimals(decimals);
    return text;
}

std::string General(const Digits& number) {
    std::string digits = number.digits;
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
    if (digits.empty()) return "0";
    const int length = static_cast<int>(digits.size());
    const int point = number.point;
    const std::string sign = number.negative ? "-" : "";
    // A point of 16 gives 1E+15 and one of -5 gives 1E-06; 0.00001, with -4, is still written out.
    if (point > 15 || point < -4) {
        if (length > 1) digits.insert(1, ".");
        const int exponent = point - 1;
        const std::string size = std::to_string(std::abs(exponent));
        return sign + digits + (exponent < 0 ? "E-" : "E+") + (size.size() < 2 ? "0" : "") + size;
    }
    if (point <= 0) return sign + "0." + std::string(-point, '0') + digits;
    if (length <= point) return sign + digits + std::string(point - length, '0');
    return sign + digits.substr(0, point) + "." + digits.substr(point);
}

// "0.00", "#,##0.#", "00": the first run of 0 # , . is the picture, what stands around it is copied.
std::string Pictured(Digits number, std::string_view format) {
    const auto first = format.find_first_of("0#.,");
    if (first == format.npos) return std::string(format);
    auto end = format.find_first_not_of("0#.,", first);
    if (end == format.npos) end = format.size();
    const std::string_view picture = format.substr(first, end - first);
    const std::string_view whole = picture.substr(0, picture.find('.'));
    // Without a "." whole is the entire picture, and min keeps substr from starting past its end.
    const std::string_view decimals = picture.substr(std::min(picture.size(), whole.size() + 1));

    const auto lastZero = decimals.rfind('0');
    // Decimals up to the last 0 always stand: "0.0##" writes 1 as "1.0" and 1.25 as "1.25".
    const std::size_t least = lastZero == decimals.npos ? 0 : lastZero + 1;
    number.RoundTo(static_cast<int>(decimals.size()));
    std::string tail = number.Decimals(static_cast<int>(decimals.size()));
    while (tail.size() > least && tail.back() == '0') tail.pop_back();

    std::string head = number.Whole();
    std::size_t leastWhole = 0;
    if (const auto zero = whole.find('0'); zero != whole.npos) {
        // Places from the first 0 on count, commas aside: "0,000" asks for 4 digits, so 7 becomes
        // 0007 before it is grouped.
        leastWhole = std::count_if(whole.begin() + zero, whole.end(), [](char c) { return c != ','; });
    }
    if (head.size() < leastWhole) head.insert(0, leastWhole - head.size(), '0');
    if (whole.find(',') != whole.npos) head = Grouped(head, InvariantNumberSymbols());

    // Tested after rounding, so -0.004 in "0.00" has no sign. The sign goes before the copied text
    // too.
    std::string text(number.negative && !number.IsZero() ? "-" : "");
    text.append(format.substr(0, first)).append(head);
    if (!tail.empty()) text.append(".").append(tail);
    return text.append(format.substr(end));
}

std::string Written(const Digits& number, std::string_view format, const NumberSymbols* given) {
    if (format.empty()) return General(number);
    if (!IsLetterFormat(format)) return Pictured(number, format);

    const NumberSymbols& local = given ? *given : SelectedNumberSymbols();
    std::string text;
    std::string sign = "-";
    switch (format.front() | 0x20) {
    case 'n':
        text = Fixed(number, Precision(format, 2), true, local);
        sign = local.minus;
        break;
    case 'c':
        text = local.moneyPrefix + Fixed(number, Precision(format, local.moneyDecimals), true, local) +
               local.moneySuffix;
        sign = local.minus;
        break;
    case 'f':
        text = Fixed(number, Precision(format, 2), false, InvariantNumberSymbols());
        break;
    case 'd':
        text = Fixed(number, 0, false, InvariantNumberSymbols());
        // The sign comes after the padding and does not count: -7 in "D3" is "-007".
        if (const std::size_t least = Precision(format, 1); text.size() < least) {
            text.insert(0, least - text.size(), '0');
        }
        break;
    default:
        return General(number);
    }
    // What was rounded to nothing has no sign.
    const bool anyDigit = text.find_first_of("123456789") != std::string::npos;
    return number.negative && anyDigit ? sign + text : text;
}

template <class T>
std::string FloatText(T value, std::string_view format, const NumberSymbols* symbols) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    return Written(DigitsOf(value), format, symbols);
}

// Reads "{index[,width][:format]}" at the start of the text.
struct Placeholder {
    std::size_t length = 0;
    std::size_t index = 0;
    int width = 0;
    std::string_view format;

    static std::optional<Placeholder> Read(std::string_view text) {
        const auto end = text.find('}');
        if (end == text.npos) return {};
        const char* at = text.data() + 1;
        const char* const last = text.data() + end;
        Placeholder result;
        auto read = std::from_chars(at, last, result.index);
        if (read.ec != std::errc()) return {};
        at = read.ptr;
        if (at != last && *at == ',') {
            // The width may be negative, as in "{0,-8:F2}"; FormatList then pads behind the value.
            read = std::from_chars(at + 1, last, result.width);
            if (read.ec != std::errc()) return {};
            at = read.ptr;
        }
        if (at != last) {
            if (*at != ':') return {};
            // A view into the pattern. It cannot contain "}", because the first one ends the
            // placeholder.
            result.format = std::string_view(at + 1, last - at - 1);
        }
        result.length = end + 1;
        return result;
    }
};

}

std::string ToText(std::string_view text) {
    return std::string(text);
}

std::string ToText(float value, std::string_view format, const NumberSymbols* symbols) {
    return FloatText(value, format, symbols);
}

std::string ToText(double value, std::string_view format, const NumberSymbols* symbols) {
    return FloatText(value, format, symbols);
}

std::string Detail::IntegerText(std::uint64_t size, bool negative, std::string_view format,
                                const NumberSymbols* symbols) {
    std::string digits = std::to_string(size);
    if (format.empty()) return negative ? "-" + digits : digits;
    // All digits of an integer stand before the decimal sign: 42 is "42" with 2. They are counted
    // first, because the next line moves them away.
    const int point = static_cast<int>(digits.size());
    return Written({negative, std::move(digits), point}, format, symbols);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments) {
    std::string text;
    text.reserve(pattern.size() + 16);
    while (!pattern.empty()) {
        const auto brace = pattern.find_first_of("{}");
        text.append(pattern.substr(0, brace));
        if (brace == pattern.npos) break;
        pattern.remove_prefix(brace);
        // Doubled braces are tested before placeholders, so "{{0}}" gives "{0}" whatever the
        // arguments are.
        if (pattern.size() > 1 && pattern[1] == pattern[0]) {
            text += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        const auto placeholder = pattern[0] == '{' ? Placeholder::Read(pattern) : std::nullopt;
        // Only the brace is copied and reading goes on right behind it, so a placeholder further
        // on is still found.
        if (!placeholder) {
            text += pattern[0];
            pattern.remove_prefix(1);
            continue;
        }
        if (placeholder->index < arguments.size()) {
            const std::string value = arguments[placeholder->index].Text(placeholder->format);
            // The width counts bytes, not letters, and is held to 1000. With 5, "42" gets three
            // spaces in front.
            const std::size_t width = std::min(std::abs(static_cast<long>(placeholder->width)), 1000L);
            const std::string padding(width > value.size() ? width - value.size() : 0, ' ');
            text += placeholder->width > 0 ? padding + value : value + padding;
        } else {
            text.append(pattern.substr(0, placeholder->length));
        }
        pattern.remove_prefix(placeholder->length);
    }
    return text;
}

}
