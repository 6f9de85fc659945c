/*
 * Keeps one tally per goal that all mailboxes share, so that hits on different mailboxes draw on
 * the same remainder.
 */
#include "match3/Obstacles/Spawners/MailboxManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

void MailboxManager::Spawn(GoalType goalType) {
    const auto found = _counts.find(goalType);
    if (found == _counts.end())
        return Log::Error("Missing queue dict entry for " + std::string(NameOf(goalType)));
    // Moving one from queued to spawned leaves their sum as it was, so the remainder for new hits
    // stays the same and only the one for closing falls.
    found->second.queued--;
    found->second.spawned++;
}

int MailboxManager::GetSent(GoalType goalType) const {
    const auto found = _counts.find(goalType);
    return found != _counts.end() ? found->second.spawned : 0;
}

int MailboxManager::GetRemaining(GoalType goalType, bool checkForClose) const {
    const LevelGoal* goal = GameModeMatch3::Instance()->GetGoal(goalType);
    if (goal == nullptr) return 0;
    const auto found = _counts.find(goalType);
    const Counts counts = found != _counts.end() ? found->second : Counts();
    // With a threshold of 10, 4 spawned and 3 queued, 3 remain for new hits and 6 for the closing
    // check.
    return std::max(0, goal->Threshold() - counts.spawned - (checkForClose ? 0 : counts.queued));
}

DESCRIBE(MailboxManager) {}

}
