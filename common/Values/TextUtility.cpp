/*
 * Cleans, measures and cuts UTF-8 text for display and storage checks. The functions keep no state
 * and work on bytes, telling characters apart by their lead bytes, so nothing is decoded. Text
 * that is not valid UTF-8 passes through without an error.
 */
#include "common/Values/TextUtility.h"

#include "engine/Localisation/LocalisedText.h"

namespace Common {

namespace {

// How many bytes of white space the text begins with, for one character.
size_t WhitespaceLength(std::string_view text) {
    // The text must not be empty, which the loop of TrimAllWhitespace sees to.
    if (text[0] == ' ' || (text[0] >= '\t' && text[0] <= '\r')) return 1;
    // In UTF-8 these characters differ in their last byte alone, so comparing three bytes as text
    // covers the whole range.
    if (text.size() >= 3 && text.substr(0, 3) >= "\u2000" && text.substr(0, 3) <= "\u200A") return 3;
    for (std::string_view space :
         {"\xC2\x85", "\u00A0", "\u1680", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"}) {
        if (text.starts_with(space)) return space.size();
    }
    return 0;
}

}

std::string TextUtility::TrimAllWhitespace(std::string_view input) {
    std::string kept;
    while (!input.empty()) {
        const size_t space = WhitespaceLength(input);
        if (space == 0) kept += input[0];
        // A kept byte moves on by one, a white space by its full length. A character of several
        // bytes is thus copied byte by byte.
        input.remove_prefix(std::max<size_t>(space, 1));
    }
    return kept;
}

int TextUtility::CountLetters(std::string_view text) {
    // Bytes of the form 10xxxxxx continue a character and are not counted: "é" has two bytes and
    // counts as one.
    return int(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

std::string TextUtility::ShownName(std::string_view name, int mostLetters) {
    // Continuation bytes pass without using up the allowance, so a cut never splits a character:
    // "añb" with 2 letters keeps "añ", three bytes.
    size_t end = 0;
    while (end < name.size() && ((name[end] & 0xC0) == 0x80 || mostLetters-- > 0)) end++;
    std::string shown(name.substr(0, end));
    // The byte is taken as unsigned, or those of characters beyond ASCII would be negative and
    // turn into spaces.
    std::ranges::replace_if(shown, [](unsigned char letter) { return letter < ' '; }, ' ');
    return shown;
}

bool TextUtility::ValidJson(std::string_view json) {
    return !json.empty() && TrimAllWhitespace(json) != "{}";
}

std::string TextUtility::IdToFallbackPlayerName(std::string_view uuid) {
    // Digits are taken from the end of the id backwards, and places left over keep these: "a9b87"
    // gives "78945".
    std::string digits = "12345";
    size_t count = 0;
    for (auto at = uuid.rbegin(); at != uuid.rend() && count < digits.size(); ++at) {
        if (*at >= '0' && *at <= '9') digits[count++] = *at;
    }
    return "Player #" + digits;
}

std::vector<std::string> TextUtility::Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    if (text.empty()) return pieces;
    // A start equal to the size still counts, which yields the empty piece behind a final
    // separator: "a," becomes "a" and "".
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        pieces.emplace_back(text.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}

std::string TextUtility::Localise(const std::string& text) {
    return text.starts_with('@') ? LocalisedText(text.substr(1)).Text() : text;
}

std::string TextUtility::Join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (const std::string& piece : pieces) {
        // Compares addresses, not contents, so a later piece that equals the first still gets its
        // separator.
        if (&piece != &pieces.front()) text += separator;
        text += piece;
    }
    return text;
}

}
