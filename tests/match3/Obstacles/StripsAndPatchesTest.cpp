/*
 * Covers obstacles that span several tiles: strips, cup shelves and soil. The tests hit single
 * tiles of them and check what is left, namely the tiles still covered, the parts that can still
 * be hit, the goal counts and the frame drawn round the outline. Irregular outlines are written
 * into the level through Shape.
 */
#include "engine/View/SpriteRenderer.h"
#include "match3/Obstacles/Patches/SoilObstacle.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;

class StripsAndPatchesTest : public ObstacleBoardTest {
protected:
    // Builds the JSON fragment for a list of tiles, in the order given. The outer braces are
    // joined on outside Format, whose pattern uses braces for its placeholders.
    static std::string Shape(const std::vector<Vector2Int>& tiles) {
        List places;
        for (const Vector2Int pos : tiles)
            places.push_back("{" + Format(R"("PositionX": {0}, "PositionY": {1})", pos.x, pos.y) + "}");
        return R"("TilePositions": [)" + Joined(places) + "]";
    }
};

TEST_F(StripsAndPatchesTest, AStripShrinksFromItsFarEndAndIgnoresHitsAfterTheLast) {
    for (const auto& [type, goal] : {std::pair(ObstacleType::ICEMACHINE, GoalType::ICEMACHINE),
                                     std::pair(ObstacleType::STEELPIPE, GoalType::STEELPIPE)}) {
        SCOPED_TRACE(NameOf(type));
        Start({Placed(4, 0, NameOf(type), R"("Width": 4, "Height": 1, "Direction": "LEFT")")});
        const MatchPtr match = MakeMatch({&At(1, 1)});
        // The strip runs left from x = 4 to x = 1. One match touching three of its tiles costs the
        // ice machine a single tile; the steel pipe does not react to it and needs the blast to
        // get to the same 3.
        for (const int x : {1, 2, 3}) At(x, 0).MatchObstaclesAdjacent(match.get(), 1);
        if (type == ObstacleType::STEELPIPE) Blast(3, 0);
        Rest();
        EXPECT_EQ(Count(type), 3);
        EXPECT_FALSE(At(1, 0).HasObstacle());
        // Only three tiles are left, so the later blasts find nothing to shorten, and the goal
        // must still count once.
        for (int i = 0; i < 5; i++) Blast(4, 0);
        Rest();
        EXPECT_EQ(Count(type), 0);
        EXPECT_EQ(Counted(goal), 1);
    }
}

TEST_F(StripsAndPatchesTest, EachCupHasItsOwnHits) {
    Start({Placed(0, 0, "TEACUPSHELF")});
    const MatchPtr match = MakeMatch({&At(0, 2)});
    // Cup (0, 1) gets one hit, (1, 1) gets the same match twice, and (0, 0) takes a hammer's 3 and
    // a blast. The surplus must not spill over to (1, 0), so the goal stands at 3.
    for (const int x : {0, 1, 1}) At(x, 1).MatchObstaclesAdjacent(match.get(), 1);
    At(0, 0).MatchObstacles(&MakeSource<TestHammer>(), 3);
    Blast(0, 0);
    EXPECT_EQ(Counted(GoalType::TEACUPSHELF), 3);
    EXPECT_TRUE(!On(0, 0)->CanBeHit() && !On(1, 1)->CanBeHit() && On(1, 0)->CanBeHit());

    TestRocket& rocket = MakeSource<TestRocket>(); // a combo's rocket ends the shelf through a helper
    rocket.combo = std::make_shared<HitterInfo>();
    At(1, 0).MatchObstacles(&rocket, 1);
    EXPECT_EQ(Counted(GoalType::TEACUPSHELF), 4);
    EXPECT_EQ(Count(ObstacleType::TEACUPSHELF), 0);
}

TEST_F(StripsAndPatchesTest, AShelfHasOneLineAlongEachSideOfItsOutline) {
    const struct {
        std::vector<Vector2Int> tiles;
        // Counts straight runs of the outline, not tile edges: the two-by-two square has 4, the L
        // of three tiles 6 and the cross 12.
        int sides;
    } shapes[] = {{{{0, 0}}, 4},
                  {{{0, 0}, {1, 0}, {0, 1}, {1, 1}}, 4},
                  {{{0, 0}, {1, 0}, {0, 1}}, 6},
                  {{{0, 0}, {1, 0}, {2, 0}, {1, 1}}, 8},
                  {{{2, 2}, {0, 2}, {1, 2}, {3, 2}, {4, 2}, {2, 0}, {2, 1}, {2, 3}, {2, 4}}, 12},
                  {{{0, 0}, {0, 1}, {1, 0}, {2, 0}, {2, 1}}, 8}};
    for (const auto& shape : shapes) {
        // The shelf is placed at the first tile listed, which need not be a corner: the cross
        // starts from its centre (2, 2).
        const Vector2Int first = shape.tiles.front();
        Start({Placed(first.x, first.y, "TEACUPSHELF", Shape(shape.tiles))});
        const auto parts = On(first.x, first.y)->GetComponentsInChildren<SpriteRenderer>();
        EXPECT_EQ(
            std::ranges::count_if(
                parts, [](const SpriteRenderer* part) { return part->Name().starts_with("ShelfFrameLine"); }),
            shape.sides)
            << shape.tiles.size();
    }
}

TEST_F(StripsAndPatchesTest, SoilGoesRingByRingFromTheFirstTileThatIsThrough) {
    Start({Placed(0, 0, "SOIL", Shape({{0, 0}, {1, 0}, {2, 0}, {2, 1}, {5, 0}}))});
    const Ref<SoilObstacle> soil = As<SoilObstacle>(On(0, 0));
    for (int i = 0; i < 4; i++) MatchBeside(1, 0, PieceType::RED, 2);
    Blast(0, 0);
    EXPECT_EQ(soil->GetTilesWithMostHits(), std::vector{&At(1, 0)});
    Blast(1, 0);
    EXPECT_FALSE(On(2, 1)->CanBeHit());
    // Rings are counted in steps along rows and columns from (1, 0). First it goes alone, then (0,
    // 0) and (2, 0) make 3, then (2, 1) makes 4, and the detached (5, 0) comes last.
    for (const int cleared : {1, 3, 4, 5}) {
        EXPECT_EQ(Counted(GoalType::SOIL), cleared);
        EXPECT_EQ(Count(ObstacleType::SOIL), 5 - cleared);
        World::Steps(10);
    }
    EXPECT_EQ(soil, nullptr);
}
