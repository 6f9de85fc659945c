#pragma once
#include "common/Services/OptionalService.h"
#include "engine/Core/Math.h"
#include "match3/Collection/Match3EventGoalTypes.h"

namespace Match3 {

// The live events, as far as a level counts for them. Without events nobody takes the role.
class IEventGoals : public OptionalService<IEventGoals> {
public:
    virtual bool IsGoalTypeInRunningCollectionEvent(Match3EventGoalTypes type) = 0;
    // The small "+1" over the board, for goals of a running event.
    virtual void CreateDingDong(Match3EventGoalTypes type, int amount, Vector3 position) = 0;
    // When a level has ended: whether the win streak multiplies what was collected, and how hard a won one was.
    virtual void SetWinStreakMultiplierActive(bool active) {}
    virtual void SaveLastLevelEventProgress(std::string_view levelDifficulty) {}
};

}
