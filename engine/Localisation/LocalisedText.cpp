/*
 * Turns a table entry and its arguments into the text to show, with ICU's message formatting. A
 * path is split into table and entry once; each call of Text then fetches the message from
 * Localisation and fills it in Filled, so the result follows the selected locale. Arguments go in
 * under the names "0", "1" and so on, next to the named variables. Whatever goes wrong, something
 * readable comes back: the path for a missing entry, the raw message for one that ICU refuses.
 */
#include "engine/Localisation/LocalisedText.h"

#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Localisation/Localisation.h"
#include "engine/Text/Format.h"
#include <unicode/locid.h>
#include <unicode/messagepattern.h>
#include <unicode/msgfmt.h>

namespace Engine {

// Keeps a copy, so later changes to the original's variables do not show here. Its wording is
// still looked up at each filling, through ValueOf.
TextArgument::TextArgument(const LocalisedText& value)
    : kind(Kind::Localised), localised(std::make_shared<LocalisedText>(value)) {}

LocalisedText::LocalisedText(std::string_view path) {
    const auto slash = path.find('/');
    // Only the first slash divides: "Shop/a/b" is entry "a/b" of table "Shop", and "free_offer" is
    // an entry of "Game".
    _table = slash == path.npos ? std::string_view(DefaultTable) : path.substr(0, slash);
    _entry = path.substr(slash == path.npos ? 0 : slash + 1);
    // "Shop/" names no entry, so it becomes equal to a default LocalisedText.
    if (_entry.empty()) _table.clear();
}

static icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int32_t>(text.size())));
}

static icu::Formattable ValueOf(const TextArgument& argument) {
    switch (argument.kind) {
    case TextArgument::Kind::Integer:
        return icu::Formattable(argument.integer);
    case TextArgument::Kind::Number:
        return icu::Formattable(argument.number);
    case TextArgument::Kind::Flag:
        // A select in a message compares words, so a flag goes in as the word that its branch is
        // named by.
        return icu::Formattable(Wide(argument.integer ? "true" : "false"));
    case TextArgument::Kind::Text:
        return icu::Formattable(Wide(argument.text));
    case TextArgument::Kind::Localised:
        return icu::Formattable(Wide(argument.localised->Text()));
    }
    return {};
}

// ICU groups the digits of a number in a bare "{0}", which would turn level 1200 into "1,200": such a place
// gets a format of its own. Who wants groups writes "{0, number}".
static icu::UnicodeString WithPlainNumbers(const icu::UnicodeString& message,
                                           const icu::MessagePattern& pattern,
                                           const std::vector<icu::UnicodeString>& names,
                                           const std::vector<icu::Formattable>& values) {
    icu::UnicodeString result = message;
    // From the end, so that the places before keep theirs.
    for (int32_t i = pattern.countParts() - 1; i > 0; i--) {
        const icu::MessagePattern::Part& end = pattern.getPart(i);
        if (end.getType() != UMSGPAT_PART_TYPE_ARG_LIMIT || end.getArgType() != UMSGPAT_ARG_TYPE_NONE)
            continue;
        const icu::UnicodeString name = pattern.getSubstring(pattern.getPart(i - 1));
        const auto found = std::find(names.begin(), names.end(), name);
        if (found == names.end() || !values[found - names.begin()].isNumeric()) continue;
        // The index is that of the closing brace: "Level {0}" becomes "Level {0,number,0.######}",
        // and 1200 reads "Level 1200". Up to six decimals are kept. Places filled with text, and
        // those that nothing fills, are left as they are.
        result.insert(end.getIndex(), u",number,0.######");
    }
    return result;
}

std::string LocalisedText::Text() const {
    return Filled(_arguments);
}

std::string LocalisedText::Filled(const std::vector<TextArgument>& arguments) const {
    if (IsEmpty()) return "";
    const std::string* const message = Localisation::Find(_table, _entry);
    if (!message) return Path();
    // Such a text never passes through ICU, so its apostrophes stay as written. In a message with
    // places, ICU reads two apostrophes as one and may take a single one before a brace as a
    // quote.
    if (message->find('{') == std::string::npos) return *message;

    // The two lists run in parallel: the value at an index belongs to the name at the same index.
    std::vector<icu::UnicodeString> names;
    std::vector<icu::Formattable> values;
    for (std::size_t i = 0; i < arguments.size(); i++) {
        names.push_back(Wide(std::to_string(i)));
        values.push_back(ValueOf(arguments[i]));
    }
    for (const auto& [name, value] : _variables) {
        names.push_back(Wide(name));
        values.push_back(ValueOf(value));
    }

    UErrorCode status = U_ZERO_ERROR;
    const icu::UnicodeString wide = Wide(*message);
    const icu::MessagePattern pattern(wide, nullptr, status);
    icu::UnicodeString result;
    if (U_SUCCESS(status)) {
        const icu::Locale locale =
            icu::Locale::createFromName((Localisation::Locale() + "@numbers=latn").c_str());
        icu::MessageFormat format(WithPlainNumbers(wide, pattern, names, values), locale, status);
        format.format(names.data(), values.data(), static_cast<int32_t>(names.size()), result, status);
    }
    // One status runs through parsing, building and formatting, so a failure in any of them ends
    // here.
    if (U_FAILURE(status)) {
        // A text for Format, such as "{0:n0}", is none of ICU's; it is a mistake only if it should be filled
        // here.
        if (!names.empty())
            Log::Error(Format("The text {0} cannot be filled: {1}", Path(), u_errorName(status)));
        return *message;
    }
    std::string text;
    return result.toUTF8String(text);
}

std::string LocalisedText::FindMistake(std::string_view message) {
    UErrorCode status = U_ZERO_ERROR;
    UParseError place;
    const icu::MessagePattern pattern(Wide(message), &place, status);
    if (U_SUCCESS(status)) return "";
    std::string near;
    icu::UnicodeString(place.postContext).toUTF8String(near);
    // ICU counts from 0 and the message from 1: offset 4 is reported as character 5.
    return Format("{0} at character {1}, before \"{2}\"", u_errorName(status), place.offset + 1, near);
}

std::string ToText(const LocalisedText& text) {
    return text.Text();
}

Json CustomValue<LocalisedText>::ToJson(const LocalisedText& text) {
    // Path() of an empty text would be "/", hence the special case. Arguments and variables are
    // not written.
    return text.IsEmpty() ? "" : text.Path();
}

void CustomValue<LocalisedText>::FromJson(LocalisedText& text, const Json& json) {
    // The whole value is replaced, so arguments and variables set before are gone. Null gives an
    // empty text.
    text = LocalisedText(std::string_view(json.IsNull() ? std::string() : json.AsText()));
}

}
