/*
 * Follows rewards from being granted to being seen: into the inventory, onto icons, through their
 * flights to the counters, and out of the dialogs that pay them. Many tests press a button twice
 * or let a payment fail, then compare balances to show that each reward is paid once. Icons and
 * flights are made under one shared object in the menu, which also shows whether something was
 * left behind. Shop purchases are tried with one unit too little and then with the exact price.
 */
#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/RewardDialogs.h"
#include "app/Navigation/ShopDialogs.h"
#include "app/Rewards/Dialogs/AdminRewardElement.h"
#include "app/Rewards/Dialogs/PayingRewardDialog.h"
#include "app/Rewards/Flights/FlyingRewardIconManager.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "app/Rewards/Icons/EventProgressRewardIcon.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/Rewards/IEventRewardDialog.h"
#include "common/Flights/FlyToTargetUI.h"
#include "engine/Assets/Assets.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "local/Server/BuiltInServerSettings.h"
#include "local/Server/PopulationTable.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Rewards/AdminService.h"
#include "player/Rewards/ChestRewards.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class RewardScreens : public GameFixture {
protected:
    RewardScreens() { EnterMenu(game, 5); }

    static EventRewardParameter Custom(const std::string& id, int amount = 1) {
        return EventRewardParameter::OfCustom(id, amount);
    }
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
    static InventoryService& Inventory() { return Service<InventoryService>(); }
    // The parent for the icons that tests make themselves. Things in flight are looked for here
    // too, so its child count tells whether all are gone.
    static SceneObject& Flights() { return *World::FindObject("Flights/CoinsStart"); }
    // The button is looked up before the tap, since the tap may close its dialog. The second press
    // calls Click directly and so arrives even if the button could no longer be tapped.
    void PressTwice(const char* path) {
        Button& button = *game.Wait(path).GetComponent<Button>();
        game.Tap(path);
        button.Click();
    }
};

}

TEST_F(RewardScreens, CustomRewardsGoWhereTheirIdSays) {
    const int keys = Inventory().KeyCurrency();
    // Ids are compared with regard to case: "key" is unknown and is logged, and just "Key" adds
    // its 3.
    game.Allow("Custom reward not found: key");
    // For the last three the part before the hyphen selects the kind and the rest names the item.
    for (const char* id : {"Key", "key", "Ticket", "EventBonus", "SeasonToken", "background-LilyPond",
                           "Sticker-WitchHat", "Snorbels-Earlybird"})
        PKXGiveReward::Give(Custom(id, 3), "", "");
    EXPECT_EQ(Inventory().KeyCurrency(), keys + 3);
    // Ticket, EventBonus and SeasonToken each went to a purse of their own, 3 apiece.
    EXPECT_EQ(Inventory().LastChanceCurrency() + Inventory().EventBonus() + Inventory().GetSeasonCurrency(),
              9);
    EXPECT_TRUE(Inventory().OwnedBackgrounds().contains("LilyPond") &&
                Inventory().OwnedStickers().contains("WitchHat"));
    // A character is given once, although the amount says 3.
    EXPECT_EQ(Inventory().GetOwnedCharacterAmount("Earlybird", PlacementType::None), 1);
}

TEST_F(RewardScreens, EveryRewardHasAnIconWithItsPictureAndAmount) {
    const auto& icons = Service<RewardIconRegistryService>();
    // Durations are in minutes: 90 gives 1h 30m, and 1500 gives 25h, as hours are not gathered
    // into days. The space at the end belongs to the text. A single custom item shows no amount.
    const std::pair<PKXReward, const char*> cases[] = {{{RewardType::Coins, 5}, "5"},
                                                       {{RewardType::InfiniteLives, 90}, "1h 30m "},
                                                       {{RewardType::InfiniteBombs, 1500}, "25h "},
                                                       {{RewardType::x2Multiplier, 45}, "45m "},
                                                       {{RewardType::Custom, 2, "Key"}, "x2"},
                                                       {{RewardType::Custom, 1, "Snorbels-Pim"}, ""},
                                                       {{RewardType::Custom, 1, "background-LilyPond"}, ""},
                                                       {{RewardType::Custom, 1, "Sticker-WitchHat"}, ""}};
    // With nullptr in the set from the start, one insertion catches both faults: an icon without a
    // picture and a picture used twice.
    std::set<const Sprite*> pictures{nullptr};
    for (const auto& [reward, amount] : cases) {
        const PKXRewardIcon* icon = icons.Create(reward, Flights());
        ASSERT_NE(icon, nullptr) << reward.CustomReward;
        EXPECT_EQ(icon->Owner().FindChild("Body/Amount")->GetComponent<Text>()->GetText(), amount);
        EXPECT_TRUE(pictures.insert(icon->RewardSprite()).second);
    }
    EXPECT_EQ(icons.GetRewardIcon(RewardType::Custom, "Nothing"), nullptr);

    auto* any = Instantiate(*Assets::Template<PKXRewardIcon>("Examples/AnyRewardIcon"), &Flights());
    // A general icon told to show the custom Key must end up with the same picture as the built-in
    // reward for keys.
    any->SetIcon(Custom("Key"), true);
    EXPECT_EQ(any->RewardSprite(), icons.GetRewardIcon(RewardType::Keys, "")->RewardSprite());
}

