/*
 * Follows purchases from the order to the goods: what each payout brings, what the caller and the
 * player are told, and that a payment is neither lost nor doubled when the game is killed or the
 * disk is full. The practice store plays the real one, and its settings decide whether it
 * confirms, defers, fails or keeps silent. The fixture notes the callbacks in a string and
 * compares the player's belongings before and after a purchase. The kill test runs once for each
 * row of a table of deals and stops the game after one to six frames.
 */
#include "app/Navigation/ShopDialogs.h"
#include "common/Adverts/AdsProviderBase.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/App/Device.h"
#include "engine/Assets/Assets.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Profile.h"
#include "engine/Store/StoreFile.h"
#include "engine/Store/UserFiles.h"
#include "engine/Time/Clock.h"
#include "local/Store/PracticeStore.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/PKXIAPManager.h"
#include "tests/app/GameFixture.h"
#include "tests/engine/Store/BadDisk.h"

#include <filesystem>

using namespace Snorb;
using Local::practiceStoreSettings;
using Outcome = Local::PracticeStoreSettings::Outcome;

namespace {

class PurchasesTest : public GameFixture {
protected:
    static ProgressionHandler& Player() { return *ProgressionHandler::Instance(); }
    static IAPManager& Manager() { return *IAPManager::Instance(); }

    void Enter() {
        EnterMenu(game);
        // The product list arrives some time after the menu, and a purchase before that would be
        // refused.
        game.Until("the store", [] { return Manager().IsInitialized(); });
    }
    // What its caller hears is noted: "coins_1+ " for success, "-" for failure, "?" for deferred.
    void Buy(const std::string& id, const Object* caller = nullptr) {
        // The answers can come long after Buy has returned, so the inner function keeps its own
        // copies of the id and the sign.
        const auto note = [&](char sign) { return [=, this] { heard += id + sign + ' '; }; };
        Manager().PurchaseProduct(id, note('+'), note('-'), note('?'), caller);
    }
    void ExpectNothingLocked() {
        // Leaves time for popups to close and for answers still on their way.
        game.Steps(30);
        EXPECT_FALSE(Manager().HasTransactionInProgress());
        EXPECT_FALSE(PopupManager::Instance()->IsPopupOpen());
    }

    // What the player owns; times in minutes.
    static std::map<std::string, int> Belongings() {
        // An end that is past or was never set counts as 0. Rounding makes up for the moment that
        // passes between the payout and this look at the clock.
        const auto minutes = [](const std::string& key) {
            return int(std::lround(
                std::max(0.0, (Player().GetInfiniteEndTime(key) - Clock::UtcNow()).TotalMinutes())));
        };
        std::map<std::string, int> all = {{"coins", Player().GetNumCoins()},
                                          {"cash", PKXProgressionHandler::Instance()->GetNumGreenCash()},
                                          {"lives", Player().GetNumLives()},
                                          {"~lives", minutes("INFINITE_LIVES_END_TIME")}};
        for (int i = 1; i <= 4; i++) {
            all[Format("b{0}", i)] = Player().GetBoostCount(i);
            all[Format("p{0}", i)] = Player().GetPowerupCount(i);
            all[Format("~b{0}", i)] = minutes(Format("INFINITE_BOOST_END_TIME{0}", i));
            all[Format("~p{0}", i)] = minutes(Format("INFINITE_POWERUP_END_TIME{0}", i));
        }
        return all;
    }
    // Pays a product out directly, without the store, and returns what changed. Signals noted in
    // heard come first, then the belongings in the order of the map, where names with ~ follow the
    // letters. Lives going from 5 to 10 would read "lives=5 ".
    std::string Gain(const Product& product) {
        auto before = Belongings();
        Product purchase = product;
        // Each call gets a number of its own, so that paying the same product twice counts as two
        // purchases.
        purchase.transactionID = ToText(++transactions);
        Manager().ProcessPurchase(purchase);
        // Taking the text also empties it, so that one product's signals do not show up in the
        // gain of the next.
        std::string gain = std::exchange(heard, {});
        for (const auto& [name, count] : Belongings()) {
            if (count != before[name]) gain += Format("{0}={1} ", name, count - before[name]);
        }
        return gain;
    }

