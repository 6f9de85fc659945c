#pragma once
#include "common/Analytics/AnalyticsPlatform.h"

namespace Snorb {

struct ProgressionLoadArgs;

// The books of an account that is played on several computers, one at a time, though a game may be left open: what was
// earned and spent on each of them makes what the player owns, once all have told the server. It only looks, like the Ledger.
class SharedBooks : public AnalyticsPlatform {
    DESCRIBED(SharedBooks, AnalyticsPlatform)
public:
    // Plain, so that it can outlive a process.
    struct Pages {
        struct Sum {
            int coins = 0, cash = 0;
        };
        struct Computer {
            Sum sum; // earned less spent here
            bool isSaved = true;
        };

        size_t account = 0; // none: closed
        Sum atFirst;
        std::array<Computer, 2> computers;
        // Of the player's record, as they were written: the latest, and those before it.
        size_t version = 0;
        std::array<size_t, 500> versions{};
        size_t versionCount = 0;
    };

    // For the computer that plays now, once its player is signed in.
    static SharedBooks& Open(Pages& pages, int computer);

    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }

    void SendEarnVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                 Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                 Text transactionId) override;
    void SendSpendVirtualCurrency(Text currencyName, Text source, Text subsource, int amount, int balance,
                                  Text itemType, Text itemSubtype, Text itemName, int itemCount, Text details,
                                  Text transactionId) override;

private:
    void OnMerge(const Json& before, const Json& here, const Json& there);
    void OnCloudRecord(const ProgressionLoadArgs& record);
    void BookStep();
    void CloseStep();

    Pages* _pages = nullptr;
    int _computer = 0;
    Pages::Sum _step; // what this step has brought
    size_t _version = 0;
    std::vector<std::string> _faults;
};

}
