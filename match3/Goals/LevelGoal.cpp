/*
 * Works out how much a goal asks for and turns its colour name into a piece type. Without splits
 * the stored threshold holds; with them their sum does.
 */
#include "match3/Goals/LevelGoal.h"

#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "match3/Levels/LevelConfigFile.h"

namespace Match3 {

int LevelGoal::Threshold() const {
    if (_splitObstaclePieceColorGoalInfos.empty()) return _threshold;
    int total = 0;
    for (const SplitObstaclePieceGoalColorInfo& split : _splitObstaclePieceColorGoalInfos)
        total = SaturatedSum(total, split.SplitThreshold);
    // Splits of 10 and 15 against a threshold of 20 give 25.
    if (total != _threshold) {
        Log::Warning(
            Format("Threshold ({0}) for LevelGoal {1} is not equal to its SplitThresholdTotal ({2}). "
                   "Setting Threshold to the SplitThresholdTotal ({2}).",
                   _threshold, int(_goalType), total));
        // Storing the sum, which the mutable field allows in a const method, keeps the warning
        // from coming again on each call while the splits stay the same.
        _threshold = total;
    }
    return total;
}

PieceType LevelGoal::ColorPieceType() const {
    return LevelConfigFile::GetPieceType(_colorPieceType);
}

DESCRIBE(SplitObstaclePieceGoalColorInfo) {
    Field<&Self::SplitColorType>();
    Field<&Self::SplitThreshold>();
}
DESCRIBE(LevelGoal) {
    Field<&Self::_goalType>();
    Field<&Self::_threshold>();
    Field<&Self::_colorPieceType>();
    Field<&Self::_splitObstaclePieceColorGoalInfos>();
    Field<&Self::Completed>();
}

}
