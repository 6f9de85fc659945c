/*
 * Holds the player feed's calls to their exact text in both directions. The first test makes calls
 * against a ScriptedServer and compares the address and payload of the last request. The second
 * reads written answers into the feed's types and writes the posts back, so a renamed, reordered
 * or retyped field fails the comparison.
 */
#include "tests/server_client/ServerFixture.h"

#include "server_client/Calls/NakamaPlayerFeed.h"
#include "tests/server_client/ScriptedServer.h"

// Written out as a real server takes and gives them.
using FeedOnTheWire = ServerFixture;

TEST_F(FeedOnTheWire, Requests) {
    Start();
    ScriptedServer server;
    server.Answer("{}");
    // The task's own result is not looked at, so this serves for refused calls as well.
    const auto sent = [&](const AnyTask& call) {
        StepUntilReceived([&] { return !call.IsRunning(); });
        return server.LastCall();
    };
    using Feed = NakamaPlayerFeed;
    // The list's limit is held between 5 and 100: 2 goes out as 5 and 500 as 100. The history
    // below sends its 500 unchanged.
    EXPECT_EQ(sent(Feed::PlayerFeedListAsync(2, "c")),
              R"(/v2/rpc/player_feed_list {"limit":5,"cursor":"c"})");
    EXPECT_EQ(sent(Feed::PlayerFeedListAsync(500, "c")),
              R"(/v2/rpc/player_feed_list {"limit":100,"cursor":"c"})");
    EXPECT_EQ(sent(Feed::PlayerFeedHistoryAsync(500, "c")),
              R"(/v2/rpc/player_feed_history {"limit":500,"cursor":"c"})");
    EXPECT_EQ(sent(Feed::PlayerFeedLikeAsync("p")), R"(/v2/rpc/player_feed_like {"id":"p"})");
    EXPECT_EQ(sent(Feed::PublicTopPostsAsync("u", 10)),
              R"(/v2/rpc/public_top_posts {"user_id":"u","limit":10})");
    EXPECT_EQ(sent(Feed::DebugPlayerFeedFillAsync(3)), R"(/v2/rpc/debug_player_feed_fill {"count":3})");

    // The refusal stands until the next Answer. After it the list is asked for again without its
    // cursor, so the last request has null there and still the limit of 9.
    server.Refuse();
    EXPECT_EQ(sent(Feed::PlayerFeedListAsync(9, "of another server")),
              R"(/v2/rpc/player_feed_list {"limit":9,"cursor":null})");
    server.Answer("{}");

    PlacementData picture;
    picture.SetBackground("Pond");
    // The picture travels as JSON text inside the JSON payload, hence the escaped quotes.
    EXPECT_EQ(sent(Feed::PlayerFeedCreateAsync(picture, 604900, 4, -7, 2)),
              R"(/v2/rpc/player_feed_create {"expiry_time_sec":604900,"slots":4,"value":"{\"characters\":[],)"
              R"(\"stickers\":[],\"background\":\"Pond\",\"extra_large\":false,\"data_version\":1}",)"
              R"("monetizing_expiry_time_sec":-7,"max_character_size":2})");
}

TEST(FeedAnswers, AreReadByTheirWireNames) {
    const std::string text = R"({"id":"p","user_id":"u","slots":4,"value":"{\"background\":\"Pond\"}",)"
                             R"("create_time_sec":"100","expiry_time_sec":"604900","like_count":5000000000,)"
                             R"("category":"random"})";
    FeedData page;
    // What can't be read costs only itself.
    FromJson(page, R"({"posts":[null,{"slots":"many"},)" + text + R"(],"cursor":"c","restarted":true})");
    CreatePostResponsePayload created;
    FromJson(created, R"({"post":)" + text + "}");
    PublicTopPostsData top;
    FromJson(top, R"({"posts":[)" + text + "]}");

    FeedData empty;
    FromJson(empty, R"({"posts":{}})"); // as a Lua module writes an empty list
    EXPECT_TRUE(empty.posts.empty());
    EXPECT_EQ(page.cursorBase64Data, "c");
    EXPECT_TRUE(page.restarted);
    // Three entries went into the page and the sound one is at index 1, so just one of the two
    // broken ones was dropped.
    for (const FeedPost& post : {page.posts.at(1), created.Post.value(), top.Posts.at(0)}) {
        EXPECT_EQ(ToJson(post), text);
        EXPECT_EQ(post.UserId, "u");
        // Too large for 32 bits, so a narrower field would show here.
        EXPECT_EQ(post.LikeCount, 5'000'000'000);
        EXPECT_EQ(post.GetPlacementData()->BackgroundId, "Pond");
    }
}
