#pragma once
#include "tools/testers/Ledger.h"
#include "tools/testers/SensiblePlayer.h"

#include <set>

namespace Snorb {

// A sensible player who comes every morning and evening, from a new profile on, and keeps a diary. He starts the game anew
// each morning and leaves it open while his computer sleeps during the day. Once a month he plays for a day at another
// computer, where he owns the same. Every second month his own computer is his sister's for a while, who has an account of
// her own. Where he is stuck or the books of either do not add up, the driver fails.
class Regular {
public:
    struct Day {
        int levels = 0, snorbels = 0, coins = 0, cash = 0; // in the evening
        std::vector<std::string> news; // features that opened, areas and seasons that ended
        std::vector<std::string> popupsAtStart, longestRowOfPopups;
    };

    // Before the first step.
    Regular(Driver& driver, uint64_t seed);
    ~Regular();

    Day PlayDay();
    const Ledger::Books& Books() const { return _own.books; }

private:
    struct Account {
        Ledger::Books books;
        Json things; // when another one took over
    };

    void GoToOtherComputer();
    void PlayAsSister();
    void ChangeAccount(std::string_view button, std::string_view answer, Account& from, Account& to);
    void Sit(int tries, Day& day);
    void WatchPopups(Day& day);
    void NoteNews(Day& day);

    Driver& _driver;
    RandomSource _chance;
    SensiblePlayer _player;
    Account _own, _sisters;
    Ref<Ledger> _ledger;
    int _days = 0;
    bool _hasBeenAtOther = false;
    bool _isStart = true; // he has not yet done anything since the game came up
    std::set<std::string> _known;
    std::vector<Ref<Component>> _showing;
    std::vector<std::string> _row;
};

}
