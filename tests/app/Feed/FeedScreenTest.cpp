/*
 * Drives the feed screen through taps, drags and code calls, and checks which post is shown, what
 * it looks like and what the player gains. The fixture opens the feed, and its helpers look into
 * the element that is current at that moment. Many tests put a post of their own into that element
 * with SetData, so they do not depend on what the server offers. The last tests check drawing
 * order and swipe recognition, mostly without the screen.
 */
#include "app/Collection/Cards/SingleSnorbelView.h"
#include "app/Debug/Service.h"
#include "app/Feed/PlayerFeedPostList.h"
#include "app/Feed/PlayerFeedRewardManager.h"
#include "app/Feed/Post/Likes.h"
#include "app/Feed/Post/PostAuthor.h"
#include "app/Feed/Post/PostPicture.h"
#include "app/Navigation/MenuDialogs.h"
#include "engine/Animation/Animator.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Journeys/Sight.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Mask.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/Realm.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Profile/ProfileService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

namespace Snorb {

namespace {

// The constructor leaves the feed open with a card showing, which the helpers rely on: they follow
// the list and its current element without asking whether these exist.
class FeedScreen : public GameFixture {
protected:
    FeedScreen() {
        EnterMenu(game, 12);
        Play("tap Tabs/Posts\ntap Browse\nwait Card/Like\nsteps 60");
    }

