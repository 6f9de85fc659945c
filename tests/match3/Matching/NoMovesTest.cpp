/*
 * Checks how the game notices that no move is left and what it does about it. HasMoves only asks
 * the calculator; the dealing happens either by itself, while the world is stepped after loading,
 * or through a direct call of Shuffle. The tests go from dealing the same pieces anew, through
 * changing their colours, to giving up, and then to pieces that must keep their place.
 */
#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "match3/Pieces/PieceFactory.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class NoMovesTest : public BoardTest {
protected:
    static bool HasMoves() { return NoMovesRemainingCalculator::Instance()->HasMovesRemaining(); }
    // Once sorted, two boards give the same string exactly when they hold the same pieces,
    // wherever these lie.
    static std::string Sorted() {
        std::string all;
        for (const std::string& row : Show()) all += row;
        std::sort(all.begin(), all.end());
        return all;
    }
};

TEST_F(NoMovesTest, SeesEveryMove) {
    struct {
        Map map;
        bool hasMoves;
    } const cases[] = {
        {{"BGBB"}, true},          {{"BGRB", "GRBG"}, false},
        {{"GBG", "BRB"}, true},                      // from above into the middle
        {{"BBRG", "BGYB"}, false},                   // the fourth of a square is too far away
        {{"BBR", "BGB"}, true},    {{"BBBG"}, true}, // a ready match
        {{"BGR|"}, true},                            // a powerup can be fired
        {{"B#BB"}, false},         {{"BvBB"}, true}, // the vase itself can be swapped away
    };
    // In "BGBB" swapping the first two tiles gives three Bs in a row. In "BBRG" over "BGYB" three
    // corners of a square are there, but the fourth B lies two tiles from the open corner, and one
    // swap can't bring it.
    for (const auto& one : cases) {
        Load(one.map);
        EXPECT_EQ(HasMoves(), one.hasMoves) << one.map.front() << "/" << one.map.back();
        World::Shutdown();
    }
    Load({"BGBB"});
    // The same row had a move above; now its first B is held fast, and the move needed it.
    Blocker::Put(At(0, 0), false, true);
    EXPECT_FALSE(HasMoves());
}

TEST_F(NoMovesTest, DealsTheSamePiecesAnew) {
    Random::Seed(4);
    Load({"BGRB", "GRBG", "RBGR", "BGRB"});
    ASSERT_FALSE(HasMoves());
    const std::string before = Sorted();
    World::Steps(3);
    Settle();
    EXPECT_TRUE(HasMoves());
    // Equal strings show that the pieces were only moved about and none was recoloured.
    EXPECT_EQ(Sorted(), before);
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        // A dealt piece must agree with its tile in both respects: the link back to it and the
        // position in the scene.
        EXPECT_EQ(tile->GetPiece()->GetTile(), tile);
        EXPECT_EQ(tile->GetPiece()->Owner().LocalPosition(), tile->Owner().LocalPosition());
    }
}

TEST_F(NoMovesTest, RecoloursWhereNoDealHelps) {
    // None of these boards has three pieces of one colour, so no order of the same pieces could
    // give a move. A move at the end means that some were changed.
    for (const Map& map :
         {Map{"BGRY"}, Map{"BG", "RY", "PB"}, Map{"BGRY##", "###PBG"}, Map{"v$$v", "BGRY"}}) {
        Load(map);
        World::Steps(3);
        Settle();
        EXPECT_TRUE(HasMoves()) << map.front() << Restless();
        World::Shutdown();
    }
}

// Three tiles have no room for a move. That is said once, and everything stays where it is.
TEST_F(NoMovesTest, GivesUpOnAHopelessBoard) {
    Load({"BGR"});
    World::Steps(200);
    EXPECT_EQ(log.Count("Cannot find valid shuffle configuration even after replacing pieces."), 1);
    EXPECT_TRUE(Board::Instance()->IsBoardAtRest()) << Restless();
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        EXPECT_EQ(tile->GetPiece()->Owner().LocalPosition(), tile->Owner().LocalPosition());
    }
}

TEST_F(NoMovesTest, AHopelessBoardIsLookedAtAgainOnceItHasChanged) {
    Load({"BGRY"});
    Blocker::Put(At(1, 0), false, true);
    World::Steps(5);
    ASSERT_FALSE(HasMoves());
    // Taking the obstacle away reopens the row, but four different colours still have no move, so
    // HasMoves can only become true if the board is dealt with again.
    At(1, 0).RemoveObstacle(*At(1, 0).GetObstacleOnTop());
    Blocker::Put(At(3, 0), false, false); // which is in nobody's way
    World::Steps(3);
    Settle();
    EXPECT_TRUE(HasMoves());
}

