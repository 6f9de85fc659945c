/*
 * Uses crates to check what obstacles do regardless of their kind: which tiles they cover, what
 * happens when they don't fit, and how often one source may hurt them. ObstacleFactory creates
 * them from an ObstacleInfo, and hits arrive through a tile or directly at the obstacle. The hit
 * tests start from a CRATE_4 with 4 hits and read what remains. They depend on the identity of the
 * source, so reusing a source or a match is deliberate.
 */
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/CrateObstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/HitSources.h"

using namespace Match3;

// What all obstacles have in common, shown on crates.
class ObstacleTest : public BoardTest {
protected:
    // Seven by seven tiles without pieces, so that nothing but the obstacles can react.
    void SetUp() override {
        Load({"_______", "_______", "_______", "_______", "_______", "_______", "_______"});
    }

    // Gives nullptr if the obstacle doesn't fit, so callers that may reach over the edge have to
    // check.
    static Obstacle* Put(const ObstacleInfo& info, int x, int y) {
        return ObstacleFactory::Instance()->CreateObstacle(info, x, y);
    }
    // Dereferences the result of Put, so the whole crate must lie on the board.
    static Obstacle& PutCrate(int x, int y, ObstacleType type = ObstacleType::CRATE_4, int size = 1) {
        ObstacleInfo info;
        info.ObstacleType = type;
        info.Width = info.Height = size;
        return *Put(info, x, y);
    }
    static std::string Covered(const Obstacle& obstacle) {
        std::string text;
        for (const Tile* tile : obstacle.Tiles)
            text += std::to_string(tile->BoardPos().x) + std::to_string(tile->BoardPos().y) + " ";
        return text;
    }
};

TEST_F(ObstacleTest, ServesTheGoalThatItsTemplateNames) {
    using enum ObstacleType;
    // The stages of an obstacle share one goal, and a curtain serves none.
    const std::pair<ObstacleType, GoalType> goals[] = {
        {CRATE_4, GoalType::CRATE}, {GRASS_2, GoalType::GRASS}, {CURTAIN, GoalType::NONE}};
    for (const auto& [obstacle, goal] : goals)
        EXPECT_EQ(GoalsManager::GetObstacleGoal(obstacle), goal) << NameOf(obstacle);
}

TEST_F(ObstacleTest, CoversTilesInTheDirectionOfItsInfo) {
    // From (3,3) a crate of 2x2 grows right and up unless its direction turns one axis round: LEFT
    // takes the columns 3 and 2, DOWN the rows 3 and 2. Explicit positions replace start, size and
    // direction, and their order is kept.
    struct {
        Directions direction;
        std::vector<Vector2Int> positions;
        const char* covered;
    } cases[] = {
        {Directions::NONE, {}, "33 34 43 44 "},
        {Directions::LEFT, {}, "33 34 23 24 "},
        {Directions::DOWN, {}, "33 32 43 42 "},
        {Directions::LEFT, {{0, 0}, {6, 6}, {2, 1}}, "00 66 21 "},
    };
    for (const auto& test : cases) {
        ObstacleInfo info;
        info.ObstacleType = ObstacleType::CRATE_2;
        info.Width = info.Height = 2;
        info.Direction = test.direction;
        info.TilePositions = test.positions;
        const Obstacle* obstacle = Put(info, 3, 3);
        ASSERT_NE(obstacle, nullptr);
        EXPECT_EQ(Covered(*obstacle), test.covered);
        // The name comes from the first covered tile and not from the position asked for: the last
        // case is put at (3,3) but is called Crate_2_0_0.
        EXPECT_EQ(obstacle->Name(), "Crate_2_" + std::to_string(obstacle->Tiles[0]->BoardPos().x) + "_" +
                                        std::to_string(obstacle->Tiles[0]->BoardPos().y));
        for (const Tile* tile : obstacle->Tiles) EXPECT_EQ(tile->GetObstacleOnTop(), obstacle);
        // A new board for each case, or the crates would pile up on (3,3).
        World::Shutdown();
        SetUp();
    }
}

TEST_F(ObstacleTest, OneThatReachesOverTheEdgeLeavesNothingBehind) {
    ObstacleInfo info;
    info.ObstacleType = ObstacleType::CRATE;
    info.Width = info.Height = 2;
    // The columns end at 6, so the second one would be missing. The tiles already taken must be
    // given back.
    EXPECT_EQ(Put(info, 6, 4), nullptr);
    EXPECT_TRUE(log.Has("Cannot find tile with position (6,4) to place the CRATE Obstacle."));
    EXPECT_FALSE(At(6, 4).HasObstacle());
    EXPECT_EQ(World::Find<CrateObstacle>(), nullptr);
}

TEST_F(ObstacleTest, ASourceHitsOnceOverAllTilesAndAHelicopterEachTime) {
    struct {
        Object* source;
        int hits;
    } cases[] = {
        {&MakeSource<TestPowerup>(), 1}, {&MakeSource<TestHelicopter>(), 2}, {&MakeSource<TestRocket>(), 1}};
    for (int i = 0; i < 3; i++) {
        Obstacle& crate = PutCrate(i * 2, 0, ObstacleType::CRATE_4, 2);
        At(i * 2, 0).MatchObstacles(cases[i].source, 1);
        // Another tile of the same crate. A powerup or rocket has had its hit by now and leaves 3,
        // while the helicopter hits again and leaves 2.
        At(i * 2 + 1, 1).MatchObstacles(cases[i].source, 1);
        EXPECT_EQ(crate.HitsRemaining, 4 - cases[i].hits) << i;
    }
}

TEST_F(ObstacleTest, AMatchHitsOnceFromTheSide) {
    Obstacle& crate = PutCrate(3, 3);
    // Matches without tiles will do, since they are told apart by identity: four calls with two
    // matches make two hits, 4 - 2 = 2.
    const MatchPtr first = MakeMatch({}), second = MakeMatch({});
    for (const MatchPtr& match : {first, first, first, second})
        At(3, 3).MatchObstaclesAdjacent(match.get(), 1);
    EXPECT_EQ(crate.HitsRemaining, 2);
}

TEST_F(ObstacleTest, RocketsOfOneComboShareTheirHits) {
    // Six rockets hit twice each, yet these twelve calls cost a crate one or two hits. It is two
    // at the origin (3,3) and at (4,4) right next to it, and one at (5,5) and (3,5), which are two
    // tiles away.
    struct {
        Vector2Int tile;
        int hits;
    } cases[] = {{{5, 5}, 1}, {{4, 4}, 2}, {{3, 3}, 2}, {{3, 5}, 1}};
    const auto combo = std::make_shared<HitterInfo>();
    combo->Origin = {3, 3};
    std::vector<TestRocket*> rockets;
    for (int i = 0; i < 6; i++) {
        rockets.push_back(&MakeSource<TestRocket>());
        // The shared HitterInfo is what makes the rockets one combo.
        rockets.back()->combo = combo;
    }
    for (const auto& test : cases) {
        Obstacle& crate = PutCrate(test.tile.x, test.tile.y);
        for (TestRocket* rocket : rockets) {
            for (int again = 0; again < 2; again++) crate.OnTileMatched(rocket, 1);
        }
        EXPECT_EQ(crate.HitsRemaining, 4 - test.hits) << test.tile.x << test.tile.y;
    }
}
