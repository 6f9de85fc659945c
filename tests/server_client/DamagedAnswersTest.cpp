/*
 * Harms the answer to one server call at a time and checks that the call still ends without an
 * exception, that the player keeps his account and that he can still save. The outer loop goes
 * through the kinds of harm, the inner one through a table that pairs an address with the call
 * that should reach it. The rounds share one server and one account, so damage left by one round
 * can show in a later one.
 */
#include "tests/server_client/ServerFixture.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Enumeration.h"
#include "local/Server/Accounts.h"
#include "server_client/Calls/NakamaAdmin.h"
#include "server_client/Calls/NakamaAgeAnalytic.h"
#include "server_client/Calls/NakamaPlayerFeed.h"
#include "tools/testers/Meddler.h"

using Snorb::Harm;
using Snorb::Meddler;

// The calls that no tour of tools/damage makes.
using DamagedAnswers = ServerFixture;

TEST_F(DamagedAnswers, EndTheCallQuietlyAndLeaveTheAccountAsItWas) {
    const auto token = [](AuthTypes provider) { return Local::Accounts::PracticeToken(provider, "Ada"); };
    const auto boards = [] { return Handler().LeaderboardService(); };
    constexpr const char* Board = "global_leaderboard";
    using enum AuthTypes;
    const std::pair<const char*, std::function<AnyTask()>> calls[] = {
        {"POST /v2/account/link/apple", [&] { return Auth().LinkApple(token(APPLE)); }},
        {"POST /v2/account/link/google", [&] { return Auth().LinkGoogle(token(GOOGLE)); }},
        {"POST /v2/account/authenticate/apple", [&] { return Auth().TryLinkApple(token(APPLE)); }},
        {"POST /v2/account/authenticate/google", [&] { return Auth().TryLinkGoogle(token(GOOGLE)); }},
        {"GET /v2/friend", [&] { return boards()->GetLeaderboardAsync(Board, 10, true, {}); }},
        {"GET /v2/leaderboard/*/owner/*", [&] { return boards()->GetUserLeaderboardInfoAsync(Board, {}); }},
        {"POST /v2/account/unlink/facebook", [&] { return Auth().UnlinkFacebook(token(FACEBOOK)); }},
        {"POST /v2/storage", [] { return NakamaAdmin::IsLeaderboardsDisabled(); }},
        {"POST /v2/rpc/debug_player_feed_fill", [] { return NakamaPlayerFeed::DebugPlayerFeedFillAsync(1); }},
        {"GET /v2/rpc/under_age_incr",
         [] {
             return NakamaAgeAnalytic::SendCollectionDisabledAnalytic(
                 World::Find<NakamaKeyReference>()->GetNakamaKey());
         }},
    };
    Start();
    const std::string own = Handler().GetUserId();
    Await(boards()->UpdateLeaderboardAsync(Board, 5));
    int level = 0;
    // Facebook is linked anew for each harm because the table also unlinks it. The friends board,
    // which comes before the unlink, thus starts from a linked account.
    for (const Harm harm : ValuesOf<Harm>()) {
        ASSERT_TRUE(Await(Auth().LinkFacebook(token(FACEBOOK), true)));
        for (const auto& [kind, call] : calls) {
            SCOPED_TRACE(Format("{0} {1}", NameOf(harm), kind));
            Meddler::Answers heard;
            {
                const Meddler meddler({kind}, harm, 1, heard);
                const AnyTask task = call();
                // At 60 steps a second this is a minute of play. A call that hangs leaves the loop
                // after it and doesn't block the test.
                for (int step = 0; task.IsRunning() && step < 3600; step++) World::Step();
                EXPECT_NO_THROW(task.ThrowUnlessCompleted());
            }
            Local::BuiltInServer::Running().TakeRole();
            // Without this check a mistyped address in the table would pass, with nothing harmed.
            EXPECT_TRUE(heard.contains(kind));
            ASSERT_EQ(Handler().GetUserId(), own);
            // The level rises with each round, so a value left by an earlier save can't pass for
            // this one.
            Await(Save(++level));
            ASSERT_EQ(LevelOnServer(), level);
        }
    }
}
