/*
 * Cuts a text into lower-case words and tests them against the blocked lists, once as written and
 * once with swapped signs turned back into letters. ContainsAsync wraps the same test and reports
 * through the event.
 */
#include "app/Profile/Wording/BadWordManager.h"

#include "app/Profile/Wording/BlockedWordsData.h"
#include "common/Values/Lists.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Tasks/Routine.h"

namespace Snorb {

namespace {

bool IsSmall(char sign) {
    return sign >= 'a' && sign <= 'z';
}

bool IsCapital(char sign) {
    return sign >= 'A' && sign <= 'Z';
}

}

void BadWordManager::ContainsAsync(std::string text) {
    StartRoutine([this, text]() -> Routine {
        // The caller has returned by the time the event fires.
        co_await NextFrame();
        OnContainsComplete(text, Contains(text));
    });
}

bool BadWordManager::Contains(std::string_view text) const {
    // A digit may stand for a letter, or only end a word.
    for (const bool unswap : {false, true}) {
        const std::vector<std::string> words = WordsOf(text, unswap);
        // Joined without gaps, so a phrase is found across word borders: "ab cd" matches in
        // "xAb-Cdy".
        const std::string joined = TextUtility::Join(words, "");
        for (const std::string& phrase : _words->HardWordsWithSpaces) {
            if (joined.find(TextUtility::TrimAllWhitespace(phrase)) != joined.npos) return true;
        }
        // "f u c k"
        constexpr size_t Scrap = 2;
        std::string scraps;
        for (const std::string& word : words) {
            // Pieces of up to two letters pile up and a longer word clears the pile: "b-a-d" is
            // tested as "b", "ba" and "bad".
            scraps = word.size() <= Scrap ? scraps + word : "";
            if (IsBad(word) || IsBad(scraps)) return true;
        }
    }
    return false;
}

// A hard word also counts at the beginning or the end of another.
bool BadWordManager::IsBad(std::string word) const {
    if (Common::Contains(_words->SoftWords, word)) return true;
    for (const std::string& harmless : _harmless) {
        // The space keeps the letters on both sides from closing up into a new word.
        for (size_t at; (at = word.find(harmless)) != word.npos;) word.replace(at, harmless.size(), " ");
    }
    return std::ranges::any_of(_words->HardWords, [&](const std::string& hard) {
        return std::ranges::any_of(std::array{"", "s", "er", "ers", "ing"},
                                   [&](const char* ending) { return word.ends_with(hard + ending); }) ||
               word.starts_with(hard);
    });
}

std::vector<std::string> BadWordManager::WordsOf(std::string_view text, bool unswap) const {
    // Starts with one empty word, so that back() is valid. "BadName1" gives "bad", "name" and an
    // empty word, while "BAD" stays whole.
    std::vector<std::string> words(1);
    char before = 0;
    for (char sign : text) {
        if (unswap) sign = Unswapped(sign);
        const bool isLetter = IsSmall(sign) || IsCapital(sign);
        if (!isLetter || (IsCapital(sign) && IsSmall(before))) words.emplace_back();
        if (isLetter) words.back() += IsCapital(sign) ? char(sign - 'A' + 'a') : sign;
        before = sign;
    }
    return words;
}

char BadWordManager::Unswapped(char sign) const {
    for (const SwappableCharacter& letter : _words->SwappableCharacters) {
        // The first letter that lists the sign wins, and only swaps of a single character can
        // match.
        if (Common::Contains(letter.Swappables, std::string(1, sign))) return letter.Character[0];
    }
    return sign;
}

DESCRIBE(BadWordManager) {
    Field<&Self::_words>();
    Field<&Self::_harmless>();
}

}
