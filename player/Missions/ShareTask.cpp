/*
 * Leads a task from Locked through a wait to Unlocked, and by each claim through a second wait to
 * Repeatable. No timer runs: the stored status stays at the pending one, and Status works out from
 * the clock whether the wait is over. Claim, Unlock and CheatSkipTimer change only the object, so
 * the caller must Save.
 */
#include "player/Missions/ShareTask.h"

#include "common/Time/TimeUtility.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Store/DeviceStore.h"

namespace Snorb {

using enum DailyTaskStatus;

DailyTaskStatus ShareTask::Status() const {
    if (_status == PendingRewards && !Waits::GoesOnUntil(_waitEnd, ResultsCooldown)) return Repeatable;
    if (_status == PendingUnlock && !Waits::GoesOnUntil(_waitEnd, UnlockCooldown)) return Unlocked;
    return _status;
}

std::string ShareTask::ToString() const {
    return Format("Share post task index '{0}' status '{1}'", _index, Status());
}

void ShareTask::Claim() {
    // Claimable asks Status, so a task whose unlock wait has just run out can be claimed while
    // _status still says PendingUnlock.
    if (!Claimable()) return Log::Warning(Format("Failed to claim DailyTask due to state: '{0}'", Status()));
    _status = PendingRewards;
    _waitEnd = TimeUtility::DateToTimestamp(Clock::UtcNow().AddSeconds(ResultsCooldown));
}

bool ShareTask::Unlock() {
    if (_status != Locked) {
        Log::Warning("Failed to unlock DailyTask, not in Locked state");
        return false;
    }
    _status = PendingUnlock;
    // Both waits share _waitEnd, as only one can run at a time; _status tells which.
    _waitEnd = TimeUtility::DateToTimestamp(Clock::UtcNow().AddSeconds(UnlockCooldown));
    return true;
}

bool ShareTask::CheatSkipTimer() {
    const DailyTaskStatus status = Status();
    if (status != PendingRewards && status != PendingUnlock) {
        Log::Info(Format("{0} No timer to skip for status '{1}'", ToString(), status));
        return false;
    }
    _waitEnd = -1;
    // ToString already shows the new status here, so the timer's name comes from the status taken
    // before.
    Log::Info(Format("Daily coins cheat: {0} skipped {1} timer", ToString(),
                     status == PendingRewards ? "results" : "unlock"));
    return true;
}

std::string ShareTask::Key(std::string_view name) const {
    return Format("ShareTask-{0}-{1}", _index, name);
}

void ShareTask::Save() const {
    Kept<int>(Key("UnlockTimestamp")).Set(UnlockTimestamp());
    Kept<int>(Key("ResultsTimestamp")).Set(ResultsTimestamp());
    // Stores the status of the moment: an unlock wait that is over is saved as Unlocked, with -1
    // for both times.
    Kept<std::string>(Key("Status")).Set(NameOf(Status()));
}

void ShareTask::Load() {
    // A name that can't be read as a status leaves the task Locked.
    _status = ParseEnum<DailyTaskStatus>(Kept<std::string>(Key("Status")).Get()).value_or(Locked);
    _waitEnd = Kept<int>(Key(_status == PendingUnlock ? "UnlockTimestamp" : "ResultsTimestamp"), -1).Get();
    Log::Info("Loaded ShareTask: " + ToString());
}

void ShareTask::ClearSave() const {
    // These names must match those in Save and Load. The object itself keeps its state.
    for (const char* name : {"UnlockTimestamp", "ResultsTimestamp", "Status"}) DeviceStore::Delete(Key(name));
}

}
