/*
 * Plays the game through its own services and compares what the ledger reports with what the test
 * did. Most tests open a ledger on local books, act, let the game take some steps and then take
 * the faults. The books are handed over by reference, so they are declared before the ledger and
 * the game ends before they go out of scope. The later tests change the account, begin the game
 * anew or let two computers spend from one purse.
 */
#include "tools/testers/Ledger.h"

#include "common/Cloud/Receipt.h"
#include "common/Cloud/WireText.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Progression/PaidMoves.h"
#include "common/Purchases/IAPManager.h"
#include "common/Values/TextUtility.h"
#include "engine/App/App.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "tests/app/GameFixture.h"
#include "tools/testers/SharedBooks.h"

using namespace Snorb;

using LedgerTest = GameFixture;

// Whoever loosens a rule, so that an honest payment passes, must still see these.
TEST_F(LedgerTest, NoticesWhatDoesNotAddUp) {
    Play("player 60\nmenu");
    Ledger::Books books;
    Ledger& ledger = Ledger::Open(books);
    auto& inventory = Service<InventoryService>();
    auto& player = *PKXProgressionHandler::Instance();
    // Only opens the dialog that promises the coins. Nothing is paid here, so a case that wants an
    // honest reward has to call pay as well.
    const auto show = [](int coins) {
        EventDialogFactory::Instance()->CreateEventRewardDialog(
            {}, {EventRewardParameter::Of(EventRewardType::Coins, coins)}, {}, false, "");
    };
    const auto pay = [&](int coins) { player.AddCoins(coins, "test", "", 0, "", ""); };
    // Announces a claimed step without giving its reward. The list holds a pointer to the local
    // step, which is valid only during this call.
    const auto claim = [](EventRewardParameter reward) {
        SeasonRewardDescription step;
        step.EventRewardParameter = std::move(reward);
        SeasonPassService::OnRewardClaimed()({&step});
    };
    // The cases run in one game and build on each other, so their order matters: the keys are
    // added before they are spent, and Cup has to be paid once before it can be paid again. An
    // empty fault means that the ledger must stay silent.
    const struct {
        std::function<void()> act;
        const char* fault;
    } cases[] = {
        {[&] { inventory.AddKeys(977); }, ""},
        {[&] { inventory.SpendKeys(977); }, "977 keys were spent, and no price said so"},
        {[&] { player.AddGreenCash(977, "test", "", false); }, ""},
        {[&] { player.AddGreenCash(-977, "test", "", false); }, "977 cash were spent, and no price said so"},
        {[&] {
             // Two equal spendings, 20 steps apart, stand for a double click. They have to be in
             // one act, as the faults are taken after each act.
             for (int clicks = 0; clicks < 2; clicks++) {
                 player.AddGreenCash(-200, "test", "", false);
                 game.Steps(20);
             }
         },
         "200 cash were spent twice in a moment"},
        {[&] { inventory.AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 5); }, ""},
        {[&] { inventory.SpendSeasonCurrency(5, "", "", "", false); }, ""},
        {[&] { DeviceStore::SetInt("NUM_COINS", 3); }, "but the player has 3"},
        {[&] { show(977); }, "shows 977 coins, which were not paid"},
        {[&] { pay(977), show(977); }, ""},
        {[&] { IAPManager::Instance()->OnPayoutsProcessed("coins_1"); }, "coins were paid in place of"},
        {[&] { claim(EventRewardParameter::OfCustom("Key", 5)); }, "0 keys were paid in place of 5"},
        {[&] {
             // The same claim as in the case before, but this time the five keys do arrive, and so
             // nothing is wrong.
             claim(EventRewardParameter::OfCustom("Key", 5));
             inventory.AddKeys(5);
         },
         ""},
        {[&] {
             // The receipt has to exist before the payment and lives until the end of the act.
             const Receipt receipt("Cup");
             pay(5);
         },
         ""},
        {[&] {
             // Word for word the case before. It is a fault only because the name Cup has been
             // used already.
             const Receipt receipt("Cup");
             pay(5);
         },
         "Cup is paid again"},
        {[&] { PaidMoves::Keep(5); }, ""},
        {[&] { PaidMoves::Take(); }, "of 5 moves that were paid for only 0 are left"},
        {[&] { player.SpendCoins("level_continue", 1, "gameplay"); }, "he has paid for moves, and got none"},
        {[&] {
             // Takes a life and counts one more level as won, but gives no life back.
             player.UpdateLives(-1, "level");
             player.SetMatch3LevelsCompleted(player.Match3LevelsCompleted() + 1);
         },
         "a won level has not given back its life"},
        {[&] { player.SetMatch3LevelsCompleted(3); }, "levels only 3 are left"},
    };
    for (const auto& [act, fault] : cases) {
        act();
        game.Steps(60);
        // A dialog left open would still be there in the next case, so its reward is claimed and
        // it is closed first.
        if (game.Sees("RewardDialog")) Play("tap RewardDialog/Claim\ngone RewardDialog\nsteps 60");
        const std::string faults = TextUtility::Join(ledger.TakeFaults(), "\n");
        // Where a fault is expected, its text only has to occur among those found, and others
        // beside it do no harm. Where none is expected, a single one fails the case, even one left
        // over from an earlier act.
        EXPECT_TRUE(*fault == 0 ? faults.empty() : faults.find(fault) != faults.npos) << fault << "\n"
                                                                                      << faults;
    }
    game.Kill(); // while there are books
}

