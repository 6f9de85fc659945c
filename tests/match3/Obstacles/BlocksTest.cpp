/*
 * Checks obstacles that take several hits: what hits them, how their look changes and how much
 * they add to their goal. A test places them with Start, strikes through MatchBeside, Blast or a
 * direct MatchObstacles, and usually lets the board Rest before it reads HitsRemaining and
 * Counted. Obstacles are held by Ref, which compares equal to null once they are destroyed, so the
 * end of one can be seen safely.
 */
#include "engine/View/SpriteRenderer.h"
#include "match3/Obstacles/Blocks/LightbulbObstacle.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;
using enum PieceType;

class BlocksTest : public ObstacleBoardTest {
protected:
    // All that is seen of it: which pictures, and in which colours.
    static std::vector<std::pair<const Sprite*, bool>> Look(const Obstacle& obstacle) {
        // Hidden parts are listed too, each with a flag that is true when the part is enabled and
        // not shrunk to nearly nothing. Showing or hiding a part therefore changes the result even
        // if its sprite stays the same.
        std::vector<std::pair<const Sprite*, bool>> look;
        for (const SpriteRenderer* part : obstacle.GetComponentsInChildren<SpriteRenderer>())
            look.emplace_back(part->GetSprite(), part->IsEnabled() && part->Owner().WorldScale().x > 0.01f);
        return look;
    }
};

TEST_F(BlocksTest, EachTakesItsHitsShowsThemAndCounts) {
    // Hits and counts are kept apart because they often differ: a cupboard takes 11 hits and
    // counts 10, a gummy maker takes 4 and counts none here. The birdhouse asks for 2 hits in its
    // level data and still has 5.
    const struct {
        const char *type, *more;
        bool feelsMatches;
        int hits;
        const char* goal;
        int counts;
    } kinds[] = {{"OWLSTATUE", R"("HitsRemaining": 3)", false, 3, "OWLSTATUE", 1},
                 {"SAFE", "", false, 5, "SAFE", 1},
                 {"BUBBLE", "", true, 1, "BUBBLE", 1},
                 {"GUMMY_CRATE", "", true, 1, "CRATE_GUMMY", 1},
                 {"BUSH", "", true, 5, "BUSH", 1},
                 {"BIRDHOUSE", R"("HitsRemaining": 2)", true, 5, "BIRDHOUSE", 1},
                 {"GUMMYMAKER", "", true, 4, "CRATE_GUMMY", 0},
                 {"CUPBOARD", "", true, 11, "CUPBOARD", 10},
                 {"BOWLINGBOX", "", false, 7, "BOWLINGBOX", 6},
                 {"POTIONS", "", true, 4, "POTIONS", 4},
                 {"LIGHTBULB", R"("ColorType": "RED")", true, 4, "LIGHTBULB", 4},
                 {"MOLEBOX", "", true, 4, "MOLEBOX", 4},
                 {"DYNAMITEBOX", "", true, 8, "DYNAMITEBOX", 8}};
    for (const auto& kind : kinds) {
        SCOPED_TRACE(kind.type);
        const GoalType goal = ParseEnum<GoalType>(kind.goal).value();
        Start({Placed(0, 0, kind.type, kind.more)});
        const Ref<Obstacle> obstacle = On(0, 0);
        ASSERT_EQ(obstacle->HitsRemaining, kind.hits);
        EXPECT_EQ(obstacle->FeelsMatchBeside(RED), kind.feelsMatches);
        // Neither a match beside it nor a piece as the source may take a hit from these. If one
        // did, the obstacle would be gone before the loop below has dealt all its hits.
        if (!kind.feelsMatches) {
            MatchBeside(0, 0);
            At(0, 0).MatchObstacles(At(5, 5).GetPiece(), 1);
        }
        for (int hit = 0; hit < kind.hits; hit++) {
            ASSERT_NE(obstacle, nullptr) << hit;
            const auto before = Look(*obstacle);
            // Where matches are felt, the first hit is one, in red to suit the red lightbulb; the
            // rest are blasts.
            hit == 0 && kind.feelsMatches ? MatchBeside(0, 0, RED, 3) : Blast(0, 0);
            Rest();
            // After the last hit there is nothing left to look at; before that, each hit must
            // change something that can be seen.
            if (obstacle != nullptr) EXPECT_NE(Look(*obstacle), before) << hit;
        }
        EXPECT_EQ(obstacle, nullptr);
        EXPECT_EQ(Counted(goal), kind.counts);
        EXPECT_EQ(Count([](const Tile& tile) { return tile.GetPiece() == nullptr; }), 0);

        // A drill's hit does it all at once.
        Start({Placed(0, 0, kind.type, kind.more)});
        const Ref<Obstacle> second = On(0, 0);
        // 99 is more than the largest number of hits, 11. The goal must still count the same as
        // for single hits, so the surplus adds nothing.
        At(0, 0).MatchObstacles(&MakeSource<TestRocket>(), 99);
        Rest();
        EXPECT_EQ(second, nullptr);
        EXPECT_EQ(Counted(goal), kind.counts);
    }
}

