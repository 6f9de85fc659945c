/*
 * Checks where a collected piece is counted: in the level's goals, in the figures of running
 * events, and in those of missions. Match reports a piece straight to PieceCollectionManager,
 * while TurnIntoABomb goes through a piece on the board. A colour the goal wants flies to its
 * display first and counts on landing; other colours count at once. The later tests read the
 * figures through Stats, for which the events must be set up before anything is collected.
 */
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Progression/InGameStats.h"
#include "match3/Collection/FlyToGoalUI.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "tests/common/Events/TestEvents.h"
#include "tests/match3/HitSources.h"
#include "tests/match3/Levels/LevelFixture.h"

using namespace Match3;

class PieceCollectionTest : public LevelTest {
protected:
    static int Counted(GoalType goal) {
        return GoalsManager::Instance()->GetCurrentVal(goal, PieceType::NONE);
    }
    // Nothing is matched on the board: the tile gives the place of the match, and the type need
    // not be that of the piece lying there.
    static void Match(PieceType type) {
        Tile& tile = *Board::Instance()->GetTile(3, 3);
        PieceCollectionManager::Instance()->NofityMatch({type, PieceType::NONE}, tile,
                                                        tile.Owner().Position());
    }
    // As a disco ball does that was swapped with a bomb.
    static void TurnIntoABomb(PieceType type) {
        Piece& piece = *Board::Instance()->GetTile(4, 4)->GetPiece();
        piece.SetPieceType(type);
        piece.OnDiscoHold(PieceType::BOMB, nullptr);
    }
    static int InTheAir() { return int(FlyToUIParent::Instance()->GetFlyers().size()); }
};

TEST_F(PieceCollectionTest, WhatAGoalWantsCountsWhenItLands) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    Match(PieceType::RED);
    Match(PieceType::BLUE); // nobody wants it
    EXPECT_EQ(Counted(GoalType::GEMS_BLUE), 1);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 0);
    EXPECT_EQ(InTheAir(), 1);
    int steps = 0;
    // The limit of 300 steps makes a flight that never lands fail the checks below instead of
    // hanging the test.
    while (InTheAir() > 0 && steps < 300) {
        World::Step();
        steps++;
    }
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 1);
    EXPECT_LT(steps, 60) << "a flight takes half a second";
    // The piece is lost as a red gem when it becomes a bomb, so it must raise the red count from 1
    // to 2.
    TurnIntoABomb(PieceType::RED);
    World::Steps(60);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 2);
}

TEST_F(PieceCollectionTest, WithoutADisplayItCountsAtOnce) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    // This takes the goal's display away before the match, so there is nowhere to fly to and the
    // count must not wait.
    LevelGoalsUI::Instance()->Clear();
    Match(PieceType::RED);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 1);
    EXPECT_EQ(InTheAir(), 0);
}

TEST_F(PieceCollectionTest, AFlightWhoseDisplayGoesStillCounts) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    Match(PieceType::RED);
    // 15 steps are about half of a flight, so the display vanishes while the gem is on its way. It
    // must count exactly once all the same.
    World::Steps(15);
    EXPECT_EQ(InTheAir(), 1);
    LevelGoalsUI::Instance()->Clear();
    World::Steps(60);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 1);
    EXPECT_EQ(InTheAir(), 0);
}

TEST_F(PieceCollectionTest, EventsHearOfWhatTheyCollect) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    TestEvents::InLevel({TestEvents::Collection("RedGems", {10}), TestEvents::Collection("BombsMade", {10})});
    for (const PieceType piece :
         {PieceType::RED, PieceType::COIN, PieceType::SUPER_DISCO, PieceType::POTTEDPLANT, PieceType::BLUE})
        Match(piece);
    EXPECT_EQ(Stats().Get<int>("RedGems"), 1);
    for (const char* other : {"BlueGems", "None", "Unknown"}) EXPECT_EQ(Stats().Get<int>(other), 0) << other;
    // Five pieces were reported, but a single notice appears, and it is gone 120 steps later.
    EXPECT_EQ(World::FindAll<EventDingDong>().size(), 1u);
    World::Steps(120);
    EXPECT_EQ(World::Find<EventDingDong>(), nullptr);
    TurnIntoABomb(PieceType::RED); // missions count both, too
    // RedGems has now risen twice, by the match and by the transformed piece, while
    // PIECE_MATCHED_RED below stands at 1: the two figures are not fed by the same calls.
    EXPECT_EQ(Stats().Get<int>("RedGems"), 2);
    for (const char* figure : {"BombsMade", "PIECE_MATCHED_RED", "POWERUP_CREATED_BOMB"})
        EXPECT_EQ(Stats().Get<int>(figure), 1) << figure;
}

TEST_F(PieceCollectionTest, EventsHearOfNewPowerupsAndOfCombos) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    TestEvents::InLevel(
        {TestEvents::Collection("BombsMade", {10}), TestEvents::Collection("CombosMade", {10})});
    const auto tile = [](int x) { return Board::Instance()->GetTile(x, 3); };
    const MatchPtr bomb = MakeMatch({tile(0)}), combo = MakeMatch({tile(3)});
    // The match types are set by hand, so the handler does not have to find a real pattern on the
    // board. Both matches go through one call, with the two rockets as the swapped tiles.
    bomb->MyMatchType = MatchType::BOMB;
    combo->MyMatchType = MatchType::POWERUP_USED;
    for (const int x : {3, 4}) tile(x)->GetPiece()->SetPieceType(PieceType::ROCKET_VERTICAL);
    MatchHandler::Instance()->HandleMatches({bomb, combo}, {tile(3), tile(4)}, false);
    World::Steps(30);
    EXPECT_EQ(Stats().Get<int>("BombsMade"), 1);
    EXPECT_EQ(Stats().Get<int>("CombosMade"), 1);
}

TEST_F(PieceCollectionTest, APaintedCrateCountsForBothKindsOfEvent) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    TestEvents::InLevel(
        {TestEvents::Collection("Crates", {10}), TestEvents::Collection("ColoredCrates", {10})});
    // The plain crate raises Crates alone, the red one raises both figures, which gives 2 and 1.
    for (const PieceType color : {PieceType::NONE, PieceType::RED}) {
        ObstacleInfo crate;
        crate.ObstacleType = ObstacleType::CRATE;
        crate.ColorType = color;
        ObstacleFactory::Instance()
            ->CreateObstacle(crate, 3, 3)
            ->OnTileMatched(&MakeSource<TestPowerup>(), 1);
    }
    EXPECT_EQ(Stats().Get<int>("Crates"), 2);
    EXPECT_EQ(Stats().Get<int>("ColoredCrates"), 1);
}
