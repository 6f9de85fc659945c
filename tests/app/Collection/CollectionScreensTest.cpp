/*
 * Drives the collection pages, the snorbel dialog, the presentation of new characters and a post's
 * cast, mostly by scripts of taps and waits given to Play. Three helpers reach the inventory, the
 * resources and the progression, so a test can change what the player owns or can pay behind an
 * open screen and then check that the screen follows. Purchases are checked on both sides, in the
 * buttons that remain and in the offer, the copies or the cash. Waits and steps in the scripts
 * belong to the tests, as cards and dialogs need frames to settle.
 */
#include "app/Collection/Cards/SeasonCollectionCard.h"
#include "app/Collection/Index/SnorbCollection.h"
#include "app/Collection/Index/SnorbdexCollection.h"
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Collection/NewItems/NewCharacterDialog.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/FeedDialogs.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Posts/FeedPost.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Scene/World.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class CollectionScreens : public GameFixture {
protected:
    CollectionScreens() { EnterMenu(game); }

    static InventoryService& Inventory() { return Service<InventoryService>(); }
    static ResourceService& Resources() { return Service<ResourceService>(); }
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
};

TEST_F(CollectionScreens, APresentationFinishesOnceAndGivesTheMenuBack) {
    // The rows vary source, count and size, but just the one from the permanent store ends on
    // CollectionPage. The claw rows end on HomePage.
    const struct {
        CharacterSource source;
        int count;
        PlacementType size;
        const char* page;
    } cases[] = {
        {CharacterSource::AreaClaw, 1, PlacementType::None, "HomePage"},
        {CharacterSource::AreaClaw, 2, PlacementType::None, "HomePage"},
        {CharacterSource::SeasonClaw, 2, PlacementType::None, "HomePage"},
        {CharacterSource::AreaClaw, 1, PlacementType::CharacterMedium, "HomePage"},
        {CharacterSource::PermanentStore, 1, PlacementType::None, "CollectionPage"},
    };
    int done = 0, closed = 0, expected = 0;
    // The listener holds references to locals of this test, so it has to be removed before they go
    // out of scope.
    const ListenerId listener = NewCharacterDialog::OnNewCharacterDialogClosed().Add([&] { closed++; });
    for (const auto& [source, count, size, page] : cases) {
        CollectionDialogs::Instance()->InstantiateNewSnorbDialog(
            {.character = *Resources().GetCharacter("Pim"), .source = source, .owned = count, .size = size},
            [&] { done++; });
        // Back comes right after Continue, so two ways of closing compete. The steps leave time
        // for a second callback, which would push a counter past the expected number.
        Play("tap NewCharacter/Continue\nkey Back\nsteps 200");
        EXPECT_EQ(done, ++expected);
        EXPECT_EQ(closed, expected);
        EXPECT_TRUE(MainMenuInputController::Instance()->IsInputEnabled());
        EXPECT_EQ(MainMenuInputController::Instance()->GetCurrentPageName(), page);
    }
    NewCharacterDialog::OnNewCharacterDialogClosed().Remove(listener);
}

TEST_F(CollectionScreens, ASnorbelWithoutACardDoesNotFlyAndOneThatIsOvertakenStillFinishes) {
    // The name belongs to no character, while the sprite is borrowed from Pim so that the dialog
    // has a picture to show.
    const CharacterResource stranger{.Name = "Nobody", .Sprite = Resources().GetCharacter("Pim")->Sprite};
    int done = 0;
    for (int i = 0; i < 2; i++)
        CollectionDialogs::Instance()->InstantiateNewSnorbDialog(
            {.character = stranger, .source = CharacterSource::LtsPool, .isPurchased = true},
            [&] { done++; });
    // The second presentation overtakes the first, whose callback must run at that moment and not
    // wait for a tap. The tap below then finishes the second, which makes 2.
    EXPECT_EQ(done, 1);
    Play("allow Character card not found\ntap NewCharacter/Continue\nsteps 30");
    EXPECT_EQ(done, 2);
}

TEST_F(CollectionScreens, TheIndexOpensAtTheLatestFind) {
    // Time moves on first, so that Sockrates is found later than what the player had from the
    // start. With equal times there would be no latest find to open at.
    Play("pass 1m");
    Inventory().AddPurchasedSnorb("Sockrates", CharacterSource::PermanentStore, PlacementType::CharacterSmall,
                                  "", "", false, true);
    Play("tap Tabs/Collection\nexpect Index/Sockrates/Name Sockrates");
}

