/*
 * Covers obstacles that release something when hit, be it pieces, patches on tiles, birds or
 * flights towards a goal. The tests start a board with one or two of them, hit them with Blast or
 * MatchBeside, and count what has turned up on the tiles or in the goals. A rule that recurs is
 * that a spawner gives no more than is still needed and then refuses further hits. Rest marks the
 * point where flights are over, so checks made before it see the board in mid-action.
 */
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/FlyingPieceUISpawner.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;

class SpawnersTest : public ObstacleBoardTest {};

TEST_F(SpawnersTest, ASpawnerThrowsWhatItsGoalNeedsAndCloses) {
    const struct {
        const char* type;
        GoalType goal;
        // Looks at what lies on the board, not at the goal's counter.
        std::function<int()> thrown;
    } kinds[] = {{"MAGICHAT", GoalType::GEMS_PURPLE, [] { return Count(PieceType::PURPLE); }},
                 {"CAULDRON", GoalType::PUMPKIN, [] { return Count(PieceType::PUMPKIN); }},
                 {"SEEDBOX", GoalType::GRASS, [] { return Count(ObstacleType::GRASS_2); }},
                 {"HONEYPOT", GoalType::HONEY, [] { return Count(ObstacleType::HONEY); }}};
    for (const auto& kind : kinds) {
        SCOPED_TRACE(kind.type);
        Start({Placed(0, 0, kind.type)}, {}, {{kind.goal, 7}});
        const auto hit = [](int times) {
            for (int i = 0; i < times; i++) Blast(0, 0);
            Rest();
        };
        hit(2);
        EXPECT_EQ(kind.thrown(), 0);
        // Two hits bring nothing out yet. Each round of five then yields three, except the last,
        // which yields one because the goal stops at 7: 3, 6, 7.
        for (const int total : {3, 6, 7}) {
            EXPECT_TRUE(On(0, 0)->CanBeHit());
            hit(5); // what is more than three is lost
            EXPECT_EQ(kind.thrown(), total);
        }
        // With the goal supplied the obstacle takes no more hits, but the tile still holds exactly
        // one.
        EXPECT_FALSE(On(0, 0)->CanBeHit());
        EXPECT_EQ(At(0, 0).GetObstacles().size(), 1u);
    }
}

TEST_F(SpawnersTest, AHatAlsoThrowsForCurtains) {
    // No goals are passed, so the demand comes from the purple curtain alone: it has 2 hits left,
    // and two purple pieces appear.
    Start(
        {Placed(0, 0, "MAGICHAT"), Placed(2, 0, "CURTAIN", R"("ColorType": "PURPLE", "HitsRemaining": 2)")});
    MatchBeside(0, 0, PieceType::RED, 3);
    Rest();
    EXPECT_EQ(Count(PieceType::PURPLE), 2);
}

TEST_F(SpawnersTest, PurplePiecesFlyApartWhileThereIsAHatAndAreWaitedFor) {
    Start({Placed(0, 0, "MAGICHAT")}, {}, {{GoalType::GEMS_PURPLE, 7}});
    AddCamera();
    Instantiate(Assets::RequireTemplate("Match3/Hud"));
    const FlyToUIParent& flights = *FlyToUIParent::Instance();
    World::Steps(2);
    // The goals display gets the level's goals before the flight starts.
    LevelGoalsUI::Instance()->Init(Board::Instance()->GetLevelConfigFile()->Goals, false);
    FlyingPieceUISpawner::SpawnFlyingPieceUI(PieceType::PURPLE, At(3, 3));
    // The flight is counted as soon as it is spawned, before a step has run. After 120 steps it no
    // longer is, and the goal has gone up by one.
    EXPECT_EQ(flights.GetNumMagicHatGems(), 1);
    EXPECT_TRUE(flights.HasChildren());
    World::Steps(120);
    EXPECT_FALSE(flights.HasMagicHatGems());
    EXPECT_EQ(Counted(GoalType::GEMS_PURPLE), 1);
}

TEST_F(SpawnersTest, BirdsLandInTheTopRowAlsoWhereTheirPieceIsGone) {
    Start({Placed(0, 0, "BIRDHOUSE")});
    for (int i = 0; i < 5; i++) Blast(0, 0);
    // By now the birds have claimed their tiles in the top row but are still on their way.
    World::Steps(4);
    int claimed = 0;
    for (int x = 0; x < 6; x++) {
        // The flag is tested first, so claimed goes up only for claimed tiles. At the second one
        // the piece is blasted away under the coming bird, and all three birds must still leave a
        // duck.
        if (At(x, 5).IsClaimedByFlyingGem && ++claimed == 2) Blast(x, 5);
    }
    EXPECT_EQ(claimed, 3);
    Rest();
    EXPECT_EQ(Count(PieceType::DUCK), 3);
}