TEST_F(NoMovesTest, TheLastResortPaintsAMoveInTheLevelsColoursAndNoMatch) {
    LoadLevel(
        R"({ "Width": 4, "Height": 1, "AvailableGems": ["GREEN", "YELLOW"], "Goals": [{ "_goalType": 2, "_threshold": 9 }],
        "SpecifiedPieces": [{ "PieceType": "GREEN" }, { "PositionX": 1, "PieceType": "YELLOW" },
                            { "PositionX": 2, "PieceType": "YELLOW" }, { "PositionX": 3, "PieceType": "GREEN" }] })");
    NoMovesRemainingCalculator::Instance()->Shuffle(0, false, true, true);
    std::string colours;
    for (int x = 0; x < 4; x++) colours += NameOf(At(x, 0).GetPiece()->GetPieceType())[0];
    // Each of these has three of one colour, with the odd piece second or third. One swap brings
    // the three together, as GYGG becomes YGGG, while GGGY would already be a match.
    EXPECT_TRUE(colours == "GYGG" || colours == "GGYG" || colours == "YGYY" || colours == "YYGY") << colours;
}

TEST_F(NoMovesTest, ChainedPiecesAreNotDealt) {
    Load({"BGRY", "GRBP", "cBGc", "BGRY"});
    // The chained pieces are the two marked c, in the third string, which is y = 1. Pointers are
    // compared, since an equal colour wouldn't show that the piece itself has stayed.
    const Piece *left = At(0, 1).GetPiece(), *right = At(3, 1).GetPiece();
    NoMovesRemainingCalculator::Instance()->Shuffle(100, false, true, false);
    EXPECT_EQ(At(0, 1).GetPiece(), left);
    EXPECT_EQ(At(3, 1).GetPiece(), right);
}

TEST_F(NoMovesTest, APieceThatWaitsInItsSpawnerGoesOnWaiting) {
    Load({"#GRY", "_RBP", "YBGR", "BGRY"});
    while (At(0, 3).GetPiece() == nullptr) World::Step();
    const Ref<Piece> waiting = At(0, 3).GetPiece();
    // The vase fills the tile below the spawner, so the waiting piece can't drop out while the
    // board is dealt twice.
    PieceFactory::Instance()->CreatePiece(PieceType::VASE)->MoveToTile(At(0, 2), true); // takes its place
    for (int round = 0; round < 2; round++) {
        NoMovesRemainingCalculator::Instance()->Shuffle(100, false, true, false);
        Settle();
    }
    EXPECT_EQ(At(0, 3).GetPiece(), waiting);
    EXPECT_TRUE(waiting->IsSpawningOrServing());
}

TEST_F(NoMovesTest, NothingMovesOrGrowsIntoASpawner) {
    const auto spawnerAt = [](int x) {
        return R"(, "OnBoardPieceSpawners": [{ "PositionY": 1, "PositionX": )" + std::to_string(x) + "}]";
    };
    // The B at 3,1 would complete three if it could move one tile to the left, but that tile is
    // the spawner and holds no piece.
    Load({"GRYP", "BB_B", "YPGR"}, spawnerAt(2));
    EXPECT_FALSE(At(2, 1).CanHoldPiece());
    EXPECT_FALSE(HasMoves());
    World::Shutdown();
    Load({"GRYPG", "BBB_Y", "YPGRP"}, spawnerAt(3));
    // Although waiting is asked for, the three Bs are given at once, because nothing can come to
    // rest on the spawner beside them.
    EXPECT_EQ(MatchCalculator::Instance()->CalcAutoMatches(true).size(), 1u);
}

TEST_F(NoMovesTest, ASpawnerFillsWhatLiesUnderIt) {
    // The spawner is closed in above and on both sides, so the piece that arrives at 1,0 can only
    // have come from it.
    Load({"GXY", "X_X", "X_X"}, R"(, "OnBoardPieceSpawners": [{ "PositionX": 1, "PositionY": 1 }])");
    World::Steps(120);
    EXPECT_NE(At(1, 0).GetPiece(), nullptr);
}
