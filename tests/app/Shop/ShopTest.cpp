/*
 * Drives the shop in a running game, mostly with script lines given to Play and taps on named
 * controls, and checks what is paid, sold, locked or hidden. Since flights, dialogs and tabs take
 * time, the tests step frames or poll with Until before they judge a result. Where the screen
 * alone can't bring a case about, they reach for the component or service behind it and then look
 * at the screen, the balance or the saved purchases. The last test formats times and needs no
 * game.
 */
#include "app/Shop/Page/PromoPanels.h"
#include "app/Shop/Page/SnorbelStores.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "common/Purchases/IAPShopItem.h"
#include "common/Purchases/Shops.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Assets/Assets.h"
#include "engine/Input/Input.h"
#include "engine/Journeys/Sight.h"
#include "engine/Store/DeviceStore.h"
#include "local/Store/PracticeStore.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using ShopTest = GameFixture;

TEST_F(ShopTest, TheFlightsEndWhateverIsQueuedAndPayNothing) {
    using enum EventRewardType;
    EnterMenu(game);
    auto& flights = *IAPPurchaseRewardAnimationManager::Instance();
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    const int coins = player.GetNumCoins(), cash = player.GetNumGreenCash();
    const std::vector<EventRewardType> cases[] = {
        {Coins, Coins},
        {GreenCash, Lives, x2Multiplier, Currency_3},
        {None},                     // has nowhere to fly to
        std::vector(12, GreenCash), // more than there are places
    };
    // The same manager serves all cases in turn, so anything left in its queue by one case would
    // show up in the next.
    for (const auto& kinds : cases) {
        int completions = 0;
        for (const EventRewardType kind : kinds)
            flights.AddRewardParameter(EventRewardParameter::Of(kind, 5));
        // The callback refers to this round's own counter, so it has to be set anew in each round,
        // before the flights start.
        flights.OnCompleteAction = [&] { completions++; };
        game.Tap("Tabs/Shop");
        flights.DistributeRewards();
        flights.AddRewardParameter(EventRewardParameter::Of(Coins, 7)); // a second purchase meanwhile
        game.Until("all has landed", [&] {
            // The condition doubles as a check on each poll: Posts must not be open to a tap while
            // rewards are still flying.
            EXPECT_FALSE(flights.IsAnimatingReward() && game.CanTap("Tabs/Posts"));
            return !flights.IsAnimatingReward();
        });
        // One completion per run, even when the only reward has no place to fly to and even though
        // 7 coins joined after the start.
        EXPECT_EQ(completions, 1);
        EXPECT_TRUE(MainMenuInputController::Instance()->IsInputEnabled());
        game.Expect("Bar/Coins", ToText(coins, "N0"));
        game.Expect("Bar/Cash", ToText(cash, "N0"));
    }
}

TEST_F(ShopTest, NoButtonStaysLockedAfterAPurchaseThatCameToNothing) {
    using Outcome = Local::PracticeStoreSettings::Outcome;
    Play("player 52\nallow Purchase failed\nmenu\ntap Tabs/Shop");
    // Both outcomes are tried on one button in the same session, so a lock left by the failed
    // attempt would already stop the second tap.
    for (const char* button : {"coins_1/Buy", "NoAdsBanner/Buy"}) {
        game.ScrollTo("Body/Store", button);
        for (const Outcome outcome : {Outcome::Fail, Outcome::NeverAnswer}) {
            Local::practiceStoreSettings->outcome = outcome;
            game.Tap(button);
            // Only the failing store has a sheet to confirm; with one that never answers, the
            // deferred dialog follows the tap directly.
            if (outcome == Outcome::Fail) game.Tap("PurchaseSheet/Confirm");
            game.Tap(outcome == Outcome::Fail ? "PurchaseFailed/OK" : "PurchaseDeferred/OK");
        }
        game.Until("it can be pressed again", [&] { return game.CanTap(button); });
    }
    // Two buttons with two outcomes make four attempts, and none of them may have changed the
    // balance.
    game.Expect("Bar/Coins", "1,000");
}

