/*
 * Builds and searches the table of an enumeration's names. Read cuts the names out of a signature,
 * appends them with their values and sorts the whole table again, so it may be called more than
 * once. Name relies on that order for its binary search, while Parse goes through the names and
 * then tries a number.
 */
#include "engine/Core/Enumeration.h"

#include <charconv>

namespace Engine {

void Enumeration::Read(std::string_view signature, const int64_t* values, size_t count) {
    // "... V = <Common::Color::Red, (Common::Color)1, ...>]": what has no name is written as a cast.
    signature.remove_prefix(signature.rfind('<') + 1);
    signature = signature.substr(0, signature.rfind('>'));
    for (size_t i = 0; i < count; i++) {
        const size_t end = signature.find(", ");
        const std::string_view item = signature.substr(0, end);
        signature.remove_prefix(end == signature.npos ? signature.size() : end + 2);
        // "Common::Color::Red" gives "Red", while "(Common::Color)1" gives "Color)1" and is
        // dropped for its bracket.
        const std::string_view name = item.substr(item.rfind(':') + 1);
        const char last = name.empty() ? '0' : name.front();
        if (last == '(' || last == '-' || std::isdigit(static_cast<unsigned char>(last)) ||
            name.find(')') != name.npos)
            continue;
        _members.push_back({values[i], std::string(name)});
    }
    // Name searches by the same unsigned comparison, in which -1 comes after 127. The two must
    // change together.
    std::sort(_members.begin(), _members.end(),
              [](const Member& a, const Member& b) { return uint64_t(a.value) < uint64_t(b.value); });
}

std::string_view Enumeration::Name(int64_t value) const {
    const auto found =
        std::lower_bound(_members.begin(), _members.end(), value, [](const Member& member, int64_t v) {
            return uint64_t(member.value) < uint64_t(v);
        });
    return found != _members.end() && found->value == value ? std::string_view(found->name)
                                                            : std::string_view();
}

std::optional<int64_t> Enumeration::Parse(std::string_view text, bool ignoreCase) const {
    const auto same = [ignoreCase](char a, char b) {
        return a == b || (ignoreCase && std::tolower(static_cast<unsigned char>(a)) ==
                                            std::tolower(static_cast<unsigned char>(b)));
    };
    for (const Member& member : _members) {
        if (std::equal(text.begin(), text.end(), member.name.begin(), member.name.end(), same))
            return member.value;
    }
    // The number has to use up the whole text: "12" gives 12, "12x" nothing. It need not belong to
    // a member.
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && !text.empty() ? std::optional(number)
                                                                                     : std::nullopt;
}

}
