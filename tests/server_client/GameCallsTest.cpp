/*
 * Plays the game's calls against the built-in server: boards of all players, event boards, the
 * feed, rewards and profiles. Each test begins signed in, makes calls, moves the clock with Pass
 * and asks again, because the scores, posts and likes of the other players go by the time. Where a
 * rank depends on those rivals, a range is checked. Some tests set loseAnswers before a call that
 * changes something, to see that it still takes effect once.
 */
#include "tests/server_client/ServerFixture.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "local/Server/Accounts.h"
#include "local/Server/Population.h"
#include "local/Server/Storage.h"
#include "server_client/Calls/NakamaAdmin.h"
#include "server_client/Calls/NakamaFirebaseData.h"
#include "server_client/Calls/NakamaPlayerFeed.h"
#include "server_client/Calls/NakamaPublicPlayerProfile.h"

namespace {

constexpr double Hour = 3600;
constexpr double Day = 24 * Hour;

class GameCalls : public ServerFixture {
protected:
    // The base and its members are complete by now, so the game can already be started here.
    GameCalls() { Start(); }

    static ILeaderboardService& Boards() { return *Handler().LeaderboardService(); }
    template <class Record>
    static Record Read(const Task<NakamaPlayerFeed::Reply>& call) {
        Record record;
        FromJson(record, Await(call).value().Payload);
        return record;
    }
    // Shares a picture of one character for seven days and gives the post as the client remembers
    // it, not as the call returned it.
    static FeedPost Share(const std::string& snorbel) {
        PlacementData picture;
        picture.Add(PlacedCharacter(snorbel, 0, {}, {}, 1, PlacementType::CharacterLarge, false));
        Await(NakamaPlayerFeed::PlayerFeedCreateAsync(picture, Clock::UtcNow().AddDays(7).UnixSeconds(), 4, 0,
                                                      3));
        return NakamaPlayerFeed::LatestOwnPostPayload().value().Post.value();
    }
    // For a cohort that holds the player: the row that find gives is dereferenced unchecked.
    static LeaderboardInfo OwnRow(const ILeaderboardService::Cohort& cohort) {
        return *std::ranges::find(cohort.value().Entries, Handler().GetUserId(), &LeaderboardInfo::UserId);
    }
};

}

TEST_F(GameCalls, TheBoardOfAllPlayersKeepsTheBestScore) {
    EXPECT_EQ(Await(Boards().GetUserLeaderboardInfoAsync("squad_points", {})), std::nullopt);
    Await(Boards().UpdateLeaderboardAsync("squad_points", 1'000'000));
    Await(Boards().UpdateLeaderboardAsync("squad_points", 5));
    // After 1,000,000 and then 5 the row still holds the million. Before the first score there was
    // no row at all.
    const LeaderboardInfo own{"1", Handler().GetUsername(), Handler().GetUserId(), "1000000"};
    EXPECT_EQ(Await(Boards().GetUserLeaderboardInfoAsync("squad_points", {})), own);

    const auto rows = Await(Boards().GetLeaderboardAsync("squad_points", 10, false, {})).value();
    ASSERT_EQ(rows.size(), 10u);
    EXPECT_EQ(rows[0], own);
    // Board and profile must tell the same points of the same player.
    EXPECT_EQ(Await(NakamaPublicPlayerProfile::GetProfile(rows[9].UserId))->SquadPoints,
              rows[9].GetScoreAsNumber());
    Pass(3 * Day);
    // Compares the tenth place, not one player, since the others may overtake each other in three
    // days.
    EXPECT_GT(Await(Boards().GetLeaderboardAsync("squad_points", 10, false, {}))->at(9).GetScoreAsNumber(),
              rows[9].GetScoreAsNumber());

    // Until Facebook is linked, the friends' board holds the player alone. Afterwards its last row
    // has rank 7 and the scores don't rise from row to row.
    EXPECT_EQ(Await(Boards().GetLeaderboardAsync("squad_points", 10, true, {})), std::vector{own});
    Await(Auth().TryLinkFacebook(Local::Accounts::PracticeToken(AuthTypes::FACEBOOK, "Ada"), true));
    const auto friends = Await(Boards().GetLeaderboardAsync("squad_points", 10, true, {})).value();
    EXPECT_EQ(friends.back().Rank, "7");
    EXPECT_TRUE(std::ranges::is_sorted(friends, std::greater(), &LeaderboardInfo::GetScoreAsNumber));
}

