/*
 * Registers the journey orders and showcases that bring the menu into a state worth looking at.
 * Each showcase first gets a player going, through EnterMenu, a written journey or MakePlayer, and
 * then taps or opens what it is to show.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/UndisturbedPlayer.h"
#include "app/Navigation/MenuDialogs.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

// UpdateLives takes a difference, not a total: with 5 lives and 0 wanted, it gets -5. The timer is
// updated afterwards, so it sees the new count.
static void SetLives(int lives) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    player.UpdateLives(lives - player.GetNumLives(), "debug");
    NewLivesTimerManager::Instance()->UpdateState();
}

JOURNEY_ORDER(lives) {
    // SetLives uses the player's progression at once, so the game must be up first.
    WaitForGame(driver);
    SetLives(words.Number());
}

JOURNEY_ORDER(popups) {
    LeaveUndisturbed(false);
}

SHOWCASE(Home) {
    EnterMenu(driver);
}

SHOWCASE(LevelSelect) {
    EnterMenu(driver, 11);
    driver.Tap("Play");
}

SHOWCASE(LevelSelectStreak) {
    EnterMenu(driver);
    driver.Tap("Play");
}

SHOWCASE(LevelSelectTopStreak) {
    Journey("player 53\nstreak 7\nmenu", "LevelSelectTopStreak").Play(driver);
    // Added before the tap, so the bonus is there when the dialog opens.
    Container::App().Get<InventoryService>().AddEventBonus(12);
    driver.Tap("Play");
}

// More of everything than a player will ever have.
SHOWCASE(HomeRich) {
    Journey("player 199\nstreak 12345\nmenu\ncoins 1999999999\ncash 1999990000\nsteps 60", "HomeRich")
        .Play(driver);
}

SHOWCASE(WinStreakLocked) {
    // The tap is that of WinStreakInfo; the 11 given to EnterMenu makes the difference.
    EnterMenu(driver, 11);
    driver.Tap("LevelPanel/WinStreak");
}

SHOWCASE(WinStreakLost) {
    Journey("player 53\nstreak 3\nmenu\ntap Play\nlose\nwait LostStreak/Pim", "WinStreakLost").Play(driver);
}

SHOWCASE(OutOfLives) {
    EnterMenu(driver);
    SetLives(0);
    driver.Tap("LevelPanel/Lives");
}

SHOWCASE(NoConnection) {
    EnterMenu(driver);
    MenuDialogs::Instance()->InstantiateInternetConnectionLostDialog(&driver);
}

SHOWCASE(UpdateRequired) {
    driver.AddSettings(R"({ "links": { "store": "https://example.org/store" } })");
    // The minimum is in place before the player is made.
    Assets::AddFile("remote/ForcedUpdateMinVersion.json", R"({ "Android": "99", "IOS": "99" })");
    MakePlayer(SomeWayIn);
    driver.Wait("UpdateRequired");
}

SHOWCASE(WinStreakInfo) {
    EnterMenu(driver);
    driver.Tap("LevelPanel/WinStreak");
}

}
