/*
 * Plays boards with touches and checks what becomes of them: a swap, a fired powerup, an aimed
 * consumable or nothing at all. Begin loads the map and notes the moves left, and Spent tells how
 * many have gone since. A swap starts within the step of the touch, so a board that is not at rest
 * directly afterwards is the sign that one was accepted; Settle then lets it finish before moves
 * are counted. Loops that load several boards shut the world down after each.
 */
#include "common/Items/PowerupManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/TouchArea.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Powerups/Consumable.h"
#include "tests/common/TutorialKit/TestTutorials.h"
#include "tests/match3/Input/PlayedBoardFixture.h"
#include "tests/match3/PlainPowerups.h"

using namespace Match3;

class PlayerClicksTest : public PlayedBoardTest {
protected:
    // Moving the G at 4,1 to the left makes a column of three.
    const Map quiet{"GRYPG", "RBBGB", "YPGRY", "RYPGP"};
    // Written by Begin; before that, Spent has nothing to count from.
    int moves = 0;
    void Begin(const Map& map, const std::string& more = "") {
        Play(map, more);
        moves = mode->GetMovesRemaining();
    }
    int Spent() const { return moves - mode->GetMovesRemaining(); }
};

TEST_F(PlayerClicksTest, ADragSwapsAndTwoTapsDoNot) {
    Begin({"GRYPG", "RBYYB", "YPGRY", "RYPGP"}); // the Y at 4,1 completes the row above
    Tap(4, 1);
    World::Steps(10);
    Tap(4, 2);
    // The tapped tiles are neighbours whose swap would match, so the board stays at rest because
    // taps do not swap, not because the swap is a bad one.
    EXPECT_TRUE(Board::Instance()->IsBoardAtRest());
    Drag({4, 1}, {4, 2});
    EXPECT_FALSE(Board::Instance()->IsBoardAtRest());
    Settle();
    EXPECT_EQ(Spent(), 1);
}

// A slow computer reads it all between two pictures.
TEST_F(PlayerClicksTest, ASwipeWithinOneStepCountsWhereverItEnds) {
    Begin({"GRYPG", "RBYYB", "YPGRY", "RYPGP"}); // as above
    // The way on the screen from one tile to the one above it, so multiples of it are distances in
    // tiles.
    const Vector2 start = Place(4, 1), up = Place(4, 2) - start;
    Engine::Input::FeedTouch(0, TouchPhase::Began, start);
    // Eight moves, from half a tile to four tiles. From y 1 the last one lies at y 5, while the
    // top row is y 3.
    for (float tiles = 0.5f; tiles <= 4; tiles += 0.5f) // over the edge
        Engine::Input::FeedTouch(0, TouchPhase::Moved, start + up * tiles);
    Engine::Input::FeedTouch(0, TouchPhase::Ended, start + up * 4);
    // No step has run since the finger came down, so the board is still at rest; these steps let
    // the swipe start before Settle waits for its end.
    World::Steps(20);
    Settle();
    EXPECT_EQ(Spent(), 1);
}

TEST_F(PlayerClicksTest, ASwapWithoutAMatchBouncesBackForFree) {
    Begin(quiet);
    // The R and the Y of the bottom row trade places, which lines up nothing.
    Drag({0, 0}, {1, 0});
    EXPECT_FALSE(Board::Instance()->IsBoardAtRest());
    Settle();
    // Show gives the board back as a map, so each piece must be in its old place again.
    EXPECT_EQ(Show(), quiet);
    EXPECT_EQ(Spent(), 0);
}

// What lies on top takes the finger, wherever it goes from there.
TEST_F(PlayerClicksTest, NothingIsPushedOrFiredThroughALid) {
    Begin({"GRYPG", "RBoGB", "YPGRY"});
    const PlainPowerups& powerups = PlainPowerups::Add();
    SceneObject* lid = SceneObject::Create("Lid");
    lid->AddComponent<Canvas>();
    lid->AddComponent<TouchArea>();
    World::Step();
    // The bomb, written o, lies at 2,1: a tap that got through would fire it.
    Tap(2, 1);
    Drag({0, 0}, {1, 0});
    Press(0, 0);
    lid->Destroy(); // under the finger
    // The finger went down on the lid, so it pushes no piece and fires no bomb even after the lid
    // is gone.
    MoveTo(1, 0);
    Release(2, 1);
    EXPECT_TRUE(Board::Instance()->IsBoardAtRest());
    EXPECT_EQ(powerups.calls, "");
    EXPECT_EQ(Spent(), 0);
}