    std::string heard;
    int transactions = 0;
};

}

TEST_F(PurchasesTest, EveryKindOfPayoutPays) {
    Enter();
    PKXIAPManager::OnSeasonPassVipIAPPurchased().Add([this] { heard += "pass "; });
    PKXIAPManager::OnPromoPurchased().Add([this](std::string id) { heard += id + " "; });
    game.Allow("Unable to parse payout");
    // Each row pays a quantity of 5.9, which is cut to 5 and not rounded. The plural names pay
    // every kind, three boosts but four powerups, and a number at the end picks one, where Boost12
    // ends up at boost 2. A name of a promotion is passed on as a signal. The last two rows can't
    // be read and bring nothing.
    const std::pair<const char*, const char*> cases[] = {{"Coins", "coins=5 "},
                                                         {"Lives", "lives=5 "},
                                                         {"InfiniteLives", "~lives=5 "},
                                                         {"GreenCash", "cash=5 "},
                                                         {"Boosts", "b1=5 b2=5 b3=5 "},
                                                         {"InfiniteBoosts", "~b1=5 ~b2=5 ~b3=5 "},
                                                         {"Powerups", "p1=5 p2=5 p3=5 p4=5 "},
                                                         {"InfinitePowerups", "~p1=5 ~p2=5 ~p3=5 ~p4=5 "},
                                                         {"Boost12", "b2=5 "},
                                                         {"InfiniteBoost1", "~b1=5 "},
                                                         {"Powerup3", "p3=5 "},
                                                         {"InfinitePowerup2", "~p2=5 "},
                                                         {"SeasonPass", "pass "},
                                                         {"promo_summer", "promo_summer "},
                                                         {"BoostX", ""},
                                                         {"", ""}};
    for (const auto& [subtype, gain] : cases)
        EXPECT_EQ(Gain({{.id = "test", .payouts = {{.subtype = subtype, .quantity = 5.9}}}}), gain)
            << subtype;
}

TEST_F(PurchasesTest, EveryProductIsListedAndBringsSomething) {
    Enter();
    PKXIAPManager::OnSeasonPassVipIAPPurchased().Add([this] { heard += "pass"; });
    // Goes through the packaged catalog itself, so a product added there is checked without a
    // change here.
    for (const ProductDefinition& definition :
         Assets::Load<ProductCatalog>("Shop/ProductCatalog")->products) {
        const Product product = *Manager().GetProduct(definition.id);
        EXPECT_GT(product.metadata.localizedPrice, 0) << definition.id;
        // Products of the type Other are checked for their price alone.
        if (definition.payouts.at(0).type != PayoutType::Other) EXPECT_NE(Gain(product), "") << definition.id;
    }
    game.Steps(1); // a payout that nobody knows is an error
}

TEST_F(PurchasesTest, EndlessBoostersAreSoldOnceAllAreOpen) {
    Enter();
    // The party bundle opens with the thirteenth level won, while the picnic bundle is on sale at
    // both counts and shows that the level is what matters.
    for (const int levelsWon : {12, 13}) {
        PKXProgressionHandler::Instance()->SetMatch3LevelsCompleted(levelsWon);
        EXPECT_EQ(Manager().IsForSale("bundle_party"), levelsWon == 13);
        EXPECT_TRUE(Manager().IsForSale("bundle_picnic"));
    }
}

