/*
 * Orders and showcases that bring item shops, unlock dialogs, aiming and win streaks onto the
 * screen. They write counts straight into the device store or go through ProgressionHandler, then
 * let the driver tap its way through the menu or level. Where a showcase ends with a wait, the
 * awaited object is the sign that its scene has been reached.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "common/Items/UnlockDialogs.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/UnderFinger.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "match3/Input/RaycastTile.h"
#include "match3/Powerups/Consumable.h"

namespace Snorb {

namespace {

// Each item number has its own key: "powerups 1 3" stores 3 under the key for number 1.
void SetCount(std::string_view kind, int number, int count) {
    DeviceStore::SetInt(Common::StatDescriptions::Numbered(kind, number), count);
}

// Both streak stats are written together so that they agree.
void SetStreak(int wins) {
    DeviceStore::SetInt(Common::StatDescriptions::BONUS_WIN_STREAK, wins);
    DeviceStore::SetInt(Common::StatDescriptions::TOTAL_WIN_STREAK, wins);
}

void EnterLevel(Driver& driver, int levelsWon) {
    EnterMenu(driver, levelsWon);
    driver.Tap("Play");
    WaitForLevel(driver);
}

// One near the middle of the board.
void TapTarget(Driver& driver) {
    // The search runs from the middle to the end: with 81 tiles it starts at index 40. Earlier
    // tiles are not tried, so the order fails if no valid target follows.
    const Board::TileList& tiles = Board::Instance()->GetAllTiles();
    for (size_t i = tiles.size() / 2; i < tiles.size(); i++) {
        if (!Consumable::IsValidTarget(tiles[i])) continue;
        const Vector2 place = ScreenPlaceOf(*tiles[i]);
        // A tap made too soon could land on something lying over the tile, or reach the board
        // before it accepts a target.
        driver.Until("the board can be touched", [place] {
            const auto* input = As<Match3HandlePlayerClicks>(HandlePlayerClicks::Instance());
            return UnderFinger::At(place) == nullptr && input->TakesTarget();
        });
        return driver.TapAt(place);
    }
    driver.Fail("There is nothing to aim at.");
}

}

// "coins 500", "powerups 1 3" (three hammers), "boosts 2 0", "streak 4": what the player has from now on.
JOURNEY_ORDER(coins) {
    WaitForGame(driver);
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Emptying the purse first makes the result exact: with 1200 coins, "coins 500" spends 1200
    // and adds 500.
    player.SpendCoins("debug", player.GetNumCoins(), "debug");
    player.AddCoins("debug", words.Number(), "debug");
}

JOURNEY_ORDER(powerups) {
    // The number is read in a statement of its own because C++ doesn't fix the order in which
    // arguments are evaluated, and two reads in one call could swap number and count.
    const int number = words.Number();
    SetCount(Common::StatDescriptions::NUM_POWERUP, number, words.Number());
}

JOURNEY_ORDER(boosts) {
    const int number = words.Number();
    // The boost is unlocked whatever the count, so "boosts 2 0" gives one that is unlocked but out
    // of stock.
    SetCount(Common::StatDescriptions::UNLOCKED_BOOST, number, 1);
    SetCount(Common::StatDescriptions::NUM_BOOST, number, words.Number());
}

JOURNEY_ORDER(streak) {
    SetStreak(words.Number());
}

JOURNEY_ORDER(aim) {
    RequireLevel();
    TapTarget(driver);
}

SHOWCASE(Aiming) {
    // The stock is set before the level opens, so that the hammer is there to be used when it is
    // tapped.
    SetCount(Common::StatDescriptions::NUM_POWERUP, 1, 3);
    EnterLevel(driver, 17);
    driver.Tap("Powerups/Hammer");
}

SHOWCASE(PowerupShop) {
    EnterLevel(driver, 17);
    driver.Tap("Powerups/ARROW/Buy");
}

SHOWCASE(BoosterShop) {
    SetCount(Common::StatDescriptions::UNLOCKED_BOOST, 1, 1);
    EnterMenu(driver, 17);
    driver.Tap("Play");
    driver.Tap("Booster#1");
}

SHOWCASE(PowerupUnlocked) {
    // No tap leads to this dialog: it has to come up by itself for the player made here.
    MakePlayer(11);
    driver.Wait("PowerupUnlocked/OK");
}

SHOWCASE(SuperDiscoActive) {
    EnterMenu(driver);
    // Opened straight from its template, so no disco ball has to be earned first.
    Instantiate(*Assets::Template<SuperDiscoBallActiveDialogController>("Items/SuperDiscoActive"))
        ->OpenDialog();
}

SHOWCASE(StreakGift) {
    EnterMenu(driver, 31);
    // The streak is set before Play, so the level is entered with it already in place.
    SetStreak(5);
    driver.Tap("Play");
    driver.Tap("LevelSelect/Start");
    driver.Wait("Parcel/Lid");
}

SHOWCASE(StreakMax) {
    EnterMenu(driver, 31);
    SetStreak(5);
    driver.Tap("Play");
    WinLevel(driver);
    driver.Wait("StreakMax/Multiplier");
}

}