TEST_F(BlocksTest, MatchesTakeOnlyWhatHasTheirColour) {
    const struct {
        const char *type, *color;
        int ofRed, ofPurple; // taken by five matches each
    } kinds[] = {{"POTIONS", "NONE", 1, 0},
                 {"POTIONS", "PURPLE", 0, 4},
                 {"DYNAMITEBOX", "NONE", 2, 0},
                 {"LIGHTBULB", "BLUE", 0, 0},
                 {"LIGHTBULB", "PURPLE", 0, 4}};
    for (const auto& kind : kinds) {
        SCOPED_TRACE(Format("{0} {1}", kind.type, kind.color));
        Start({Placed(0, 0, kind.type, Format(R"("ColorType": "{0}")", kind.color))});
        const Ref<Obstacle> obstacle = On(0, 0);
        const int hits = obstacle->HitsRemaining;
        for (int i = 0; i < 5; i++) MatchBeside(1, 1, RED);
        // Red takes at most 2 here, so the obstacle still stands and can be read. After the purple
        // matches it may be gone, which the next check takes as 0 left: purple potions go from 4
        // to 0, and the fifth match finds nothing.
        EXPECT_EQ(hits - obstacle->HitsRemaining, kind.ofRed);
        for (int i = 0; i < 5; i++) MatchBeside(1, 1, PURPLE);
        EXPECT_EQ(hits - (obstacle != nullptr ? obstacle->HitsRemaining : 0), kind.ofRed + kind.ofPurple);
    }
}

TEST_F(BlocksTest, ACupboardRemembersOnlyItsFirstHitter) {
    Start({Placed(0, 0, "CUPBOARD"), Placed(3, 0, "BOWLINGBOX")});
    for (const int x : {0, 3}) {
        // Each rocket strikes two tiles of the same obstacle. The first one opens it and counts
        // nothing, not even for its second tile.
        for (int i = 0; i < 2; i++) {
            TestPowerup& rocket = MakeSource<TestPowerup>();
            At(x, 0).MatchObstacles(&rocket, 1);
            At(x + 1, 0).MatchObstacles(&rocket, 1);
            Rest();
        }
        MatchBeside(x, 1, RED, 2);
    }
    // The addends are the first rocket, the second rocket and the match of two. The cupboard
    // counts both tiles of the later hitters, the bowling box counts each hitter once.
    EXPECT_EQ(Counted(GoalType::CUPBOARD), 0 + 2 + 2);
    EXPECT_EQ(Counted(GoalType::BOWLINGBOX), 0 + 1 + 1);
}

