/*
 * Plays the post editor in a whole running game: cards are dragged from a tray into a picture,
 * turned, scaled, sorted, filtered and shared, and the tests compare the editor's own data with
 * what was done. The fixture opens the editor on its Snorbels tab before a test body begins.
 * Journey lines do the plain input; raw touches are fed where a finger must stay down while
 * something else happens. The sharing tests script or delay the server's answer and then look for
 * a failure, a new post or a live Share button.
 */
#include "app/Collection/Dragging/DraggableItem.h"
#include "app/Feed/Editor/PostEditorCanvas.h"
#include "app/Feed/Editor/PostEditorCollection.h"
#include "app/Feed/Editor/PostEditorFilterDialog.h"
#include "app/Feed/Editor/ShareButton.h"
#include "app/Feed/PlayerFeedPostList.h"
#include "app/Feed/Post/PlayerFeedPostElement.h"
#include "engine/Journeys/Sight.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterLists.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "tests/app/GameFixture.h"
#include "tests/server_client/ScriptedServer.h"

namespace Snorb {

namespace {

class PostEditor : public GameFixture {
protected:
    // The 120 steps at the end let the points go out first, so their request does not mix with the
    // answers that a test scripts for its own.
    PostEditor() {
        EnterMenu(game);
        Play("tap Tabs/Posts\ntap Create\ntap Tabs/Snorbels\nsteps 120"); // in which his points are sent
    }

    static PostEditorCollection& Editor() { return *World::Find<PostEditorCollection>(); }
    Vector2 Middle(std::string_view path) { return Sight::Middle(game.Wait(path)); }

