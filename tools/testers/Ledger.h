#pragma once
#include "common/Analytics/AnalyticsPlatform.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "engine/Core/Random.h"
#include "player/Save/ClearAction.h"

#include <set>

namespace Snorb {

struct ProgressionLoadArgs;
struct SeasonPassRewardClaimedArgs;

// Keeps the books of a player who is played by a program. Each change of what he owns says what it is for; the books hold
// that against his balances, against what was promised and against the prices, and note whatever does not add up. They also
// note progress that is gone, a counter that says something else than the player owns, a wait that is longer than it can be,
// and something that was touched through what lies over it. The Ledger only looks.
class Ledger : public AnalyticsPlatform {
    DESCRIBED(Ledger, AnalyticsPlatform)
public:
    // What is carried from one start of the game to the next. Plain, so that it can outlive a process.
    struct Balance {
        bool isOpen = false;
        size_t account = 0;
        int coins = 0, stars = 0, cash = 0, levels = 0, kinds = 0; // kinds of Snorbels
        int moves = 0;                                             // that were paid for and not made
    };
    struct Books : Balance {
        void ChangeAccount(size_t to);

        bool isShared = false;           // another computer plays the account, too
        std::array<Balance, 6> others{}; // of accounts that were left on this computer
        int coinsEarned = 0, coinsSpent = 0;
    };

    // Before the first step of each start.
    static Ledger& Open(Books& books);

    // One line each, since the last call.
    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }
    int StepsSinceEarning() const;
    // Of what is waited for now: a day's or an event's, or when a life comes.
    DateTime AnyEnd(RandomSource& chance) const;

    void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                 Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                 Text transactionId) override;
    void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                  Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                  Text transactionId) override;

protected:
    void OnStarted() override;

private:
    struct Currency {
        void Change(int change);

        const char* name;
        EventRewardParameter reward; // that pays it
        int earned = 0, owed = 0;    // in this step
        std::vector<int> spent;      // in this step
        std::set<int> payments;      // what a step has brought
        int wrongCounterSteps = 0;
        int price = 0; // that he has paid last, and when
        uint64_t priceStep = 0;
    };
    enum { Coins, Cash };

    void Owe(const EventRewardParameter& goods);
    void OnPurchasePaid(const std::string& productId);
    void OnPassStep(const SeasonPassRewardClaimedArgs& claimed);
    void OnCloudRecord(const ProgressionLoadArgs& record);
    void CloseStep();
    bool HasChangedAccount();
    void CheckTouch();
    void CheckChanges();
    void CheckPrice(Currency& currency, int price);
    void CheckLevels();
    void CheckMoves();
    void CheckDialogs();
    void CheckCounters();
    void CheckWaits();
    void Compare(const char* what, int& booked, int actual);
    void CheckGrowth(const char* what, int& booked, int actual);

    Books* _books = nullptr;
    std::vector<std::string> _faults;
    std::vector<Currency> _currencies{{"coins", EventRewardParameter::Of(EventRewardType::Coins)},
                                      {"cash", EventRewardParameter::Of(EventRewardType::GreenCash)},
                                      {"keys", EventRewardParameter::OfCustom("Key")},
                                      {"tickets", EventRewardParameter::OfCustom("Ticket")},
                                      {"tokens", EventRewardParameter::OfCustom("SeasonToken")}};
    struct {
        int coins = 0, stars = 0, cash = 0;
        bool hasLife = false, hasPaidToGoOn = false;
        std::string giftAgain;      // one that was paid before
    } _step;                        // what it has brought, to whoever plays at its end
    bool _isAnotherBalance = false; // in this step, by a record or a change of accounts
    std::optional<uint64_t> _earningStep;
    std::set<uint64_t> _dialogs; // that were looked at
    std::vector<DateTime> _ends;
    std::string _screen; // as the last finger found it
    Vector2 _screenSize;
    uint64_t _resizeStep = 0;
    bool _wasMenuLocked = false, _wasBoardHeld = false; // a step ago
    ClearAction _onStoreCleared{[this] {
        if (_books != nullptr) _books->ChangeAccount(0);
        _isAnotherBalance = true;
    }};
};

}