TEST_F(PurchasesTest, EveryOutcomeIsToldAndLeavesNothingLocked) {
    Enter();
    game.Allow("Purchase failed");
    const struct {
        Outcome outcome;
        const char* orders;
        const char* heard;
        int coins;
    } cases[] = {
        {Outcome::Confirm, "tap PurchaseSheet/Cancel\ntap PurchaseFailed/OK", "coins_1- ", 0},
        {Outcome::Confirm, "wait PurchaseSheet\nsteps 2400\nkey Back\ntap PurchaseFailed/OK", "coins_1- ", 0},
        {Outcome::Fail, "tap PurchaseSheet/Confirm\ntap PurchaseFailed/OK", "coins_1- ", 0},
        {Outcome::Confirm,
         "expect PurchaseSheet/Price $1.99\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK", "coins_1+ ",
         1000},
        {Outcome::Defer,
         "tap PurchaseSheet/Confirm\ntap PurchaseDeferred/OK\npass 1m\ntap PurchaseComplete/OK",
         "coins_1? coins_1+ ", 1000},
        {Outcome::DeferThenFail,
         "tap PurchaseSheet/Confirm\ntap PurchaseDeferred/OK\npass 1m\ntap PurchaseFailed/OK",
         "coins_1? coins_1- ", 0},
        {Outcome::NeverAnswer, "wait PurchaseConnecting\ntap PurchaseDeferred/OK", "coins_1? ", 0},
        {Outcome::Confirm, "tap PurchaseSheet/Cancel\ntap PurchaseFailed/OK", "coins_1- ", 0}, // asked again
    };
    // Stays true once money has been spent. Purchases that fail later must not take away the flag
    // that keeps the interstitials off.
    bool hasPaid = false;
    for (const auto& test : cases) {
        SCOPED_TRACE(test.orders);
        const int coins = Player().GetNumCoins();
        practiceStoreSettings->outcome = test.outcome;
        Buy("coins_1");
        // Asked before a single frame has run, since the player could otherwise tap a second time.
        EXPECT_TRUE(Manager().IsConnecting());
        Play(test.orders);
        // A deferred order is answered twice, first with "?" and after a minute with "+" or "-",
        // so both signs are expected in that order.
        EXPECT_EQ(std::exchange(heard, {}), test.heard);
        EXPECT_EQ(Player().GetNumCoins() - coins, test.coins);
        hasPaid |= test.coins > 0;
        EXPECT_EQ(DeviceStore::Has(AdsProviderBase::IAP_SPENT_DISABLE_INTERSTITIAL), hasPaid);
        ExpectNothingLocked();
    }
    practiceStoreSettings->outcome = Outcome::Defer;
    // The second order meets the first, which is still awaiting approval. Its caller hears a
    // failure, while the player is told once more that the purchase is deferred.
    for (int i = 0; i < 2; i++) {
        Buy("coins_1");
        Play(i == 0 ? "tap PurchaseSheet/Confirm\ntap PurchaseDeferred/OK" : "tap PurchaseDeferred/OK");
    }
    EXPECT_EQ(heard, "coins_1? coins_1- ");
}

TEST_F(PurchasesTest, ARefusalIsAFailureAtOnce) {
    // Set before the menu is entered, so that the store refuses from its very first start.
    practiceStoreSettings->outcome = Outcome::RefuseToStart;
    game.Allow("failed");
    EnterMenu(game);
    Buy("coins_1");
    game.Tap("PurchaseFailed/OK");

    practiceStoreSettings->outcome = Outcome::Confirm;
    EXPECT_EQ(Manager().GetProduct("coins_1"), nullptr); // who looks at the price has the store asked again
    game.Until("the store", [] { return Manager().IsInitialized(); });
    Buy("unknown");
    // The store is running by now, so this failure can only come from the missing connection.
    deviceSettings->offline = true;
    Buy("coins_2");
    EXPECT_EQ(heard, "coins_1- unknown- coins_2- ");
    game.Tap("PurchaseNoInternet/OK");
    ExpectNothingLocked();
}

TEST_F(PurchasesTest, EachAnswerGoesToItsOwnCallerIfThatIsStillThere) {
    Enter();
    *practiceStoreSettings = {.outcome = Outcome::Defer, .asksPlayer = false, .deferredSeconds = 5};
    Buy("coins_1");
    practiceStoreSettings->outcome = Outcome::Confirm;
    Buy("coins_2");
    // The same product is already on order, so this one fails at once, before any other answer has
    // come.
    Buy("coins_2");
    SceneObject* caller = SceneObject::Create();
    Buy("coins_3", caller);
    // The purchase goes on without its caller, but its answer is dropped: coins_3 does not appear
    // in what was heard.
    caller->Destroy();
    game.Until("all answers", [] { return !Manager().HasTransactionInProgress(); });
    // The refusal comes first, then the notice of the deferral, then the quick purchase, and the
    // deferred one last after its 5 seconds.
    EXPECT_EQ(heard, "coins_2- coins_1? coins_2+ coins_1+ ");
}