TEST_F(CollectionScreens, TheIndexFollowsTheInventoryAndKeepsTheCardsThatHaveNotChanged) {
    SnorbdexCollection& index = World::Find<SnorbdexPage>()->GetSnorbdexCollection();
    Play("tap Tabs/Collection\nwait Index/Count");
    // This is taken before the inventory changes and checked after it. If the index rebuilt its
    // cards instead of updating the one concerned, Pim's would be gone by then.
    const Ref<SceneObject> pim = index.GetCardTransform("pim");
    index.ScrollToTargetCard("Sockrates");
    game.Wait("Index/Sockrates/Search");
    // Two sizes of the same snorbel make two copies, so his card has to say 2, although he is
    // still one find in the summary of his source.
    for (const PlacementType size : {PlacementType::CharacterMedium, PlacementType::CharacterLarge})
        Inventory().AddPurchasedSnorb("Sockrates", CharacterSource::PermanentStore, size, "", "", false,
                                      true);
    // Looking at him in the dialog is what takes the New mark off his card, so the mark must be
    // there before the tap and gone after the dialog closes.
    Play("expect Index/Sockrates 2\nwait Index/Sockrates/New\ntap Index/Sockrates\nwait SnorbelInfo/New\ntap "
         "SnorbelInfo/Close\ngone Index/Sockrates/New");
    EXPECT_NE(pim, nullptr);

    // The summary counts different snorbels and not copies: Sockrates is owned twice, yet the
    // permanent store stands at 1/8. Crafting from this dialog must leave the way to the next
    // source open.
    Play("tap CollectionPage/Tabs/Collections\nscroll Sources Sources/PermanentStore\nexpect "
         "Sources/PermanentStore 1/8\nsteps 30\ntap Sources/PermanentStore\n"
         "expect SourceDialog/Summary 1/8\ntap SourceDialog/Sockrates\ntap SnorbelInfo/CraftSmall\n"
         "tap CraftingModal/Close\nscroll Sources Sources/Season5\ntap "
         "Sources/Season5\nexpect SourceDialog/Summary 0/6");
    // The list held the eight of the permanent store before. Cards left over from there would
    // raise the number above the six of this season.
    EXPECT_EQ(World::Find<SnorbdexBySourceCollection>()->Owner().ChildCount(), 6);

    // Whoever buys two more is no nearer: they come small.
    Play("tap SourceDialog/Close\ntap CollectionPage/Tabs/Mine\nscroll Squad/Grid Squad/Sockrates\n"
         "tap Squad/Sockrates\nexpect SnorbelInfo/CraftHint Craft 2 more of this size*");
}

TEST_F(CollectionScreens, TheDialogOffersWhatTheSnorbelsSourceAllows) {
    // The season's index is read while the cases are being built, so it has to be valid before
    // that.
    game.Until("there is a season", SeasonProgressService::ValidSeasonIndexCache);
    WaitForMenu(game);
    const auto ofSeason = [](int after, const auto& is) {
        // The remainder leads from the last season back to the first: with five seasons and index
        // 4, one further is (4 + 1) % 5 = 0.
        const int id = (SeasonProgressService::SeasonIndexCache() + after) % SeasonTypeExtensions::Total();
        const auto characters =
            SnorbdexCollection::CharactersOf(Resources(), CharacterSource::SeasonClaw, id);
        return (*std::ranges::find_if(characters, is))->Name;
    };
    // Prizes of the pass and of the leaderboard have rows of their own with other buttons, so a
    // plain snorbel must be neither.
    const auto isPlain = [](const CharacterResource* one) {
        return !one->IsVipPrize() && !one->IsLeaderboardPrize();
    };
    const auto lastChance = Resources().GetCharacters(CharacterSource::LastChance);
    // The whole set is compared, so a button too many fails a row just as a missing one does.
    const std::pair<std::string, std::set<std::string>> cases[] = {
        {"Pim", {"Magnet", "Wish", "Source"}},
        {"Sockrates", {"Buy", "Wish", "Source"}},
        {Service<LimitedTimeStoreService>().SnorbOffers().Offers.at(0).CharacterName,
         {"Buy", "OnOffer", "Wish", "Source"}},
        {ofSeason(0, isPlain), {"Magnet", "NoPull", "Wish", "Source"}},
        {ofSeason(1, isPlain), {"NotInSeason", "Wish", "Source"}},
        {ofSeason(0, &CharacterResource::IsVipPrize), {"Pass", "Wish", "Source"}},
        {ofSeason(0, &CharacterResource::IsLeaderboardPrize), {"Wish", "Source"}},
        {(*std::ranges::find_if(lastChance, &CharacterResource::IsPreRegPrize))->Name, {"EarlyGift"}},
    };
    for (const auto& [name, expected] : cases) {
        Play("meet " + name + "\nsteps 40");
        std::set<std::string> seen;
        // NotOnOffer and Craft stand in no row. They are looked for so that their appearance would
        // be noticed.
        for (const std::string part : {"Magnet", "Buy", "Pass", "Wish", "Source", "OnOffer", "NotOnOffer",
                                       "NotInSeason", "NoPull", "EarlyGift", "Craft"}) {
            if (game.Sees("SnorbelInfo/" + part)) seen.insert(part);
        }
        EXPECT_EQ(seen, expected) << name;
        // The pass button leads on to a promotion, which has to be closed before the dialog below
        // it can be.
        if (seen.contains("Pass")) Play("tap SnorbelInfo/Pass\nwait VipPromo/Offer/Buy\ntap VipPromo/Close");
        game.Tap("SnorbelInfo/Close");
    }
}

