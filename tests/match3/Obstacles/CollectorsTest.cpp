/*
 * Loads small boards with curtains, drills and treasure maps, which wear down when matched pieces
 * are reported to PieceCollectionManager and not when their own tiles are hit. Start builds the
 * level, Collect reports pieces, Rest lets the effects finish, and then tiles and goal counts are
 * read. On a collector, Blast and MatchBeside are hits that must change nothing.
 */
#include "engine/View/SpriteRenderer.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;
using enum PieceType;

class CollectorsTest : public ObstacleBoardTest {};

TEST_F(CollectorsTest, CurtainsFillUpInTheOrderOfTheLevelFile) {
    const std::string red = R"("ColorType": "RED", "HitsRemaining": 3, "Width": 3, "Height": 2)";
    // Listed first, the curtain at (3,0) fills first: of four reds it takes its 3, and the last
    // one brings the curtain at (0,0) from 3 to 2. Blues count for neither.
    Start({Placed(3, 0, "CURTAIN", red), Placed(0, 0, "CURTAIN", red), Placed(4, 1, "GRASS")});
    const SpriteRenderer& grass =
        *At(4, 1).GetObstacle(ObstacleType::GRASS)->GetComponentInChildren<SpriteRenderer>();
    EXPECT_LT(grass.SortingOrder(), 0);
    EXPECT_EQ(Count(ObstacleType::CURTAIN), 12);
    Blast(3, 0);
    MatchBeside(4, 1);
    Collect(BLUE, 2);
    Collect(RED, 4);
    Rest();
    EXPECT_EQ(Count(ObstacleType::CURTAIN), 6);
    EXPECT_EQ(On(0, 0)->HitsRemaining, 2);
    EXPECT_EQ(PieceCollectionManager::Instance()->GetCollectableTotalRemaining(RED), 2);
    EXPECT_GT(grass.SortingOrder(), 0);
}

TEST_F(CollectorsTest, ADrillClearsItsLine) {
    // The drill lies on (5,1) and (4,1), so it clears the row y = 1. The crate at (2,0) is outside
    // that row and is the one covered tile left at the end.
    Start({Placed(5, 1, "DRILL",
                  R"("ColorType": "BLUE", "HitsRemaining": 2, "Width": 2, "Height": 1, "Direction": "LEFT")"),
           Placed(5, 1, "GRASS_2"), Placed(4, 1, "GRASS"), Placed(0, 0, "SAFE"), Placed(2, 1, "CRATE_4"),
           Placed(2, 0, "CRATE")},
          {PlacedPiece(3, 1, "PIGGYBANK", R"("StartState": 2)")});
    Blast(5, 1);
    Collect(BLUE, 1);
    Rest();
    EXPECT_EQ(Count(ObstacleType::DRILL), 2);
    Collect(BLUE, 1);
    Rest();
    EXPECT_EQ(Count([](const Tile& tile) { return tile.HasObstacle(); }), 1);
    EXPECT_EQ(Counted(GoalType::PIGGYBANK), 1);
}

TEST_F(CollectorsTest, AMapTakesABottleForEachTile) {
    Start({Placed(0, 0, "TREASUREMAP")}, {PlacedPiece(4, 0, "TREASUREBOTTLE")});
    Collect(TREASUREBOTTLE, 3);
    Blast(0, 0);
    Rest();
    EXPECT_EQ(On(0, 0)->HitsRemaining, 1);
    // Breaking the bottle on the board gives the map the last one it needs.
    for (int i = 0; i < 2; i++) Blast(4, 0);
    Collect(TREASUREBOTTLE, 1); // one too many
    Rest();
    EXPECT_EQ(Count(ObstacleType::TREASUREMAP), 0);
    EXPECT_EQ(Counted(GoalType::TREASUREMAP), 1);
}

TEST_F(CollectorsTest, WhatHasTheWrongSizeIsLeftOut) {
    Start({Placed(0, 0, "CURTAIN", R"("Width": 1)"), Placed(1, 0, "TREASUREMAP", R"("Height": 1)"),
           Placed(0, 2, "DRILL", R"("Width": 2)"), Placed(3, 2, "ICEMACHINE", R"("Width": 1)")});
    EXPECT_EQ(Count([](const Tile& tile) { return tile.HasObstacle(); }), 0);
    EXPECT_TRUE(log.Has("[CurtainObstacle] Curtain_0_0 is too small. Please set it to a minimum of 2x2"));
    EXPECT_TRUE(log.Has("[DrillObstacle] Drill_0_2 has equal width and height. Please set it so that they "
                        "are not the same values."));
}
