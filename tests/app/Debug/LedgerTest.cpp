/*
 * Lets a player earn, spend, claim and change accounts, honestly or not, and checks which faults
 * the ledger reports. The books outlive a ledger: a test owns them and can open a new ledger on
 * them after a restart. The game has to be stepped between an act and TakeFaults, because the
 * ledger compares as the game runs. A test that opens a ledger ends the game before its books go
 * out of scope.
 */
#include "app/Debug/Players/Ledger.h"

#include "app/Debug/Players/SharedBooks.h"
#include "common/Cloud/Receipt.h"
#include "common/Cloud/WireText.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Progression/PaidMoves.h"
#include "common/Values/TextUtility.h"
#include "engine/App/App.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonPassService.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using LedgerTest = GameFixture;

// Whoever loosens a rule, so that an honest payment passes, must still see these.
TEST_F(LedgerTest, NoticesWhatDoesNotAddUp) {
    Play("player 60\nmenu");
    Ledger::Books books;
    Ledger& ledger = Ledger::Open(books);
    auto& inventory = Service<InventoryService>();
    auto& player = *PKXProgressionHandler::Instance();
    // Only shows the coins and pays nothing, so that a dialog can promise what the purse has not
    // received.
    const auto show = [](int coins) {
        EventDialogFactory::Instance()->CreateEventRewardDialog(
            {}, {EventRewardParameter::Of(EventRewardType::Coins, coins)}, {}, false, "");
    };
    // The receipt is not referred to again: it names the gift for the payment made while it is in
    // scope, and therefore has to be created before AddCoins.
    const auto pay = [&](std::string gift) {
        const Receipt receipt(std::move(gift));
        player.AddCoins(977, "test", "", 0, "", "");
    };
    // Pays once before the dialog and once while it is open. A second payment under another name
    // is a gift of its own; under the name "Own" it is the same gift paid twice.
    const auto payWhileShown = [&](std::string gift) {
        pay("Own");
        show(977);
        game.Steps(60);
        pay(std::move(gift));
    };
    // Raises the claim event without giving anything, so the reward counts as unpaid unless the
    // case adds it. The list holds a pointer to the local step, which is valid only during this
    // call.
    const auto claim = [](EventRewardParameter reward) {
        SeasonRewardDescription step;
        step.EventRewardParameter = std::move(reward);
        SeasonPassService::OnRewardClaimed()({&step});
    };
    // An empty fault means that nothing may be reported; otherwise the text must occur among the
    // faults. The rows share one game and one ledger, so their order matters: the keys and the
    // cash that one row adds are spent by the next.
    const struct {
        std::function<void()> act;
        const char* fault;
    } cases[] = {
        {[&] { inventory.AddKeys(977); }, ""},
        {[&] { inventory.SpendKeys(977); }, "977 keys were spent, and no price said so"},
        {[&] { player.AddGreenCash(977, "test", "", false); }, ""},
        {[&] { player.AddGreenCash(-977, "test", "", false); }, "977 cash were spent, and no price said so"},
        {[&] {
             // The two payments lie only 20 steps apart, close enough to look like one purchase
             // clicked twice.
             for (int clicks = 0; clicks < 2; clicks++) {
                 player.AddGreenCash(-200, "test", "", false);
                 game.Steps(20);
             }
         },
         "200 cash were spent twice in a moment"},
        {[&] { inventory.AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 5); }, ""},
        {[&] { show(977); }, "shows 977 coins, which were not paid"},
        {[&] { payWhileShown("Another"); }, ""},
        {[&] { payWhileShown("Own"); }, "shows 977 coins, which are paid twice"},
        {[&] { claim(EventRewardParameter::OfCustom("Key", 5)); }, "has paid 0 keys in place of 5"},
        {[&] {
             claim(EventRewardParameter::OfCustom("Key", 5));
             inventory.AddKeys(5);
         },
         ""},
        {[&] {
             player.UseBoost(1, 1);
             player.LeaveUntouchedLevel();
         },
         ""},
        {[&] {
             // Writes the stored record directly, so it tells of a level that the ledger did not
             // see the player enter. The row above makes its record through UseBoost and has no
             // fault.
             DeviceStore::SetText("UNTOUCHED_LEVEL", R"({"Counted":{"1":1}})");
             player.LeaveUntouchedLevel();
         },
         "came back from a level and was not taken there"},
        {[&] { books.unusedMoves = 5; }, "of 5 moves that he had no time to use only 0 are left"},
        {[&] { books.stake = {.lives = 6, .hasBegun = true}; },
         "has not given back its life: 5 in place of 6"},
    };
    for (const auto& [act, fault] : cases) {
        act();
        game.Steps(60);
        // A dialog left open by this case would stand in the way of the next ones.
        if (game.Sees("RewardDialog")) Play("tap RewardDialog/Claim\ngone RewardDialog\nsteps 60");
        // Taking the faults also removes them, so a case that expects none is not blamed for the
        // case before it.
        const std::string faults = TextUtility::Join(ledger.TakeFaults(), "\n");
        EXPECT_TRUE(*fault == 0 ? faults.empty() : faults.find(fault) != faults.npos) << fault << "\n"
                                                                                      << faults;
    }
    game.Kill(); // while there are books
}