TEST_F(GameCalls, AWrongClockLeavesTheOthersOnTheBoardAsTheyWere) {
    const auto points = [] {
        return Await(Boards().GetLeaderboardAsync("squad_points", 1, false, {}))->at(0).GetScoreAsNumber();
    };
    const int64_t before = points();
    for (const double days : {1000, -1000, -5000}) {
        Pass(days * Day);
        // The result is dropped on purpose. Asking while the clock is wrong gives the server the
        // chance to work out scores for that time, which must not stay once the clock is back.
        points();
        Pass(-days * Day);
        EXPECT_EQ(points(), before) << days;
    }
}

TEST_F(GameCalls, EachBoardOfAllPlayersHasScoresOfItsOwn) {
    // The same 115 points give rank 1 on one board and 21 on the other.
    for (const auto& [board, rank] :
         {std::pair{"global_win_streak_leaderboard", "1"}, {"global_leaderboard", "21"}}) {
        Await(Boards().UpdateLeaderboardAsync(board, 115));
        EXPECT_EQ(Await(Boards().GetUserLeaderboardInfoAsync(board, {}))->Rank, rank);
    }
}

TEST_F(GameCalls, BoardsThatCannotBeHad) {
    // Reading an unknown board gives nothing and logs a line, while writing to it throws.
    EXPECT_EQ(Await(Boards().GetLeaderboardAsync("unknown", 10, false, {})), std::nullopt);
    EXPECT_TRUE(Logged("Error showing global leaderboards: Leaderboard not found."));
    EXPECT_THROW(Await(Boards().UpdateLeaderboardAsync("unknown", 1)), ServerRefusal);
    EXPECT_FALSE(Await(Boards().RollEventLeaderboardAsync("LeaderboardMode_Race", {})));
    CancelSource source;
    source.Cancel();
    EXPECT_THROW(Await(Boards().GetLeaderboardAsync("squad_points", 10, false, source.Token())),
                 TaskCancelled);
    Handler().SetOnlineStatus(OnlineState::OFFLINE);
    EXPECT_FALSE(Await(Boards().RollEventLeaderboardAsync("race", {})));
    // Neither the unknown name nor the attempt while offline may leave a cohort behind.
    EXPECT_TRUE(Server().All("SELECT 1 FROM cohorts").empty());
}

TEST_F(GameCalls, AnEventsBoardIsJoinedScoredAndClaimedOnce) {
    const auto add = [](int score, bool autoJoin) {
        return Await(Boards().UpdateEventLeaderboardAsync("race", score, 0, "", {}, autoJoin));
    };
    // Without a cohort and without autoJoin the score is not taken. The 5 expected after the next
    // call shows it: had this one counted, it would be 10.
    EXPECT_FALSE(add(5, false));
    EXPECT_FALSE(Await(Boards().CanClaimEventLeaderboardAsync("race", {})));
    EXPECT_EQ(OwnRow(add(5, true)).Score, "5");
    // The score is added on the server though its answer gets lost. The result must be 5 + 7 = 12;
    // if the repeated request counted too, it would be 19.
    Faults().loseAnswers = 1;
    EXPECT_EQ(OwnRow(add(7, true)).Score, "12");

    EXPECT_TRUE(Await(Boards().CanClaimEventLeaderboardAsync("race", {})));
    Faults().loseAnswers = 1;
    const auto result = Await(Boards().ClaimEventLeaderboardAsync("race", {}));
    // The claim above got through in spite of its lost answer, so a second one gives nothing.
    EXPECT_FALSE(Await(Boards().ClaimEventLeaderboardAsync("race", {})));
    Pass(Day);
    // A claimed board stands still: a day later it has the entries that the claim returned.
    EXPECT_EQ(Await(Boards().GetEventLeaderboardAsync("race", {}))->Entries, result.value().Entries);
    EXPECT_EQ(OwnRow(add(1, true)).Score, "1"); // in a new cohort
}

