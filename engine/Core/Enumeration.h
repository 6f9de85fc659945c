#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

// The names of an enumeration at run time: they are keys, file values and log text. Nothing is declared for it: the
// compiler knows the names of all values from -16 to 127, and further ones are listed by ExtraValues.
class Enumeration {
public:
    struct Member {
        int64_t value;
        std::string name;
    };

    // Empty for a value without a name.
    std::string_view Name(int64_t value) const;
    // A member's name, or a number in decimal. Letter case may be ignored.
    std::optional<int64_t> Parse(std::string_view text, bool ignoreCase = false) const;
    // In ascending order of the values taken as unsigned.
    const std::vector<Member>& Members() const { return _members; }

    // Takes the signature of a function template whose arguments are the values in question.
    void Read(std::string_view signature, const int64_t* values, size_t count);

private:
    std::vector<Member> _members;
};

template <class E, E... V>
struct ValueList {};
// For members outside the searched range:
//   template <> inline constexpr ValueList<Depth, Depth::Front, Depth::Back> ExtraValues<Depth>;
template <class E>
inline constexpr ValueList<E> ExtraValues;

namespace Detail {

template <class E, E... V>
const char* Signature() {
    return __PRETTY_FUNCTION__;
}

template <class E, int64_t Low, int64_t... I>
void ReadRange(Enumeration& names, std::integer_sequence<int64_t, I...>) {
    static constexpr int64_t Values[] = {Low + I...};
    names.Read(Signature<E, static_cast<E>(Low + I)...>(), Values, sizeof...(I));
}

template <class E, E... V>
void ReadExtra(Enumeration& names, ValueList<E, V...>) {
    static constexpr int64_t Values[] = {int64_t(V)..., 0};
    names.Read(Signature<E, V...>(), Values, sizeof...(V));
}

}

template <class E>
const Enumeration& EnumerationOf() {
    static const Enumeration names = [] {
        constexpr int64_t Low = std::is_signed_v<std::underlying_type_t<E>> ? -16 : 0;
        Enumeration result;
        Detail::ReadRange<E, Low>(result, std::make_integer_sequence<int64_t, 128 - Low>());
        Detail::ReadExtra(result, ExtraValues<E>);
        return result;
    }();
    return names;
}

template <class E>
std::string_view NameOf(E value) {
    return EnumerationOf<E>().Name(int64_t(value));
}

template <class E>
bool IsDefined(E value) {
    return !NameOf(value).empty();
}

template <class E>
std::optional<E> ParseEnum(std::string_view text, bool ignoreCase = false) {
    const std::optional<int64_t> value = EnumerationOf<E>().Parse(text, ignoreCase);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

template <class E>
std::vector<E> ValuesOf() {
    std::vector<E> values;
    for (const Enumeration::Member& member : EnumerationOf<E>().Members())
        values.push_back(static_cast<E>(member.value));
    return values;
}

}