// The finger may still turn round, or let go.
TEST_F(PlayerClicksTest, WhereNothingCanBeSwappedThePieceStaysHeld) {
    Begin({"GR#PG", "RBBGB", "YPGRX"});
    for (const auto& [from, to] : {std::pair(Vector2Int(0, 0), Vector2(-1, 0)),   // over the edge
                                   std::pair(Vector2Int(1, 2), Vector2(1, 0)),    // into a hole
                                   std::pair(Vector2Int(3, 0), Vector2(1, 0))}) { // into a blocker
        Press(from.x, from.y);
        const Vector2 unit = Place(1, 0) - Place(0, 0);
        // All three ways are horizontal, so the width of a tile is enough to scale them. 0.9 of it
        // is a clear swipe that stops short of the next tile's centre.
        Touch(TouchPhase::Moved, Place(from.x, from.y) + to * unit.x * 0.9f);
        EXPECT_TRUE(Board::Instance()->IsBoardAtRest());
        // Let go over no tile, so that the release itself has nothing to act on.
        Touch(TouchPhase::Ended, Beside());
    }
    EXPECT_EQ(Spent(), 0);
}

TEST_F(PlayerClicksTest, ATappedPowerupFiresOnceForOneMove) {
    Begin({"GRYPG", "RBoGB", "YPGRY"});
    const PlainPowerups& powerups = PlainPowerups::Add();
    Tap(2, 1);
    // The powerups write down their names as they fire; a second shot would make this \"bomb bomb
    // \".
    EXPECT_EQ(powerups.calls, "bomb ");
    EXPECT_EQ(Spent(), 1);
    Tap(2, 1); // while it still goes off
    Press(0, 0);
    Release(2, 1); // let go over it
    EXPECT_EQ(powerups.calls, "bomb ");
    EXPECT_EQ(Spent(), 1);
}

TEST_F(PlayerClicksTest, LettingGoOverAPowerupFiresThatOne) {
    Begin({"GRYPG", "RBoGB", "YPGRY"});
    const PlainPowerups& powerups = PlainPowerups::Add();
    Press(0, 2);
    // Off the board first: going straight from the pressed tile to another could count as a swipe.
    Touch(TouchPhase::Moved, Beside());
    Release(2, 1);
    EXPECT_EQ(powerups.calls, "bomb ");
}

TEST_F(PlayerClicksTest, WhatCannotGoOffCostsNothing) {
    // A powerup in a chain that blocks matches, and a disco ball without a colour left.
    for (const Map& map : {Map{"GRY", "RcG", "YPG"}, Map{"vvv", "v*v", "vvv"}}) {
        Begin(map);
        const PlainPowerups& powerups = PlainPowerups::Add();
        // Set by hand, so that the chained piece is surely a bomb. In the other map the disco ball
        // has only v around it, and thus no colour to go for.
        At(1, 1).GetPiece()->SetPieceType(map[0] == "vvv" ? PieceType::DISCO : PieceType::BOMB);
        Press(0, 0);
        Touch(TouchPhase::Moved, Beside());
        Release(1, 1);
        EXPECT_EQ(powerups.calls, "");
        EXPECT_EQ(Spent(), 0);
        World::Shutdown();
    }
}

TEST_F(PlayerClicksTest, TheLevelOpensAndClosesTheBoard) {
    const struct {
        // A plain function pointer, so the lambdas can capture nothing and reach the game through
        // its instances.
        void (*close)();
        bool open;
    } cases[] = {
        {[] { Input().OnPauseGame(); }, false},
        {[] { Input().OnEndGame(); }, false},
        {[] { Input().OnMasterPauseGame(); }, false},
        {[] { GameModeMatch3::Instance()->OnStartMove(); }, true},
        {[] {
             // Leaves exactly one move whatever the level began with: from 30 it adds 1 - 30 =
             // -29. The case before makes the same call with more moves left, and there the board
             // stays open.
             GameModeMatch3::Instance()->AddMovesRemaining(1 -
                                                           GameModeMatch3::Instance()->GetMovesRemaining());
             GameModeMatch3::Instance()->OnStartMove(); // the last one is still under way
         },
         false},
        {[] {
             Input().OnEndGame();
             Input().OnResumeGame();
         },
         true},
    };
    for (const auto& one : cases) {
        Begin(quiet);
        one.close();
        Press(0, 0);
        // No release is needed: the swap starts as soon as the finger has moved.
        MoveTo(1, 0);
        // The difference of the pointers is the index of the case, shown on failure.
        EXPECT_EQ(!Board::Instance()->IsBoardAtRest(), one.open) << &one - cases;
        World::Shutdown();
    }
}

