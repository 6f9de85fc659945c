/*
 * Keeps one count for each pair of goal and colour, and translates pieces and obstacles into
 * goals. Increment and GetCurrentVal both go through KeyOf, so what is counted under a shared key
 * is also read from there.
 */
#include "match3/Goals/GoalsManager.h"

#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/Obstacle.h"

namespace Match3 {

GoalsManager::Key GoalsManager::KeyOf(GoalType type, PieceType color) const {
    if (IsAlwaysColorlessGoal(type)) color = PieceType::NONE;
    const Key own(type, color), any(type, PieceType::DISCO);
    GameModeBase* mode = GameModeBase::Instance();
    // A colour that has a count or a goal keeps its own key. If the level asks only for the type
    // in DISCO, a red one counts under DISCO.
    if (_stats.count(own) != 0 || mode == nullptr || mode->ContainsGoal(type, color)) return own;
    return mode->ContainsGoal(type, PieceType::DISCO) ? any : own;
}

int GoalsManager::GetCurrentVal(GoalType type, PieceType color, int defaultVal) const {
    const auto found = _stats.find(KeyOf(type, color));
    return found != _stats.end() ? found->second : defaultVal;
}

void GoalsManager::Increment(GoalType type, PieceType color, int amount) {
    // A missing key starts at 0 here, while GetCurrentVal adds none and returns its default.
    int& count = _stats[KeyOf(type, color)];
    count = SaturatedSum(count, amount);
}

GoalType GoalsManager::GetPieceGoal(PieceType type) {
    const std::string name(NameOf(type));
    // BLUE becomes GEMS_BLUE, while an obstacle piece is looked up by its bare name. Names that
    // are no goal give NONE.
    return ParseEnum<GoalType>(IsObstaclePiece(type) ? name : "GEMS_" + name).value_or(GoalType::NONE);
}

GoalType GoalsManager::GetObstacleGoal(ObstacleType type) {
    const Obstacle* kind = GameModeBase::Instance()->GameSettings().GetObstacleTemplate(type);
    return kind != nullptr ? kind->GetGoalType() : GoalType::NONE;
}

const Sprite* GoalsManager::GetGoalSprite(GoalType type, PieceType color) {
    return GameModeBase::Instance()->GameSettings().GetGoalSprite(type, color);
}

DESCRIBE(GoalsManager) {}

}
