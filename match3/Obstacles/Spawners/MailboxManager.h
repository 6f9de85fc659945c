#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/GoalType.h"

namespace Match3 {

// Counts, for each goal, the items that mailboxes and their kin have promised and those that they have sent.
class MailboxManager : public Component {
    DESCRIBED(MailboxManager, Component)
public:
    static MailboxManager* Instance() { return _instance.Get(); }

    void AddToQueue(GoalType goalType) { _counts[goalType].queued++; }
    void Spawn(GoalType goalType); // a promised one is sent
    int GetSent(GoalType goalType) const;
    // What the goal needs that nobody has promised; with checkForClose, what has not been sent.
    int GetRemaining(GoalType goalType, bool checkForClose) const;
    void Reset() { _counts.clear(); }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    struct Counts {
        int queued = 0, spawned = 0;
    };

    static inline InstanceSlot<MailboxManager> _instance;
    std::map<GoalType, Counts> _counts;
};

}