// Neither the next touch nor another finger that lies there pushes the piece that was held.
TEST_F(PlayerClicksTest, AFingerThatLeavesWhileTheBoardIsClosedHoldsNothing) {
    Begin(quiet);
    for (const bool isAnotherThere : {false, true}) {
        Press(0, 0);
        Input().OnMasterPauseGame();
        // Takes the count to zero and gives the same number back further down, so the board is
        // shut for want of moves as well as by the pause.
        mode->AddMovesRemaining(-moves);
        // Fed without a step of its own, so the second finger's arrival and the first one's
        // release are read in the same step.
        if (isAnotherThere) Engine::Input::FeedTouch(1, TouchPhase::Began, Place(3, 3));
        Release(0, 0);
        mode->AddMovesRemaining(moves);
        Input().OnMasterUnpauseGame();
        World::Step();
        if (!isAnotherThere) Press(3, 3);
        World::Steps(2);
        // If the piece at 0,0 were still held, a finger at 3,3 would look like a long drag away
        // from it and push it.
        EXPECT_TRUE(Board::Instance()->IsBoardAtRest()) << isAnotherThere;
        Release(3, 3);
    }
}

// Asks the rule directly, without touches. A v trades with a colour, but not with another v or
// with a *, while a * trades with a colour. A piece may go into a gap if the X row above keeps
// others from falling in, but the gap cannot be the one that is moved.
TEST_F(PlayerClicksTest, WhatMayBeSwapped) {
    struct {
        Map map;
        Vector2Int from, to;
        bool allowed;
    } const cases[] = {
        {{"GRY", "RBG", "YPG"}, {0, 0}, {1, 0}, true},  {{"GRY", "RvG", "YPG"}, {0, 1}, {1, 1}, true},
        {{"GRY", "vvG", "YPG"}, {0, 1}, {1, 1}, false}, {{"GRY", "v*G", "YPG"}, {0, 1}, {1, 1}, false},
        {{"GRY", "*vG", "YPG"}, {0, 1}, {1, 1}, false}, {{"GRY", "*BG", "YPG"}, {0, 1}, {1, 1}, true},
        {{"GRY", "R_G", "YPG"}, {0, 1}, {1, 1}, false}, // something will fall in there
        {{"XXX", "R_G", "YPG"}, {0, 1}, {1, 1}, true},  {{"XXX", "R_G", "YPG"}, {1, 1}, {0, 1}, false},
    };
    for (const auto& one : cases) {
        Load(one.map);
        Tile &from = At(one.from.x, one.from.y), &to = At(one.to.x, one.to.y);
        EXPECT_EQ(Match3HandlePlayerClicks::AreSwappable(from, to), one.allowed) << one.map[1];
        World::Shutdown();
    }
}

// The swap asked about is always 0,0 with 1,0. While action 1 is awaited it passes if both tiles
// are highlighted, and fails when the second highlight is Tile_1_1, since 1,0 is then not among
// them.
TEST_F(PlayerClicksTest, ATutorialAllowsWhatItPointsAt) {
    Begin(quiet);
    struct {
        int awaited;
        std::string highlights;
        bool allowed;
    } const cases[] = {
        {2, "", true},
        {-1, "", false},
        {4, "", false},
        {1, R"({ "TargetName": "Tile_0_0" }, { "TargetName": "Tile_1_0" })", true},
        {1, R"({ "TargetName": "Tile_0_0" }, { "TargetName": "Tile_1_1" })", false},
        // Neither names a tile to touch.
        {3, R"({ "TargetName": "Tile_0_0", "BlockInput": true }, { "TargetName": "Arrow_3_3" })", true},
    };
    // Gives the last highlight an object to point at. Its name ends in numbers like a tile's, yet
    // it must not be taken for one.
    SceneObject::Create("Arrow_3_3");
    for (const auto& one : cases) {
        MakeTutorials(R"({ "TriggerNextStageAction": { "TriggerType": "GAME_ACTION", "GameActionNumber": )" +
                      std::to_string(one.awaited) + R"( }, "HighlightInfos": [)" + one.highlights + "] }")
            .Load("Lesson", false);
        EXPECT_EQ(Match3HandlePlayerClicks::AreSwappable(At(0, 0), At(1, 0)), one.allowed) << &one - cases;
    }
}

