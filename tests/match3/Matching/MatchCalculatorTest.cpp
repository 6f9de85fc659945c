/*
 * Checks which matches are found on boards drawn as text, what kind they are and where their
 * powerup forms. Describe turns a list of matches into one string, so a whole result is compared
 * at once, order included. CalcAutoMatches(false) takes the board as it stands, whereas true holds
 * back matches that falling pieces may still change. CalcMatchesIncluding looks only at what the
 * given tiles touch.
 */
#include "match3/Matching/MatchCalculator.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class MatchCalculatorTest : public BoardTest {
protected:
    // "BOMB 5 at 1,0": how many tiles, and where a cascade's powerup would form.
    static std::string Describe(const MatchList& matches) {
        // The place is that of the first tile in the match, so the order within Tiles matters: a
        // row of four from x = 2 to 5 is reported at 3.
        std::string text;
        for (const MatchPtr& match : matches) {
            const Vector2Int first = match->Tiles.front()->BoardPos();
            text += (text.empty() ? "" : "; ") + std::string(NameOf(match->MyMatchType)) + " " +
                    std::to_string(match->Tiles.size()) + " at " + std::to_string(first.x) + "," +
                    std::to_string(first.y);
        }
        return text;
    }
    static std::string Found() { return Describe(MatchCalculator::Instance()->CalcAutoMatches(false)); }
};

// Coordinates count from the bottom row, so the corner of an L in the last string lies at y = 0.
// Joined lines share a tile, which counts once: a row of five with a column of three on it is 5 +
// 3 - 1 = 7. Four in a row make a vertical rocket, four in a column a horizontal one.
TEST_F(MatchCalculatorTest, FindsAndMerges) {
    struct {
        Map map;
        const char* matches;
    } const cases[] = {
        {{"GBBBR"}, "NORMAL 3 at 1,0"},
        {{"GBBRB"}, ""},
        {{"GRBBBBR"}, "ROCKET_VERTICAL 4 at 3,0"},
        {{"B", "B", "B", "B"}, "ROCKET_HORIZONTAL 4 at 0,1"},
        {{"BBBBB"}, "DISCO 5 at 2,0"},
        {{"BBBBBB"}, "DISCO 6 at 2,0"},
        {{"BBG", "BBR"}, "HELICOPTER 4 at 0,0"},
        {{"BRG", "BGR", "BBB"}, "BOMB 5 at 0,0"},
        {{"BBB", "RBG", "GBR"}, "BOMB 5 at 1,2"},
        {{"RBG", "BBB", "GBR"}, "BOMB 5 at 1,1"},
        // What touches an earlier match joins it...
        {{"BBG", "BBB"}, "HELICOPTER 5 at 0,0"},
        {{"RRBRR", "GGBGG", "BBBBB"}, "DISCO 7 at 2,0"},
        {{"BBBBR", "BGYRG", "BYGRY"}, "BOMB 6 at 0,2"},
        // ...but a helicopter is dropped.
        {{"BBRG", "BBBB"}, "ROCKET_VERTICAL 4 at 1,0"},
        {{"BBBGRRR"}, "NORMAL 3 at 0,0; NORMAL 3 at 4,0"},
        {{"RRRG", "BBBB"}, "ROCKET_VERTICAL 4 at 1,0; NORMAL 3 at 0,1"},
        // Neither powerups nor obstacle pieces match, nor does anything over a hole.
        {{"oooGR"}, ""},
        {{"vvvGR"}, ""},
        {{"BB#BB"}, ""},
    };
    for (const auto& one : cases) {
        Load(one.map);
        EXPECT_EQ(Found(), one.matches) << one.map.front() << "/" << one.map.back();
        World::Shutdown();
    }
}