TEST_F(ShopTest, ALockedSnorbelIsNotSoldWhateverTheBalance) {
    Play("player 52\nmenu\ntap Tabs/Shop");
    auto& card = *game.Wait("Offer1").GetComponent<SnorbPurchaseCard>();
    // This is a copy, so raising the level doesn't touch the character that the service holds. 53
    // is just one above the player's 52, the closest case that must still be refused.
    CharacterResource locked = *Service<ResourceService>().GetCharacter("Sockrates");
    locked.LevelUnlock = 53;
    card.Setup(locked, false, [](const auto&) { ADD_FAILURE() << "sold"; });
    game.Expect("Offer1/Locked", "Lvl 53");
    // Called directly, without the button, so the card itself has to refuse. The callback fails
    // the test if a sale gets through, and the cash must stay at 1000.
    card.Purchase();
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumGreenCash(), 1000);
}

TEST_F(ShopTest, APriceThatATabBringsBackIsReadFirst) {
    Play("player 60\nmenu\ntap Tabs/Shop");
    // The place is kept from before the tabs change, so that the later tap can come early without
    // first waiting for the button to be ready.
    const Vector2 price = game.Reach("Visitors/Offer2/Buy");
    Play("tap SnorbelsTab\nsteps 60\ntap StoreTab\nsteps 20");
    // Only 20 steps after the tab is back, a tap on the remembered place must cost nothing. The
    // tap by name further down then does buy, which shows that the refusal was a matter of time.
    game.TapAt(price);
    game.Steps(10);
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumGreenCash(), 1000);
    game.Tap("Visitors/Offer2/Buy");
    game.Wait("NewCharacter/Continue");
}

TEST_F(ShopTest, AFingerThatIsOnAnOfferDoesNotBuyTheNextOne) {
    Play("player 52\nmenu\ntap Tabs/Shop\nsteps 60");
    const Vector2 buy = Sight::Middle(game.Wait("Offer1/Buy"));
    // The rounds differ only in who is put under the resting finger: another character must not be
    // sold when it lifts, while the same one set up again must be.
    for (const bool isOther : {true, false}) {
        bool isSold = false;
        const auto offer = [&](const char* name) {
            game.Wait("Offer1").GetComponent<SnorbPurchaseCard>()->Setup(
                *Service<ResourceService>().GetCharacter(name), false, [&](const auto&) { isSold = true; });
        };
        offer("Sockrates");
        game.TapAt(buy); // before he can have been seen
        // These steps show that the early tap sold nothing, and they also let the offer stand long
        // enough for the next press to count.
        game.Steps(50);
        EXPECT_FALSE(isSold);
        // The touch is fed phase by phase because the offer has to change between press and
        // release, which a whole tap leaves no room for.
        Input::FeedTouch(0, TouchPhase::Began, buy);
        game.Steps(2);
        offer(isOther ? "Stitchel" : "Sockrates");
        game.Steps(40);
        Input::FeedTouch(0, TouchPhase::Ended, buy);
        game.Steps(40);
        EXPECT_EQ(isSold, !isOther);
    }
}

TEST_F(ShopTest, TheDialogAboutAVisitorStopsSellingHimWhenHeLeaves) {
    Play("player 52\nmenu\ntap Tabs/Shop\ntap Offer2/Name\nwait SnorbelInfo/Buy");
    // Offers count from zero and cards from one, so index 1 is the visitor on Offer2 whose dialog
    // is open.
    const LimitedTimeStoreService& store = Service<LimitedTimeStoreService>();
    const std::string name = store.SnorbOffers().Offers.at(1).CharacterName;
    while (store.IsOnOffer(*Service<ResourceService>().GetCharacter(name)))
        Play("pass 4h\nsteps 1"); // he may stay on
    EXPECT_FALSE(game.Sees("SnorbelInfo/Buy"));
}