// Buys the pass and claims its steps in one go. The ledger must find that each reward it hears of
// was also paid.
TEST_F(LedgerTest, ThePremiumPassBringsWhatItsStepsName) {
    Play("player 60\nmenu\nseason");
    Ledger::Books books;
    Ledger& ledger = Ledger::Open(books);
    game.Steps(1);
    // The pass is bought with this currency, so it has to be there before the purchase.
    Service<InventoryService>().AddSeasonPassCurrency(200);
    auto& pass = Service<SeasonPassService>();
    pass.PurchaseSeasonPassVip();
    const int season = Service<SeasonProgressService>().Current()->Index();
    pass.ClaimAllUnclaimedRewards(season);
    // Without this check a claim that did nothing would pass too, since the ledger has no fault to
    // find where nothing happens.
    EXPECT_TRUE(pass.HasRewardBeenClaimed(season, SeasonPassRewardType::Vip, 24));
    game.Steps(1);
    EXPECT_EQ(TextUtility::Join(ledger.TakeFaults(), "\n"), "");
    game.Kill(); // while there are books
}

// Needs no game, only the books. Account 1 leaves with 50 levels, account 2 begins at 0 and gets
// 7, and then each finds its own number again: 50 and 7.
TEST(LedgerBooksTest, WhoComesBackHasWhatHeHad) {
    Ledger::Books books;
    books.account = 1;
    books.levels = 50;
    books.ChangeAccount(2);
    EXPECT_EQ(books.levels, 0);
    books.levels = 7;
    books.ChangeAccount(1);
    EXPECT_EQ(books.levels, 50);
    books.ChangeAccount(2);
    EXPECT_EQ(books.levels, 7);
}

// Whose record is newer than his drawer here gets it in his first step.
TEST_F(LedgerTest, WhatArrivesWithAnotherPlayerIsHis) {
    Play("player 60\nmenu");
    Ledger::Books books;
    Ledger& ledger = Ledger::Open(books);
    game.Steps(1);
    // The name is needed to come back to this account later, so an empty one ends the test here.
    const std::string first = DeviceStore::Account();
    ASSERT_NE(first, "");
    // Each visit brings another number of stars: 5 and 7 for the other account, 6 and 8 for the
    // first. Both accounts are thus entered twice, once after having been left.
    int arriving = 5;
    for (const std::string& account : {std::string("another"), first, std::string("another"), first}) {
        DeviceStore::OpenDrawer(account);
        // The stars come after the change of account but before the next step, so the ledger meets
        // the account and its new stars together. It must not take them for something unpaid.
        PKXProgressionHandler::Instance()->AddStars(arriving++, "");
        game.Steps(2);
        EXPECT_EQ(TextUtility::Join(ledger.TakeFaults(), "\n"), "") << account;
    }
    game.Kill(); // while there are books
}

