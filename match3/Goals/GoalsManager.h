#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/GoalType.h"
#include "match3/Obstacles/ObstacleType.h"

namespace Engine {
struct Sprite;
}

namespace Match3 {

// Counts what the player has collected and cleared in this level, by goal and colour. GameModeMatch3 compares
// that with what the level asks for.
class GoalsManager : public Component {
    DESCRIBED(GoalsManager, Component)
public:
    static GoalsManager* Instance() { return _instance.Get(); }

    int GetCurrentVal(GoalType type, PieceType color, int defaultVal = 0) const;
    void Increment(GoalType type, PieceType color, int amount);
    void Reset() { _stats.clear(); }

    // Ducks count whatever their colour.
    static bool IsAlwaysColorlessGoal(GoalType type) {
        return type == GoalType::DUCK || type == GoalType::BIGDUCK;
    }
    static const Sprite* GetGoalSprite(GoalType type, PieceType color); // none where the settings have none
    static GoalType GetPieceGoal(PieceType type);
    static GoalType GetObstacleGoal(ObstacleType type);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    using Key = std::pair<GoalType, PieceType>;
    // A colour without a goal of its own counts toward the goal of any colour.
    Key KeyOf(GoalType type, PieceType color) const;

    static inline InstanceSlot<GoalsManager> _instance;
    std::map<Key, int> _stats;
};

}