TEST_F(PurchasesTest, WhatWasBoughtBeforeTheFirstAccountIsNotForWhoeverSignsIn) {
    Enter();
    Product purchase = *Manager().GetProduct("coins_1");
    purchase.note = ToJson(PurchaseNote{.id = "1"});
    DeviceStore::NameDrawer("own");
    DeviceStore::SetHome("own");
    // Another player's drawer is open when the purchase comes in, and nothing may be paid into it.
    // Back in the drawer that was home at the time of the order, the same purchase pays its 1000
    // coins.
    DeviceStore::OpenDrawer("bob");
    EXPECT_EQ(Gain(purchase), "");
    DeviceStore::OpenDrawer("own");
    EXPECT_EQ(Gain(purchase), "coins=1000 ");
}

namespace {

// One row for the kill test. The count is asked before the purchase and after the restart, and the
// difference has to equal what the deal brings.
struct Deal {
    const char* name;
    const char* productId;
    Outcome outcome;
    int (*count)(); // of what it brings
    int brings;
};

int Coins() {
    return ProgressionHandler::Instance()->GetNumCoins();
}

int Cash() {
    return PKXProgressionHandler::Instance()->GetNumGreenCash();
}

// It takes the pass away again, so that it can be bought anew.
int Passes() {
    InventoryService& inventory = Container::App().Get<InventoryService>();
    const bool isActive = inventory.IsSeasonPassVipActive();
    // Counting changes the state here, so a second call in a row gives 0. The kill test therefore
    // asks exactly once before and once after each purchase.
    inventory.ExpireSeasonPassVip();
    DeviceStore::Delete("SeasonPassesOpened");
    DeviceStore::Delete("SeasonPassPayments");
    return isActive;
}

// As while it signs in anew.
void SetCloudConnecting(bool isConnecting) {
    // The using line makes the protected member accessible by name. The pointer to it still
    // belongs to the base class, so it can be applied to the running handler, which is no Handler
    // itself.
    struct Handler : CloudServiceHandler {
        using CloudServiceHandler::_initialized;
    };
    CloudServiceHandler::Instance()->*& Handler::_initialized = !isConnecting;
}

bool HasOpenTransaction() {
    // The practice store keeps its open transactions in this file; a file that does not exist
    // counts as an empty list.
    return UserFiles::ReadText("practiceStore.json").value_or("[]") != "[]";
}

// When the power fails, the log of changes may not be on the disk yet.
int CoinsAfterPowerCut() {
    const std::string left = Profile::Folder() + "/left.db";
    // Only the main file is copied, without the log beside it, so reading the copy shows what
    // would be left. The copy fails if left.db is already there, so this can be called once per
    // profile.
    std::filesystem::copy_file(Profile::Folder() + "/store.db", left);
    StoreFile::Contents contents;
    EXPECT_EQ(StoreFile(left).Read(contents).kind, StoreFile::Result::Done);
    return std::get<int>(contents.values["NUM_COINS"]);
}

class OnePurchase : public PurchasesTest, public testing::WithParamInterface<Deal> {};

}

TEST_P(OnePurchase, IsPaidOnceWhateverStepTheGameIsKilledIn) {
    const Deal& deal = GetParam();
    game.Allow("Purchase failed");
    Enter();
    // Each round lets the game live one frame longer, so that the kills fall before, during and
    // after the sale and its payout.
    for (int steps = 1; steps < 7; steps++) {
        *practiceStoreSettings = {.outcome = deal.outcome, .asksPlayer = false, .answerSeconds = 0.02f};
        const int before = deal.count();
        game.Until("the product", [&] { return Manager().GetProduct(deal.productId) != nullptr; });
        Buy(deal.productId);
        bool wasSold = false;
        for (int i = 0; i < steps; i++) {
            game.Steps(1);
            // Looked at after every frame, since the transaction may be opened and closed again
            // within the few frames before the kill.
            wasSold |= HasOpenTransaction();
        }
        game.Kill(TimeSpan::FromMinutes(2)); // a deferred one is approved meanwhile
        // After the restart the open transaction has to be paid and confirmed without any help
        // from the player.
        game.Until("the store has nothing open",
                   [] { return MainMenuInputController::Instance() != nullptr && !HasOpenTransaction(); });
        // A kill before the store had sold anything must bring nothing; one after it must bring
        // the goods exactly once.
        EXPECT_EQ(deal.count() - before, wasSold ? deal.brings : 0) << "after " << steps;
        EXPECT_FALSE(Manager().HasTransactionInProgress());
        // Six frames are enough for the sale to happen, unless it is declined. Without this check,
        // rounds that never sold anything would pass unnoticed.
        if (steps == 6) EXPECT_EQ(wasSold, deal.outcome != Outcome::Fail);
    }
}