// Three rockets of one combo, each over two of the obstacle's tiles.
TEST_F(BlocksTest, RocketBombsHitAsOftenAsEachRuleSays) {
    const struct {
        const char* type;
        bool isNear;
        int hits;
    } cases[] = {{"SAFE", true, 2},        {"SAFE", false, 1},       {"CUPBOARD", true, 2},
                 {"CUPBOARD", false, 2},   {"BOWLINGBOX", true, 2},  {"BOWLINGBOX", false, 1},
                 {"TEACUPSHELF", true, 2}, {"TEACUPSHELF", false, 2}};
    for (const auto& test : cases) {
        Start({Placed(0, 0, test.type)});
        const int before = On(0, 0)->HitsRemaining;
        // The three rockets share one HitterInfo, by which an obstacle can tell that they belong
        // together. Its Origin is all that differs between the near and the far case: six strikes
        // take 2 hits from a safe when near and 1 when far, but 2 from a cupboard either way.
        const auto combo = std::make_shared<HitterInfo>();
        combo->Origin = test.isNear ? Vector2Int(2, 1) : Vector2Int(5, 0);
        for (int i = 0; i < 3; i++) {
            TestRocket& rocket = MakeSource<TestRocket>();
            rocket.combo = combo;
            for (const int x : {1, 0}) At(x, 0).MatchObstacles(&rocket, 1);
        }
        EXPECT_EQ(before - On(0, 0)->HitsRemaining, test.hits) << test.type << test.isNear;
    }
}

TEST_F(BlocksTest, BulbsStepThroughTheLevelsColours) {
    Start({Placed(0, 0, "LIGHTBULB", R"("ColorType": "YELLOW", "IgnoreColorTypes": ["GREEN"])"),
           Placed(3, 0, "LIGHTBULB")});
    EXPECT_TRUE(log.Has("Lightbulb cannot start with color of NONE as it is not an available gem color"));
    // The bulb starts yellow, so three moves lead through blue and red back to yellow; the ignored
    // green never turns up.
    for (const PieceType color : {BLUE, RED, YELLOW}) {
        PassMove();
        EXPECT_EQ(As<LightbulbObstacle>(On(0, 0))->CurrentColor(), color);
    }
    MatchBeside(3, 1); // the one without a colour feels only powerups
    Blast(3, 1);
    // The blast alone has counted; had the match been felt as well, this would be 2.
    EXPECT_EQ(Counted(GoalType::LIGHTBULB), 1);

    bool hasChanged = false; // also to what it has no tint for
    World::Find<LightbulbPiece>()->AnimateChangeColor(PieceType::COIN, [&] { hasChanged = true; });
    Rest();
    EXPECT_TRUE(hasChanged);
}

TEST_F(BlocksTest, AMoleComesBackAfterAMoveThatSparesItsBox) {
    Start({Placed(0, 0, "MOLEBOX")});
    for (int i = 0; i < 2; i++) {
        // Completing a move first puts the two matches into different moves, so each brings down a
        // mole of its own.
        mode->OnMoveComplete(nullptr, nullptr, NONE);
        MatchBeside(1, 1);
        Rest();
    }
    // The first figure is read before a move has passed. Each move without a hit then brings one
    // mole back, so the hits left go 2, 3, 4 and stay at 4, since no more than all can return.
    for (const int down : {2, 1, 0, 0}) {
        EXPECT_EQ(Counted(GoalType::MOLEBOX), down);
        EXPECT_EQ(On(0, 0)->HitsRemaining, 4 - down);
        PassMove();
    }
}

TEST_F(BlocksTest, DynamiteHitsEveryTileOnce) {
    for (const Vector2Int box : {Vector2Int(0, 0), Vector2Int(2, 1), Vector2Int(4, 4)}) {
        List obstacles{Placed(box.x, box.y, "DYNAMITEBOX")};
        // Grass goes under the whole board of 6 by 6, the box included: i = 7 is tile 1,1.
        for (int i = 0; i < 36; i++) obstacles.push_back(Placed(i % 6, i / 6, "GRASS_2"));
        Start(obstacles);
        At(box.x, box.y).MatchObstacles(&MakeSource<TestRocket>(), 99);
        Rest();
        // The grass starts with two hits, so exactly 1 left means struck once; a tile that was
        // missed would keep 2, and one struck twice would have lost its grass.
        EXPECT_EQ(Count([](const Tile& tile) {
                      return tile.HasObstacle() && tile.GetObstacleOnTop()->HitsRemaining == 1;
                  }),
                  36)
            << box.x;
    }
}