    static PlayerFeedPostList& List() { return *World::Find<PlayerFeedPostList>(); }
    // The path starts at the current post, so the result belongs to that post alone. After a swipe
    // it has to be asked for again.
    static SceneObject& Part(std::string_view path) {
        return *List().CurrentElement()->Owner().FindChild(path);
    }
    static std::string TextOf(std::string_view path) { return Sight::Texts(Part(path)).at(0); }
};

}

TEST_F(FeedScreen, ThreePagesGoByWithoutARepeatAndFewPostsAreKept) {
    std::set<std::string> seen;
    for (int count = 0; count < 30; count++) {
        ASSERT_NE(List().CurrentElement(), nullptr);
        // Posts with the verified mark may come round again, so they are left out of the check for
        // repeats.
        if (!Part("Card/Author/Verified").ActiveSelf())
            EXPECT_TRUE(seen.insert(List().CurrentElement()->PostId()).second);
        Play("posts 1");
    }
    // The index counts within the posts that are kept. It began at 0 and went forward 30 times, so
    // 9 means that 21 posts have been dropped from the front.
    EXPECT_EQ(List().CurrentDataIndex(), 9);
    EXPECT_LE(List().Count(), 25);

    // Dragging down the y axis goes back. A way of 150 is too short and leaves the index at 9, a
    // way of 500 leads to 8, and the turn of the wheel to 7.
    game.DragBetween({540, 1200}, {540, 1050});
    EXPECT_EQ(List().CurrentDataIndex(), 9) << "a short way back is not enough";
    game.DragBetween({540, 1200}, {540, 700});
    Input::FeedWheel({0, 1}, {540, 900});
    game.Steps(2);
    EXPECT_EQ(List().CurrentDataIndex(), 7);
}

TEST_F(FeedScreen, AnEmptyFeedInvitesToPost) {
    // The list is looked up while the feed is open, since it is needed again after the screen has
    // been left.
    PlayerFeedPostList& list = List();
    Play("tap Feed/Back");
    // Emptying the table covers only what the server will send next. ClearPosts has to follow, or
    // the posts that were already loaded would still be shown.
    Local::BuiltInServer::Running().GetRealm().db.Run("DELETE FROM posts", {});
    list.ClearPosts();
    Play("tap Browse\nexpect Empty/Title No posts yet\ntap Feed/NewPost\nwait PostEditor/Back");
}

TEST_F(FeedScreen, SwipingOnDuringASlowLoadStopsOnePastTheLastPost) {
    // Only the request for the list is slowed down, so the swipes below run out of posts while the
    // next page is on its way.
    game.AddSettings(R"({"local": {"server": {"delayMs": 4000, "only": "player_feed_list"}}})");
    for (int count = 0; count < 40; count++)
        World::Find<SocialCanvasSwipeFeedInputListener>()->OnSwipeForward();
    game.Wait("Page/Loading");
    // Indexes start at 0, so an index equal to the count is the place just behind the last post.
    // The 40 swipes must not lead further, or the arriving page could not fill the place that is
    // shown.
    EXPECT_EQ(List().CurrentDataIndex(), List().Count());
    game.Gone("Page/Loading");
    EXPECT_NE(List().CurrentElement(), nullptr);
}

TEST_F(FeedScreen, AFailedLikeIsTakenBackAndADoubleTapCountsOnce) {
    const int before = std::stoi(TextOf("Card/Likes"));
    Button& like = *Part("Card/Like").GetComponent<Button>();
    const Image& heart = *Part("Card/Like/Shape/Fill").GetComponent<Image>();
    const Color plain = heart.GetColor();

    game.Allow("");
    game.AddSettings(R"({"local": {"server": {"offline": true}}})");
    // The heart changes at once, before the server has answered. When the refusal arrives, the
    // colour goes back and no like may remain in the service.
    like.Click(); // from code, to see the heart before the next step brings the refusal
    EXPECT_NE(heart.GetColor(), plain);
    game.Until("the like is taken back", [&] { return heart.GetColor() == plain; });
    EXPECT_TRUE(Service<PlayerFeedService>().Likes().empty());

    game.AddSettings(R"({"local": {"server": {"offline": false}}})");
    // The second click comes while the first is still on its way. It must neither add another like
    // nor take the first one back, so the number rises by exactly 1.
    like.Click(); // twice within one step
    like.Click();
    game.Steps(120);
    EXPECT_EQ(TextOf("Card/Likes"), ToText(before + 1));
    EXPECT_EQ(Service<PlayerFeedService>().Likes().size(), 1u);
}

TEST_F(FeedScreen, ALateNameForAnEarlierPostIsDropped) {
    auto& name = *Part("Card/Author").GetComponent<PlayerFeedUserNameText>();
    TaskSource<std::string> earlier, later;
    // The element is reused for another post while the first name is still loading. The tasks then
    // finish in the opposite order, and the result of the replaced one must be ignored.
    name.InitializeUsername(earlier.GetTask(), false);
    name.InitializeUsername(later.GetTask(), false);
    later.SetResult("<b>Later</b>");
    earlier.SetResult("Earlier");
    game.Steps(2);
    // The tags are still in the text as they were given, so the name is not stripped of them on
    // the way.
    EXPECT_EQ(Part("Card/Author/Name").GetComponent<Text>()->GetText(), "<b>Later</b>");
}

TEST_F(FeedScreen, ALateAvatarForAnEarlierPostIsDropped) {
    auto& author = *Part("Card/Author").GetComponent<PlayerFeedProfileButton>();
    const Ref<Sprite> sipsy = Service<ProfileService>().GetAvatarByName("Sipsy");
    TaskSource<Ref<Sprite>> earlier, later;
    // The earlier call names the player's own id and the later one the game's account. Both the
    // picture and the target of the tap must follow the later call.
    author.InitializeAvatar(earlier.GetTask(), ProfileService::OwnPlayerId());
    // The odd capitals are deliberate: the tap below must still open the official profile, so the
    // id has to be compared without regard to case.
    author.InitializeAvatar(later.GetTask(), "snorbels MATCH");
    later.SetResult(sipsy);
    earlier.SetResult(Service<ProfileService>().GetAvatarByName("Radlet"));
    game.Steps(2);
    EXPECT_EQ(Part("Card/Author/Portrait/Picture").GetComponent<Image>()->GetSprite(), sipsy.Get());
    Play("tap Card/Author\nwait OfficialProfile");
}

TEST_F(FeedScreen, AnUnknownAuthorReadsAsTheGamesOwnAccountButHasNotItsMark) {
    // The first id belongs to nobody known and the second is the official account. Both show the
    // same name, so the mark is the only thing that tells them apart.
    for (const std::string author : {"00000000-0000-4000-8000-000000000007", "Snorbels Match"}) {
        FeedPost post{.Id = "a", .UserId = author};
        post.SetPlacementData({.BackgroundId = "LilyPond"});
        List().CurrentElement()->SetData(post);
        game.Expect("Card/Author/Name", "Snorbels Match");
        EXPECT_EQ(Part("Card/Author/Verified").ActiveSelf(), author == "Snorbels Match");
    }
}

TEST_F(FeedScreen, TheSeasonPassTakesAPostsPlaceOnceInARun) {
    PKXProgressionHandler::Instance()->SetLevelsCompleted(PKXProgressionHandler::GameMode, SomeWayIn);
    int promotions = 0;
    // The category "player" goes first and must leave the count at 0. Forty posts of the category
    // "random" then raise it to 1 and no further, so the promotion does not come back within the
    // run.
    for (const std::string category : {"player", "random"}) {
        for (int count = 0; count < 40; count++) {
            List().CurrentElement()->SetData({.Id = "a", .UserId = "Snorbels Match", .Category = category});
            promotions += Part("Promotion").ActiveSelf();
        }
        EXPECT_EQ(promotions, category == "random");
    }
}

TEST_F(FeedScreen, ASnorbelOpensItsDialogButNotWhenASwipeBeginsOnIt) {
    // Finds the figure anew at each call, because after a swipe another post with another figure
    // is the current one.
    const auto somebody = [] {
        return Sight::Middle(Part("Card/Picture").GetComponentInChildren<SingleSnorbelView>()->Owner());
    };
    const SceneObject& figure = Part("Card/Picture").GetComponentInChildren<SingleSnorbelView>()->Owner();
    // The idle animation is chosen by the character's source, whose number is handed to the
    // animator.
    EXPECT_EQ(figure.GetComponentInChildren<Animator>()->GetInteger("Idle"),
              int(Service<ResourceService>().GetCharacterSource(figure.Name())));
    // A way of 600 is a swipe even though it begins on the figure: the feed moves on and no dialog
    // may open.
    game.DragBetween(somebody(), somebody() + Vector2(0, 600));
    game.Steps(60);
    EXPECT_EQ(List().CurrentDataIndex(), 1);
    EXPECT_FALSE(game.Sees("SnorbelInfo/Close"));
    game.TapAt(somebody());
    game.Tap("SnorbelInfo/Close");
    game.Steps(30);
    // A slip of 20 by 60 is short enough to count as a tap, so the dialog opens and can be closed
    // in the next script.
    game.DragBetween(somebody(), somebody() + Vector2(20, 60)); // his finger has slipped
    Play("tap SnorbelInfo/Close\ntap Card/Who\nexpect PostCast/Owned * owned");
}

TEST_F(FeedScreen, BuyingWishingOrHuntingFromTheListLeadsBackToTheFeed) {
    // The post is built by hand with two known figures, so the list that opens from it has the
    // same content at each run.
    PlacementData picture;
    for (const char* name : {"sockrates", "sipsy"})
        picture.Add(PlacedCharacter(name, 0, {}, {}, 1, PlacementType::CharacterSmall, false));
    FeedPost post{.Id = "two", .UserId = "Snorbels Match"};
    post.SetPlacementData(picture);
    List().CurrentElement()->SetData(post);
    // Cash and keys are given beforehand, so that a purchase that does not happen cannot be blamed
    // on an empty purse.
    PKXProgressionHandler::Instance()->AddGreenCash(1000, "", "", false);
    Service<InventoryService>().AddKeys(5);
    // A finger that goes on tapping while a list opens spends nothing.
    Play(R"(
        tap Card/Who
        steps 15
        touch PostCast/Buy
        steps 30
        gone NewCharacter
        tap PostCast/Wish
        tap Slot1/Buy
        tap BuyWish/Buy
        tap NewCharacter/Continue
        tap List/Close
        expect PostCast/Owned#1 1 owned
        tap PostCast/Buy
        tap NewCharacter/Continue
        expect PostCast/Owned#1 2 owned
        steps 15
        touch PostCast/Magnet
        steps 30)");
    // The feed still stands at the same post, so neither the purchases nor the early touch on the
    // magnet have moved it.
    EXPECT_EQ(List().CurrentElement()->PostId(), "two");
    // The magnet leads away from the feed. Once the list is closed, the like button can be tapped
    // again, which shows that the way back ends at the card.
    Play(R"(
        tap PostCast/Magnet
        gone Card/Like
        tap PostCast/Close
        tap Card/Like
        key Back
        tap Tabs/Home)");
    EXPECT_EQ(PKXProgressionHandler::Instance()->MagnetizedSnorbName(), "Sipsy");
}

TEST_F(FeedScreen, AGrownSnorbelIsOfferedSmallAsItComes) {
    PlacementData picture;
    // The figure is placed in its large form, yet the dialog has to offer the small one.
    picture.Add(PlacedCharacter("sockrates", 0, {}, {}, 1, PlacementType::CharacterLarge, false));
    FeedPost post{.Id = "grown", .UserId = "Snorbels Match"};
    post.SetPlacementData(picture);
    List().CurrentElement()->SetData(post);
    Play("tap Picture/Sockrates\nwait SnorbelInfo/Stands/Small");
}

TEST_F(FeedScreen, EachFlightOfCoinsPays) {
    const int before = PKXProgressionHandler::Instance()->GetNumCoins();
    // The second flight starts only 10 steps after the first. Together they must bring 10 coins,
    // so starting another may not swallow the payment of the one before.
    for (int flights = 0; flights < 2; flights++) {
        World::Find<PlayerFeedRewardManager>()->SpawnCoins(Part("Card"));
        game.Steps(10);
    }
    game.Gone("Feed/Rewards/Coins");
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumCoins(), before + 10);
}

