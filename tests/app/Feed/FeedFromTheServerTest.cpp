/*
 * Checks what the feed makes of data that comes from a server. One test scripts the answers and
 * reads which posts survive, one counts how often the swipe hint appears, and one posts as another
 * player by direct requests and then looks for that post on the screen. The feed's cursor and the
 * hint's count are kept in the device store, where the tests read or preset them.
 */
#include "app/Debug/Pupil.h"
#include "app/Feed/PlayerFeedPostList.h"
#include "app/Tutorials/TutorialService.h"
#include "common/Cloud/WireText.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Digest.h"
#include "local/Server/BuiltInServer.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyCoinsService.h"
#include "tests/app/GameFixture.h"
#include "tests/server_client/ScriptedServer.h"

namespace Snorb {

using FeedFromTheServer = GameFixture;

TEST_F(FeedFromTheServer, APageKeepsWhatCanBeShownAndOnlyAReadableOneMovesTheCursor) {
    EnterMenu(game, 12);
    const auto provider =
        std::make_shared<PlayerFeedPostsProvider>(Service<DailyCoinsService>(), Service<ResourceService>(),
                                                  Service<CuratedPostService>(), Service<TutorialService>());
    ScriptedServer server;
    // Gives the ids of the posts that got through, joined together. An empty text means that a
    // page came with no usable post, while "nothing" means that neither callback was called. The
    // answer has to be set before GetData sends its request.
    const auto fetch = [&](const std::string& payload) {
        server.Answer(payload);
        std::optional<std::string> got;
        provider->GetData(
            9,
            [&](std::vector<FeedPost> page) {
                got = "";
                for (const FeedPost& post : page) *got += post.Id;
            },
            [&](const std::string&) { got = "error"; });
        // The callbacks write into a local variable, so the answer has to arrive before the
        // function returns.
        StepUntilReceived([&] { return got.has_value(); });
        return got.value_or("nothing");
    };
    // Only b has a readable value with data_version 1. Version 2, a null entry, a value without a
    // version and one that is not JSON are each left out, without spoiling the rest of the page.
    EXPECT_EQ(fetch(R"({"cursor":"next","posts":[{"id":"a","value":"{\"data_version\":2}"},null,
                       {"id":"b","value":"{\"data_version\":1}"},{"id":"c","value":"{}"},{"id":"d","value":"x"}]})"),
              "b");
    EXPECT_EQ(fetch("{broken"), "error");
    // The broken answer came last, yet the cursor is still the one from the readable page, so the
    // next request can go on from there.
    EXPECT_EQ(DeviceStore::GetText("FEED_CURSOR"), "next");
}

TEST_F(FeedFromTheServer, WhoLingersIsShownHowToSwipeFourTimesAtMost) {
    Play("player 30\nmenu\ntap Tabs/Posts\nsteps 60");
    WantTutorials();
    // Three showings are already counted, which leaves room for one more.
    DeviceStore::SetInt(PlayerFeedPostList::TutorialShowCountKey, 3);
    Play("tap Browse\nwait Card/Like\nposts 1\nsteps 1000");
    EXPECT_EQ(PlayerFeedPostList::TutorialShown(), 3) << "a swipe ends the wait";
    // On the second visit nobody swipes before the hint appears, and this is the fourth showing.
    // The visit after that waits 1000 steps in vain, as the limit is reached.
    Play(
        "tap Feed/Back\ntap Browse\nwait MenuTutorial/Swipe\nposts 1\ntap Feed/Back\ntap Browse\nsteps 1000");
    EXPECT_FALSE(game.Sees("MenuTutorial/Swipe"));
    EXPECT_EQ(PlayerFeedPostList::TutorialShown(), 4);
}

// He speaks to the server without the game, so nothing that he sends has been through its hands.
TEST_F(FeedFromTheServer, AStrangersOddPostIsShownLikeAnyOther) {
    Play("player 12\nmenu");
    auto& server = Local::BuiltInServer::Running();
    // Sends one request to the running server and gives its parsed answer. A refusal is reported
    // together with the server's own words.
    const auto ask = [&](const std::string& authorization, const std::string& method, const std::string& url,
                         const Json& body) {
        const HttpResponse response =
            server.Answer({method, url, {{"Authorization", authorization}}, body.ToText()});
        EXPECT_EQ(response.status, 200) << response.body;
        return Json::Parse(response.body);
    };
    // Signing in uses the server key as the user name with nothing after the colon, as Basic
    // authorization expects. The token that comes back is then sent as Bearer with the later
    // requests.
    const std::string stranger = "Bearer " + ask("Basic " + ToBase64(server.ServerKey() + ":"), "POST",
                                                 "/v2/account/authenticate/device?username=stranger",
                                                 Wire::ObjectOf({{"id", "0123456789"}}))["token"]
                                                 .AsText();
    std::string name = "stranger";
    // Each mark is a combining accent that sits on the letter before it, so the name has 108 code
    // points but looks only eight letters wide.
    for (int marks = 100; marks > 0; marks--) name += "\u0301";
    ask(stranger, "PUT", "/v2/account", Wire::ObjectOf({{"display_name", name}}));
    // The number is zero, but its exponent lies below the range of a double, so a reader that
    // rejects such exponents would lose the whole post.
    const std::string picture =
        R"({"data_version": 1, "characters": [{"id": "Pim", "x": 0.00000000000000000000000000000000e-325}]})";
    // The body is handed over as text, so it travels as a JSON string that contains the object and
    // not as the object itself.
    ask(stranger, "POST", "/v2/rpc/player_feed_create",
        Wire::ObjectOf({{"value", picture}, {"expiry_time_sec", 4102444800}}).ToText());

    // Eight plain letters and seven marks make 15 code points. Cutting at a multiple of the mark's
    // length keeps its two UTF-8 bytes together.
    name.resize(name.find("\u0301") + 7 * std::strlen("\u0301")); // so many letters may a name have
    Play("tap Tabs/Posts\ntap Browse\nwait Card/Like\nsteps 60");
    // The place of the post in the feed is not fixed, so up to eight posts are swiped past. If the
    // name is still not there, the expectation below fails.
    for (int left = 8; left > 0 && !game.Sees("=" + name); left--) Play("posts 1");
    Play("expect Card/Author " + name + "\ntap Card/Who\nwait PostCast/Owned");
}

}
