/*
 * Covers which pieces the factory puts on a board at the start and which it hands out as refills.
 * The tests load small levels whose settings bring in limits, scripts or fixed placements, then
 * look at the tiles or call CreatePendingPiece directly without letting anything fall. Where a
 * test loads more than one level, it shuts the world down in between.
 */
#include "match3/Pieces/PieceFactory.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "match3/Pieces/ObstaclePieceGoalTracker.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class PieceFactoryTest : public BoardTest {};

TEST_F(PieceFactoryTest, FillsWithoutMatchesButWithAMove) {
    for (uint64_t seed = 0; seed < 30; seed++) {
        // Seeding before Load makes each filling repeatable, so the seed printed on failure is
        // enough to get the same board again.
        Random::Seed(seed);
        Load(Map(8, "........"));
        EXPECT_TRUE(MatchCalculator::Instance()->CalcAutoMatches(false).empty()) << seed;
        EXPECT_TRUE(NoMovesRemainingCalculator::Instance()->HasMovesRemaining()) << seed;
        World::Shutdown();
    }
}

TEST_F(PieceFactoryTest, SpawnsWhatGoalsNeedUpToTheirLimits) {
    // A spawn rate of 1 leaves nothing to chance, so the exact order can be checked. On 25 tiles a
    // share of 0.17 comes to 4.25, in line with the board limit of 4.
    Load(Map(5, "....."), R"(, "Goals": [{ "_goalType": 17, "_threshold": 6 }], "ObstaclePieceSpawnRate": 1,
         "ObstaclePieceMaxPercentage": 0.17, "ObstaclePieceBoardLimits": [{ "PieceType": "VASE", "BoardLimit": 4 }])");
    // Writes one letter for each piece, so the order of the spawns is compared as well as their
    // number.
    const auto spawn = [](int count) {
        std::string spawned;
        for (int i = 0; i < count; i++) {
            const Piece* piece = PieceFactory::Instance()->CreatePendingPiece(0, -1);
            spawned += piece->GetPieceType() == PieceType::VASE ? 'v' : '.';
        }
        return spawned;
    };
    EXPECT_EQ(spawn(6), "vvvv..");
    // Lowering the active count by four makes room under the board limit. Four of the goal's six
    // have been spawned already, so only two more follow.
    ObstaclePieceGoalTracker::Instance()->IncrementNumActive(PieceType::VASE, -4); // they were collected
    EXPECT_EQ(spawn(4), "vv..") << "the goal has its six";
    mode->ReloadGame();
    EXPECT_EQ(spawn(6), "vvvv..") << "another try begins with an empty board";
}

// Neither a script of big ducks nor a level of nothing but goal pieces leaves the spawner without an answer.
TEST_F(PieceFactoryTest, AlwaysHasAPiece) {
    Load(
        Map(5, "....."),
        R"(, "ColumnSpecifiedPieces": [{ "Column": 0, "LoopSpawn": true, "Pieces": [{ "PieceType": "BIGDUCK" }] }])");
    EXPECT_TRUE(PieceFactory::Instance()->CreatePendingPiece(0, -1)->IsColorPiece());
    World::Shutdown();
    // Here the vase is the only piece on offer, and a coloured one must come all the same.
    Load(Map(5, "....."), R"(, "AvailableGems": ["VASE"], "Goals": [{ "_goalType": 17, "_threshold": 60 }])");
    EXPECT_TRUE(PieceFactory::Instance()->CreatePendingPiece(0, -1)->IsColorPiece());
}

TEST_F(PieceFactoryTest, OffersColoursAndCoinsAfterTheLevel) {
    Load(Map(5, "....."), R"(, "AvailableGems": ["BLUE", "GREEN", "BALLOON", "VASE", "COIN"])");
    PieceFactory::Instance()->SetFanfareValidPieceTypes();
    std::string types;
    for (const PieceInfoPtr& info : PieceFactory::Instance()->PieceInfos())
        types += std::string(NameOf(info->PieceType)) + " ";
    // BLUE, GREEN and COIN are kept from the level's list, BALLOON and VASE are dropped, and the
    // missing YELLOW and RED are added at the end.
    EXPECT_EQ(types, "BLUE GREEN COIN YELLOW RED ");
}

TEST_F(PieceFactoryTest, OfTwoPiecesForOneTileTheFirstCounts) {
    // Stops right after the PieceType key, so that each use can append its own value for the same
    // tile.
    const std::string place = R"("PositionX": 1, "PositionY": 1, "PieceType": )";
    Load(Map(3, "..."), R"(, "SpecifiedPieces": [{ )" + place + R"("BOMB" }, { )" + place + R"("VASE" }])");
    EXPECT_EQ(At(1, 1).GetPiece()->GetPieceType(), PieceType::BOMB);
    // Nine pieces for nine tiles: the rejected vase is not left in the scene.
    EXPECT_EQ(World::FindAll<Piece>().size(), 9u);
    EXPECT_TRUE(log.Has("Two pieces are placed on Tile_1_1"));
}

TEST_F(PieceFactoryTest, ABigDuckWithoutRoomIsLeftOut) {
    Load(
        Map(4, "...."),
        R"(, "SpecifiedPieces": [{ "PositionX": 3, "PositionY": 0, "PieceType": "BIGDUCK" }, { "PositionX": 0, "PositionY": 1, "PieceType": "BIGDUCK" }])");
    // The duck also needs the column to its right, and on a board four wide there is none beyond x
    // = 3.
    EXPECT_TRUE(log.Has("Cannot find tile with position (3,0) to place the BIGDUCK Piece."));
    EXPECT_EQ(At(3, 0).GetPiece(), nullptr);
    const Piece* master = At(0, 1).GetPiece();
    // The 4 matches the tiles of the two-by-two block, and the piece at (1, 2) points back to the
    // one at (0, 1).
    EXPECT_EQ(master->GetTetheredPieces().size(), 4u);
    EXPECT_EQ(At(1, 2).GetPiece()->MasterPiece(), master);
}