// The name of each row becomes part of the test's name, where only letters, digits and underscores
// may be used.
INSTANTIATE_TEST_SUITE_P(Purchases, OnePurchase,
                         testing::Values(Deal{"Coins", "coins_1", Outcome::Confirm, Coins, 1000},
                                         Deal{"Deferred", "coins_1", Outcome::Defer, Coins, 1000},
                                         Deal{"Declined", "coins_1", Outcome::Fail, Coins, 0},
                                         Deal{"Cash", "cash_1", Outcome::Confirm, Cash, 1500},
                                         Deal{"SeasonPass", "season_pass", Outcome::Confirm, Passes, 1},
                                         Deal{"Promotion", "promo_initial_offer", Outcome::Confirm, Coins,
                                              2000},
                                         Deal{"EndedOffer", "deals_2", Outcome::Confirm, Cash, 500}),
                         [](const auto& row) { return row.param.name; });

TEST_F(PurchasesTest, APayoutWaitsForTheCloudAndOutlastsAKillMeanwhile) {
    Enter();
    // Buys through the dialog while the cloud is connecting. The thanks are shown, but the payout
    // is held back, and the transaction has to stay open for as long as that lasts.
    const auto buyWhileItConnects = [&] {
        ShopDialogs::Instance()->InstantiateShopDialog();
        SetCloudConnecting(true);
        Play("tap ShopDialog/coins_1/Buy\ntap PurchaseSheet/Confirm\nwait PurchaseComplete\nsteps 30");
        EXPECT_TRUE(HasOpenTransaction());
    };
    buyWhileItConnects();
    EXPECT_EQ(Coins(), 1000);
    // The first purchase had paid nothing before the kill. The new run finds the transaction open
    // and pays it once, from 1000 to 2000.
    Play("kill\ntap PurchaseComplete/OK\nmenu");
    EXPECT_EQ(Coins(), 2000);

    buyWhileItConnects();
    // Confirming closes the transaction, so the store will not bring this purchase up again. The
    // payout that waits in the game must still arrive when the cloud is connected.
    Manager().ConfirmPendingPurchase("coins_1");
    EXPECT_FALSE(HasOpenTransaction());
    SetCloudConnecting(false);
    game.Steps(60);
    EXPECT_EQ(Coins(), 3000);

    game.Allow("written");
    {
        const BadDisk disk({.writeError = ENOSPC});
        practiceStoreSettings->asksPlayer = false;
        Buy("coins_1");
        // The coins count in memory at once, although they can't be written while the disk is
        // full.
        game.Until("it is paid", [] { return Coins() == 4000; });
        game.Steps(90);
        EXPECT_TRUE(HasOpenTransaction()); // a kill would lose it now
    }
    // With room on the disk again the payout can be saved, and only then may the transaction be
    // closed.
    game.Until("it is confirmed", [] { return !HasOpenTransaction(); });
    // By the time of the confirmation, the coins must be in the main file and not just in its log.
    EXPECT_EQ(CoinsAfterPowerCut(), 4000);
}

TEST_F(PurchasesTest, GoodsThatComeAfterTheirThanksAreCountedAtOnce) {
    Enter();
    SetCloudConnecting(true);
    Buy("coins_1");
    // The thanks are confirmed and gone before the cloud connects, so no popup is left whose
    // closing could refresh the bar.
    Play("tap PurchaseSheet/Confirm\ntap PurchaseComplete/OK\ngone PurchaseComplete");
    SetCloudConnecting(false);
    // The bar has to follow the payout itself: 1000 coins from the start and 1000 from the
    // purchase.
    Play("expect Bar/Coins 2,000");
}
