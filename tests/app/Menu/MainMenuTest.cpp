/*
 * Drives the whole game through its main menu, mostly by scripts of taps and waits, and compares
 * what the screen shows with what the player owns. Some tests go past the screen and call the
 * dialogs, the popup queue or the page commands themselves. One test is run for many moments of
 * the menu's sequence and kills the game at each, to see that a won level is paid in full and only
 * once.
 */
#include "app/Adverts/AdBreakService.h"
#include "app/Boot/RestartHelper.h"
#include "app/Menu/PKXMainMenuMetaController.h"
#include "app/Navigation/MenuDialogs.h"
#include "app/Navigation/MenuPages.h"
#include "app/Navigation/NavigationCommands.h"
#include "app/Navigation/ShopDialogs.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/App/Links.h"
#include "engine/Store/DeviceStore.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Events/EventHelper.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"
#include "tests/app/GameFixture.h"

#include <filesystem>
#include <fstream>

using namespace Snorb;

namespace {

class MainMenu : public GameFixture {
protected:
    // Looked up at each call, as restarts and kills come between the uses and a kept reference
    // might belong to the game before.
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
};

// A step of the menu's sequence, and so many frames into it.
using Moment = std::pair<MainMenuMetaController::UIUpdateState, int>;
class KilledInTheMenu : public MainMenu, public testing::WithParamInterface<Moment> {};

}

TEST_F(MainMenu, AChildSeesNoPageOfPostsOnTheWayToTheSnorbdex) {
    Play("child 20\nmenu\ntap Tabs/Collection");
    // Looked at right after the tap: once CollectionPage is there, a page shown on the way may be
    // gone again.
    EXPECT_FALSE(game.Sees("TopPostsPage"));
    Play("wait CollectionPage\ntap Tabs/Home");
}

TEST_F(MainMenu, ABoostsLessonWaitsWhileItIsFree) {
    EnterMenu(game, 8);
    TutorialManager::DebugResetSpecificTutorials("RocketBoost");
    Player().SetInfiniteEndTime("INFINITE_BOOST_END_TIME1", 10, {}, {});
    // While the boost is free, the level dialog opens and closes with nothing in the way. 11
    // minutes later that time is over, and only then is the lesson expected.
    Play("tap Play\nwait LevelSelect/Start\nsteps 60\ntap LevelSelect/Close\npass 11m\ntap Play\nheed "
         "RocketBoost");
}

// What the player owns is noted before the win, the gains are added by calculation, and the game
// is killed at one moment of the menu's sequence. Whatever was still to be paid out then has to be
// there after the next start, and none of it twice.
TEST_P(KilledInTheMenu, TheLevelIsPaidOnce) {
    constexpr int Bonus = 3;
    Play("player 53\nseason\nmenu");
    Service<InventoryService>().AddEventBonus(Bonus);
    const auto event = [] { return EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId()); };
    const auto owned = [&] {
        int coins = Player().GetNumCoins(); // without what the event's steps have brought
        // The steps before the current one are the finished ones: at index 2, the coins of steps 0
        // and 1 are taken off. Otherwise a step completed by the level's points would look like
        // extra pay.
        for (int step = 0; step < event()->GetCurrentEventStepIndex(); step++) {
            for (const EventRewardParameter& reward : event()->Step(step).StepRewards)
                coins -= reward.EventReward == EventRewardType::Coins ? reward.RewardQuantity : 0;
        }
        return std::array{coins, Player().GetNumGreenCash(), Player().GetNumStars(),
                          Service<InventoryService>().SeasonPassCurrency(),
                          event()->StepGoalProgress().TotalProgress()};
    };
    auto expected = owned();
    Play("tap Play\nwin\nwait LevelComplete/Continue");
    // The coins are already in the account while the dialog is open, so the difference is the pay
    // for this level.
    const int earned = owned()[0] - expected[0];
    const int collected =
        event()->CalcLastGameProgressForGoal(*EventManager::Instance()->GetLastLevelEventProgress());
    // With gains of nothing, the comparisons below could pass without showing anything.
    ASSERT_TRUE(earned > 0 && collected > 0);
    // In the order of the array from owned: coins, green cash, stars, season points, event points.
    // The cash grows by as much as the coins.
    const int gains[] = {earned, earned, 1, 1, collected + Bonus};
    for (size_t i = 0; i < expected.size(); i++) expected[i] += gains[i];

    game.Tap("LevelComplete/Continue");
    const auto hasCome = [] {
        const auto* menu = PKXMainMenuMetaController::Instance();
        return menu != nullptr && menu->UpdateState() == GetParam().first;
    };
    for (int frames = 0; !hasCome(); frames++, game.Steps(1)) ASSERT_LT(frames, 2000); // some last one frame
    // The offset counts from the frame in which the step was first seen, so {COINS, 40} is killed
    // 40 frames after that.
    game.Steps(GetParam().second);
    // The second kill shows whether the first start has left something behind that would be paid
    // again.
    for (int kills = 0; kills < 2; kills++) {
        Play("kill\nmenu");
        EXPECT_EQ(owned(), expected);
    }
}

