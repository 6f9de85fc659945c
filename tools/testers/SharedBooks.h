#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

#include <optional>

namespace Snorb {

struct ProgressionLoadArgs;

// The books of an account that is played on several computers, one at a time, though a game may be left open: what was
// earned and spent on each of them makes what the player owns, once all have told the server. It only looks, like the Ledger.
class SharedBooks : public Component {
    DESCRIBED(SharedBooks, Component)
public:
    // Plain, so that it can outlive a process.
    struct Pages {
        struct Sum {
            int coins = 0, cash = 0;
            bool operator==(const Sum&) const = default;
        };
        struct Computer {
            Sum sum; // earned less spent here
            bool isSaved = true;
        };

        size_t account = 0; // none: closed
        Sum atFirst;
        std::array<Computer, 2> computers;
        size_t version = 0; // of the player's record, as it was written last
    };

    // For the computer that plays now, once its player is signed in.
    static SharedBooks& Open(Pages& pages, int computer);

    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }

private:
    void OnMerge(const Json& before, const Json& here, const Json& there);
    void OnCloudRecord(const ProgressionLoadArgs& record);
    std::optional<Pages::Sum> Owned() const; // while the account is here
    void Book();
    void CloseStep();

    Pages* _pages = nullptr;
    int _computer = 0;
    std::optional<Pages::Sum> _owned; // when it was last booked
    size_t _version = 0;
    std::vector<std::string> _faults;
};

}
