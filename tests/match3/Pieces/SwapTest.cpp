/*
 * Swaps neighbouring pieces on small boards and checks how long the swap takes, whether it costs a
 * move and which powerups it fires. The tests load a board, let one step pass, call Swap and then
 * count world steps. Pieces are held by Ref where a test must see them vanish. For powerups,
 * PlainPowerups writes down the name of each one it is asked for, so the chosen combo can be read
 * as text. Loops over several boards shut the world down after each round.
 */
#include "match3/Matching/MatchHandler.h"
#include "match3/Pieces/States/PieceStates.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/PlainPowerups.h"

using namespace Match3;

class SwapTest : public BoardTest {
protected:
    // Rows are written from the top, so the middle one is y = 1. Moving the B from (4,1) to (3,1)
    // turns RBBGB into RBBBG, three in a row.
    const Map quiet{"GRYPG", "RBBGB", "YPGRY"}; // a swap of the two on the right of the middle row matches
};

TEST_F(SwapTest, WithoutAMatchBothGoBackAndNoMoveIsSpent) {
    Load(quiet);
    World::Step();
    const int moves = mode->GetMovesRemaining();
    Swap(At(0, 0), At(1, 0));
    World::Steps(2);
    EXPECT_FALSE(Board::Instance()->IsBoardAtRest());
    EXPECT_LE(Settle(), 25);
    EXPECT_EQ(Show(), quiet);
    EXPECT_EQ(mode->GetMovesRemaining(), moves);
    EXPECT_TRUE(mode->HasMovesRemaining());
}

TEST_F(SwapTest, TakesUpToAFifthOfASecondAndBurstsWithinThreeTenths) {
    Load(quiet);
    World::Step();
    const Ref<Piece> moved = At(4, 1).GetPiece(), partner = At(3, 1).GetPiece();
    const int moves = mode->GetMovesRemaining();
    Swap(At(4, 1), At(3, 1));
    // Both loops give up after 100 steps, so a piece that never bursts fails the limits instead of
    // hanging the test. A fifth of a second is 12 steps, at sixty steps a second.
    int steps = 0;
    while (!moved->IsBeingMatched() && steps < 100) World::Step(), steps++;
    EXPECT_GE(steps, 9);
    EXPECT_LE(steps, 12);
    EXPECT_EQ(mode->GetMovesRemaining(), moves - 1);
    EXPECT_TRUE(partner->IsAtRest()); // it can be moved on at once
    EXPECT_EQ(partner->GetTile(), &At(4, 1));
    for (steps = 0; moved != nullptr && steps < 100; steps++) World::Step();
    EXPECT_GE(steps, 12);
    EXPECT_LE(steps, 18);
}

// Whatever takes the moved piece away, its partner goes home.
TEST_F(SwapTest, ThePartnerNeverWaitsForOneThatIsGone) {
    // Each is called three steps into the swap, while the moved piece is still on its way: the
    // match itself takes at least nine.
    const std::function<void(Piece&)> ends[] = {
        [](Piece& piece) { piece.OnHold(false, nullptr, HoldPieceShowDingDong::DontShow); },
        [](Piece& piece) { piece.OnBroken(false, PieceType::NONE, nullptr, nullptr); },
        [](Piece& piece) { piece.OnExplodedByPowerup({9, 9}, nullptr, nullptr, 1, false); },
    };
    for (const auto& end : ends) {
        Load(quiet);
        World::Step();
        const Ref<Piece> moved = At(4, 1).GetPiece(), partner = At(3, 1).GetPiece();
        Swap(At(4, 1), At(3, 1));
        World::Steps(3);
        end(*moved);
        World::Steps(30);
        EXPECT_TRUE(partner->IsAtRest()) << partner->StateName();
        EXPECT_TRUE(mode->HasMovesRemaining());
        World::Shutdown();
    }
}

TEST_F(SwapTest, PowerupsWorkAloneAndTogether) {
    struct {
        const char* row;
        const char* calls;
    } const cases[] = {
        {"G|RYP", "vertical "},
        {"G-RYP", "horizontal "},
        {"GoRYP", "bomb "},
        {"GhRYP", "helicopter "},
        {"G*RYP", "disco "},
        {"G||YP", "vertical horizontal "},
        {"G|-YP", "vertical horizontal "},
        {"GooYP", "bigbomb "},
        {"GhhYP", "helicopter helicopter helicopter "},
        {"Go|YP", "rocketbomb "},
        {"Gh-YP", "helicopter "},
        {"G*oYP", "discocombo "},
        {"Go*YP", "discocombo "},
        {"G**YP", "discobomb "},
    };
    for (const auto& one : cases) {
        Load({"RYGBR", one.row, "YGPRG"});
        const PlainPowerups& powerups = PlainPowerups::Add();
        World::Step();
        const Piece& partner = *At(2, 1).GetPiece();
        const Vector3 place = partner.Owner().LocalPosition();
        // An ordinary partner must have left its place after five steps, but a powerup stays and
        // lets the moved one come to it.
        const bool meet = partner.IsPowerup(); // where the second one lies
        Swap(At(1, 1), At(2, 1));
        World::Steps(5);
        EXPECT_EQ(partner.Owner().LocalPosition() == place, meet) << one.row;
        World::Steps(9);
        EXPECT_EQ(powerups.calls, one.calls) << one.row;
        Settle();
        World::Shutdown();
    }
}

TEST_F(SwapTest, AnUnknownComboFiresTheMovedPowerupAlone) {
    Load({"RYGBR", "GohYP", "YGPRG"});
    SceneObject::Create("Handler")->AddComponent<Match3MatchHandler>(); // knows no combos
    const PlainPowerups& powerups = PlainPowerups::Add();
    World::Step();
    Swap(At(1, 1), At(2, 1));
    World::Steps(14);
    // Just the first name counts, since the bomb's blast may set off the helicopter beside it
    // later.
    EXPECT_EQ(powerups.calls.substr(0, 5), "bomb ");
    EXPECT_TRUE(log.Has("There is no combo of BOMB and HELICOPTER"));
    Settle();
}
