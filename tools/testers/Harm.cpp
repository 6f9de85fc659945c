/*
 * Damages a text in a chosen way. Spoil answers the harms to the whole text at once; for the
 * others it parses the text as JSON, and SpoilWithin walks the tree, copying it, until SpoilValue
 * changes the single values. One random source made from the seed goes through the whole walk, so
 * the order in which values are visited decides what each draw hits.
 */
#include "tools/testers/Harm.h"

#include "engine/Core/Json.h"
#include "engine/Core/Random.h"

#include <limits>
#include <optional>

namespace Snorb {

namespace {

constexpr const char* Nonsense = "<b>{0} \xF0\x9F\x90\x9B %s_,_-1";

std::optional<Json> StructureIn(const std::string& text) {
    try {
        Json json = Json::Parse(text);
        // A bare number or quoted word may parse too, but counts as plain text here: only objects
        // and lists have an inside to walk.
        if (json.IsObject() || json.IsArray()) return json;
    } catch (const JsonError&) {
    }
    return std::nullopt;
}

int NumberFor(Harm harm) {
    return harm == Harm::Huge ? std::numeric_limits<int>::max() : harm == Harm::Negative ? -7 : 0;
}

// Numbers also stand in texts: alone, in lists with commas, and as the year of a date.
std::string WithOtherNumbers(const std::string& text, Harm harm) {
    constexpr const char* Digits = "0123456789";
    const bool isDate = text.find(':') != text.npos;
    // Words with digits but no comma stay: "level12" is left alone, while "10,20" becomes "0,0"
    // under Zero.
    if (!isDate && text.find_first_not_of("0123456789-") != text.npos && text.find(',') == text.npos)
        return text;
    std::string result;
    size_t done = 0;
    for (size_t begin; (begin = text.find_first_of(Digits, done)) != text.npos;) {
        // Digits that reach the end of the text give npos, which is cut to its size.
        const size_t end = std::min(text.find_first_not_of(Digits, begin), text.size());
        result += text.substr(done, begin - done);
        if (!isDate) {
            result += std::to_string(NumberFor(harm));
        } else if (end - begin == 4 && harm != Harm::Zero) {
            result += harm == Harm::Huge ? "9999" : "0001";
        } else {
            result += text.substr(begin, end - begin);
        }
        done = end;
    }
    return result + text.substr(done);
}

Json SpoilValue(const Json& value, Harm harm, RandomSource& chance) {
    const bool isBool = value.GetKind() == Json::Kind::Bool;
    switch (harm) {
    case Harm::NullValues:
        return nullptr;
    case Harm::WrongValues:
        return value.IsText() ? Json(7) : Json(Nonsense);
    case Harm::Negative:
    case Harm::Zero:
    case Harm::Huge:
        if (value.IsText()) return WithOtherNumbers(value.AsText(), harm);
        return value.IsNumber() ? Json(NumberFor(harm)) : value;
    case Harm::Scattered: {
        // The upper bound is excluded, so about one value in three is changed.
        if (chance.Range(0, 3) > 0) return value;
        if (isBool) return !value.AsBool();
        // Goes one level deeper at most, as the harm passed on is not Scattered.
        const Json other =
            SpoilValue(value, std::array{Harm::Negative, Harm::Zero, Harm::Huge}[chance.Range(0, 3)], chance);
        return other == value && value.IsText() && chance.Range(0, 3) == 0 ? Json(Nonsense) : other;
    }
    default:
        return value;
    }
}

Json SpoilWithin(const Json& json, Harm harm, RandomSource& chance) {
    if (json.IsObject()) {
        Json result = Json::Object();
        for (const auto& [name, value] : json.Members()) {
            const bool isLost = harm == Harm::NullMembers && (value.IsObject() || value.IsArray());
            result.Set(name, isLost ? Json() : SpoilWithin(value, harm, chance));
        }
        return result;
    }
    if (json.IsArray()) {
        Json result = Json::Array();
        if (harm == Harm::EmptyLists) return result;
        for (const Json& item : json.Items()) {
            // About one item in eight is dropped; without Scattered no number is drawn.
            if (harm != Harm::Scattered || chance.Range(0, 8) > 0)
                result.Add(SpoilWithin(item, harm, chance));
        }
        // The items stay, and a null follows them.
        if (harm == Harm::NullItems) result.Add(nullptr);
        return result;
    }
    // JSON held in a text is spoilt inside and written back as a text, so the outer shape stays.
    if (const auto inner = json.IsText() ? StructureIn(json.AsText()) : std::nullopt)
        return SpoilWithin(*inner, harm, chance).ToText();
    return SpoilValue(json, harm, chance);
}

}

std::string Spoil(const std::string& text, Harm harm, uint64_t seed) {
    const std::optional<Json> json = StructureIn(text);
    switch (harm) {
    case Harm::Missing:
    case Harm::Empty:
        return "";
    case Harm::WrongKind:
        return "7";
    case Harm::Garbage:
        return Nonsense;
    case Harm::Cut:
        // Of 9 characters 6 are left.
        return text.substr(0, text.size() * 2 / 3);
    case Harm::OtherShape:
        return !json ? text : json->IsObject() ? "[1, [], {}]" : R"({"a": 1})";
    case Harm::Hollow:
        return json && json->IsObject() ? "{}" : text;
    default:
        break;
    }
    RandomSource chance(seed);
    if (!json) {
        const bool isOfNumbers = harm == Harm::Negative || harm == Harm::Zero || harm == Harm::Huge;
        return isOfNumbers ? WithOtherNumbers(text, harm) : text;
    }
    const Json spoilt = SpoilWithin(*json, harm, chance);
    // An untouched tree gives back the text as it came, with its own spacing.
    return spoilt == *json ? text : spoilt.ToText();
}

}