TEST_F(RewardScreens, AnEventsScoreCountsInItsBonusesAndThenFlies) {
    // The score is the final sum, and the display works up to it. For 100 with X2, a bonus of 10
    // and doubling: 100 / 2 = 50, 50 - 10 = 40, 40 / 2 = 20, shown in reverse as 20, 40, 50, 100.
    // With +2 the 7 starts at 5.
    const struct {
        const char* advert;
        int score, bonus;
        bool isDoubled;
        const char* shown;
    } cases[] = {
        {"X2", 100, 10, true, "20 40 50 100 "}, {"+2", 7, 0, false, "5 7 "}, {"", 9, 0, false, "9 "}};
    for (const auto& test : cases) {
        // The advert's reward is static, so without this the X2 of the first case would still hold
        // in the last, which sets none.
        EventProgressAdReward::reset();
        if (*test.advert != 0) EventProgressAdReward::setReward(test.advert);
        const Ref icon = Instantiate(
            *Assets::Template<EventProgressRewardIcon>("Rewards/Icons/EventProgress"), &Flights());
        icon->Setup(&game.Wait("Play"), test.score, test.bonus, test.isDoubled, nullptr);
        std::string shown, last;
        game.Until("it has landed", [&] {
            // The icon may be destroyed on landing. The Ref then compares equal to null, which has
            // to be tested before the icon is used.
            if (icon == nullptr || !icon->animating) return true;
            const std::string now = icon->Owner().FindChild("Body/Amount")->GetComponent<Text>()->GetText();
            // Keeps the present text and compares the former one with it, so a number that stands
            // for many steps is noted once.
            if (std::exchange(last, now) != now) shown += now + " ";
            return false;
        });
        EXPECT_EQ(shown, test.shown);
    }
}

TEST_F(RewardScreens, WhatFliesLandsAsOftenAsItShouldAndLeavesNothing) {
    game.Allow("has no icon for Custom Nothing");
    auto& streams = *World::Find<FlyingRewardIconManager>();
    auto& flights = *PKXRewardSpawnManager::Instance();
    int landed = 0;
    const auto land = [&landed] { landed++; };
    // The second value is how often the callback must run, which is not simply the amount: 25
    // coins land 25 times, 25 tickets 10 times, and a reward without an icon still calls back
    // once, so a caller waiting for it can go on.
    const std::pair<std::function<void()>, int> cases[] = {
        {[&] { streams.StartFlyingIconsEffect(RewardType::Coins, 25, land); }, 25},
        {[&] { streams.StartFlyingIconsEffect(RewardType::Custom, "Key", 2, land); }, 2},
        {[&] { streams.StartFlyingIconsEffect(RewardType::Hammers, 2, land); }, 0},
        {[&] { streams.StartFlyingIconsEffect(Custom("Ticket", 25), land); }, 10},
        {[&] { streams.StartFlyingIconsEffect(Custom("Nothing", 25), land); }, 1},
        {[&] { flights.SpawnReward(EventRewardType::Custom, 5, "SeasonCurrency", true, land); }, 1},
        {[&] { flights.SpawnReward({RewardType::InfiniteLives, 30}, false, land); }, 1},
        {[&] { flights.SpawnReward({RewardType::Coins, 50}, false, land); }, 0},
        {[&] {
             // The rewards wait in the queue until ProcessRewards starts them; each of the 3 lives
             // then lands separately.
             flights.QueueRewards(RewardType::Lives, 3, 0.1f, 0, land);
             flights.ProcessRewards();
         },
         3}};
    for (const auto& [start, landings] : cases) {
        start();
        game.Steps(240);
        // Reads the count and sets it back to 0 for the next case.
        EXPECT_EQ(std::exchange(landed, 0), landings);
        EXPECT_EQ(Flights().ChildCount(), 0);
    }
}

