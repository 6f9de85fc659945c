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
        co_await NextFrame();
        OnContainsComplete(text, Contains(text));
    });
}

bool BadWordManager::Contains(std::string_view text) const {
    // A digit may stand for a letter, or only end a word.
    for (const bool unswap : {false, true}) {
        const std::vector<std::string> words = WordsOf(text, unswap);
        std::string joined = TextUtility::Join(words, "");
        for (const std::string& soft : _words->SoftWords) {
            if (joined == soft || Common::Contains(words, soft)) return true;
        }
        for (const std::string& harmless : _harmless) {
            for (size_t at; (at = joined.find(harmless)) != joined.npos;)
                joined.replace(at, harmless.size(), " ");
        }
        for (const auto* list : {&_words->HardWords, &_words->HardWordsWithSpaces}) {
            for (const std::string& hard : *list) {
                if (joined.find(TextUtility::TrimAllWhitespace(hard)) != joined.npos) return true;
            }
        }
    }
    return false;
}

std::vector<std::string> BadWordManager::WordsOf(std::string_view text, bool unswap) const {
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
        if (Common::Contains(letter.Swappables, std::string(1, sign))) return letter.Character[0];
    }
    return sign;
}

DESCRIBE(BadWordManager) {
    Field("_words", &Self::_words);
    Field("_harmless", &Self::_harmless);
}

}
