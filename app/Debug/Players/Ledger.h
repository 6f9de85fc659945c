#pragma once
#include "common/Analytics/AnalyticsPlatform.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "engine/Core/Random.h"
#include "player/Save/ClearAction.h"

#include <deque>

namespace Snorb {

struct ProgressionLoadArgs;
struct SeasonPassRewardClaimedArgs;

// Keeps the books of a player who is played by a program, and notes whatever does not add up: a balance that differs
// from the sum of what was earned and spent, progress that is gone, a reward that a dialog shows and that is paid twice or
// never, a price that stood nowhere, a counter that says something else than the player owns, a wait that is longer than it
// can be, something that was touched through what lies over it. It only looks.
class Ledger : public AnalyticsPlatform {
    DESCRIBED(Ledger, AnalyticsPlatform)
public:
    // What is carried from one start of the game to the next. Plain, so that it can outlive a process.
    struct Balance {
        bool isOpen = false;
        size_t account = 0;
        int coins = 0, stars = 0, cash = 0, levels = 0, kinds = 0; // kinds of Snorbels
    };
    struct Books : Balance {
        struct Payment {
            size_t earning = 0, gift = 0;
        };

        // From a level's start until he is back in the menu.
        struct Stake {
            int lives = 0, levels = 0; // before it; no life: none is at stake
            bool hasBegun = false;
        };

        void ChangeAccount(size_t to);

        bool isShared = false;           // another computer plays the account, too
        std::array<Balance, 6> others{}; // of accounts that were left on this computer
        int coinsEarned = 0, coinsSpent = 0;
        int boostsAtStake = 0; // taken into a level that has not been played yet
        int lives = 0;
        Stake stake;
        int unusedMoves = 0; // that he was given when he had none left
        Payment last;        // if the game has ended right after it
    };

    // Before the first step of each start.
    static Ledger& Open(Books& books);

    // One line each, since the last call.
    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }
    int StepsSinceEarning() const;
    // Of what is waited for now: a day's or an event's, or when a life comes.
    DateTime AnyEnd(RandomSource& chance) const;

    void SendLevelStart(Text, int, int) override { _beforeStart = {}; }
    void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                 Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                 Text transactionId) override;
    void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                  Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                  Text transactionId) override;

private:
    struct Earning {
        uint64_t step = 0;
        int amount = 0;
        std::string gift; // that was paid in this step for the first time; may be none
    };
    struct Currency {
        int AmountIn(const EventRewardParameter& goods) const;

        const char* name;
        EventRewardParameter reward; // that pays it
        int (*owned)();
        int (*worthInCash)(int) = nullptr; // at a season's end, which swaps what is left
        std::optional<int> balance;        // a step ago
        std::deque<Earning> earnings;
        int owed = 0; // by what was claimed in this step
        int wrongCounterSteps = 0;
        int price = 0; // that he has paid last, and when
        uint64_t priceStep = 0;
    };
    // A dialog with rewards, from its opening to its end.
    struct Showing {
        struct Share {
            int shown = 0, paidBefore = 0;
        };
        Ref<EventRewardDialog> dialog;
        std::string name;
        uint64_t step = 0; // of its opening
        bool paysAtClaim = false;
        std::string gift; // that it pays
        std::shared_ptr<bool> hasPaid = std::make_shared<bool>(false);
        std::vector<Share> shares; // of each currency
        bool isOver = false;
    };

    static std::vector<Currency> Currencies();
    void OnCloudRecord(const ProgressionLoadArgs& record);
    void OnPassStep(const SeasonPassRewardClaimedArgs& claimed);
    void Note(Currency& currency);
    // Whether all that was there before has just become cash.
    bool IsSwapped(const Currency& currency, int before) const;
    void CheckPrice(Currency& currency, int price);
    void WatchRewards();
    void CloseShowing(const Showing& showing);
    void CheckPaidAgain();
    void CloseStep();
    void Compare(const char* what, int& booked, int actual);
    void CheckGrowth(const char* what, int& booked, int actual);
    void CheckCounters();
    void CheckWaits();
    void CheckMoves();
    void CheckLives();
    void CheckTouch();

    Books* _books = nullptr;
    std::vector<std::string> _faults;
    struct {
        int coins = 0, stars = 0, cash = 0, coinsSpent = 0;
    } _step; // what it has brought, to whoever plays at its end
    std::optional<uint64_t> _earningStep;
    Books::Payment _beforeStart;
    std::string _paidAgain; // in this step, as before the start
    std::vector<Currency> _currencies = Currencies();
    std::vector<DateTime> _ends;
    std::optional<int> _moves; // in the level, a step ago
    std::string _gift;         // that was paid in this step for the first time
    std::string _screen;       // as the last finger found it
    Vector2 _screenSize;
    uint64_t _resizeStep = 0;
    bool _isAnotherBalance = false; // in this step, by a record or a change of accounts
    std::vector<Showing> _showings;
    bool _wasMenuLocked = false, _wasBoardHeld = false; // a step ago
    ClearAction _onStoreCleared{[this] {
        if (_books != nullptr) _books->ChangeAccount(0);
        _isAnotherBalance = true;
    }};
};

}