TEST_F(RewardScreens, AChestAndTheDialogAfterItPayOnceEachAndFreeTheMenu) {
    const int cash = Player().GetNumGreenCash(), keys = Inventory().KeyCurrency();
    // Those that find no room on the screen must still be paid, as the sum of 7 keys at the end
    // shows.
    const std::vector<EventRewardParameter> items(7, Custom("Key")); // one more than there is room for
    // This chest pays its 40 cash. The eight lots of 100 keys are merely shown, for the dialog
    // opened by its callback is the one that pays keys.
    RewardDialogs::Instance()->InstantiateRewardChestDialog(
        {"", {{RewardType::GreenCash, 40}}, std::vector(8, Custom("Key", 100))},
        [&](auto...) {
            RewardDialogs::Instance()->InstantiateAreaRewardDialog(items, {}, {});
            World::Find<AreaRewardDialogController>()->gift = "Area Chest 1";
        },
        {});
    // One icon for the cash and eight for the keys make 9.
    EXPECT_EQ(
        World::Find<RewardChestDialogController>()->GetComponentsInChildren<BaseEventRewardIcon>(true).size(),
        9u);
    PressTwice("RewardChest/Claim");
    PressTwice("AreaReward/Claim");
    // Of one that is known to be paid nothing comes again.
    RewardDialogs::Instance()->InstantiateRewardChestDialog({"", {{RewardType::GreenCash, 40}}, {}}, {}, {});
    PressTwice("RewardChest/Claim");
    // The tap works only if no dialog is left lying over the menu.
    game.Tap("Play");
    // Two chests of 40 were opened and each was pressed twice, yet 40 is all that may arrive.
    EXPECT_EQ(Player().GetNumGreenCash(), cash + 40);
    EXPECT_EQ(Inventory().KeyCurrency(), keys + 7);
}

TEST_F(RewardScreens, GiftsFromTheServerAreOfferedAtHomeOneByOne) {
    // The gifts mix good entries with broken ones. From "a" just the 5 coins survive, as the
    // unknown type, the fraction, the unknown background and the negative amount are dropped. "b"
    // finds its sticker in spite of the small letters, and "bb" is a letter without rewards.
    Assets::Load<Local::PopulationTable>("Server/Population")->massRewards = {
        {"a",
         R"({ "Header": "One", "Rewards": [{ "Type": "Nonsense", "Amount": 1 }, { "Type": "Coins", "Amount": 2.5 },
              { "Type": "Custom", "custom_type": "Background-Nowhere", "Amount": 1 }, { "Type": "Lives", "Amount": -1 },
              { "Type": "Coins", "Amount": 5 }] })"},
        {"b", R"({ "Header": "Two", "Rewards": [{ "Type": "Coins", "Amount": 20 },
              { "Type": "Custom", "custom_type": "Sticker-witchhat", "Amount": 1 }] })"},
        {"bb", R"({ "Header": "Letter", "Message": "See you on Monday!", "Rewards": [] })"},
        {"bbb", R"({ "Header": "Unfinished" })"},
        {"c", R"({ "Header": "Three", "Rewards": [{ "Type": "Lives", "Amount": 1 }] })"},
        {"d", R"({ "Header": "Stays", "Rewards": [{ "Type": "Cions", "Amount": 100 }] })"}};
    // "bbb" has no list of rewards, and "d" has none that can be understood. Both are passed over
    // with a message in the log.
    game.Allow("'bbb' is skipped");
    game.Allow("'d' is skipped");
    const Task<void> load = Service<AdminService>().Load();
    game.Until("the gifts are loaded", [&] { return !load.IsRunning(); });
    // After a claim the next gift waits until the player comes home again, from the shop or from a
    // lost level. The letter has no gifts to show, and its button reads OK.
    Play(R"(
        expect AdminRewards/Header One
        expect Gifts/Slot1 5
        gone Gifts/Slot2
        tap AdminRewards/Claim
        tap Tabs/Shop
        tap Tabs/Home
        expect Gifts/Slot1 20
        tap AdminRewards/Claim
        gone AdminRewards
        tap Play
        lose
        tap TryAgain/Close
        expect AdminRewards/Header Letter
        gone AdminRewards/Gifts
        expect AdminRewards/Claim OK
        tap AdminRewards/Claim
        tap Tabs/Shop
        tap Tabs/Home
        expect AdminRewards/Header Three
        tap AdminRewards/Claim)");
    EXPECT_TRUE(Service<AdminService>().Entries().empty());
    // 1,000 to begin with, then 5 from the first gift and 20 from the second.
    EXPECT_EQ(Player().GetNumCoins(), 1025);
    EXPECT_FALSE(Inventory().OwnedBackgrounds().contains("Nowhere"));
    EXPECT_TRUE(Inventory().OwnedStickers().contains("WitchHat"));

    auto& row = *Instantiate(*Assets::Template<AdminRewardElement>("Examples/AdminRow"), &Flights());
    row.Init({"For you", 100, "d"});
    game.Allow("No connection");
    // Without a connection the claim must pay nothing and leave the button usable. The second
    // round taps the same row again and gets the 100 coins.
    for (const bool isOffline : {true, false}) {
        Local::builtInServerSettings->offline = isOffline;
        game.Tap("AdminRow/Claim");
        // Long enough for the attempt without a connection to be given up.
        game.Steps(900);
        EXPECT_EQ(Player().GetNumCoins(), isOffline ? 1025 : 1125);
    }
}

