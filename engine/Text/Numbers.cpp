/*
 * Turns typed text into numbers, in the invariant form or with the signs of the selected locale,
 * and writes English ordinals. ParseLocalNumber only rewrites its text into the invariant form,
 * then hands it to ParseNumber, which checks digits, range and type. The selected symbols are
 * shared state, read afresh by ParseLocalNumber at each call, so a change of locale shows in the
 * next parse.
 */
#include "engine/Text/Numbers.h"

#include "engine/Core/AppStatic.h"
#include <charconv>

namespace Engine {

static AppStatic<NumberSymbols> selected;

const NumberSymbols& InvariantNumberSymbols() {
    static const NumberSymbols invariant;
    return invariant;
}

const NumberSymbols& SelectedNumberSymbols() {
    return *selected;
}

void SetSelectedNumberSymbols(NumberSymbols symbols) {
    *selected = std::move(symbols);
}

static std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view space = " \t\r\n\v\f";
    const auto first = text.find_first_not_of(space);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(space) - first + 1);
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trimmed(text);
    // std::from_chars takes no plus sign, so it is dropped here; the second test keeps "+-5" from
    // passing as -5.
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return {};
    }
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Both tests are needed: "12x" gives 12 without an error but stops before the end, while an
    // empty text or a number too large for T reports an error.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

// Locales that group with a no-break space are typed with an ordinary one.
static bool IsSpace(std::string_view sign) {
    return sign == " " || sign == "\u00A0" || sign == "\u202F";
}

template <class T>
std::optional<T> ParseLocalNumber(std::string_view text) {
    const NumberSymbols& symbols = SelectedNumberSymbols();
    std::string plain;
    text = Trimmed(text);
    bool digitSeen = false;
    bool decimalSeen = false;
    while (!text.empty()) {
        const auto skip = [&](std::string_view sign) {
            // Any text starts with an empty sign, so without the first test an empty symbol would
            // match and the loop would never move on.
            if (sign.empty() || !text.starts_with(sign)) return false;
            text.remove_prefix(sign.size());
            return true;
        };
        // With "." for groups and "," for decimals, "1.234,5" becomes "1234.5". Group signs are
        // dropped only after a digit and before the decimal sign.
        if (skip(symbols.decimal)) {
            if (decimalSeen) return {};
            decimalSeen = true;
            plain += '.';
        } else if (digitSeen && !decimalSeen &&
                   (skip(symbols.group) ||
                    (IsSpace(symbols.group) && (skip(" ") || skip("\u00A0") || skip("\u202F"))))) {
            continue;
        } else if (plain.empty() && skip(symbols.minus)) {
            plain += '-';
        } else {
            const char sign = text.front();
            // A sign that means nothing here must not pass as the invariant decimal point.
            if (sign == '.' || sign == ',') return {};
            digitSeen = digitSeen || (sign >= '0' && sign <= '9');
            plain += sign;
            text.remove_prefix(1);
        }
    }
    return ParseNumber<T>(plain);
}

// The template bodies are in this file, so other files can link only to the types listed below; a
// new T needs its own line.
#define PARSED(T)                                                                                            \
    template std::optional<T> ParseNumber<T>(std::string_view);                                              \
    template std::optional<T> ParseLocalNumber<T>(std::string_view);
PARSED(int)
PARSED(unsigned)
PARSED(std::int64_t)
PARSED(std::uint64_t)
PARSED(float)
PARSED(double)
#undef PARSED

std::string Ordinal(int number) {
    // Taking the remainder before abs keeps the lowest int from overflowing. 112 gives 12 and
    // stays "th"; 121 gives 21, then 1, hence "121st".
    const int lastTwo = std::abs(number % 100);
    const int last = lastTwo % 10;
    const char* ending = "th";
    if (lastTwo < 11 || lastTwo > 13) {
        if (last == 1) ending = "st";
        if (last == 2) ending = "nd";
        if (last == 3) ending = "rd";
    }
    return std::to_string(number) + ending;
}

}
