/*
 * Holds the word lists that the name filters read, rejects unusable entries on loading, and can
 * spell out a word's variations by recursion over its letters.
 */
#include "app/Profile/Wording/BlockedWordsData.h"

#include "common/Values/Lists.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"

namespace Snorb {

BlockedWordsData::Words BlockedWordsData::GetWordsWithVariations(const Words& wordList) const {
    Words variations;
    for (const std::string& word : wordList) GetCombinations(word, 0, variations);
    return variations;
}

void BlockedWordsData::GetCombinations(std::string input, size_t index, Words& list) const {
    if (index >= input.size()) {
        list.push_back(std::move(input));
        return;
    }
    // First the letter stays as it is, then each swap takes its place. With "4" for a, "ab" gives
    // "ab", "4b", "4b": once from here, once from the end of the recursion.
    GetCombinations(input, index + 1, list);
    const auto* letter = FindBy(SwappableCharacters, &SwappableCharacter::Character, input.substr(index, 1));
    if (letter == nullptr) return;
    for (const std::string& swappable : letter->Swappables) {
        input.replace(index, 1, swappable);
        list.push_back(input);
        GetCombinations(input, index + 1, list);
    }
}

void BlockedWordsData::OnLoaded() {
    for (const Words* words : {&SoftWords, &HardWords, &HardWordsWithSpaces}) {
        for (const std::string& word : *words) {
            if (word.empty()) throw ContentError("BlockedWords", 0, "an empty word would block every name");
            // Both filters lower the text before comparing, so a word with a capital could never
            // match. The first bad entry stops the loading.
            if (word != ToLower(word))
                throw ContentError("BlockedWords", 0, word + " must stand in small letters");
        }
    }
}

DESCRIBE(SwappableCharacter) {
    Field<&Self::Character>();
    Field<&Self::Swappables>();
}

DESCRIBE(BlockedWordsData) {
    Field<&Self::SoftWords>();
    Field<&Self::HardWords>();
    Field<&Self::HardWordsWithSpaces>();
    Field<&Self::SwappableCharacters>();
}

}
