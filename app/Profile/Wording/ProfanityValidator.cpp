/*
 * Checks a text in three passes, from loose to strict, and stops at the first hit. Without a word
 * list nothing counts as profanity.
 */
#include "app/Profile/Wording/ProfanityValidator.h"

#include "app/Profile/Wording/BlockedWordsData.h"
#include "common/Values/Lists.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"

namespace Snorb {

namespace {

bool HoldsAny(const std::string& text, const BlockedWordsData::Words& words) {
    return std::ranges::any_of(words, [&](const std::string& word) { return text.find(word) != text.npos; });
}

}

bool ProfanityValidator::HasProfanity(std::string_view stringToCheck) const {
    if (_blockedWordsData == nullptr) return false;
    const std::string text = ToLower(stringToCheck);
    // Phrases are sought with their spaces in place. Hard words are sought with the spaces taken
    // out, so "b a d" is found as "bad". Soft words must fill the whole gap between two spaces.
    return HoldsAny(text, _blockedWordsData->HardWordsWithSpaces) ||
           HoldsAny(TextUtility::TrimAllWhitespace(text), _blockedWordsData->HardWords) ||
           std::ranges::any_of(TextUtility::Split(text, ' '), [&](const std::string& word) {
               return Contains(_blockedWordsData->SoftWords, word);
           });
}

DESCRIBE(ProfanityValidator) {
    Field<&Self::_blockedWordsData>("_textAssetBlockList");
}

}