    // Holds what lies there, and does something meanwhile.
    void Hold(Vector2 place, const std::function<void()>& meanwhile) {
        Input::FeedTouch(0, TouchPhase::Began, place);
        // The press must have been taken before the callback acts, and whatever the callback feeds
        // gets two steps of its own before the finger lifts. It lifts where it came down, so a
        // hold drags nothing.
        game.Steps(5);
        meanwhile();
        game.Steps(2);
        Input::FeedTouch(0, TouchPhase::Ended, place);
        game.Steps(2);
    }
};

}

TEST_F(PostEditor, ItemsArePlacedTurnedScaledAndTakenBack) {
    EXPECT_FALSE(game.CanTap("Share"));
    Play("place Cards/Picture#1 -240 0\nplace Cards/Picture#2 -230 10\nsteps 30");
    EXPECT_EQ(Editor().CharacterCount(), 1) << "one can't stand on another";
    EXPECT_TRUE(game.CanTap("Share"));
    const Vector2 first = Middle("Frame/Picture/Snorbel");
    // A wheel of 3 over a held Snorbel turns him by 30 degrees, 10 for each unit. Over a held
    // sticker it scales instead: 2 units give 1.12 * 1.12, about 1.25.
    Hold(first, [&] { Input::FeedWheel({0, 3}, first); });

    Play("tap Tabs/Stickers\nsteps 5\nplace Cards/Picture#1 100 300\nplace Cards/Picture#1 -300 400");
    const Vector2 sticker = Middle("Frame/Picture/Sticker#1");
    Hold(sticker, [&] { Input::FeedWheel({0, 2}, sticker); });
    // The path means another sticker by now: the one that stays has both the y of 300 and the
    // scale, so the held one gave up its first place and the other goes back to the tray.
    game.DragBetween(Middle("Frame/Picture/Sticker#1"), Middle("Tray/Strip"));
    game.DragBetween(Middle("Frame/Picture/Snorbel"), Middle("Tray/Strip")); // not on its tab

    const PlacementData post = Editor().GetPlacementData();
    EXPECT_EQ(post.BackgroundId, "Playground");
    ASSERT_EQ(post.Characters.size(), 1u);
    // He was dropped at x = -240 and is kept at about -200, so the stored place is not simply the
    // drop point.
    EXPECT_NEAR(post.Characters[0].X, -200, 1);
    EXPECT_NEAR(post.Characters[0].AngleZ, 30, 0.1);
    ASSERT_EQ(post.Stickers.size(), 1u);
    EXPECT_NEAR(post.Stickers[0].Y, 300, 1);
    EXPECT_NEAR(post.Stickers[0].Scale, 1.12 * 1.12, 0.01);
    EXPECT_EQ(post.Stickers[0].Order, 2);

    Play("tap Tabs/Snorbels\nsteps 5");
    game.DragBetween(Middle("Frame/Picture/Snorbel"), Middle("Tray/Strip"));
    game.Steps(2);
    EXPECT_TRUE(Editor().PlacedCharacterCards().empty());
    EXPECT_FALSE(game.CanTap("Share")) << "stickers alone are no post";
}

TEST_F(PostEditor, ATapOnACardNeitherPlacesASnorbelNorTakesHimBack) {
    Play("tap Cards/Picture#1\nsteps 30");
    EXPECT_EQ(Editor().CharacterCount(), 0);
    Play("place Cards/Picture#1 0 0\ntap Cards/Picture#1\nhand 12 0 0 0\ntap Cards/Picture#1\nsteps 30");
    EXPECT_EQ(Editor().CharacterCount(), 1);
}

TEST_F(PostEditor, TheBackKeyLetsGoOfAHeldSnorbelAndKeepsThePost) {
    Play("place Cards/Picture#1 -240 0\nplace Cards/Picture#2 240 0");
    Hold(Middle("Frame/Picture/Snorbel"), [&] {
        game.Press(Key::Back);
        game.Press(Key::Back);
    });
    ASSERT_TRUE(PostEditorCanvas::Instance()->IsVisible());
    EXPECT_EQ(Editor().CharacterCount(), 2);
    EXPECT_FALSE(Editor().Active());
    Play(
        "tap Buttons/Sort\nsteps 60\nkey Back\nkey Back\nsteps 30"); // the second was meant for the sorting, too
    ASSERT_TRUE(PostEditorCanvas::Instance()->IsVisible());
    // With nothing held and no dialog open a single press closes the editor, so the earlier ones
    // were used up and not just unheard.
    game.Press(Key::Back);
    game.Steps(30);
    EXPECT_FALSE(PostEditorCanvas::Instance()->IsVisible());
}

TEST_F(PostEditor, AFingerThatTurnsAHeldSnorbelPressesNothing) {
    Play("place Cards/Picture#1 -240 0");
    // Finger 1 comes down and lifts on a button while finger 0 still holds; a real tap there would
    // leave the editor or share.
    const auto turnOn = [&](std::string_view path) {
        const Vector2 place = Middle(path);
        Input::FeedTouch(1, TouchPhase::Began, place);
        game.Steps(5);
        Input::FeedTouch(1, TouchPhase::Ended, place);
        game.Steps(5);
    };
    Hold(Middle("Frame/Picture/Snorbel"), [&] { turnOn("PostEditor/Back"); });
    Hold(Middle("Cards/Picture#2"), [&] { turnOn("PostEditor/Share"); });
    game.Steps(60);
    ASSERT_TRUE(PostEditorCanvas::Instance()->IsVisible());
    // Whether the hold on the second card sets a Snorbel down is left open, so one is enough.
    EXPECT_GE(Editor().CharacterCount(), 1);
}

TEST_F(PostEditor, APictureTakesNoMoreThanFortyEightStickers) {
    Play("tap Tabs/Stickers\nsteps 5");
    // All 50 go to the same spot, which stickers allow and Snorbels do not, so the last two are
    // refused for their number alone.
    for (int count = 0; count < 50; count++) Play("place Cards/Picture#1 0 0");
    EXPECT_EQ(Editor().StickerCount(), 48);
}

TEST_F(PostEditor, APictureTakesNoMoreThanTwentyFourSnorbels) {
    for (int count = 0; count < 26; count++) {
        // A grid of six columns, 170 apart, and rows 155 apart keeps the Snorbels off one another:
        // number 8 goes to x = 2 * 170 - 425 = -85 and y = 155 - 320 = -165. Numbers 24 and 25
        // begin a fifth row on free ground, so just the limit can turn them away.
        const Vector2 place =
            Middle("Layout/Frame") + Vector2(float(count % 6 * 170 - 425), float(count / 6 * 155 - 320));
        Input::FeedTouch(0, TouchPhase::Began, Middle("Cards/Picture#1"));
        game.Steps(6);
        for (const TouchPhase phase : {TouchPhase::Moved, TouchPhase::Ended}) {
            Input::FeedTouch(0, phase, place);
            game.Steps(2);
        }
        // Sends the first card to the end of the strip, so that the next round drags another one.
        Editor().GetComponentInChildren<SnorbCollectionCard>()->Owner().SetAsLastSibling();
        game.Steps(2);
    }
    EXPECT_EQ(Editor().CharacterCount(), 24);
}

TEST_F(PostEditor, TheStripCanBeNarrowedToTheFavourites) {
    Play("tap Tools/Favorites\nwait Strip/Nothing\ntap Tools/Favorites");
    Service<FavoriteService>().FavoriteCharacter(*Service<ResourceService>().GetCharacter("Sipsy"));
    game.Tap("Tools/Favorites");
    const auto shown = Editor().GetComponentsInChildren<SnorbCollectionCard>();
    // An empty strip would pass the loop below without a single check.
    ASSERT_FALSE(shown.empty());
    for (const SnorbCollectionCard* card : shown) EXPECT_TRUE(card->ContainsCharacter("Sipsy"));
}

TEST_F(PostEditor, ATickedBoxTravelsWithTheNextChangeOfOrderAndLeadsTheIndex) {
    std::vector<PostEditorFilters> heard;
    PostEditorFilterDialog::OnFiltersChanged().Add(
        Editor(), [&](const PostEditorFilters& filters) { heard.push_back(filters); });
    const auto firstInIndex = [&] {
        Play("tap Tools/Index\nsteps 30");
        const std::string name = game.Wait("Snorbdex/Grid/Content").Child(0)->Name();
        Play("key Back\ngone Snorbdex/Grid");
        return name;
    };
    Play("snorbels Whirlet 3\ntap Tray/Tabs/Snorbels\nplace Cards/Picture#1 0 0");
    Service<WishlistService>().WishlistCharacter(*Service<ResourceService>().GetCharacter("Zeppel"));
    EXPECT_TRUE(Editor().GetComponentInChildren<SnorbCollectionCard>()->ContainsCharacter(firstInIndex()));

    // Two boxes and the direction are tapped, yet one event is heard: the ticks send none
    // themselves and arrive with the direction, Owned switched off and Wishlisted on.
    Play("tap Sort\ntap Sorting/Owned\ntap Sorting/Wishlisted\ntap Sorting/SortingDirection\ntap "
         "Sorting/Close");
    const PostEditorFilters ticked{.Descending = true, .IncludeWishlisted = true, .IncludeOwned = false};
    EXPECT_EQ(heard, std::vector{ticked});
    EXPECT_EQ(firstInIndex(), "Zeppel");
    Play("tap Sort\ntap Sorting/Wishlisted\ntap Sorting/Craftable\ntap Sorting/Close");
    EXPECT_EQ(firstInIndex(), "Whirlet") << "of the others there are two at most";
    for (const CharacterResource* visitor :
         Service<ResourceService>().GetCharacters(CharacterSource::LtsPool))
        Service<LimitedTimeStoreService>().Claim(*visitor);
    Play("tap Sort\ntap Sorting/Craftable\ntap Sorting/ForSale\ntap Sorting/Close");
    EXPECT_EQ(Service<ResourceService>().GetCharacterSource(firstInIndex()), CharacterSource::PermanentStore)
        << "no visitor is there to be bought";
    EXPECT_EQ(Editor().PlacedCharacterAmounts().size(), 1u) << "the post has stayed";
}

TEST_F(PostEditor, NamedCardsComeFirst) {
    // Case does not matter, a name without a card is passed over, and the second Sipsy changes
    // nothing.
    Editor().SortCards({"SIPSY", "nobody", "pim", "Sipsy"});
    std::vector<std::string> names;
    for (const SnorbCollectionCard* card : Editor().Cards()) names.push_back(card->GetCharacterName());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    names.resize(3);
    EXPECT_EQ(names, (std::vector<std::string>{"sipsy", "pim", "bloop"}));
}

TEST_F(PostEditor, AnAnswerThatIsNoPostLeavesSharingAlive) {
    Play("place Cards/Picture#1 0 0\nallow created post");
    for (const char* payload : {"{broken", R"({"post":{"id":"a","value":"[]"}})"}) {
        // Lives for one round, so the last Share below reaches the usual server again.
        ScriptedServer server;
        server.Answer(payload);
        game.Tap("Share");
        ASSERT_TRUE(StepUntilReceived([&] { return game.Sees("Failure"); }));
    }
    Play("tap Share\nwait Card/NewPost");
}

TEST_F(PostEditor, APictureThatGotNoAnswerIsSentAgainAsTheSamePost) {
    Play("place Cards/Picture#1 0 0");
    ScriptedServer server;
    server.Refuse();
    const auto share = [&] {
        game.Tap("Share");
        EXPECT_TRUE(StepUntilReceived([&] { return game.Sees("Failure"); }));
        // Takes the latest request and keeps what precedes "slots", since the rest holds a time
        // that can differ between two tries.
        const std::string call = server.PayloadsOf("player_feed_create").back();
        return call.substr(0, call.find("slots")); // the expiry
    };
    const std::string first = share();
    // Ten seconds go by, so an id made anew from the clock would show in the comparison.
    Play("pass 10s");
    EXPECT_EQ(share(), first);

    // Clicked in code, so that no step lies between the press and the closing of the editor; the
    // failure then has to be told by a toast.
    World::Find<ShareButton>()->GetComponent<Button>()->Click();
    PostEditorCanvas::Instance()->HidePostEditor();
    EXPECT_TRUE(StepUntilReceived([&] { return game.Sees("TextToast/Message"); }));
}

TEST_F(PostEditor, WhoMovesASnorbelMeanwhileStillSharesOnce) {
    Play("place Cards/Picture#1 0 0");
    game.AddSettings(R"({"local": {"server": {"delayMs": 3000, "only": "player_feed_create"}}})");
    game.Tap("Share");
    Play("place Frame/Picture/Snorbel 250 0\nsteps 5");
    EXPECT_FALSE(game.CanTap("Share"));
    // Another picture need not wait.
    Hold(Middle("Frame/Picture/Snorbel"), [] { PostEditorCanvas::Instance()->HidePostEditor(); });
    Play("tap Create\ntap Tabs/Snorbels\nsteps 5\nplace Cards/Picture#1 0 0\nsteps 5");
    EXPECT_TRUE(game.CanTap("Share"));
}

TEST_F(PostEditor, APictureCanBeSharedTwiceAlsoByWhoHoldsASnorbelAsTheAnswerComes) {
    // A set, so a second share that came out as the first post would leave one id. After a refusal
    // the same post is wanted; after a success a new one.
    std::set<std::string> posts;
    const auto share = [&](const std::function<void()>& meanwhile) {
        Play("place Cards/Picture#1 0 0\nsteps 5\ntap Share");
        meanwhile();
        game.Wait("Card/NewPost");
        posts.insert(World::Find<PlayerFeedPostList>()->CurrentElement()->PostId());
    };
    game.AddSettings(R"({"local": {"server": {"delayMs": 500, "only": "player_feed_create"}}})");
    share([&] { Hold(Middle("Frame/Picture/Snorbel"), [&] { game.Steps(60); }); });
    Play("pass 10s\ntap Column/NewPost\ntap Tabs/Snorbels\nsteps 5");
    share([] {});
    EXPECT_EQ(posts.size(), 2u);
}

TEST_F(PostEditor, ANewSnorbelInTheMiddleOfADragBeginsThePostAnew) {
    Play("place Cards/Picture#1 0 0");
    const size_t cards = Editor().Cards().size();
    // The strip grows by both copies while a card is being dragged, and the drag must end with
    // nothing left hanging at the finger.
    Hold(Middle("Cards/Picture#2"), [] {
        for (int copies = 0; copies < 2; copies++)
            Service<InventoryService>().DebugAddPurchasedSnorb("Sudsy", CharacterSource::PermanentStore,
                                                               true);
    });
    EXPECT_EQ(Editor().Cards().size(), cards + 2);
    EXPECT_EQ(World::Find<DraggableItem>(), nullptr);
}

TEST_F(PostEditor, EachOrderHasItsOwnDirection) {
    std::string heard;
    PostEditorFilterDialog::OnFiltersChanged().Add(Editor(), [&](const PostEditorFilters& filters) {
        heard += Format("{0}{1}", filters.SortingType, filters.Descending ? '-' : '+');
    });
    const auto firstCard = [] {
        return Editor().GetComponentInChildren<SnorbCollectionCard>()->GetCharacterName();
    };
    const std::string first = firstCard();
    game.Tap("Sort");
    game.Tap("Sorting/SortingType");
    for (int quickPresses = 0; quickPresses < 3; quickPresses++) game.Touch("Sorting/SortingType");
    game.Tap("Sorting/SortingDirection");
    // Minus is descending: Size and Newest begin that way, Source and Name do not, and the
    // direction button turns round just the order that is chosen.
    EXPECT_EQ(heard, "Size-Newest-Source+Name+Name-");
    EXPECT_GT(firstCard(), first);
}

}
