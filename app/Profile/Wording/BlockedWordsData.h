#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"

namespace Snorb {

// A letter of a blocked word, and what people write in its place.
struct SwappableCharacter {
    RECORD(SwappableCharacter)
    std::string Character;
    std::vector<std::string> Swappables;
};

// What may not stand in a player's name, all in small letters: content/tables/Profile/BlockedWords.json.
class BlockedWordsData : public DataAsset {
    DESCRIBED(BlockedWordsData, DataAsset)
public:
    using Words = std::vector<std::string>;

    Words SoftWords;           // only as whole words
    Words HardWords;           // at either end of a word, also spelt out; for the ProfanityValidator anywhere
    Words HardWordsWithSpaces; // anywhere
    std::vector<SwappableCharacter> SwappableCharacters;

    // Each word with every combination of swapped letters. Some come twice.
    Words GetWordsWithVariations(const Words& wordList) const;

protected:
    void OnLoaded() override;

private:
    void GetCombinations(std::string input, size_t index, Words& list) const;
};

}
