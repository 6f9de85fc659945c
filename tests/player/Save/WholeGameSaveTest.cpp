/*
 * Runs the whole game against the built-in server and checks that what the player owns survives a
 * lost device store, a kill or a server that does not answer. A test brings the game to the menu,
 * changes something through the services or a Play script, and lets frames pass so that a save can
 * reach the server. It then empties the store or kills the game, waits for the menu and compares.
 * The fields of builtInServerSettings make the server hang or fail, for the whole or for one call.
 */
#include "app/Claw/BonusLevelService.h"
#include "app/Navigation/DialogCommands.h"
#include "app/Rewards/Dialogs/AdminRewardsDialogController.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/LoadingManager.h"
#include "common/Progression/InGameStats.h"
#include "engine/Time/Clock.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/BuiltInServerSettings.h"
#include "local/Server/PopulationTable.h"
#include "local/Server/Storage.h"
#include "player/Collection/CharacterLists.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/AdminService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonProgressService.h"
#include "server_client/Calls/NakamaAdmin.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class WholeGameSaveTest : public GameFixture {
protected:
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
    // Runs the game's frames until the task is over. A task that has failed counts as ended too,
    // so the outcome has to be checked by what follows.
    template <class T>
    void Await(const Task<T>& task) {
        game.Until("the task has ended", [&task] { return !task.IsRunning(); });
    }
};

}

TEST_F(WholeGameSaveTest, ALostDeviceStoreComesBackFromTheServer) {
    EnterMenu(game, 20);
    // Good until the restart below, which makes new services; after it the test asks for the
    // service again.
    InventoryService& inventory = Service<InventoryService>();
    inventory.AddPurchasedSnorb("Sudsy", CharacterSource::PermanentStore, PlacementType::CharacterLarge, "",
                                "", true, true);
    Service<FavoriteService>().FavoriteCharacter(*Service<ResourceService>().GetCharacter("Pim"));
    Await(Player().SaveProgression());
    game.Steps(120);
    // Taken as a copy, because it is compared after the service it came from is gone.
    const auto characters = inventory.AllCharacters();
    const int area = inventory.AreaIndex(), spent = inventory.SpentStars(), cash = Player().GetNumGreenCash();

    // With the store emptied before the new run starts, whatever that run shows must have come
    // from the server.
    DeviceStore::DeleteAll();
    game.Restart(TimeSpan::FromHours(1));
    WaitForMenu(game);
    EXPECT_EQ(Player().Match3LevelsCompleted(), 20);
    EXPECT_EQ(Player().GetNumGreenCash(), cash);
    EXPECT_EQ(Service<InventoryService>().AllCharacters(), characters);
    EXPECT_EQ(Service<InventoryService>().AreaIndex(), area);
    EXPECT_EQ(Service<InventoryService>().SpentStars(), spent);
    EXPECT_TRUE(Service<FavoriteService>().IsCharacterFavorited("Pim"));
}

TEST_F(WholeGameSaveTest, AWinOutlivesAKillBeforeTheServerHasHeardOfIt) {
    Play("player 20\nmenu");
    // Leaves the server with the state after 20 levels. The win below is then known to the device
    // alone when the kill comes, and the older record must not undo it.
    Await(Player().SaveProgression());
    const int coins = Player().GetNumCoins(), cash = Player().GetNumGreenCash();
    Play("pass 1m\ntap Play\nwin");
    game.Until("the level is counted", [] { return Player().Match3LevelsCompleted() == 21; });
    Play("kill\nmenu");
    EXPECT_EQ(Player().Match3LevelsCompleted(), 21);
    EXPECT_EQ(Player().GetNumStars(), 21);
    EXPECT_EQ(Service<InventoryService>().SeasonPassCurrency(), 1);
    EXPECT_GT(Player().GetNumCoins(), coins);
    // The level's pay is not fixed here, but coins and cash must have grown by the same amount.
    EXPECT_EQ(Player().GetNumGreenCash() - cash, Player().GetNumCoins() - coins);
}

TEST_F(WholeGameSaveTest, WhatIsBoughtOrGrantedOutlivesTheDeviceAtOnce) {
    const auto buy = [this](const std::string& product) {
        Play("tap Tabs/Shop\nscroll Body/Store " + product + "/Buy\ntap " + product + "/Buy");
        // The exchange has no purchase sheet to confirm.
        if (product != "Exchange") Play("tap PurchaseSheet/Confirm\nwait PurchaseComplete");
    };
    const auto buySnorbel = [] {
        Container::Built()->Make<PurchaseCharacterCommand>()->Execute(
            *Service<ResourceService>().GetCharacter("Sudsy"), {}, false);
    };
    const auto payEventReward = [] {
        const auto reward = EventRewardParameter::Of(EventRewardType::Hammers, 2);
        GiveReward::Give(reward, "event", "", "");
        CloudServiceHandler::CloudIO()->SaveDataByRewardType({reward}, true, false, true);
    };
    const std::pair<const char*, std::function<void()>> cases[] = {{"coins", [&] { buy("coins_1"); }},
                                                                   {"cash", [&] { buy("cash_1"); }},
                                                                   {"exchange", [&] { buy("Exchange"); }},
                                                                   {"Snorbel", buySnorbel},
                                                                   {"reward", payEventReward}};
    const auto belongings = [] {
        return std::vector{Player().GetNumCoins(), Player().GetNumGreenCash(), Player().GetPowerupCount(1)};
    };
    EnterMenu(game, 20);
    for (const auto& [name, change] : cases) {
        SCOPED_TRACE(name);
        // Read anew in each round, since what the earlier cases brought is still in the save.
        const std::vector<int> before = belongings();
        change();
        game.Steps(600);
        const std::vector<int> after = belongings();
        // A change without effect would make the comparison after the restart pass for nothing, so
        // the case stops here.
        ASSERT_NE(after, before);

        DeviceStore::DeleteAll();
        game.Restart(TimeSpan::FromMinutes(1));
        WaitForMenu(game);
        EXPECT_EQ(belongings(), after);
    }
}

