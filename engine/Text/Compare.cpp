/*
 * Compares and converts UTF-8 texts without regard to the user's locale. To ignore case, both
 * sides are folded, plain ASCII by a quick path and the rest by ICU; the two treat ASCII letters
 * alike, so their results can be compared with each other. Names are ordered by ICU's root
 * collation, and bytes settle its ties.
 */
#include "engine/Text/Compare.h"

#include <unicode/coll.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

namespace Engine {

static bool IsAscii(std::string_view text) {
    return std::none_of(text.begin(), text.end(), [](char c) { return c & 0x80; });
}

static icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int32_t>(text.size())));
}

static char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

static std::string Folded(std::string_view text) {
    std::string folded;
    if (IsAscii(text)) {
        folded.resize(text.size());
        std::transform(text.begin(), text.end(), folded.begin(), Lower);
    } else {
        Wide(text).foldCase().toUTF8String(folded);
    }
    return folded;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    if (a.size() == b.size() &&
        std::equal(a.begin(), a.end(), b.begin(), [](char x, char y) { return Lower(x) == Lower(y); })) {
        return true;
    }
    // Lengths may differ here, because folding can change them: "ß" becomes "ss". Two ASCII texts
    // that failed above are different and need no folding.
    return (!IsAscii(a) || !IsAscii(b)) && Folded(a) == Folded(b);
}

bool ContainsIgnoreCase(std::string_view text, std::string_view part) {
    return Folded(text).find(Folded(part)) != std::string::npos;
}

bool StartsWithIgnoreCase(std::string_view text, std::string_view start) {
    return Folded(text).starts_with(Folded(start));
}

std::string ToUpper(std::string_view text) {
    std::string upper;
    // The root locale turns "i" into "I" even on a device set to Turkish.
    return Wide(text).toUpper(icu::Locale::getRoot()).toUTF8String(upper);
}

std::string ToLower(std::string_view text) {
    std::string lower;
    return Wide(text).toLower(icu::Locale::getRoot()).toUTF8String(lower);
}

int CompareNames(std::string_view a, std::string_view b) {
    static const std::unique_ptr<const icu::Collator> order = [] {
        UErrorCode status = U_ZERO_ERROR;
        std::unique_ptr<const icu::Collator> made(
            icu::Collator::createInstance(icu::Locale::getRoot(), status));
        return U_SUCCESS(status) ? std::move(made) : nullptr;
    }();
    if (order) {
        UErrorCode status = U_ZERO_ERROR;
        const int result =
            order->compareUTF8(icu::StringPiece(a.data(), static_cast<int32_t>(a.size())),
                               icu::StringPiece(b.data(), static_cast<int32_t>(b.size())), status);
        // Texts that the collator holds equal may still differ in their bytes. Comparing those
        // keeps a map with NameOrder from taking them for one key, and also gives an order if no
        // collator could be made.
        if (result != 0) return result;
    }
    return a.compare(b);
}

}
