/*
 * Puts single crates and chains on small boards and hits them directly, without playing a move.
 * Crates are worn down by powerups and by matches beside them, which must have the right colour if
 * the crate has one; chains yield to powerup sources and ignore matches. Progress is read from
 * HitsRemaining and from the child pieces that stand for boards and links. A Ref that compares
 * equal to nullptr shows that the obstacle is destroyed.
 */
#include "engine/View/SpriteRenderer.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/BreakablePhysicsPiece.h"
#include "match3/Obstacles/BreakablePiece.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/HitSources.h"

using namespace Match3;

class CrateAndChainTest : public BoardTest {
protected:
    static Obstacle& Put(int x, int y, ObstacleType type, PieceType color = PieceType::NONE, int hits = 1) {
        ObstacleInfo info;
        info.ObstacleType = type;
        info.ColorType = color;
        info.HitsRemaining = hits;
        return *ObstacleFactory::Instance()->CreateObstacle(info, x, y);
    }
    // Adds up the boards still showing, since a board that was knocked off may remain as a child
    // that is hidden.
    static int Boards(const Obstacle& crate) {
        int shown = 0;
        for (const auto* board : crate.GetComponentsInChildren<BreakablePhysicsPiece>())
            shown += board->IsShowing();
        return shown;
    }
    static int Links(const Obstacle& chain) {
        return int(chain.GetComponentsInChildren<BreakablePiece>().size());
    }
};

TEST_F(CrateAndChainTest, ACrateTakesAsManyHitsAsItsTypeSays) {
    Load({"BGBG", "GBGB"});
    for (int hits = 1; hits <= 4; hits++) {
        // Relies on the crate types following each other in the enum: hits = 3 gives CRATE plus 2,
        // a crate with two boards that goes at the third hit. Each crate gets a column of its own.
        const Ref<Obstacle> crate = &Put(hits - 1, 0, ObstacleType(int(ObstacleType::CRATE) + hits - 1));
        EXPECT_EQ(Boards(*crate), hits - 1);
        for (int left = hits - 1; left >= 0; left--) {
            ASSERT_NE(crate, nullptr) << hits;
            crate->OnTileMatched(&MakeSource<TestPowerup>(), 1);
            // The last hit destroys the crate, so its boards can't be counted any more.
            if (left == 0) break;
            World::Steps(60); // the board flies off
            EXPECT_EQ(Boards(*crate), left - 1);
        }
        EXPECT_EQ(crate, nullptr);
        EXPECT_FALSE(At(hits - 1, 0).HasObstacle());
        // A crate counts once, when it goes, whatever its number of hits; after the third crate
        // the goal stands at 3.
        EXPECT_EQ(GoalsManager::Instance()->GetCurrentVal(GoalType::CRATE, PieceType::NONE), hits);
    }
}

TEST_F(CrateAndChainTest, AColouredCrateWaitsForItsColour) {
    Load({"RRR*B", "_____"});
    At(3, 1).GetPiece()->SetColorType(PieceType::RED);
    struct {
        PieceType crate;
        int piece; // its column; -1 for a match whose pieces are gone
        bool isHit;
    } cases[] = {{PieceType::RED, 0, true},   {PieceType::RED, 4, false},  {PieceType::RED, 3, true},
                 {PieceType::BLUE, 3, false}, {PieceType::RED, -1, false}, {PieceType::NONE, 4, true},
                 {PieceType::NONE, -1, true}};
    for (const auto& test : cases) {
        Obstacle& crate = Put(1, 0, ObstacleType::CRATE_2, test.crate);
        // Tile (2,0) is next to the crate but has no piece, so the colour of the match has to come
        // from the second tile. For -1 that one is empty too, and then just the crate without a
        // colour is hit.
        const MatchPtr match = MakeMatch({&At(2, 0), test.piece < 0 ? &At(3, 0) : &At(test.piece, 1)});
        crate.OnAdjacentTileMatched(match.get(), 1);
        EXPECT_EQ(crate.HitsRemaining, test.isHit ? 1 : 2) << NameOf(test.crate) << test.piece;
        // Frees the tile, so that the next case starts with a fresh crate of 2 hits.
        At(1, 0).RemoveObstacle(crate);
    }
}

TEST_F(CrateAndChainTest, OnlyPowerupsBreakAChain) {
    Load({"BGB", "GBG", "BGB"});
    Obstacle& chain = Put(1, 1, ObstacleType::CHAIN, PieceType::NONE, 3);
    EXPECT_EQ(Links(chain), 3);
    EXPECT_TRUE(At(1, 1).ObstacleBlocksMatching() && At(1, 1).ObstacleBlocksFalling());
    At(1, 1).MatchObstaclesAdjacent(MakeMatch({&At(0, 1)}).get(), 1);
    At(1, 1).MatchObstacles(At(0, 1).GetPiece(), 1);
    // A hit without a source doesn't count as a powerup either.
    At(1, 1).MatchObstacles(nullptr, 1);
    EXPECT_EQ(chain.HitsRemaining, 3);

    const Ref<Obstacle> alive = &chain;
    At(1, 1).MatchObstacles(&MakeSource<TestPowerup>(), 1);
    EXPECT_EQ(Links(chain), 2);
    At(1, 1).MatchObstacles(&MakeSource<TestHammer>(), 1);
    EXPECT_EQ(Links(chain), 1);
    World::Steps(30);
    At(1, 1).MatchObstacles(&MakeSource<TestRocket>(), 1);
    EXPECT_EQ(alive, nullptr);
    EXPECT_FALSE(At(1, 1).ObstacleBlocksMatching());
}

TEST_F(CrateAndChainTest, ChainsWithAWrongNumberOfHitsAreReported) {
    Load({"BG", "GB"});
    Put(0, 0, ObstacleType::CHAIN, PieceType::NONE, 0);
    EXPECT_TRUE(log.Has("Chain cannot have 0 hits remaining!"));
    const Ref<Obstacle> chain = &Put(1, 0, ObstacleType::CHAIN, PieceType::NONE, 9);
    EXPECT_TRUE(log.Has("Missing sprite for Chain 9"));
    // A new source for each hit, as one source would count once. The missing sprite doesn't
    // shorten the chain: it still takes all nine.
    for (int i = 0; i < 9; i++) At(1, 0).MatchObstacles(&MakeSource<TestPowerup>(), 1);
    EXPECT_EQ(chain, nullptr);
}
