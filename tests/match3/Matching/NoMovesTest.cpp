#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class NoMovesTest : public BoardTest {
protected:
    static bool HasMoves() { return NoMovesRemainingCalculator::Instance()->HasMovesRemaining(); }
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
    for (const auto& one : cases) {
        Load(one.map);
        EXPECT_EQ(HasMoves(), one.hasMoves) << one.map.front() << "/" << one.map.back();
        World::Shutdown();
    }
    Load({"BGBB"});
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
    EXPECT_EQ(Sorted(), before);
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        EXPECT_EQ(tile->GetPiece()->GetTile(), tile);
        EXPECT_EQ(tile->GetPiece()->Owner().LocalPosition(), tile->Owner().LocalPosition());
    }
}

TEST_F(NoMovesTest, RecoloursWhereNoDealHelps) {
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