TEST_F(GameCalls, ADiligentPlayerWinsAndACasualOneLandsInTheMiddle) {
    const int most = Local::Population::Table().RulesOf("race")->dailyScore;
    // The scores are set against the event's own dailyScore. If that were 100, the player would
    // add 150, 30 or 1 a day, and should end first, between 9 and 21, or at 29 or 30.
    for (const auto [daily, best, worst] :
         {std::tuple(most * 3 / 2, 1, 1), {most * 3 / 10, 9, 21}, {1, 29, 30}}) {
        ILeaderboardService::Cohort cohort = Await(Boards().RollEventLeaderboardAsync("race", {}));
        for (int day = 0; day < 3; day++) {
            // The day passes before the score is added, so the rivals have had their day as well.
            Pass(Day);
            cohort = Await(Boards().UpdateEventLeaderboardAsync("race", daily, 0, "", {}, false));
        }
        EXPECT_EQ(cohort->CohortSize, cohort->MaxCohortSize);
        EXPECT_GE(OwnRow(cohort).GetRankAsNumber(), best);
        EXPECT_LE(OwnRow(cohort).GetRankAsNumber(), worst);
    }
}

// A week's event ends on Sunday at 20:00. Whoever leads on its first day and stops is passed until then, and finds the
// same standings days later.
TEST_F(GameCalls, TheRivalsOfAWeekPlayOnToTheEndOfTheEvent) {
    Clock::SetUtcNow(DateTime(2026, 1, 7, 20, 0, 0)); // a Wednesday
    Await(Boards().RollEventLeaderboardAsync("propeller_1", {}));
    const Local::CohortRules& rules = *Local::Population::Table().RulesOf("propeller_1");
    const auto rank = [] {
        return OwnRow(Await(Boards().GetEventLeaderboardAsync("propeller_1", {}))).GetRankAsNumber();
    };
    // With an entryScore of 40 and a dailyScore of 100 this would be 40 + 125 = 165, enough to
    // lead at once.
    Await(Boards().UpdateEventLeaderboardAsync("propeller_1", rules.entryScore + rules.dailyScore * 5 / 4, 0,
                                               "", {}, false));
    EXPECT_EQ(rank(), 1);
    Pass(Day);
    const int early = rank();
    // One day and then three lead from Wednesday 20:00 to Sunday 20:00, the end of the event. The
    // two days after it must change nothing.
    Pass(3 * Day);
    const int atTheEnd = rank();
    EXPECT_GT(atTheEnd, early);
    Pass(2 * Day);
    EXPECT_EQ(rank(), atTheEnd);
}