static std::vector<Moment> Moments() {
    using enum MainMenuMetaController::UIUpdateState;
    // Those that last are also cut short in their middle.
    std::vector<Moment> moments{{COINS, 40}, {COINS, 110}, {EVENTS, 1}, {EVENTS, 90}};
    // Offset 0 kills at the start of a step; COINS thus comes three times, at 40, 110 and 0.
    for (const auto step : ValuesOf<MainMenuMetaController::UIUpdateState>()) moments.emplace_back(step, 0);
    return moments;
}
INSTANTIATE_TEST_SUITE_P(Steps, KilledInTheMenu, testing::ValuesIn(Moments()), [](const auto& info) {
    // Test names must differ, and the step alone would not do: COINS_0, COINS_40, COINS_110.
    return std::string(NameOf(info.param.first)) + "_" + std::to_string(info.param.second);
});

TEST_F(MainMenu, ItsCountersFollowTheFlights) {
    EnterMenu(game, 1);
    const int coins = Player().GetNumCoins();
    Play(R"(
        tap Play
        win
        tap LevelComplete/Continue
        wait FlyingStar
        expect Play/Stars 0/1
        expect Bar/Cash 0
        expect Play/Stars 1/1
        wait FlyingCash)");
    // The cash won equals the coins won, so the growth in coins tells what the bar has to show
    // once the cash has landed.
    game.Expect("Bar/Cash", ToText(Player().GetNumCoins() - coins));
}

TEST_F(MainMenu, BoostsAreNotSpentOnATapThatEndsAtTheNoAdsOffer) {
    Play("player 52\nboosts 1 2\nmenu");
    // With this count on record, the tap on Start ends at the no-ads offer.
    DeviceStore::SetInt(AdBreakOverlay::AdBreaksShownKey, 4);
    Play(R"(
        tap Play
        tap LevelSelect/Booster#1
        tap LevelSelect/Start
        tap NoAdsOffer/Close)");
    // The boost was picked before the offer came, yet both are still there; one goes when the
    // level is really entered.
    EXPECT_EQ(Player().GetBoostCount(1), 2);
    Play("level");
    EXPECT_EQ(Player().GetBoostCount(1), 1);
}

TEST_F(MainMenu, QueuedActionsWaitUntilNothingIsOpen) {
    Play("player 5\nmenu\ntap Play\nwait LevelSelect");
    std::string done;
    PopupManager::Instance()->AddtoQueue([&] {
        done += "a";
        MenuDialogs::Instance()->InstantiateWinStreakInfoDialog();
    });
    PopupManager::Instance()->AddtoQueue([&] { done += "b"; });
    // LevelSelect holds up both actions at first. Back closes it, "a" runs and opens a dialog, and
    // that one holds up "b" until Back closes it too.
    for (const char* expected : {"", "a", "ab"}) {
        game.Steps(60);
        EXPECT_EQ(done, expected);
        game.Press(Key::Back);
    }
}

TEST_F(MainMenu, WhatALevelHasBroughtComesBeforeThePull) {
    Play("player 52\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nwait EventBar");
    PopupManager::Instance()->AddtoQueue([] { MenuDialogs::Instance()->InstantiateWinStreakInfoDialog(); });
    for (const char* button : {"RewardDialog/Claim", "WinStreakInfo/OK"}) {
        bool isPullOffered = false;
        // The condition is asked again and again until it is met, so a pull that shows up only
        // briefly on the way is caught as well.
        game.Until(button, [&] {
            isPullOffered |= game.Sees("Claw/Pull");
            return game.CanTap(button);
        });
        EXPECT_FALSE(isPullOffered);
        game.Tap(button);
    }
    game.Tap("Claw/Pull");
}