TEST_F(FeedScreen, AbsurdPostsStayInTheirFrame) {
    game.Allow("");
    const LogCapture quiet;
    // The fixed seed gives the same run of choices each time, so a failure can be repeated.
    RandomSource random(7);
    const auto pick = [&](std::vector<std::string> values) {
        return values[size_t(random.Range(0, int(values.size())))];
    };
    // The values reach from ordinary ones to 1e300, which a double can hold but a float cannot.
    const auto number = [&] { return pick({"0", "-3.5", "250", "1e9", "-1e38", "1e300", "2147483647"}); };
    const auto items = [&](std::vector<std::string> ids) {
        std::string list;
        // About one list in ten has 60 items and the others have none to three. Both lists of a
        // post are long about once in a hundred, and then 120 items meet the limit of 72 checked
        // below.
        for (int left = random.Range(0, 10) == 0 ? 60 : random.Range(0, 4); left > 0; left--) {
            list += Format(
                R"({{"id":"{0}","type":"{1}","x":{2},"y":{3},"angle_z":{4},"scale":{5},"order":{6}}}{7})",
                pick(ids), pick({"None", "Sticker", "CharacterLarge"}), number(), number(), number(),
                number(), pick({"0", "3", "-2147483648", "2147483647"}), left > 1 ? "," : "");
        }
        return list;
    };

    for (int count = 0; count < 2000; count++) {
        const std::string value =
            Format(R"({{"characters":[{0}],"stickers":[{1}],"background":"{2}","data_version":1}})",
                   items({"pim", "SIPSY", "nobody", ""}), items({"BigHeart", "<size=9999>", ""}),
                   pick({"LilyPond", "../x", std::string(5000, 'x')}));
        // The like counts alternate between the largest and the smallest 64-bit number, so
        // shortening or negating them is tried at both ends.
        List().CurrentElement()->SetData({.Id = "absurd",
                                          .UserId = "Snorbels Match",
                                          .Value = value,
                                          .LikeCount = count % 2 ? INT64_MAX : INT64_MIN});
        // A step is taken for every twentieth post only, which keeps 2000 posts quick while the
        // screen still gets to draw some of them.
        if (count % 20 == 0) game.Steps(1);
        const SceneObject& stage = Part("Card/Picture/Items");
        ASSERT_LE(stage.ChildCount(), 24 + 48);
        for (const SceneObject* item : stage.Children()) {
            // A point away from the item's origin is measured, so an excessive scale shows up as
            // well as an excessive position. A NaN fails too, because no comparison with it is
            // true.
            const Vector3 corner = item->ToWorld({100, 100});
            ASSERT_LT(std::abs(corner.x) + std::abs(corner.y), 10000) << value;
            // The nearest mask above each item must be the picture's own, otherwise the item could
            // be drawn outside the card.
            ASSERT_EQ(&MaskBase::Above(*item)->Owner(), &Part("Card/Picture"));
        }
    }
}