TEST_F(SpawnersTest, GummiesGoFromMakerToContainersToCrates) {
    Start({Placed(0, 0, "GUMMYMAKER")});
    for (int i = 0; i < 4; i++) Blast(0, 0);
    Rest();
    const auto holdsContainer = [](const Tile& tile) {
        return tile.GetPiece() != nullptr && IsLargePiece(tile.GetPiece()->GetPieceType());
    };
    // This counts tiles, not containers: each container covers two, so 4 stands for two of them.
    EXPECT_EQ(Count(holdsContainer), 4);
    for (const Tile* tile : Board::Instance()->GetAllTiles()) { // two tiles, two hits
        if (holdsContainer(*tile)) Blast(tile->BoardPos().x, tile->BoardPos().y);
    }
    Rest();
    EXPECT_EQ(Count(holdsContainer), 0);
    EXPECT_EQ(Count([](const Tile& tile) {
                  return tile.HasObstacle(ObstacleType::GUMMY_CRATE) && tile.GetPiece() == nullptr;
              }),
              4);
}

TEST_F(SpawnersTest, MailboxesAndTheirKinSendNoMoreThanTheGoalNeeds) {
    const struct {
        const char* type;
        GoalType goal;
        // The first tells whether a match next to it sets the obstacle off, the second whether it
        // is still on its tile once the goal is met.
        bool feelsMatches, stays;
    } kinds[] = {{"MAILBOX", GoalType::MAILBOX, true, true},
                 {"COOKIEJAR", GoalType::COOKIEJAR, true, false},
                 {"UFOLAUNCHER", GoalType::UFO_LAUNCHER, false, false}};
    for (const auto& kind : kinds) {
        SCOPED_TRACE(kind.type);
        Start({Placed(0, 0, kind.type), Placed(3, 0, kind.type)}, {}, {{kind.goal, 3}});
        MatchBeside(3, 0, PieceType::RED, 2);
        Rest();
        EXPECT_EQ(Counted(kind.goal), int(kind.feelsMatches));
        // Both obstacles serve one goal of 3. Two more are needed if the match counted and three
        // if it did not, so four blasts are more than enough, and the untouched one at (3, 0)
        // closes as well.
        for (int i = 0; i < 4; i++) Blast(0, 0);
        EXPECT_FALSE(On(3, 0)->CanBeHit());
        Rest();
        EXPECT_EQ(On(3, 0) != nullptr, kind.stays);
        MatchBeside(3, 0);
        Rest();
        // A further match must not push the count beyond 3, whether or not the obstacle is still
        // there.
        EXPECT_EQ(Counted(kind.goal), 3);
    }
}

TEST_F(SpawnersTest, TheBoardDoesNotRestWhileSomethingIsStillToComeOfAHit) {
    const struct {
        std::string obstacle;
        std::function<int()> done;
    } kinds[] = {{Placed(0, 0, "CAULDRON"), [] { return Count(PieceType::PUMPKIN); }},
                 {Placed(0, 0, "MAILBOX"), [] { return Counted(GoalType::MAILBOX); }},
                 {Placed(0, 0, "ICEMACHINE", R"("Width": 6, "Height": 1, "Direction": "RIGHT")"),
                  [] { return 6 - Count(ObstacleType::ICEMACHINE); }}};
    for (const auto& kind : kinds) {
        SCOPED_TRACE(kind.obstacle);
        // Goals of 9 lie well above the expected 3, so demand does not limit the result.
        Start({kind.obstacle}, {}, {{GoalType::PUMPKIN, 9}, {GoalType::MAILBOX, 9}});
        for (int i = 0; i < 3; i++) Blast(0, 0);
        // The 600 steps only cap the wait; the check below tells a resting board from one that ran
        // out of steps. Had it reported rest too early, the count of 3 would fall short.
        for (int i = 0; i < 600 && !Board::Instance()->IsBoardAtRest(true); i++) World::Step();
        EXPECT_TRUE(Board::Instance()->IsBoardAtRest(true));
        EXPECT_EQ(kind.done(), 3);
    }
}