// The season has not been read yet, and the icons will give way to a pull.
TEST_F(MainMenu, ALevelsSeasonPointsFlyToAnIconInSight) {
    Play("player 37\ntap Play\nwin\ntap LevelComplete/Continue\nwait Bar/Settings");
    bool isInSight = false;
    // The look is taken while the signal is being handled; later the icon may have given way.
    Service<SignalBus>().On<FlourishSignal>().Add(
        *PKXMainMenuMetaController::Instance(),
        [&](const FlourishSignal&) { isInSight = game.Sees("RightButtons/SeasonPassButton"); });
    game.Until("they have come there", [&] { return isInSight; });
}

TEST_F(MainMenu, ComesUpAnewHoweverOftenItIsRestarted) {
    EnterMenu(game, 5);
    // The second round restarts a menu that has itself come out of a restart.
    for (int restarts = 0; restarts < 2; restarts++) {
        const Ref<PKXMainMenuMetaController> before = PKXMainMenuMetaController::Instance();
        RestartHelper::Restart();
        game.Until("it has gone", [&] { return before == nullptr; });
        WaitForMenu(game);
    }
    game.Tap("Play");
}

TEST_F(MainMenu, OnlyTheShopNeedsAConnection) {
    Play(R"(
        settings { "local": { "server": { "offline": true } } }
        player 5
        menu)");
    // The collection goes first to show that the command works offline, so that the missing shop
    // is due to its need of a connection.
    GoToPageCommand().Execute(MenuPage::Collection);
    game.Wait("CollectionPage");
    GoToPageCommand().Execute(MenuPage::Shop);
    game.Steps(30);
    EXPECT_FALSE(game.Sees("ShopPage"));
    EXPECT_FALSE(game.CanTap("Tabs/Home")); // the dialog that says so
}

TEST_F(MainMenu, ShowsTheMagnetAtItsMachineAndReturnsToTheDialogsThatWereOpen) {
    EnterMenu(game, 5);
    BasePopupDialogController& below = MenuDialogs::Instance()->Open("WinStreak/InfoDialog");
    BasePopupDialogController& dialog = MenuDialogs::Instance()->Open("Examples/Gift");
    // The command puts away the open dialogs and is given the one to come back to; its completion
    // brings that one back on top, with the other below it.
    ShowMagnetActivatedCommand().Execute(CharacterSource::AreaClaw, &dialog);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupOpen());
    ClawMachineService::OnMagnetActivatedComplete()();
    EXPECT_EQ(BasePopupDialogController::Top(), &dialog);
    EXPECT_TRUE(below.IsDialogShowing());
    EXPECT_TRUE(MainMenuInputController::Instance()->IsMainMenuOnHomePage());
    EXPECT_FALSE(game.Sees("Feed/Page")); // it was not open before
    dialog.CloseDialog();
    // Run again after the dialog was closed, the completion must not open it anew.
    ClawMachineService::OnMagnetActivatedComplete()();
    EXPECT_FALSE(dialog.IsDialogShowing());
}

TEST_F(MainMenu, WhatOpensLastLiesOnTopAndIsWhatTheBackKeyCloses) {
    EnterMenu(game, 5);
    const BasePopupDialogController* told = nullptr;
    MenuDialogs::Instance()->OnDialogInstantiated.Add(*MenuDialogs::Instance(),
                                                      [&](auto* dialog) { told = dialog; });
    for (const char* below : {"Adverts/AdBreak", "Events/Rewards/Dialog", "Events/Rewards/GiftDialog",
                              "Collection/NewCharacter", "Items/BoosterShop", "WinStreak/InfoDialog"}) {
        SCOPED_TRACE(below);
        MenuDialogs::Instance()->Open("Examples/Gift").CloseDialog(); // it is older than the one below it
        auto& dialog = MenuDialogs::Instance()->Dialog(below);
        // Named with its class, the call runs the base version, without what an override in the
        // dialog's own class would add.
        dialog.BasePopupDialogController::OpenDialog();
        game.Steps(30);
        BasePopupDialogController& last = MenuDialogs::Instance()->Open("Examples/Gift");
        EXPECT_EQ(told, &last);
        game.Steps(5); // it still grows
        game.Press(Key::Back);
        EXPECT_TRUE(!last.IsDialogShowing() && dialog.IsDialogShowing());
        // Opened a second time it has to be on top again, or the tap on its button would not reach
        // it.
        last.OpenDialog();
        game.Tap("Gift/Claim");
        dialog.DestroyDialog(true);
        game.Steps(60);
    }
}