// Each win scores the whole streak: whoever brings a long one meets others like him.
TEST_F(GameCalls, ACupOfStreaksIsARaceForAShortStreakAndForALongOne) {
    for (const int streakBefore : {0, 8, 60}) {
        for (const auto [winsADay, best, worst] : {std::tuple(1, 9, 20), {5, 1, 14}, {13, 1, 3}}) {
            // Each of the nine combinations starts again at the same hour, so they differ only in
            // the streak brought along and the wins a day.
            Clock::SetUtcNow(DateTime(2026, 1, 2, 8, 0, 0)); // a Friday
            ILeaderboardService::Cohort cohort = Await(Boards().RollEventLeaderboardAsync("streak_cup", {}));
            int streak = streakBefore;
            for (int day = 0; day < 3; day++) {
                // The streak is raised before it is sent. Whoever brings 8 and wins five times
                // sends 9, 10, 11, 12 and 13 on the first day, 55 points together.
                for (int win = 0; win < winsADay; win++)
                    cohort =
                        Await(Boards().UpdateEventLeaderboardAsync("streak_cup", ++streak, 0, "", {}, false));
                // A single win on the first day must not be enough for one of the first four
                // places.
                if (day == 0 && winsADay == 1) EXPECT_GE(OwnRow(cohort).GetRankAsNumber(), 5);
                // Passes 23 hours, so play falls on Friday at 8:00, Saturday at 7:00 and Sunday at
                // 6:00. After the last day the clock stays, so the ranks are read on Sunday.
                if (day < 2) Pass(Day * 23 / 24);
            }
            EXPECT_GE(OwnRow(cohort).GetRankAsNumber(), best) << streakBefore << " " << winsADay;
            EXPECT_LE(OwnRow(cohort).GetRankAsNumber(), worst) << streakBefore << " " << winsADay;
        }
    }
    Pass(3 * Day); // what was won on Sunday may come days later
    EXPECT_TRUE(Await(Boards().UpdateEventLeaderboardAsync("streak_cup", 1, 0, "", {}, false)));
}

TEST_F(GameCalls, TheFeedShowsEachPostOnceAndWhatIsNewFirst) {
    std::set<std::string> seen;
    FeedData page;
    // A cursor that this server didn't give must start the feed without being reported as
    // restarted, or the loop would end before the first post.
    std::string cursor = "kept from another server";
    while (!(page = Read<FeedData>(NakamaPlayerFeed::PlayerFeedListAsync(30, cursor))).restarted) {
        cursor = page.cursorBase64Data;
        for (const FeedPost& post : page.posts) {
            // An id that is already in the set fails the test, so no post may come twice before
            // the feed restarts.
            ASSERT_TRUE(seen.insert(post.Id).second);
            const PlacementData picture = post.GetPlacementData().value();
            EXPECT_FALSE(picture.IsEmpty() || picture.DataVersionMismatch());
            for (const PlacedCharacter& character : picture.Characters)
                EXPECT_TRUE(Assets::Load<Sprite>("Snorbels/" + character.Id)) << character.Id;
        }
    }
    EXPECT_GT(seen.size(), 100u);
    EXPECT_TRUE(Await(Handler().GetAvatarURL(page.posts[0].UserId)));

    Pass(Day);
    // The old cursor is used again a day later. The limit of 0 is raised to 5, and the five posts
    // must be ones not seen before.
    page = Read<FeedData>(NakamaPlayerFeed::PlayerFeedListAsync(0, cursor));
    ASSERT_EQ(page.posts.size(), 5u);
    for (const FeedPost& post : page.posts) EXPECT_FALSE(seen.contains(post.Id));
}

// A mission asks the player to find him.
TEST_F(GameCalls, PimIsNeverFarDownTheFeed) {
    // Forty looks, 7 hours apart, cover 280 hours. As 7 and 24 have no common divisor, they fall
    // on each hour of the day.
    for (int look = 0; look < 40; look++) {
        Pass(7 * Hour);
        const auto page = Read<FeedData>(NakamaPlayerFeed::PlayerFeedListAsync(20, ""));
        EXPECT_TRUE(std::ranges::any_of(page.posts, [](const FeedPost& post) {
            // The quote after the name keeps out a longer name that merely begins the same way.
            return post.Category == "made-up" && post.Value.find("Pim\"") != std::string::npos;
        })) << look;
    }
}