TEST_F(ShopTest, ACardWithoutAnOfferIsHidden) {
    Play("player 52\nmenu");
    const std::string name = Service<LimitedTimeStoreService>().SnorbOffers().Offers.at(0).CharacterName;
    // The saved list gets an unknown character ahead of a real one. After the restart the unknown
    // one must drop out and the real one move up to Offer1, which leaves nothing for the other two
    // cards.
    DeviceStore::SetText(LimitedTimeStoreService::CURRENT_OFFERS,
                         R"({"Offers": [{"CharacterName": "Gone"}, {"CharacterName": ")" + name + "\"}]}");
    Play("restart\nmenu\ntap Tabs/Shop");
    game.Expect("Offer1", name);
    EXPECT_FALSE(game.Sees("Offer2") || game.Sees("Offer3"));
}

TEST_F(ShopTest, NoRestoreButtonIsEverShown) {
    game.Steps(1);
    const Ref<SceneObject> object = SceneObject::Create("Restore");
    object->AddComponent<IAPRestorePurchasesButton>();
    // A Ref equals null once its object is destroyed, so adding the component must have removed
    // the whole object at once, before another frame.
    EXPECT_EQ(object, nullptr);
}

TEST_F(ShopTest, WhatIsSoldOnceStaysHidden) {
    Play("player 52\nmenu\ntap Tabs/Shop\nscroll Body/Store coins_1/Buy");
    SceneObject& pack = game.Wait("coins_1");
    pack.GetComponent<IAPShopItem>()->SetOneTimePurchase(true);
    Play("tap coins_1/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK");
    World::Find<ShopOffers>()->HideInactivePurchases();
    EXPECT_FALSE(pack.ActiveSelf());

    // The exchange is told of its success directly, so this part depends on neither a balance nor
    // a store sheet.
    CoinPurchasableItem& exchange = *World::Find<CoinPurchasableItem>();
    exchange.OneTimePurchase = true;
    exchange.OnPurchaseSuccess();
    EXPECT_FALSE(exchange.Owner().ActiveSelf());
    // One entry for the pack and one for the exchange: both kinds of item record their single sale
    // in the same set.
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetOneTimePurchasesHashSet().size(), 2u);
}

TEST_F(ShopTest, ThePromoShopShowsWhatTheRemoteRecordNames) {
    EnterMenu(game);
    RemoteConfiguration::Apply(Json::Parse(
        R"({ "PromoShopConfig": { "use_remote": true, "coin_pack_id": "coins_3", "bundle_id_0": "bundle_feast", "bundle_id_1": "" } })"));
    // The record is applied, the components are marked and two steps pass before the dialog opens,
    // so that it is built from the new values.
    RemoteConfigComponent::MarkAllForRefresh();
    game.Steps(2);
    Instantiate(Assets::RequireTemplate("Shop/PromoShop"))
        ->GetComponent<PromoShopDialogController>()
        ->OpenDialog();
    game.Expect("CoinSpot", "10,000");
    game.Expect("FirstSpot", "Feast Pack");
    // The coin pack and the first bundle make two items; a spot without a bundle must not leave a
    // third one in the panel.
    EXPECT_EQ(game.Wait("PromoShop/Panel").GetComponentsInChildren<IAPShopItem>().size(), 2u);
}

TEST(ShopSnorbItemView, TheTimeLeftIsAsShortAsItCanBe) {
    // 90061 seconds are 86400 + 3600 + 60 + 1, one of each unit. Below a day the seconds are
    // dropped once there are hours, 307 is 5 * 60 + 7, and a time already past reads as zero
    // instead of going negative.
    const std::pair<int, const char*> cases[] = {
        {90061, "01D 01H 01M 01S"}, {3600, "1H 00M"}, {307, "5M 07S"}, {-3, "0M 00S"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(ShopSnorbItemView::FormatTime(TimeSpan::FromSeconds(seconds)), text);
}