TEST_F(WholeGameSaveTest, ALevelDoesNotWaitForTheServer) {
    EnterMenu(game, 20);
    Local::builtInServerSettings->hangs = true;
    // Gives the save something new while the server hangs; entering the level must not wait for
    // it. The limit below is in game seconds, not in those of the test machine.
    Player().AddCoins("", 1, "");
    const double began = Clock::GameSeconds();
    Play("tap Play\ntap LevelSelect/Start");
    game.Until("the level comes", [] { return LoadingManager::Instance()->IsGameModeSceneActive(); });
    EXPECT_LT(Clock::GameSeconds() - began, 3);
}

TEST_F(WholeGameSaveTest, TheMenuFindsTheSeason) {
    EnterMenu(game, 5);
    game.Until("there is a season",
               [] { return Service<SeasonProgressService>().CurrentSeasonType() == SeasonType::MeadowGlow; });
}

TEST_F(WholeGameSaveTest, AGiftThatWasPaidIsNotOfferedAgainWhateverBecomesOfItsClaim) {
    EnterMenu(game, 5);
    // Messages that this test brings about itself, by the broken reward and by the claims that
    // fail.
    for (const char* error : {"is skipped", "No connection"}) game.Allow(error);
    Assets::Load<Local::PopulationTable>("Server/Population")->massRewards = {
        {"broken", R"({ "Rewards": 7 })"},
        {"gift", R"({ "Header": "Hello", "Rewards": [{ "Type": "Coins", "Amount": 5 }] })"},
        {"old", R"({ "Rewards": [{ "Type": "Coins", "Amount": 90 }] })"}};
    Kept<std::vector<std::string>>("PaidAdminRewards").Set({"old"}); // by an earlier game
    // Limits the failure to the claim, so that the list of rewards can still be loaded while
    // claims do not get through.
    Local::builtInServerSettings->only = "claim_rewards";
    Local::builtInServerSettings->offline = true;
    AdminService& admin = Service<AdminService>();
    Await(admin.Load());
    // One of three is offered: "broken" has a number where a list belongs, and "old" is noted as
    // paid.
    ASSERT_EQ(admin.Entries().size(), 1u);
    // A copy, because the list is empty after the first claim and the second one needs the entry
    // again.
    const AdminRewardEntry gift = admin.Entries()[0];
    // Both claims fail at the server, yet the gift is paid once: 1000 + 5 = 1005.
    for (int computer = 0; computer < 2; computer++) // it stands open on the other one, too
        Await(ClaimAdminRewardsCommand(admin).Execute(gift));
    EXPECT_TRUE(admin.Entries().empty());
    EXPECT_EQ(Player().GetNumCoins(), 1005);

    for (const bool isOffline : {true, false}) {
        Local::builtInServerSettings->offline = isOffline;
        Await(admin.Load());
        EXPECT_TRUE(admin.Entries().empty());
        game.Steps(600);
        const auto left = NakamaAdmin::ListPendingRewards();
        Await(left);
        // While claims fail, the server keeps all three. Once they get through, loading also
        // settles "gift" and "old", which were paid before, and the broken one is left.
        EXPECT_EQ(left.Result()->size(), isOffline ? 3u : 1u);
    }
    // An operator may use a key again.
    Local::Storage::Put(Local::BuiltInServer::Running().GetRealm().db,
                        {CloudServiceHandler::Instance()->GetUserId(), "pending_rewards", "gift",
                         R"({ "Rewards": [{ "Type": "Coins", "Amount": 5 }] })"});
    // The same key is offered again, so the note that it was paid must not outlast its successful
    // claim.
    Await(admin.Load());
    EXPECT_EQ(admin.Entries().size(), 1u);
}

TEST_F(WholeGameSaveTest, TheBonusLevelIsEnteredOnceAndDoesNotWaitForTheServer) {
    EnterMenu(game, 5);
    Assets::AddFile("Match3_Bonus/Levels/Level1.qoconfig", *Assets::Text("Match3/Levels/Level1.qoconfig"));
    // A leftover win that entering has to clear; otherwise WasGameWon below would be true before
    // the bonus level is played.
    InGameStats::Instance()->StatsCache().Set("MATCH3_LEVELS_COMPLETED", 1); // of the level before
    game.Allow("Error storing objects");
    Local::builtInServerSettings->hangs = true;
    const auto entries = std::make_shared<int>();
    // Adds 1 for entering and 0 for leaving, so the sum counts entries. The counter is shared
    // because the listener stays on after the test.
    BonusLevelService::OnBonusLevelStateChanged().Add([entries](bool isEntering) { *entries += isEntering; });
    Service<InventoryService>().SetAreaIndex(40);
    for (int tap = 0; tap < 2; tap++) Service<BonusLevelService>().EnterBonusLevel(40);
    WaitForLevel(game);
    EXPECT_EQ(*entries, 1);
    EXPECT_EQ(GameModeRuntimeManager::Instance().CustomLevelIndex, 1);
    EXPECT_FALSE(Player().WasGameWon());

    Local::builtInServerSettings->hangs = false;
    // Still level 6 after the 5 completed ones: the bonus win does not move the player on, but is
    // kept under its area, 40.
    Play("win\ntap LevelComplete/Continue\nmenu\nexpect Play Level 6");
    EXPECT_EQ(Service<BonusLevelService>().BonusLevelCompleted(), 40);
    EXPECT_FALSE(Service<BonusLevelService>().ReturningFromBonusLevel());
}
