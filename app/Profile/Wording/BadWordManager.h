#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class BlockedWordsData;

// The filter that sees through disguises: digits for letters, signs between them, words run together with capitals or
// spelt out. It looks for words: what two of them make together by chance is none.
class BadWordManager : public Component {
    DESCRIBED(BadWordManager, Component)
public:
    Event<const std::string&, bool> OnContainsComplete;

    // Answers in a later step, through the event.
    void ContainsAsync(std::string text);
    bool Contains(std::string_view text) const;

private:
    std::vector<std::string> WordsOf(std::string_view text, bool unswap) const;
    bool IsBad(std::string word) const;
    char Unswapped(char sign) const;

    Ref<BlockedWordsData> _words;
    std::vector<std::string> _harmless; // they hold a blocked word by chance
};

}