TEST(PostPicture, WithoutAnOrderTheHigherLiesBehind) {
    // An order other than 0 is used as it is. With 0 the result is 5000 less the height, and
    // halves go to the even number: 100.5 gives 4900 and 101.5 gives 4898. A height that is not a
    // number counts as 0 and gives 5000.
    for (const auto& [order, y, expected] :
         {std::tuple{7, 100.f, 7}, {0, 100.f, 4900}, {0, 100.5f, 4900}, {0, 101.5f, 4898}, {0, NAN, 5000}})
        EXPECT_EQ(PostPicture::DrawingOrder(PlacedSticker("", 0, order, {0, y}, {}, 1)), expected);
}

TEST(SwipeListener, ForwardNeedsAWayAndBackAFlickOrMostOfTheScreen) {
    auto& listener = *SceneObject::Create()->AddComponent<SocialCanvasSwipeFeedInputListener>();
    std::string heard;
    listener.OnSwipeForward.Add(listener, [&] { heard = "forward"; });
    listener.OnSwipeBack.Add(listener, [&] { heard = "back"; });
    // Each case holds the whole way, the last movement and what should be heard. Forward takes
    // 600, even sideways, but not 450. Back does not take a slow 1300, but it does when the last
    // movement is -600, or when the way is 1400.
    const std::tuple<Vector2, float, std::string> cases[] = {{{0, 450}, 5, ""},
                                                             {{600, 20}, 5, "forward"},
                                                             {{0, -1300}, -5, ""},
                                                             {{0, -1300}, -600, "back"},
                                                             {{0, -1400}, -5, "back"}};
    for (const auto& [way, lastStep, expected] : cases) {
        heard = "";
        PointerEvent event;
        event.press = {};
        event.position = way;
        event.delta = {0, lastStep};
        // The drag comes before its end, as with a real finger, so the listener has met the last
        // movement when it decides.
        listener.OnDrag(event);
        listener.OnEndDrag(event);
        EXPECT_EQ(heard, expected) << way.y;
    }
}

TEST_F(FeedScreen, TheListenerWithoutACanvasJudgesBySpeedOrDistance) {
    auto& listener = *SceneObject::Create()->AddComponent<SocialSwipeFeedInputListener>();
    std::string heard;
    listener.OnSwipeForward.Add(listener, [&] { heard += "F"; });
    listener.OnSwipeBack.Add(listener, [&] { heard += "B"; });
    // The same way of 200 is heard when it is quick, spread over 6, and not when it is slow,
    // spread over 120. The third drag is slower still, but its 1400 are far enough to count as
    // back.
    game.DragBetween({10, 500}, {10, 700}, 6);
    game.DragBetween({10, 500}, {10, 700}, 120);
    game.DragBetween({10, 1700}, {10, 300}, 300);
    EXPECT_EQ(heard, "FB");
}

}