TEST_F(GameCalls, APostIsSharedOnceAndLikedOnceByEach) {
    EXPECT_FALSE(NakamaPlayerFeed::LatestOwnPostPayload());
    const FeedPost older = Share("Pim");
    Faults().loseAnswers = 1;
    const FeedPost post = Share("Sipsy");
    // The author can't like his own post.
    EXPECT_FALSE(Await(NakamaPlayerFeed::PlayerFeedLikeAsync(post.Id)));
    // Pages of one post give the newer post, then the older, then no further page. The share whose
    // answer was lost is therefore stored once.
    const auto first = Read<FeedData>(NakamaPlayerFeed::PlayerFeedHistoryAsync(1, ""));
    const auto second = Read<FeedData>(NakamaPlayerFeed::PlayerFeedHistoryAsync(1, first.cursorBase64Data));
    EXPECT_EQ(first.posts.at(0).Id + second.posts.at(0).Id, post.Id + older.Id);
    EXPECT_FALSE(second.HasNext());

    // The second device signs in as another player, whose like does count.
    Start("tablet");
    // The repeated like succeeds too, but the count below stays at 1.
    for (int i = 0; i < 2; i++) EXPECT_TRUE(Await(NakamaPlayerFeed::PlayerFeedLikeAsync(post.Id)));
    const auto top = [&] {
        return Read<PublicTopPostsData>(NakamaPlayerFeed::PublicTopPostsAsync(post.UserId, 1)).Posts;
    };
    ASSERT_EQ(top().size(), 1u);
    EXPECT_EQ(top()[0].LikeCount, 1);
    Pass(12 * Hour);
    // Nobody in the test has liked it again, so the further likes come from the server's own
    // players.
    EXPECT_GT(top()[0].LikeCount, 2);

    Handler().Logout();
    // Without a session the call gives nothing and doesn't throw.
    EXPECT_FALSE(Await(NakamaPlayerFeed::PlayerFeedListAsync(9, "")));
}

TEST_F(GameCalls, RewardsAreClaimedOnce) {
    // The gift is written into the loaded table itself, so it has to be there before
    // AddMassRewards is called.
    Assets::Load<Local::PopulationTable>("Server/Population")->massRewards = {
        {"gift", R"({"Header":"Hello"})"}};
    Await(NakamaAdmin::AddMassRewards());
    // The stored value comes back respaced, with a blank after the colon.
    EXPECT_EQ(Await(NakamaAdmin::ListPendingRewards())->at(0).Value, R"({"Header": "Hello"})");
    EXPECT_TRUE(Await(NakamaAdmin::ClaimRewards("gift")));
    EXPECT_FALSE(Await(NakamaAdmin::ClaimRewards("gift")));
    // Adding the rewards again must not bring back one that has been claimed.
    Await(NakamaAdmin::AddMassRewards());
    EXPECT_TRUE(Await(NakamaAdmin::ListPendingRewards())->empty());

    EXPECT_FALSE(Await(NakamaAdmin::IsLeaderboardsDisabled()));
    // Goes straight into the server's storage, past the client, under the player's own id.
    Local::Storage::Put(Server(), {Handler().GetUserId(), "cheater_data", "disable_leaderboard", "true"});
    EXPECT_TRUE(Await(NakamaAdmin::IsLeaderboardsDisabled()));
}

TEST_F(GameCalls, ProfileAndPushToken) {
    EXPECT_EQ(Await(NakamaPublicPlayerProfile::UpdateSquadPoints(120))->SquadPoints, 120);
    // Points below the stored 120 give no profile and leave the 120 in place.
    EXPECT_FALSE(Await(NakamaPublicPlayerProfile::UpdateSquadPoints(100)));
    EXPECT_EQ(Await(NakamaPublicPlayerProfile::GetOwnProfile())->SquadPoints, 120);

    for (const char* token : {"first-token", "second-token"})
        Await(NakamaFirebaseData::SetFirebaseCloudMessagingData(CloudMessagingData(token)));
    EXPECT_EQ(Await(NakamaFirebaseData::GetFirebaseCloudMessagingData())->Token, "second-token");
    // A push token must not appear in the log.
    EXPECT_FALSE(Logged("second-token"));
}
