#include "match3/Goals/GoalsManager.h"

#include <gtest/gtest.h>

using namespace Match3;

TEST(GoalsManagerTest, PiecesAndObstaclesCountForTheGoalOfTheirName) {
    const std::pair<PieceType, GoalType> pieces[] = {
        {PieceType::BLUE, GoalType::GEMS_BLUE},      {PieceType::SOAP, GoalType::SOAP},
        {PieceType::BOMB, GoalType::NONE},           {PieceType::SUPER_DISCO, GoalType::NONE},
        {PieceType::POUCH, GoalType::NONE},          {PieceType::NONE, GoalType::NONE},
        {PieceType::POLARBEAR, GoalType::POLARBEAR},
    };
    for (const auto& [piece, goal] : pieces)
        EXPECT_EQ(GoalsManager::GetPieceGoal(piece), goal) << NameOf(piece);
    const std::pair<ObstacleType, GoalType> obstacles[] = {
        {ObstacleType::CRATE_4, GoalType::CRATE},     {ObstacleType::GRASS_2, GoalType::GRASS},
        {ObstacleType::UFOLAUNCHER, GoalType::NONE},  {ObstacleType::GUMMY_CRATE, GoalType::NONE},
        {ObstacleType::HONEYPOT, GoalType::HONEYPOT}, {ObstacleType::CHAIN, GoalType::NONE},
    };
    for (const auto& [obstacle, goal] : obstacles)
        EXPECT_EQ(GoalsManager::GetObstacleGoal(obstacle), goal) << NameOf(obstacle);
}
