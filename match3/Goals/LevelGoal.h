#pragma once
#include "engine/Core/Object.h"
#include "match3/Goals/GoalType.h"

namespace Match3 {

// The share of a goal in any colour that the spawners deliver in one.
struct SplitObstaclePieceGoalColorInfo {
    RECORD(SplitObstaclePieceGoalColorInfo)
    std::string SplitColorType;
    int SplitThreshold = 0;
};

// One thing that a level asks for.
struct LevelGoal {
    RECORD(LevelGoal)
    GoalType _goalType = GoalType::NONE;
    mutable int _threshold = 0;
    std::string _colorPieceType; // DISCO: any colour counts
    std::vector<SplitObstaclePieceGoalColorInfo> _splitObstaclePieceColorGoalInfos;
    bool Completed = false;

    // Split goals ask for the sum of their parts: a file that says otherwise is corrected with a warning.
    int Threshold() const;
    PieceType ColorPieceType() const;
};

}
