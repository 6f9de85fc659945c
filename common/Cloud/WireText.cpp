/*
 * Builds JSON values for messages and reads them back with tolerance for what was left out: null
 * reads as an empty text, 0, false or no items. It also brings values into one order, so that
 * their texts can be compared, and converts between plain and URL-safe Base64.
 */
#include "common/Cloud/WireText.h"

#include "engine/Text/Digest.h"
#include "engine/Text/Numbers.h"

namespace Common::Wire {

Json ObjectOf(std::initializer_list<Json::Member> members) {
    Json object = Json::Object();
    for (const auto& [name, value] : members) object.Set(name, value);
    return object;
}

Json ArrayOf(const std::vector<std::string>& texts) {
    Json array = Json::Array();
    for (const std::string& text : texts) array.Add(text);
    return array;
}

std::string TextOf(const Json& value) {
    return value.IsNull() ? std::string() : value.AsText();
}

// The text "12" gives 12 like the number does, while "abc" throws.
int64_t NumberOf(const Json& value) {
    if (!value.IsText()) return value.IsNull() ? 0 : value.AsInteger();
    if (const auto number = ParseNumber<int64_t>(value.AsText())) return *number;
    throw JsonError("expected a whole number");
}

bool FlagOf(const Json& value) {
    return value.IsNumber() ? value.AsNumber() != 0 : !value.IsNull() && value.AsBool();
}

const std::vector<Json>& ItemsOf(const Json& value) {
    // Static, so that the returned reference stays valid for a missing list.
    static const std::vector<Json> none;
    return value.IsNull() ? none : value.Items();
}

// Lists keep their order, but their items are sorted within.
Json Sorted(const Json& value) {
    if (value.IsArray()) {
        Json array = Json::Array();
        for (const Json& item : value.Items()) array.Add(Sorted(item));
        return array;
    }
    if (!value.IsObject()) return value;
    std::vector<const Json::Member*> members;
    for (const Json::Member& member : value.Members()) members.push_back(&member);
    std::ranges::stable_sort(members, {}, [](const Json::Member* member) {
        // Length goes first, then the characters: "b" stands before "aa", and "aa" before "ab".
        return std::pair(member->first.size(), std::string_view(member->first));
    });
    Json object = Json::Object();
    for (const Json::Member* member : members) object.Set(member->first, Sorted(member->second));
    return object;
}

// The text "null" gives null too, so a caller can't tell it from a failure.
Json ParseOrNull(std::string_view text) {
    try {
        return Json::Parse(text);
    } catch (const JsonError&) {
        return {};
    }
}

std::string ToBase64Url(std::string_view data) {
    std::string text = ToBase64(data);
    std::erase(text, '=');
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text;
}

std::optional<std::string> FromBase64Url(std::string text) {
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    // Puts back the padding that was erased: 6 characters get two signs. The outer remainder makes
    // it none, not four, for a length of 8.
    return FromBase64(text.append((4 - text.size() % 4) % 4, '='));
}

}
