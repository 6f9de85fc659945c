#include "app/Debug/Pupil.h"
#include "app/Feed/PlayerFeedPostList.h"
#include "app/Inventory/ResourceService.h"
#include "app/Missions/DailyCoinsService.h"
#include "app/Tutorials/TutorialService.h"
#include "engine/Store/DeviceStore.h"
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
        StepUntilReceived([&] { return got.has_value(); });
        return got.value_or("nothing");
    };
    EXPECT_EQ(fetch(R"({"cursor":"next","posts":[{"id":"a","value":"{\"data_version\":2}"},null,
                       {"id":"b","value":"{\"data_version\":1}"},{"id":"c","value":"{}"},{"id":"d","value":"x"}]})"),
              "b");
    EXPECT_EQ(fetch("{broken"), "error");
    EXPECT_EQ(DeviceStore::GetText("FEED_CURSOR"), "next");
}

TEST_F(FeedFromTheServer, WhoLingersIsShownHowToSwipeFourTimesAtMost) {
    Play("player 30\nmenu\ntap Tabs/Posts\nsteps 60");
    WantTutorials();
    DeviceStore::SetInt(PlayerFeedPostList::TutorialShowCountKey, 3);
    Play("tap Browse\nwait Card/Like\nposts 1\nsteps 1000");
    EXPECT_EQ(PlayerFeedPostList::TutorialShown(), 3) << "a swipe ends the wait";
    Play(
        "tap Feed/Back\ntap Browse\nwait MenuTutorial/Swipe\nposts 1\ntap Feed/Back\ntap Browse\nsteps 1000");
    EXPECT_FALSE(game.Sees("MenuTutorial/Swipe"));
    EXPECT_EQ(PlayerFeedPostList::TutorialShown(), 4);
}

}