TEST_F(CollectionScreens, TheIndexCountsAVisitorsHoursOnceTheShopHasHim) {
    const auto countsHours = [this](int levelsWon) {
        Play("player " + ToText(levelsWon) + "\nmenu\ntap Tabs/Collection\nwait Index/Count");
        // The visitor is looked up after the change of player, since the offers may differ from
        // one player to the next.
        const std::string visitor =
            Service<LimitedTimeStoreService>().SnorbOffers().Offers.at(0).CharacterName;
        World::Find<SnorbdexPage>()->GetSnorbdexCollection().ScrollToTargetCard(visitor);
        Play("tap Index/" + visitor + "\nwait SnorbelInfo/Source");
        return game.Sees("SnorbelInfo/Timer");
    };
    // These are the two sides of the limit: 17 levels won show no timer in the dialog, 18 do.
    EXPECT_FALSE(countsHours(17));
    EXPECT_TRUE(countsHours(18));
}

TEST_F(CollectionScreens, WhoSendsAMagnetKnowsWhetherItsClawCanBePulled) {
    // The dialog is opened a second time after the ticket arrives, and the hint about the missing
    // pull must then be gone.
    Play("meet Caboodle\nexpect SnorbelInfo/NoPull You have no pull*\ntickets 1\nmeet Caboodle\ngone "
         "SnorbelInfo/NoPull");
    // He sees the magnet at its claw, and comes back.
    Play(R"(
        tap SnorbelInfo/Magnet
        gone SnorbelInfo
        wait SnorbelInfo/Close)");
    // The magnet is spent by the time the dialog is back, not merely shown at the claw.
    EXPECT_EQ(Player().GetNumMagnets(), 0);
}

TEST_F(CollectionScreens, WhatIsCaughtWhileTheMagnetIsShownIsOwnedWhereItWasSent) {
    Service<LastChanceClawMachineService>().SetSpentMagnetPulls(
        Player().MaxMagnetPulls()); // the next is certain
    // Nobody meets Caboodle a second time here. The dialog that sent the magnet has to return by
    // itself after the catch and count him anew, from 0 to 1.
    Play(R"(
        tickets 1
        meet Caboodle
        expect SnorbelInfo/OwnedCount Owned: 0
        tap SnorbelInfo/Magnet
        tap LastChanceModal/Pull
        tap NewCharacter/Continue
        expect SnorbelInfo/OwnedCount Owned: 1)");
}

TEST_F(CollectionScreens, AnOfferIsClaimedByItsPurchaseAloneAndOneTapBuysOneCopy) {
    // The offer is fetched again at each use, because a copy kept from the start would not show
    // that it has been claimed since.
    const auto offer = [] { return Service<LimitedTimeStoreService>().SnorbOffers().Offers.at(0); };
    const CharacterResource& character = *Resources().GetCharacter(offer().CharacterName);
    // An empty purse makes the first click a purchase that cannot succeed, and it makes the sum at
    // the end exact.
    Player().SpendGreenCash(Player().GetNumGreenCash(), "debug", "", "", false);
    Play("meet " + character.Name);
    // The click goes straight to the button and not through a tap on the screen, so its handler
    // runs even if a tap would be refused. Without cash the offer must stay unclaimed.
    game.Wait("SnorbelInfo/Buy").GetComponent<Button>()->Click();
    EXPECT_FALSE(offer().Claimed);

    // There is cash for two copies, so a tap that bought twice would show. At a price of 30 the
    // purse goes from 60 to 30, with one copy owned.
    for (int i = 0; i < 2; i++) Player().AddGreenCash(character.SnorbBuckPrice, "debug", "", false);
    Play("tap SnorbelInfo/Buy\ntap NewCharacter/Continue\nwait SnorbelInfo/NotOnOffer\ngone SnorbelInfo/Buy");
    EXPECT_TRUE(offer().Claimed);
    EXPECT_EQ(Inventory().GetOwnedCharacterAmount(character), 1);
    EXPECT_EQ(Player().GetNumGreenCash(), character.SnorbBuckPrice);
}

