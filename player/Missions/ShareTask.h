#pragma once
#include "common/Namespaces.h"

#include <string>

namespace Snorb {

// The names are stored.
enum class DailyTaskStatus { Locked, PendingUnlock, Unlocked, PendingRewards, Repeatable };

// One of the day's posts to share. It opens two hours after the one before was done, and shows its results for half
// an hour before it can be repeated. Its waits end by the clock alone.
class ShareTask {
public:
    static constexpr int UnlockCooldown = 7200, ResultsCooldown = 1800; // seconds

    ShareTask(int index, DailyTaskStatus status) : _index(index), _status(status) {}

    int Index() const { return _index; }
    DailyTaskStatus Status() const;
    // Of a wait that runs; else -1.
    int UnlockTimestamp() const { return Status() == DailyTaskStatus::PendingUnlock ? _waitEnd : -1; }
    int ResultsTimestamp() const { return Status() == DailyTaskStatus::PendingRewards ? _waitEnd : -1; }

    bool Completed() const {
        return Status() == DailyTaskStatus::PendingRewards || Status() == DailyTaskStatus::Repeatable;
    }
    bool Disabled() const {
        return Status() == DailyTaskStatus::Locked || Status() == DailyTaskStatus::PendingUnlock;
    }
    bool Claimable() const {
        return Status() == DailyTaskStatus::Unlocked || Status() == DailyTaskStatus::Repeatable;
    }
    std::string ToString() const;

    void Claim();
    bool Unlock();
    bool CheatSkipTimer();

    void Save() const;
    void Load();
    void ClearSave() const;

private:
    std::string Key(std::string_view name) const;

    int _index;
    DailyTaskStatus _status;
    int _waitEnd = -1;
};

}
