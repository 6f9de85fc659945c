/*
 * Opens the reward road and the dialogs above it, and changes rewards, rankings and points while
 * they are on the screen. The tests get there by a played script, then reach into the dialog or
 * the score service and read the outcome from the labels. The last one looks past the screens and
 * compares the score kept by the game with the one the server has stored.
 */
#include "app/RewardRoad/RewardRoadClaimPresentation.h"
#include "app/RewardRoad/SquadPointLeaderboardDialog.h"
#include "engine/Scene/World.h"
#include "local/Server/BuiltInServerSettings.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Profile/ProfileService.h"
#include "server_client/Calls/NakamaPublicPlayerProfile.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

using RewardRoadScreensTest = GameFixture;

TEST_F(RewardRoadScreensTest, APresentationEndsWhateverItsAmounts) {
    Play("player 52\nmenu\ntap Score/Claim");
    using enum EventRewardType;
    // The first callback would add 10 and the second adds 1, so the sum tells which of them ran.
    // The expected 1 means that the claim taken over stays silent and the second reports exactly
    // once.
    int closed = 0;
    RewardRoadClaimPresentation& presentation = *World::Find<RewardRoadClaimPresentation>();
    presentation.Present({EventRewardParameter::Of(Coins, 900)}, [&] { closed += 10; });
    game.Steps(20); // the next claim takes over while those coins fly
    presentation.Present({EventRewardParameter::Of(Coins, 250), EventRewardParameter::Of(GreenCash, 30),
                          EventRewardParameter::OfCustom("Ticket", 0), EventRewardParameter::Of(Hammers, 3)},
                         [&] { closed++; });
    // The counter starts at 1,000 less the 250 coins of the second claim and climbs back. The 900
    // of the first must not enter into it, and the ticket with amount 0 must not hold up the end.
    Play("expect Counters/Coins 750\nexpect Counters/Coins 1,000\ngone Presentation/Counters\nsteps 120");
    EXPECT_EQ(closed, 1);
}

TEST_F(RewardRoadScreensTest, ThePlayerIsPinnedAndFoundInBothDirections) {
    Play("player 52\nmenu\ntap Score/Claim\ntap TopPlayers/Button\n"
         "wait TopPlayersDialog/Own\nsteps 60");
    std::vector<LeaderboardInfo> rows;
    // Sixty rivals, with the player's own id put in at rank 42, far enough down that his row is
    // out of sight at first.
    for (int rank = 1; rank <= 60; rank++)
        rows.push_back({ToText(rank), Format("Rival{0}", rank),
                        rank == 42 ? ProfileService::OwnPlayerId() : ToText(rank), "5"});
    SquadPointLeaderboardDialog& board = *World::Find<SquadPointLeaderboardDialog>();
    EXPECT_TRUE(board.SetUpEntryList(rows));
    EXPECT_EQ(board.SelectGroup(rows[3]).ChildCount(), 2);
    // Tapping the pinned row scrolls down to his place, where the 43rd comes into view and the
    // first row leaves it. ToTop is the way back.
    Play("expect Own/Rank 42nd\ntap TopPlayersDialog/Own\nwait List/=43rd\nsteps 60");
    EXPECT_FALSE(game.CanTap("First/LeaderboardRow"));
    Play("tap ToTop\nsteps 60");
    EXPECT_TRUE(game.CanTap("First/LeaderboardRow"));

    // Cutting the list to 13 removes his row. The board must then drop the pinned one and show him
    // as unranked, with the points from the service.
    rows.resize(13);
    board.SetUpEntryList(rows);
    EXPECT_FALSE(game.Sees("TopPlayersDialog/Own"));
    Play(Format("expect Unranked/Points {0}", Service<CollectionScoreService>().CollectionScore()));
}

TEST_F(RewardRoadScreensTest, PointsThatComeWhileTheyAreOpenCountOnTheBoardAndTheRoad) {
    Play("player 52\nmenu\ntap Score/Claim\ntap TopPlayers/Button\nwait TopPlayersDialog/Own");
    CollectionScoreService& score = Service<CollectionScoreService>();
    // Adds the difference, so the score is 1300 whatever it was before.
    score.AddCollectionScore(1300 - score.CollectionScore());
    Play("expect TopPlayersDialog/Own/Points 1,300\nkey Back\ngone TopPlayersDialog\n"
         "expect RewardRoad/Score/Label 1,300\nscroll RewardRoad/Road Step/Progress\n"
         "expect Progress/Amount 1,300/1,*");
}

TEST_F(RewardRoadScreensTest, PointsThatComeDuringAReportAreReportedToo) {
    EnterMenu(game, 20);
    CollectionScoreService& score = Service<CollectionScoreService>();
    // Slow answers stretch the report of the 500 points, so that the 70 can arrive while it is
    // under way.
    Local::builtInServerSettings->delayMs = 2000;
    score.AddCollectionScore(500);
    game.Steps(120);
    score.AddCollectionScore(70);
    game.Steps(1200);
    const auto profile = NakamaPublicPlayerProfile::GetOwnProfile();
    game.Until("the profile is here", [&profile] { return !profile.IsRunning(); });
    // Compared with the whole score: had the 70 been swallowed by the running report, the server
    // would be short of them.
    EXPECT_EQ(profile.Result()->SquadPoints, score.CollectionScore());
}

}
