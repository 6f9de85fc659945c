#pragma once
#include "engine/Core/Enumeration.h"
#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace Engine {

// Values as text. ToText(value) gives the plain form, ToText(value, format) one of these:
//   N0 n0 N2   digits in groups, with the signs of the selected locale      C     money, likewise
//   D2         at least so many digits                                      F2    so many decimals
//   0.00 0.## #,##0   a picture of the digits: 0 always stands, # only where it is needed
// Everything but N and C looks the same in every locale. Halves are rounded away from zero.
//
// Any class can be an argument of Format: give it, in its own namespace, a
//   std::string ToText(const Thing&);   or   std::string ToText(const Thing&, std::string_view format);

struct NumberSymbols;

std::string ToText(std::string_view text);
inline std::string ToText(const char* text) {
    return text ? std::string(text) : std::string();
}
inline std::string ToText(char character) {
    return std::string(1, character);
}
// "True" or "False".
std::string ToText(std::same_as<bool> auto value) {
    return value ? "True" : "False";
}

namespace Detail {
std::string IntegerText(std::uint64_t size, bool negative, std::string_view format,
                        const NumberSymbols* symbols);

template <class T>
concept Integer = std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>;
}

// The symbols, if given, stand in for those of the selected locale.
template <Detail::Integer T>
std::string ToText(T value, std::string_view format = {}, const NumberSymbols* symbols = nullptr) {
    const auto size = static_cast<std::uint64_t>(value);
    return Detail::IntegerText(value < 0 ? 0 - size : size, value < 0, format, symbols);
}

// The shortest text that reads back as the same number: "0.1", "3", "1E+20", "NaN", "-Infinity".
std::string ToText(float value, std::string_view format = {}, const NumberSymbols* symbols = nullptr);
std::string ToText(double value, std::string_view format = {}, const NumberSymbols* symbols = nullptr);

// An enumerator's name, or its number where it has none or the format is "D".
template <class T>
    requires std::is_enum_v<T>
std::string ToText(T value, std::string_view format = {}) {
    const std::string_view name = format == "D" || format == "d" ? std::string_view() : NameOf(value);
    return name.empty() ? std::to_string(static_cast<std::underlying_type_t<T>>(value)) : std::string(name);
}

// One argument of Format; lives as long as the call.
class FormatArgument {
public:
    template <class T>
        requires(!std::same_as<T, FormatArgument>)
    FormatArgument(const T& value) : _value(&value), _print(&Print<T>) {}

    std::string Text(std::string_view format) const { return _print(_value, format); }

private:
    template <class T>
    static std::string Print(const void* value, std::string_view format) {
        const T& typed = *static_cast<const T*>(value);
        if constexpr (requires { ToText(typed, format); }) {
            return ToText(typed, format);
        } else {
            return ToText(typed);
        }
    }

    const void* _value;
    std::string (*_print)(const void*, std::string_view);
};

// Replaces {0}, {1:format}, {2,width}. Never fails: a placeholder without an argument, or anything else in
// braces, stays as it is; {{ and }} give single braces.
std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
    if constexpr (sizeof...(Arguments) == 0) {
        return FormatList(pattern, {});
    } else {
        const FormatArgument list[] = {FormatArgument(arguments)...};
        return FormatList(pattern, list);
    }
}

}
