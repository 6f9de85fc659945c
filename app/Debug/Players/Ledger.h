#pragma once
#include "app/Save/StoredValues.h"
#include "common/Analytics/AnalyticsPlatform.h"

namespace Snorb {

struct ProgressionLoadArgs;

// Keeps the books of a player who is played by a program, and notes whatever does not add up: a balance that differs
// from the sum of what was earned and spent, progress that is gone, a payment that comes twice, a wait that is longer than
// it can be, something that was touched through what lies over it. It only looks.
class Ledger : public AnalyticsPlatform {
    DESCRIBED(Ledger, AnalyticsPlatform)
public:
    // What is carried from one start of the game to the next. Plain, so that it can outlive a process.
    struct Books {
        bool isOpen = false;
        bool isShared = false; // another computer plays the account, too
        size_t account = 0;
        int coins = 0, stars = 0, cash = 0, levels = 0, kinds = 0; // kinds of Snorbels
        int coinsEarned = 0, coinsSpent = 0;
        size_t lastEarning = 0; // if the game has ended right after it
    };

    // Before the first step of each start.
    static Ledger& Open(Books& books);

    // One line each, since the last call.
    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }
    int StepsSinceEarning() const;

    void SendLevelStart(Text, int, int) override { _earningBeforeStart = 0; }
    void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                 Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                 Text transactionId) override;
    void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                  Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                  Text transactionId) override;

private:
    void OnCloudRecord(const ProgressionLoadArgs& record);
    void CloseStep();
    void Compare(const char* what, int& booked, int actual);
    void CheckGrowth(const char* what, int& booked, int actual);
    void CheckCounter();
    void CheckWaits();
    void CheckTouch();

    Books* _books = nullptr;
    std::vector<std::string> _faults;
    struct {
        int coins = 0, cash = 0;
    } _before; // this step
    std::optional<uint64_t> _earningStep;
    size_t _earningBeforeStart = 0;
    int _wrongCounterSteps = 0;
    bool _wasMenuLocked = false, _wasBoardHeld = false; // a step ago
    ClearAction _onStoreCleared{[this] {
        if (_books != nullptr) *_books = {};
    }};
};

}