TEST_F(MainMenu, NeverComesInAVersionThatIsTooOld) {
    const std::string file = profile.Folder() + "/remote.json";
    std::ofstream(file) << R"({ "ForcedUpdateMinVersion": { "IOS": "99.0.0" } })";
    game.Allow("No store paths found");
    game.AddSettings(R"({ "links": { "store": "https://example.org/store" }, "remoteConfiguration": ")" +
                     file + R"(" })");
    const auto opened = std::make_shared<std::string>();
    Links::Opened().Add([opened](std::string link) { *opened = link; });
    // Neither Back nor 300 more steps get past the notice; it is still there at the end.
    Play("player 5\ntap UpdateRequired/Button\nkey Back\nsteps 300\nwait UpdateRequired");
    EXPECT_EQ(*opened, "https://example.org/store");
    EXPECT_EQ(PKXMainMenuMetaController::Instance(), nullptr);
}

// Seasons and events are published while somebody's game is open for weeks.
TEST_F(MainMenu, BringsTheLatestConfigurationToAGameThatIsNeverClosed) {
    const std::string file = profile.Folder() + "/remote.json";
    const auto publish = [&file](int news) { std::ofstream(file) << R"({ "News": )" << news << " }"; };
    const auto news = [] { return RemoteConfigStrings::GetString("News"); };
    game.Allow("nobody reads a record called News");
    game.Allow("The file can't be read");
    publish(1);
    game.AddSettings(R"({ "remoteConfiguration": ")" + file + R"(" })");
    EnterMenu(game, 5);
    publish(2);
    // Eight hours asleep are enough to have the file read again.
    Play("sleep 8h\nsteps 120\nmenu");
    EXPECT_EQ(news(), "2");
    std::filesystem::remove(file); // the network comes a little later than the computer wakes
    Play("sleep 8h\nsteps 120\nmenu");
    // When the file cannot be read, the last value stays in force.
    EXPECT_EQ(news(), "2");
    publish(3);
    // No sleep this time: coming back from a level brings the news too.
    Play("tap Play\nwin\ntap LevelComplete/Continue\nmenu");
    EXPECT_EQ(news(), "3");
}

TEST_F(MainMenu, AnOfferStaysAfterAChangeOfMindAndGoesWhenItIsBought) {
    EnterMenu(game);
    ShopDialogs::Instance()->InstantiateInitialOfferDialog();
    // A cancelled purchase leaves the offer open to be tapped again. After the confirmed one the
    // bar still shows 1,000 when 150 steps have passed, and the 2,000 more appear once OK is
    // tapped.
    Play(R"(
        tap InitialOffer/Buy
        tap PurchaseSheet/Cancel
        tap PurchaseFailed/OK
        tap InitialOffer/Buy
        tap PurchaseSheet/Confirm
        wait PurchaseComplete
        steps 150
        expect Bar/Coins 1,000
        tap PurchaseComplete/OK
        gone InitialOffer
        expect Bar/Coins 3,000
        tap Play)");
}

// Each level counts for the event.
TEST_F(MainMenu, IsLockedUntilANewEventGreetsThePlayerWhichItDoesAtOnce) {
    constexpr int AtOnce = 25; // steps; the title takes 15 to dissolve
    for (const int levelsWon : {SomeWayIn, 2000}) {
        MakePlayer(levelsWon);
        DeviceStore::SetText(Common::StatDescriptions::LAST_GAME_MODE, PKXProgressionHandler::GameMode);
        WaitForGame(game);
        bool isLocked = false;
        for (int steps = 0; !PopupManager::Instance()->IsPopupOpen(); steps++, game.Steps(1)) {
            ASSERT_LT(steps, AtOnce);
            // Overwritten at each step, this keeps the last look before the popup opened. Were the
            // popup there from the start, it would stay false and the test would fail.
            isLocked = !MainMenuInputController::Instance()->IsInputEnabled();
        }
        EXPECT_TRUE(isLocked && game.Sees("EventStart")) << levelsWon;
        // SomeWayIn lies before the random levels and 2000 within them, so the greeting is checked
        // on both sides.
        EXPECT_EQ(Player().IsInRandomMode(PKXProgressionHandler::GameMode), levelsWon > SomeWayIn);
        Play("kill 7d");
    }
}
