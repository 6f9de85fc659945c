/*
 * Brings the feed's screens and dialogs into set states for the journey driver. The helpers build
 * on each other: OpenPage enters the menu and picks the posts tab, OpenFeed goes on into the feed,
 * and Compose goes on into the editor and places two Snorbels. Showcases of single dialogs skip
 * those pages and open the dialog directly with a curated post. Two journey orders make the
 * placing and the swiping available to written journeys.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Feed/CuratedPosts.h"
#include "app/Feed/Dialogs/PostDialogs.h"
#include "app/Feed/PlayerFeedPostList.h"
#include "app/Navigation/FeedDialogs.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Journey.h"
#include "engine/Journeys/Showcase.h"
#include "engine/Journeys/Sight.h"
#include "engine/View/Screen.h"

namespace Snorb {

// The instance is dereferenced unchecked, so callers run EnterMenu first.
static FeedDialogs& Dialogs() {
    return *FeedDialogs::Instance();
}

// Takes the first curated post, so the list must not be empty.
static FeedPost SomePost() {
    return Container::App()
        .Get<CuratedPostService>()
        .GetCuratedFeedContainerList()
        .front()
        ->Post()
        .CreateFeedPost();
}

static void OpenPage(Driver& driver) {
    EnterMenu(driver);
    driver.Tap("Tabs/Posts");
}

static void OpenFeed(Driver& driver) {
    OpenPage(driver);
    driver.Tap("Browse");
    // Waiting for the like button makes sure a card is there before a showcase reaches into the
    // current element.
    driver.Wait("Card/Like");
}

// Holds a card of the editor, and lets go so far from the middle of the picture's frame.
static void Place(Driver& driver, const std::string& card, Vector2 place) {
    const Vector2 from = driver.Reach(card);
    // The place is an offset and not a screen position: with the frame's middle at (540, 960),
    // {-220, -100} lets go at (320, 860).
    driver.DragBetween(from, Sight::Middle(driver.Wait("Layout/Frame")) + place);
    driver.Steps(2);
}

static void Compose(Driver& driver) {
    OpenPage(driver);
    driver.Tap("Create");
    driver.Tap("Tabs/Snorbels");
    driver.Steps(5);
    Place(driver, "Cards/Picture#1", {-220, -100});
    Place(driver, "Cards/Picture#2", {200, -140});
}

// "place CARD X Y"
JOURNEY_ORDER(place) {
    // The words are consumed in reading order: the card, then x, then y. Separate declarators keep
    // that order; as arguments of an ordinary function call the two numbers could be read either
    // way round.
    const std::string card = words.Next();
    const auto x = float(words.Signed()), y = float(words.Signed());
    Place(driver, card, {x, y});
}

// "posts N": swipes on through the feed by so many.
JOURNEY_ORDER(posts) {
    // The 60 steps after each drag let one swipe finish before the next begins; "posts 3" makes
    // three drags, "posts 0" none.
    for (int left = words.Number(); left > 0; left--) {
        driver.DragBetween(Screen::Size() * Vector2(0.5f, 0.3f), Screen::Size() * Vector2(0.5f, 0.7f));
        driver.Steps(60);
    }
}

SHOWCASE(TopPostsPage) {
    OpenPage(driver);
}

SHOWCASE(TopPostsLocked) {
    EnterMenu(driver, 4);
    driver.Tap("Tabs/Posts");
}

SHOWCASE(Feed) {
    OpenFeed(driver);
}

SHOWCASE(FeedSeasonPass) {
    OpenFeed(driver);
    // Switches the card's parts by hand, so the promotion shows without the feed having to come to
    // one.
    SceneObject& element = World::Find<PlayerFeedPostList>()->CurrentElement()->Owner();
    element.FindChild("Card")->SetActive(false);
    element.FindChild("Promotion")->SetActive(true);
}

SHOWCASE(FeedNewSeason) {
    OpenFeed(driver);
    const auto& posts = Container::App().Get<CuratedPostService>();
    // The container is dereferenced right after this, so a running season has to be there first.
    driver.Until("a season runs", [&] { return posts.GetCurrentSeasonNewPost() != nullptr; });
    World::Find<PlayerFeedPostList>()->CurrentElement()->SetData(
        posts.GetCurrentSeasonNewPost()->Post().CreateFeedPost());
}

SHOWCASE(FeedError) {
    EnterMenu(driver);
    Dialogs().InstantiateFeedErrorDialog();
}

SHOWCASE(PostCast) {
    EnterMenu(driver);
    Dialogs().InstantiatePlayerFeedSearchDialog(SomePost());
}

SHOWCASE(SinglePost) {
    EnterMenu(driver);
    Dialogs().InstantiateSinglePostDialog(SomePost(), "Top post!", {}, SinglePostViewContext::TopPost);
}

SHOWCASE(NewTopPost) {
    EnterMenu(driver);
    Dialogs().InstantiateNewTopPostDialog(SomePost(), {});
}

SHOWCASE(PlayerProfile) {
    OpenFeed(driver);
    driver.Tap("Card/Author");
    driver.Wait("PlayerProfile/Panel/TopPosts/First/Shown");
}

SHOWCASE(OfficialProfile) {
    EnterMenu(driver);
    Dialogs().InstantiateOfficialProfileDialog(SomePost().UserId);
}

SHOWCASE(PostEditor) {
    Compose(driver);
}

SHOWCASE(PostEditorStickers) {
    Compose(driver);
    driver.Tap("Tabs/Stickers");
    driver.Steps(5);
    // The tab has changed, so the first card is now a sticker; it joins the two Snorbels from
    // Compose.
    Place(driver, "Cards/Picture#1", {0, 200});
}

SHOWCASE(PostEditorIndex) {
    Compose(driver);
    driver.Tap("Tools/Index");
}

SHOWCASE(PostEditorSorting) {
    Compose(driver);
    driver.Tap("Sort");
}

}
