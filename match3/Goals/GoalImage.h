#pragma once
#include "match3/Goals/GoalType.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Match3 {

// The pictures of a goal: one for each colour that it may have, or one for NONE.
struct GoalImage {
    RECORD(GoalImage)
    GoalType _goalType = GoalType::NONE;
    std::vector<PieceTypeSpritePair> _coloredSprites;
};

}
