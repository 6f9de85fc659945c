#pragma once
#include "match3/Goals/LevelGoal.h"

namespace Snorb {

// Works out from what comes to the board and goes what each goal should have counted, without asking those who
// count. For tests and tools; it is made when the board stands, and looks at it after every step.
class GoalAudit {
public:
    GoalAudit() : _obstaclesAtStart(CountObstacles()) {}

    void Watch();
    // When the board rests and nothing flies: the first goal that disagrees, in one line; else empty.
    std::string FindMistake() const;

private:
    using Counts = std::map<std::pair<GoalType, PieceType>, int>;
    using Things = std::map<uint64_t, std::pair<GoalType, PieceType>>; // by id

    static Counts CountObstacles();
    static void AddPassingThings(Things& things);
    static int CountSent(GoalType goal);
    int CountGone(const LevelGoal& goal) const;

    Counts _obstaclesAtStart;
    Things _passingThings; // all that there were
};

}
