/*
 * Runs the freeze tool on a small board, once with destroying and once without. Right afterwards
 * the board must be unsettled, yet it has to settle; where there is no piece, the tool just logs
 * that.
 */
#include "match3/Debug/DebugMatch3Freeze.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

TEST_F(BoardTest, TheFreezeToolLeavesABoardThatComesToRest) {
    for (const bool destroys : {true, false}) {
        Load({"GRYP", "RBGB", "YPGR"});
        World::Step();
        DebugMatch3Freeze& tool = *SceneObject::Create("Tool")->AddComponent<DebugMatch3Freeze>();
        tool.SetDestroy(destroys);
        tool.Run();
        EXPECT_FALSE(Board::Instance()->IsBoardAtRest());
        Settle();
        EXPECT_TRUE(log.Has("[DebugMatch3Freeze] Setting state to NONE"));
        // Ends this world, so the second pass starts afresh.
        World::Shutdown();
    }
}

TEST_F(BoardTest, TheFreezeToolDoesWithoutAPiece) {
    DebugMatch3Freeze& tool = *SceneObject::Create("Tool")->AddComponent<DebugMatch3Freeze>();
    tool.Run();
    World::Steps(2);
    EXPECT_TRUE(log.Has("[DebugMatch3Freeze] Cannot find piece"));
}
