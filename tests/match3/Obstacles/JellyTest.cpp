/*
 * Checks how jelly spreads from the tile (2,2) on a board of five by five. Matches go through
 * MatchHandler, which passes jelly on to the other tiles of a match; other tests call JellyManager
 * directly. A tile has its jelly and the goal its count as soon as the spawn is accepted, while
 * the animations run later, one after the other for the same spawner. Tests therefore read
 * positions at once and step the world before they ask about animations.
 */
#include "match3/Goals/GoalsManager.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Obstacles/JellyObstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/HitSources.h"

using namespace Match3;

class JellyTest : public BoardTest {
protected:
    static constexpr const char* FIVE_AT_TWO_TWO =
        R"(, "Goals": [{ "_goalType": 42, "_threshold": 5 }], "Obstacles": [{ "PositionX": 2, "PositionY": 2, "ObstacleType": "JELLY" }])";

    void SetUp() override { Load({"BGBGB", "GBGBG", "BGBGB", "GBGBG", "BGBGB"}, FIVE_AT_TWO_TWO); }

    static int Counted() { return GoalsManager::Instance()->GetCurrentVal(GoalType::JELLY, PieceType::NONE); }
    static JellyObstacle* JellyAt(int x, int y) {
        return As<JellyObstacle>(At(x, y).GetObstacle(ObstacleType::JELLY));
    }
    // Lists the tiles with jelly as x and y digits, column by column from the left and upwards in
    // each, so "14 22 " means (1,4) and (2,2).
    static std::string Jelly() {
        std::string text;
        for (const Tile* tile : Board::Instance()->GetAllTiles()) {
            if (tile->HasObstacle(ObstacleType::JELLY))
                text += std::to_string(tile->BoardPos().x) + std::to_string(tile->BoardPos().y) + " ";
        }
        return text;
    }
    static void Handle(std::vector<Ref<Tile>> tiles, std::vector<Tile*> swapped = {}) {
        MatchHandler::Instance()->PreHandleMatches({MakeMatch(std::move(tiles))}, swapped, false);
    }
    static void Spawn(int x, int y, JellySpawnOrigin origin = JellySpawnOrigin::HELICOPTER,
                      uint64_t spawner = 1) {
        JellyManager::Instance()->SpawnJelly(At(x, y), spawner, origin, true);
    }
};

TEST_F(JellyTest, AMatchOnJellyCoversItsTilesOneAfterTheOther) {
    World::Step();
    EXPECT_TRUE(JellyAt(2, 2)->DoneAnimating());
    EXPECT_EQ(Counted(), 0); // the level's own jelly is no merit
    Handle({&At(0, 2), &At(1, 2), &At(2, 2)});
    EXPECT_EQ(Jelly(), "02 12 22 ");
    EXPECT_EQ(Counted(), 2);
    World::Step();
    EXPECT_TRUE(JellyAt(0, 2)->IsAnimating());
    // Both spawns came from one match, so the second waits its turn and has not even begun.
    EXPECT_FALSE(JellyAt(1, 2)->IsAnimating() || JellyAt(1, 2)->DoneAnimating());
    World::Steps(40);
    EXPECT_TRUE(JellyAt(0, 2)->DoneAnimating() && JellyAt(1, 2)->DoneAnimating());
}

TEST_F(JellyTest, APieceCarriesJellyIntoItsMatch) {
    World::Step();
    // None of the three tiles has jelly, but the piece now on (2,3) was swapped in from (2,2),
    // which has. That is enough to cover the whole match.
    Handle({&At(2, 3), &At(2, 4), &At(1, 4)}, {&At(2, 2), &At(2, 3)});
    EXPECT_EQ(Jelly(), "14 22 23 24 ");
    // Here the swap was between two tiles without jelly, so nothing is carried along.
    Handle({&At(4, 0), &At(4, 1), &At(4, 2)}, {&At(4, 0), &At(3, 0)});
    EXPECT_EQ(Jelly(), "14 22 23 24 ");
}

TEST_F(JellyTest, GrowsFromTheSideOfItsOrigin) {
    struct {
        Vector2Int target;
        JellySpawnOrigin origin;
    } cases[] = {{{1, 2}, JellySpawnOrigin::RIGHT},
                 {{3, 3}, JellySpawnOrigin::LEFT},
                 {{2, 1}, JellySpawnOrigin::UP},
                 {{2, 4}, JellySpawnOrigin::DOWN},
                 {{2, 2}, JellySpawnOrigin::NONE}};
    for (const auto& test : cases) {
        EXPECT_EQ(JellyManager::GetSpawnOriginFromMatch(At(2, 2), At(test.target.x, test.target.y)),
                  test.origin);
    }
}

TEST_F(JellyTest, StopsWhereItCantGo) {
    World::Step();
    Blocker::Put(At(0, 0), false);
    Spawn(0, 0);
    Spawn(2, 2);
    EXPECT_EQ(Jelly(), "22 ");
    // With false as the last argument the blocker is ignored, which the spawns above were not
    // allowed to do.
    JellyManager::Instance()->SpawnJelly(At(0, 0), 1, JellySpawnOrigin::BOMB, false);
    // Tile (0,0) was the first to count, so four more fit: x from 0 to 3 is covered and (4,4)
    // stays bare.
    for (int x = 0; x < 5; x++) Spawn(x, 4);
    EXPECT_EQ(Jelly(), "00 04 14 22 24 34 "); // five are all that the level asks for
    EXPECT_EQ(Counted(), 5);
}

TEST_F(JellyTest, ARetryForgetsWhatWasStillToGrow) {
    World::Step();
    for (int x = 0; x < 4; x++) Spawn(x, 0);
    mode->ReloadGame();
    EXPECT_EQ(Jelly(), "22 ");
    World::Steps(60);
    // The same spawner as before the reload. Had its old queue survived, this jelly would have to
    // wait behind spawns that no longer exist.
    Spawn(0, 0);
    World::Steps(40);
    EXPECT_TRUE(JellyAt(0, 0)->DoneAnimating());
}