// A sign-in begins the game anew, which may hear of his other computer and end again before the books go on.
TEST_F(LedgerTest, WhoSignsInAgainMayHavePlayedElsewhere) {
    for (const bool isShared : {false, true}) {
        Play("player 60\nmenu");
        Ledger::Books books;
        // Tells the books whether the account is also played on another computer. It is the only
        // difference between the two rounds.
        books.isShared = isShared;
        Ledger::Open(books);
        game.Steps(1);
        const std::string account = DeviceStore::Account();
        // Goes to another account and back, so that the books have put this one away and taken it
        // out again before the game begins anew.
        for (const std::string& next : {std::string("another"), account}) {
            DeviceStore::OpenDrawer(next);
            game.Steps(1);
        }
        App::BeginAnew();
        Play("menu");
        // These coins come before the books are opened again, as if they had been earned
        // elsewhere.
        PKXProgressionHandler::Instance()->AddCoins(977, "test", "", 0, "", "");
        Ledger& ledger = Ledger::Open(books);
        game.Steps(1);
        const std::string faults = TextUtility::Join(ledger.TakeFaults(), "\n");
        // The same 977 coins are a fault for an account with one computer and none for a shared
        // one.
        EXPECT_EQ(faults.find("what was earned and spent makes") != faults.npos, !isShared) << faults;
        game.Kill(); // while there are books
    }
}

// Both computers spend the whole purse before they hear of each other. With 100 coins the sums
// would make 100 - 100 - 100 = -100, yet the merged record may not leave a debt behind.
TEST_F(LedgerTest, WhoSpendsTheSameMoneyOnTwoComputersOwesNothing) {
    Play("player 60\nmenu");
    SharedBooks::Pages pages;
    SharedBooks& books = SharedBooks::Open(pages, 0);
    auto& player = *PKXProgressionHandler::Instance();
    // The books note the coins in some later step. The test needs that number, and it needs more
    // than 0, or there would be nothing to spend twice.
    game.Until("the books are open", [&] { return pages.atFirst.coins > 0; });

    const int coins = pages.atFirst.coins;
    // Reads the player's current save record, or gives an empty one if there is none under that
    // name.
    const auto record = [&player] {
        for (const StorageObjectInfo& info : player.GetStorageObjectInfos(true, false))
            if (info.Key == player.SAVE_GAME_NAME) return Wire::ParseOrNull(info.Data);
        return Json();
    };
    // Has to be taken before anything is spent, because the merge below needs the state from which
    // both computers set out.
    const Json before = record();
    Json there = before;
    there.Set("NumOfCoins", 0);
    // What the other computer would have written into the shared pages: it has spent everything,
    // so its sum is negative.
    pages.computers[1].sum.coins = -coins;
    player.SpendCoins("", coins, "test");
    game.Steps(1);
    // Merges three records: the common beginning, the one of this computer and the one of the
    // other. Both of the latter have spent the same coins.
    player.UpdateLocalSaveData(player.SAVE_GAME_NAME,
                               player.MergeData(player.SAVE_GAME_NAME, before, record(), there).ToText(),
                               false);
    game.Steps(1);
    player.AddCoins(50, "test", "", 0, "", "");
    // Exactly 50 proves that the new coins were not used up by the second spending.
    game.Until("all is saved", [&] { return pages.atFirst.coins == 50; });
    EXPECT_EQ(TextUtility::Join(books.TakeFaults(), "\n"), "");
    game.Kill(); // while there are books
}