TEST_F(PlayerClicksTest, ATutorialGoesOnAsATapFiresAPowerup) {
    Begin({"GRYPG", "RBoGB", "YPGRY"});
    PlainPowerups::Add();
    TutorialManager& tutorials = MakeTutorials(R"({ "ReturnNormalInputControl": true,
        "TriggerNextStageAction": { "TriggerType": "GAME_ACTION", "GameActionNumber": 6 } })");
    tutorials.Load("Lesson", false);
    // Makes sure that the tutorial is waiting at all; otherwise the check after the tap would hold
    // even if the tap did nothing.
    ASSERT_TRUE(tutorials.IsWaitingForPlayer());
    Tap(2, 1);
    EXPECT_FALSE(tutorials.IsWaitingForPlayer());
}

namespace {

struct Hammer : Consumable {
    DESCRIBED(Hammer, Consumable)
public:
    // Static, because the one that hits is a clone of the hammer made here, and the test needs to
    // see its target.
    static inline Tile* hit = nullptr;
    void SetType(ConsumableType type) { _consumableType = type; }
    void Use(Tile* target) override { hit = target; }
};
DESCRIBE(Hammer) {}

struct Bar : PowerupManager {
    DESCRIBED(Bar, PowerupManager)
public:
    // Counts the calls that switch the bar on; switching it off adds nothing.
    int allowed = 0;
    void ToggleAllSelectables(bool interactable, bool) override { allowed += interactable; }
};
DESCRIBE(Bar) {}

}

// While a swap slides back, the last move seems spent.
TEST_F(PlayerClicksTest, BeforeTheLastMovePowerupsCanBeUsed) {
    Begin(quiet);
    Bar& bar = *SceneObject::Create("Bar")->AddComponent<Bar>();
    while (mode->GetMovesRemaining() > 2) mode->OnMove();
    Drag({0, 0}, {1, 0});
    mode->OnMoveComplete(nullptr, nullptr, PieceType::NONE);
    EXPECT_FALSE(mode->HasMovesRemaining());
    // The swap is still sliding, and the bar must not be switched on before its move has been
    // given back.
    EXPECT_EQ(bar.allowed, 0);
    Settle();
    EXPECT_TRUE(mode->HasMovesRemaining());
    // Exactly one call, made as the board came to rest.
    EXPECT_EQ(bar.allowed, 1);
}

TEST_F(PlayerClicksTest, AConsumableIsAimedByPressingAndLettingGoOnOneTile) {
    Begin({"GRYPG", "RBBGB", "YPGRY", "RYPG#"});
    Bar& bar = *SceneObject::Create("Bar")->AddComponent<Bar>();
    Hammer& hammer = *SceneObject::Create("Hammer")->AddComponent<Hammer>();
    hammer.SetType(Consumable::ConsumableType::HAMMER);
    // The settings belong to the game mode, so the old list is kept and put back in the last line.
    // The checks in between are all EXPECT, since a failed ASSERT would return early and leave a
    // pointer to this hammer behind.
    auto& settings = const_cast<Match3GameSettings&>(mode->GameSettings());
    const auto before = std::exchange(settings.Consumables, {&hammer});
    Hammer::hit = nullptr;

    Input().OnConsumableClicked(hammer);
    EXPECT_FALSE(Input().IsAtRest());
    Press(1, 1);
    Release(2, 1); // slipped: it stays chosen
    EXPECT_EQ(Input().GetInputState(), "CONSUMABLE_SELECTED");
    // The hole, written #, is at 4,0. The choice is given up when the finger comes down, before it
    // is lifted.
    for (const Vector2 place : {Beside(), Place(4, 0)}) { // no tile is there
        Input().OnConsumableClicked(hammer);
        Touch(TouchPhase::Began, place);
        EXPECT_TRUE(Input().IsAtRest());
        Touch(TouchPhase::Ended, place);
    }
    // Input came to rest twice in the loop, and the slip before it did not free the bar.
    EXPECT_EQ(bar.allowed, 2);

    Input().OnConsumableClicked(hammer);
    Tap(1, 1);
    EXPECT_EQ(Hammer::hit, &At(1, 1));
    World::Steps(5);
    EXPECT_EQ(Input().GetInputState(), "CONSUMABLE_RUNNING");
    // The run lasts as long as the clone does: once it is destroyed, the next step brings the
    // input to rest and frees the bar a third time.
    World::FindObject("HammerClone")->Destroy();
    World::Step();
    EXPECT_TRUE(Input().IsAtRest());
    EXPECT_EQ(bar.allowed, 3);
    EXPECT_EQ(Spent(), 0);
    settings.Consumables = before;
}