TEST_F(RewardScreens, AGiftIsPaidOnceWhileItsCounterWaitsForTheCoins) {
    MenuDialogs::Instance()->Open("Examples/Gift");
    PressTwice("Gift/Claim");
    // The balance has the 250 coins at once, and once only in spite of two presses. The counter
    // still shows 1,000 and follows when the coins arrive.
    EXPECT_EQ(Player().GetNumCoins(), 1250);
    game.Expect("Bar/Coins", "1,000");
    game.Expect("Bar/Coins", "1,250");
}

TEST_F(RewardScreens, WhatIsBoughtCostsExactlyItsPrice) {
    const StickerData& sticker = *Service<StickerDataService>().GetStickerData("WitchHat");
    // First one token less than the price, then the last one: the purchase must fail and then
    // succeed. The check below tells the rounds apart by the amount, so it needs a price other
    // than 2.
    for (const int tokens : {sticker.SeasonTokenCost() - 1, 1}) {
        Inventory().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, tokens);
        ShopDialogs::Instance()->InstantiateStickerShopDialog("WitchHat", {}, CurrencyToUse::SeasonTokens, "",
                                                              "");
        game.Steps(40);
        game.Touch("StickerDialog/Buy");
        EXPECT_EQ(Inventory().OwnedStickers().contains("WitchHat"), tokens == 1);
    }
    // Nothing left means that the refused attempt took no tokens and the other took exactly the
    // price.
    EXPECT_EQ(Inventory().GetSeasonCurrency(), 0);

    const CharacterResource& snorbel =
        *Service<ResourceService>().GetCharacters(CharacterSource::PermanentStore).front();
    PurchaseCharacterCommand purchase(Inventory(), Service<ResourceService>(),
                                      Service<CharacterSourceDescriptionService>(),
                                      Service<DailyMissionsService>());
    // Empties the purse first, so that the sums below are all the player has.
    Player().SpendGreenCash(Player().GetNumGreenCash(), "", "", "", false);
    // The same two rounds for a character: one short of its price, then exactly enough.
    for (const int cash : {snorbel.SnorbBuckPrice - 1, 1}) {
        Player().AddGreenCash(cash, "", "", false);
        purchase.Execute(snorbel, {});
        // Compares a number with a truth value: 0 owned after the first round and 1 after the
        // second.
        EXPECT_EQ(Inventory().GetOwnedCharacterAmount(snorbel), cash == 1);
    }
    EXPECT_EQ(Player().GetNumGreenCash(), 0);
}