TEST_F(MatchCalculatorTest, ObstaclesThatBlockTakeTheirTilesOut) {
    Load({"BBBBG"});
    Blocker& blocker = Blocker::Put(At(3, 0), false, false);
    EXPECT_EQ(Found(), "ROCKET_VERTICAL 4 at 1,0");
    // Either flag alone takes tile 3 out, which leaves the three at 0 to 2 and moves the reported
    // place from 1 to 0.
    blocker.blocksMatching = true;
    EXPECT_EQ(Found(), "NORMAL 3 at 0,0");
    blocker.blocksMatching = false;
    blocker.blocksFalling = true;
    EXPECT_EQ(Found(), "NORMAL 3 at 0,0");
}

TEST_F(MatchCalculatorTest, ASwapCountsWhatItTouches) {
    Load({"BBBGoR"});
    const MatchCalculator& calculator = *MatchCalculator::Instance();
    EXPECT_EQ(Describe(calculator.CalcMatchesIncluding({&At(4, 0), &At(5, 0)})), "POWERUP_USED 1 at 4,0");
    // The board is read as it stands, and nothing is swapped here. Tile 2 belongs to the three Bs,
    // so they are found; the pair below touches neither them nor the powerup, so they are left
    // out.
    EXPECT_EQ(Describe(calculator.CalcMatchesIncluding({&At(3, 0), &At(2, 0)})), "NORMAL 3 at 0,0");
    EXPECT_EQ(Describe(calculator.CalcMatchesIncluding({&At(3, 0), &At(5, 0)})), "");
}

// Three in a row wait for the piece that falls beside them: it may make a rocket of them.
TEST_F(MatchCalculatorTest, WaitsForWhatMayStillGrow) {
    Load({"#_#####", "RBBBGRY"}, R"(, "OnBoardPieceSpawners": [])");
    // The piece is destroyed and also taken from its tile, which leaves a real gap at the right
    // end of the three.
    At(4, 0).GetPiece()->Owner().Destroy();
    At(4, 0).SetPiece(nullptr);
    const MatchCalculator& calculator = *MatchCalculator::Instance();
    EXPECT_EQ(Describe(calculator.CalcAutoMatches(false)), "NORMAL 3 at 1,0");
    EXPECT_EQ(Describe(calculator.CalcAutoMatches(true)), "");
    Blocker::Put(At(4, 0)); // nothing can come there any more
    // The second opening is the empty tile above the first B. With both closed the match is given
    // even when waiting is asked for.
    Blocker::Put(At(1, 1));
    EXPECT_EQ(Describe(calculator.CalcAutoMatches(true)), "NORMAL 3 at 1,0");
}

TEST_F(MatchCalculatorTest, ACascadeWaitsForTheTilesAboveIt) {
    Load({"GRY", "R_G", "BBB"});
    Blocker::Put(At(0, 1)); // so that nothing larger can come of it
    Blocker::Put(At(2, 1));
    Blocker::Put(At(1, 1), false, true);
    EXPECT_EQ(Found(), "NORMAL 3 at 0,0");
    // The row can't grow, yet it is held back while the tile over its middle is empty.
    EXPECT_EQ(Describe(MatchCalculator::Instance()->CalcAutoMatches(true)), "");
}

TEST_F(MatchCalculatorTest, ASwapsPowerupFormsWhereThePieceWasMovedTo) {
    for (const int x : {1, 2}) {
        // Both swaps complete four Bs in the bottom row. A cascade would put the rocket at x = 1
        // either way, so it is the case of 2 that tells the rules apart.
        Load(x == 1 ? Map{"GBRY", "BRBB"} : Map{"GRBY", "BBRB"});
        Settle();
        Swap(At(x, 1), At(x, 0));
        // Stops as soon as a rocket shows in the bottom row. If none comes within 120 steps, the
        // search below gives npos and the check fails.
        for (int i = 0; i < 120 && Show().back().find_first_of("|-") == std::string::npos; i++) World::Step();
        EXPECT_EQ(Show().back().find_first_of("|-"), size_t(x));
        World::Shutdown();
    }
}
