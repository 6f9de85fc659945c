/*
 * Checks what the feed does to a page of posts before it is shown, and what it keeps of the
 * player's likes. Posts are built by hand, and a provider made from the player's services then
 * reorders the page or adds a post to it; the likes go through a restart to show what was stored.
 */
#include "app/Feed/Editor/ShareButton.h"
#include "app/Feed/PlayerFeedPostsProvider.h"
#include "app/Feed/Post/Likes.h"
#include "app/Tutorials/TutorialService.h"
#include "engine/Text/Compare.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "tests/player/Save/PlayerFixture.h"

namespace Snorb {

namespace {

using Posts = PlayerFeedPostsProvider::Posts;

FeedPost PostOf(std::string id, std::string background, int count, std::string name = "Pim") {
    PlacementData picture;
    picture.SetBackground(std::move(background));
    while (count-- > 0)
        picture.Add(PlacedCharacter(name, 0, {}, {}, 1, PlacementType::CharacterMedium, false));
    FeedPost post{.Id = std::move(id), .CreateTimeSec = "77"};
    post.SetPlacementData(picture);
    return post;
}

class FeedPages : public PlayerFixture {
protected:
    static PlayerFeedPostsProvider Provider() {
        return {Service<DailyCoinsService>(), Resources(), Service<CuratedPostService>(),
                Service<TutorialService>()};
    }
};

}

TEST_F(FeedPages, APageIsMixedForVariety) {
    // One-letter ids spell the order. In the first page c has another background and moves between
    // the two with A; in the second, three posts with 3 Snorbels may follow each other, and e with
    // 5 comes before a fourth.
    const std::pair<Posts, std::string> cases[] = {
        {{PostOf("a", "A", 1), PostOf("b", "A", 2), PostOf("c", "B", 3)}, "acb"},
        {{PostOf("a", "A", 3), PostOf("b", "A", 3), PostOf("c", "A", 3), PostOf("d", "A", 3),
          PostOf("e", "A", 5)},
         "abced"},
        {{PostOf("a", "A", 4, "origor"), PostOf("b", "A", 1), PostOf("c", "A", 2, "Globert")}, "acb"}};
    for (const auto& [page, expected] : cases) {
        std::string order;
        for (const FeedPost& post : Provider().SortFeedPostList(page)) order += post.Id;
        EXPECT_EQ(order, expected);
    }
}

TEST_F(FeedPages, TheGamesOwnPostsComeByChanceIntoPagesThatAreLongEnough) {
    for (const auto& [size, isLucky, inserted] : {std::tuple{4, true, 0}, {5, false, 0}, {5, true, 1}}) {
        FixedChance::Use(isLucky);
        Posts page(size_t(size), PostOf("a", "A", 1));
        ASSERT_EQ(Provider().TryInsertCuratedPosts(page), inserted);
        if (inserted == 0) continue;
        // The new post stands fifth and bears the same time as the posts around it.
        EXPECT_EQ(page[4].UserId, "Snorbels Match");
        EXPECT_EQ(page[4].CreateTimeSec, "77");
        EXPECT_EQ(page[4].LikeCount, 100);
    }
}

TEST_F(FeedPages, APostEarnsWhileOneOfItsSnorbelsIsOnOffer) {
    const auto& store = Service<LimitedTimeStoreService>();
    const int now = Clock::UtcNow().UnixSeconds();
    // The result is a moment in Unix seconds, not a span: an offer with four hours left gives now
    // + 14400, and a Snorbel without one gives a moment far in the past.
    const auto endOf = [&](std::string name) {
        return PlacementDataExtensions::GetMonetizingTimeRemaining(
            *PostOf("a", "A", 1, name).GetPlacementData(), store);
    };
    EXPECT_NEAR(endOf(ToLower(store.SnorbOffers().Offers.at(0).CharacterName)), now + 4 * 3600, 1);
    EXPECT_EQ(endOf("pim"), now + INT32_MIN);
    EXPECT_EQ(PlacementDataExtensions::GetMaxCharacterSize(*PostOf("a", "A", 1).GetPlacementData()), 2);
}

TEST_F(FeedPages, LikesAreKeptOnceAndSurviveADamagedRecord) {
    const LogCapture log;
    Restart([] { DeviceStore::SetText(PlayerFeedService::LikedPostsKey, "{broken"); });
    for (int times = 0; times < 2; times++) Service<PlayerFeedService>().Like({.Id = "a"});
    // Started anew, so the checks read what was stored: two likes of one post make one entry.
    Restart();
    EXPECT_EQ(DeviceStore::GetText("LikedPosts"), R"({"posts":[{"postId":"a","timestamp":1768003200}]})");
    EXPECT_TRUE(Service<PlayerFeedService>().HasBeenLiked({.Id = "a"}));
}

}
