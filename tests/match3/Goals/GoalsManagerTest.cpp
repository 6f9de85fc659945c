/*
 * Checks which goal a piece counts for: BLUE, SOAP and POLARBEAR lead to the goal of that name,
 * while a bomb, a super disco, a pouch and NONE itself lead to no goal.
 */
#include "match3/Goals/GoalsManager.h"

#include <gtest/gtest.h>

using namespace Match3;

TEST(GoalsManagerTest, PiecesCountForTheGoalOfTheirName) {
    const std::pair<PieceType, GoalType> pieces[] = {
        {PieceType::BLUE, GoalType::GEMS_BLUE},      {PieceType::SOAP, GoalType::SOAP},
        {PieceType::BOMB, GoalType::NONE},           {PieceType::SUPER_DISCO, GoalType::NONE},
        {PieceType::POUCH, GoalType::NONE},          {PieceType::NONE, GoalType::NONE},
        {PieceType::POLARBEAR, GoalType::POLARBEAR},
    };
    for (const auto& [piece, goal] : pieces)
        EXPECT_EQ(GoalsManager::GetPieceGoal(piece), goal) << NameOf(piece);
}
