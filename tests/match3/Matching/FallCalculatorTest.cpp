/*
 * Checks where pieces come to rest on small boards drawn as text, a string for each row and a
 * character for each tile. Rows are written from the top down, while board coordinates count y
 * from the bottom. A test loads a map, lets the board settle and compares it with what Show draws;
 * where matches would disturb the result, LoadQuietly switches the automatcher off after loading.
 */
#include "match3/Matching/FallCalculator.h"
#include "match3/Matching/Automatcher.h"
#include "match3/Pieces/PieceVariant.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class FallCalculatorTest : public BoardTest {
protected:
    // Nothing but gravity.
    void LoadQuietly(const Map& map) {
        Load(map);
        Automatcher::Instance()->SetEnabled(false);
    }
};

// Maps before and after; a dot is whatever the spawners have brought.
TEST_F(FallCalculatorTest, PiecesFindTheirWay) {
    struct {
        const char* what;
        Map before, after;
    } const cases[] = {
        {"straight down", {"B", "G", "_", "_"}, {".", ".", "B", "G"}},
        {"through a hole", {"B", "#", "#", "_"}, {".", "#", "#", "B"}},
        {"never into a hole", {"B", "#"}, {"B", "#"}},
        {"under a roof, from the left into an odd column", {"BXG", "R_Y"}, {".XG", "RBY"}},
        {"under a roof, from the right into an even column", {"RPXGY", "YB_BP"}, {"RPX.Y", "YBGBP"}},
        {"from the other side when the first is closed", {"XXG", "R_Y"}, {"XX.", "RGY"}},
        {"straight before aslant", {"BYG", "R_Y"}, {"B.G", "RYY"}},
        {"not under a closed roof", {"XXX", "___"}, {"XXX", "___"}},
        {"as far round a corner as it goes", {"BXX", "_XX", "___"}, {".XX", ".XX", ".._"}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        LoadQuietly(one.before);
        World::Step();
        Settle();
        Map after = Show();
        for (size_t y = 0; y < after.size(); y++) {
            for (size_t x = 0; x < after[y].size(); x++) {
                // A dot accepts whichever piece has come, but not an empty tile: '_' and '?' are
                // left as they are and fail the comparison.
                if (one.after[y][x] == '.' && after[y][x] != '_' && after[y][x] != '?') after[y][x] = '.';
            }
        }
        EXPECT_EQ(after, one.after);
        World::Shutdown();
    }
}

TEST_F(FallCalculatorTest, WhatDoesNotSlideStays) {
    LoadQuietly({"BXG", "R_Y"});
    // Row 1 is the upper one, so these are B and G, the two pieces that could slide into the gap.
    for (int x : {0, 2}) At(x, 1).GetPiece()->GetCurrentPieceVariant()->FallsDiagonally = false;
    World::Steps(60);
    EXPECT_EQ(Show(), (Map{"BXG", "R_Y"}));
    EXPECT_TRUE(Board::Instance()->IsBoardAtRest()) << Restless();
}

TEST_F(FallCalculatorTest, NothingIsAwaitedThroughASpawner) {
    // The spawner is the empty tile in the middle. The gap at 0,0 lies aslant below it and stays
    // empty, and the board must still come to rest.
    Load({"BRG", "X_Y", "_XP"}, R"(, "OnBoardPieceSpawners": [{ "PositionX": 1, "PositionY": 1 }])");
    Settle();
    EXPECT_EQ(Show(), (Map{"BRG", "X_Y", "_XP"}));
}

TEST_F(FallCalculatorTest, AClosedBoardIsSearchedQuickly) {
    Map map(9, "_________");
    map.front() = "XXXXXXXXX";
    Load(map);
    const FallCalculator& fall = *FallCalculator::Instance();
    const uint64_t before = fall.VisitCount();
    EXPECT_FALSE(fall.HasFallablePiece({4, 0}, false, false, true));
    // VisitCount keeps growing, hence the difference. The limit is 8 visits for each of the 81
    // tiles, 648 in all, which a search that follows every path anew would soon exceed.
    EXPECT_LT(fall.VisitCount() - before, 9u * 9 * 8);
}