TEST_F(LedgerTest, NoticesWhatIsPaidAgainAfterASuddenEnd) {
    Play("player 60\nmenu");
    Ledger::Books books;
    const auto pay = [](std::string gift) {
        const Receipt receipt(std::move(gift));
        PKXProgressionHandler::Instance()->AddCoins(977, "test", "", 0, "", "");
    };
    // The same coins are paid before and after a restart. Under two names these are two gifts;
    // under one name the second payment repeats the first, which only the books can know, since
    // the ledger of the earlier game is gone.
    const struct {
        const char *before, *after;
        bool isFault;
    } cases[] = {{"Event_Monday", "Event_Tuesday", false}, {"Event_Friday", "Event_Friday", true}};
    for (const auto& [before, after, isFault] : cases) {
        Ledger::Open(books);
        game.Steps(1);
        pay(before);
        game.Steps(1);
        // The game ends one step after the payment, which is enough for the books to have noted
        // it.
        game.Restart();
        Play("menu");
        Ledger& ledger = Ledger::Open(books);
        game.Steps(1);
        pay(after);
        game.Steps(1);
        const std::string faults = TextUtility::Join(ledger.TakeFaults(), "\n");
        EXPECT_EQ(faults.find("paid before the game ended") != faults.npos, isFault) << after << faults;
        game.Restart();
        Play("menu");
    }
    game.Kill(); // while there are books
}

TEST(LedgerBooksTest, WhoComesBackHasWhatHeHad) {
    Ledger::Books books;
    books.account = 1;
    books.levels = 50;
    // Changing the account puts the current figures aside under the old one and brings out those
    // of the new one, or zeros for an account not seen before. So 50 and 7 each come back to their
    // owner.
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
    const std::string first = DeviceStore::Account();
    ASSERT_NE(first, "");
    int arriving = 5;
    // Each account is visited twice, and each time another number of stars arrives before the
    // first step. The ledger must take them as part of the arriving player's record and not as
    // stars that nobody paid.
    for (const std::string& account : {std::string("another"), first, std::string("another"), first}) {
        DeviceStore::OpenDrawer(account);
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
        books.isShared = isShared;
        Ledger::Open(books);
        game.Steps(1);
        const std::string account = DeviceStore::Account();
        // The player goes to another account and back, so the books end with the account they
        // began with, as after signing in again.
        for (const std::string& next : {std::string("another"), account}) {
            DeviceStore::OpenDrawer(next);
            game.Steps(1);
        }
        App::BeginAnew();
        Play("menu");
        // These coins come before the ledger is opened, so the books know nothing of them. Books
        // that are not shared must report the difference, while shared ones allow for play on
        // another computer.
        PKXProgressionHandler::Instance()->AddCoins(977, "test", "", 0, "", "");
        Ledger& ledger = Ledger::Open(books);
        game.Steps(1);
        const std::string faults = TextUtility::Join(ledger.TakeFaults(), "\n");
        EXPECT_EQ(faults.find("what was earned and spent makes") != faults.npos, !isShared) << faults;
        game.Kill(); // while there are books
    }
}

TEST_F(LedgerTest, WhoSpendsTheSameMoneyOnTwoComputersOwesNothing) {
    Play("player 60\nmenu");
    SharedBooks::Pages pages;
    SharedBooks& books = SharedBooks::Open(pages, 0);
    auto& player = *PKXProgressionHandler::Instance();
    game.Until("the books are open", [&] { return pages.atFirst.coins > 0; });

    const int coins = pages.atFirst.coins;
    // Gives the saved game as it would be stored, or a null value if the player has no such
    // record.
    const auto record = [&player] {
        for (const StorageObjectInfo& info : player.GetStorageObjectInfos(true, false))
            if (info.Key == player.SAVE_GAME_NAME) return Wire::ParseOrNull(info.Data);
        return Json();
    };
    const Json before = record();
    // The other computer has spent the same purse. With 1000 coins at first, the sums of both
    // computers would make -1000, while the merged record holds 0. The 50 coins added later must
    // therefore become the new starting amount, without a fault.
    Json there = before;
    there.Set("NumOfCoins", 0);
    pages.computers[1].sum.coins = -coins;
    player.SpendCoins("", coins, "test");
    game.Steps(1);
    // The merge needs the common starting record besides the two later ones, to tell what each
    // side has changed.
    player.UpdateLocalSaveData(player.SAVE_GAME_NAME,
                               player.MergeData(player.SAVE_GAME_NAME, before, record(), there).ToText(),
                               false);
    game.Steps(1);
    player.AddCoins(50, "test", "", 0, "", "");
    game.Until("all is saved", [&] { return pages.atFirst.coins == 50; });
    EXPECT_EQ(TextUtility::Join(books.TakeFaults(), "\n"), "");
    game.Kill(); // while there are books
}
