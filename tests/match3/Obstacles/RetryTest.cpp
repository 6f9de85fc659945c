/*
 * Checks that reloading a level in mid-action restores exactly the state of a fresh start. For
 * each group of obstacles the test records a text summary of the resting board, then repeatedly
 * sets off collections and hits, lets a varying number of steps pass, reloads and compares. The
 * rounds of one group run on the same loaded level, so a leftover from one round can also show up
 * in the next.
 */
#include "match3/Collection/FlyingGemToTile.h"
#include "match3/Collection/FlyingPiece.h"
#include "match3/Obstacles/Obstacle.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;

class RetryTest : public ObstacleBoardTest {};

// All of them are in the middle of going when the level begins anew.
TEST_F(RetryTest, NothingOfTheLastAttemptPlaysOn) {
    const List families[] = {
        {Placed(0, 0, "CUPBOARD"), Placed(2, 0, "DYNAMITEBOX"),
         Placed(4, 0, "LIGHTBULB", R"("ColorType": "RED")"), Placed(0, 2, "MOLEBOX"), Placed(2, 2, "BUSH")},
        {Placed(0, 0, "BIRDHOUSE"), Placed(2, 0, "GUMMYMAKER"), Placed(4, 0, "MAGICHAT"),
         Placed(5, 0, "SEEDBOX"), Placed(4, 1, "MAILBOX"), Placed(5, 1, "COOKIEJAR")},
        {Placed(0, 0, "CURTAIN", R"("ColorType": "RED", "HitsRemaining": 2)"), Placed(2, 0, "TREASUREMAP"),
         Placed(5, 0, "DRILL", R"("ColorType": "BLUE", "Direction": "UP")")},
        {Placed(0, 0, "SOIL"), Placed(2, 0, "TEACUPSHELF"),
         Placed(0, 2, "ICEMACHINE", R"("Direction": "RIGHT")")}};
    const Goals goals{
        {GoalType::GEMS_PURPLE, 3}, {GoalType::GRASS, 3}, {GoalType::MAILBOX, 1}, {GoalType::COOKIEJAR, 1}};
    // Obstacles are listed in the order in which FindAll yields them, so the comparison relies on
    // that order being the same after a reload.
    const auto describe = [] {
        std::string text =
            Format("{0} pieces, {1} flyers", World::FindAll<Piece>().size(),
                   World::FindAll<FlyingGemToTile>().size() + World::FindAll<FlyingPiece>().size());
        for (const Obstacle* obstacle : World::FindAll<Obstacle>())
            text +=
                Format(", {0} {1} {2}", obstacle->Name(), obstacle->HitsRemaining, int(obstacle->CanBeHit()));
        for (const GoalType goal : ValuesOf<GoalType>()) text += Format(" {0}", Counted(goal));
        return text;
    };
    for (const List& family : families) {
        Start(family, {PlacedPiece(0, 4, "GUMMY_CONTAINER_HORIZONTAL"), PlacedPiece(3, 4, "HONEYPOT")},
              goals);
        Rest();
        const std::string fresh = describe();
        // With 0 the reload comes before any step has run; the larger numbers catch the effects at
        // later stages.
        for (const int steps : {0, 3, 12, 35, 50, 70}) {
            Collect(PieceType::RED, 2);
            Collect(PieceType::BLUE, 1);
            Collect(PieceType::TREASUREBOTTLE, 4);
            mode->OnMoveComplete(nullptr, nullptr, PieceType::NONE);
            for (Tile* tile : Board::Instance()->GetAllTiles()) {
                tile->MatchObstacles(&MakeSource<TestPowerup>(), 99);
                // Start put the gummy container and the honeypot in row 4. They are pieces, so
                // they are hit through MatchIgnoreObstacles as well.
                if (tile->BoardPos().y == 4)
                    MakeSource<TestPowerup>().MatchIgnoreObstacles(tile->GetPiece(), nullptr, nullptr, 99,
                                                                   false);
            }
            World::Steps(steps);
            mode->ReloadGame();
            Rest();
            EXPECT_EQ(describe(), fresh) << steps;
        }
    }
}