TEST_F(CollectionScreens, AnOfferIsClaimedByAPurchaseFromAPostsCastToo) {
    const auto offer = [] { return Service<LimitedTimeStoreService>().SnorbOffers().Offers.at(0); };
    // A post with a single character is enough: the visitor from the shop, whose Buy button then
    // appears in the cast.
    PlacementData scene;
    scene.DataVersion = PlacementData::CurrentDataVersion;
    scene.Characters.push_back({offer().CharacterName, 0, {}, {}, 0, PlacementType::CharacterSmall, false});
    FeedPost post;
    post.SetPlacementData(scene);
    Player().AddGreenCash(10000, "debug", "", false);
    FeedDialogs::Instance()->InstantiatePlayerFeedSearchDialog(post);
    // After the purchase the cast shows a wish in place of the price, and the offer in the shop
    // must be claimed just as if it had been bought there.
    Play("tap PostCast/Buy\ntap NewCharacter/Continue\nwait PostCast/Wish\ngone PostCast/Buy");
    EXPECT_TRUE(offer().Claimed);
}

TEST_F(CollectionScreens, TheSquadShowsAnyListThatItIsGiven) {
    Play("tap Tabs/Collection\ntap CollectionPage/Tabs/Mine");
    // Nobody is not a character and is passed over, so three names give a count of 2.
    World::Find<SnorbCollection>()->Initialize(std::vector<std::string>{"Zeppel", "Nobody", "Pim"}, false);
    Play("expect Squad/Count 2\nwait Squad/Zeppel");
}

// No menu is needed here, so the pair is read from a template and the world stepped directly.
TEST(UiFollowOnXAxis, TakesTheTargetsXAndKeepsItsOwnY) {
    const std::unique_ptr<SceneObject> source(ObjectLoader::ReadTemplate(R"({ "name": "Pair", "children": [
        { "name": "Lead", "rect": { "position": [40, 5] } },
        { "name": "Follower", "rect": { "position": [0, 90] },
          "components": { "UiFollowOnXAxis": { "targetToFollow": "Lead" } } } ] })",
                                                                         "Pair"));
    const SceneObject& pair = *Instantiate(*source);
    World::Steps(2);
    // The leader stands at (40, 5) and the follower began at (0, 90). He takes the 40 and keeps
    // his 90.
    EXPECT_EQ(pair.Child(1)->GetRect()->AnchoredPosition(), Vector2(40, 90));
}

TEST_F(CollectionScreens, ASeasonCardSellsItsStickerAndThenTellsOfIt) {
    const StickerData& sticker = *std::ranges::find_if(Service<StickerDataService>().GetFullSpriteList(),
                                                       &ItemData::PurchasableByTokens);
    SceneObject& card = *Instantiate(Assets::RequireTemplate("Collection/SeasonCard"),
                                     {.parent = World::FindObject("Pages/Row/HomePage")});
    // A name of its own lets the paths below find this card among those already on the page.
    card.SetName("Sample");
    card.GetComponent<SeasonCollectionCard>()->InitializeSeasonPassStickerCard(sticker);
    // Two components share the card: one sells the sticker, the other opens its details. Both need
    // the sticker, or the last tap would have nothing to tell.
    card.GetComponent<StickerAndBackgroundViewButton>()->Setup(sticker, false);
    game.Wait("Sample/Buy/Tokens");
    // The price is shown, but without tokens the button must refuse. The currency added next is
    // exactly the cost.
    EXPECT_FALSE(game.CanTap("Sample/Buy"));

    Inventory().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, sticker.SeasonTokenCost());
    // The card is not set up again after the purchase, so it has to change from Buy to Owned by
    // itself.
    Play("tap Sample/Buy\ntap StickerDialog/Buy\ntap NewSticker/Claim\nwait Sample/Owned\ngone "
         "Sample/Buy\ntap Sample/Sticker\nwait ItemInfo/Owned");
}

}
