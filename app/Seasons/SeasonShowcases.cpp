/*
 * Brings the game into known states of the season and opens the screen to be shown. Most showcases
 * go through EnterSeason, which makes a player, waits for the season and gives points and tokens;
 * claims, purchases and pulls then go straight to the services, and the screen opens by a tap or
 * through SeasonDialogs. The journey orders give a journey the same waiting and the same gifts as
 * single words.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/Service.h"
#include "app/Navigation/SeasonDialogs.h"
#include "engine/Journeys/Journey.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

static void WaitForSeason(Driver& driver) {
    WaitForMenu(driver);
    // Any state but UnInitialized ends this wait, so it does not promise that a season was found.
    driver.Until("the season is known", [] {
        return Service<SeasonProgressService>().State() != SeasonProgressServiceState::UnInitialized;
    });
    // The menu may have become busy while the season was awaited, so it is waited for once more.
    WaitForMenu(driver);
}

static void WaitOutToasts(Driver& driver) {
    // A fixed number of steps, not a condition: toasts raised by gifts and claims get this long to
    // pass before the next tap.
    driver.Steps(720);
}

static void AddTokens(int tokens) {
    Service<InventoryService>().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, tokens);
}

static void EnterSeason(Driver& driver, int points = 0, int tokens = 0) {
    MakePlayer(SomeWayIn);
    WaitForSeason(driver);
    Service<InventoryService>().AddSeasonPassCurrency(points);
    AddTokens(tokens);
}

static void ClaimSteps(int steps) {
    const int seasonId = SeasonProgressService::SeasonIndexCache();
    // Steps count from 0, so ClaimSteps(4) claims steps 0 to 3.
    for (int step = 0; step < steps; step++) {
        Service<SeasonPassService>().ClaimReward(seasonId, SeasonPassRewardType::Free, step);
        // The premium side is claimed just while the VIP pass is active. A showcase that wants
        // both sides must buy the pass before it calls ClaimSteps.
        if (InventoryService::IsSeasonPassVipActiveCache())
            Service<SeasonPassService>().ClaimReward(seasonId, SeasonPassRewardType::Vip, step);
    }
}

// "season" waits until it is known and the menu is idle. The others give the player so many more.
JOURNEY_ORDER(season) {
    WaitForSeason(driver);
}

JOURNEY_ORDER(points) {
    // This waits for the game and not for the season. A journey that depends on the season gives
    // the "season" order first.
    WaitForGame(driver);
    Service<InventoryService>().AddSeasonPassCurrency(words.Number());
}

JOURNEY_ORDER(tokens) {
    WaitForGame(driver);
    AddTokens(words.Number());
}

JOURNEY_ORDER(tickets) {
    WaitForGame(driver);
    Service<InventoryService>().AddLastChanceCurrency(words.Number());
}

// ---- the pass

SHOWCASE(SeasonButtons) {
    EnterSeason(driver, 7, 5);
}

SHOWCASE(SeasonPass) {
    EnterSeason(driver, 7);
    ClaimSteps(4);
    driver.Tap("SeasonPassButton");
}

SHOWCASE(SeasonPassBonusChest) {
    EnterSeason(driver, 95);
    // Bought before the claims, so that each of the 24 steps gives its free and its premium
    // reward, 48 claims in all.
    Service<SeasonPassService>().PurchaseSeasonPassVip();
    ClaimSteps(24);
    WaitOutToasts(driver);
    driver.Tap("SeasonPassButton");
    // The scroll brings the chest's claim button into reach, and the swipe then moves the track on
    // from there.
    driver.ScrollTo("Track", "BonusChest/Claim");
    driver.Swipe("Track", {0, 300});
}

SHOWCASE(SeasonPassOffer) {
    EnterSeason(driver);
    driver.Tap("SeasonPassButton");
    driver.Tap("Heads/Activate");
}

SHOWCASE(SeasonIntro) {
    EnterSeason(driver);
    SeasonDialogs::Instance()->InstantiateSeasonPassIntroDialog();
}

SHOWCASE(SeasonEndReminder) {
    EnterSeason(driver);
    SeasonDialogs::Instance()->InstantiateSeasonPassEndReminderDialog();
}

SHOWCASE(SeasonRewards) {
    EnterSeason(driver, 14);
    ClaimSteps(6);
    SeasonDialogs::Instance()->InstantiateSeasonPassRewardDialog();
}

SHOWCASE(SeasonTokenConversion) {
    EnterSeason(driver, 0, 85);
    SeasonDialogs::Instance()->InstantiateSeasonPassTokenConversionDialog();
}

// ---- the claws

static void OpenSeasonClaw(Driver& driver) {
    EnterSeason(driver, 0, 45);
    // Two prizes are picked through the service before the claw is opened, so the screen starts
    // with pulls already made.
    for (int pull = 0; pull < 2; pull++)
        Service<InventoryService>().PickSeasonPrize(SeasonProgressService::SeasonIndexCache(), false, false);
    WaitOutToasts(driver);
    driver.Tap("SeasonButton");
}

SHOWCASE(SeasonClaw) {
    OpenSeasonClaw(driver);
}

SHOWCASE(SeasonCollection) {
    OpenSeasonClaw(driver);
    driver.Tap("SeasonCollectionModal/Tabs/Collection");
}

SHOWCASE(SeasonOdds) {
    OpenSeasonClaw(driver);
    driver.Tap("SeasonCollectionModal/ShowOdds");
}

SHOWCASE(LastChanceClaw) {
    // The last chance claw is entered from the plain menu, without EnterSeason's wait for a season
    // or its gifts.
    EnterMenu(driver);
    driver.Tap("LastChanceButton");
}

SHOWCASE(LastChanceCollection) {
    EnterMenu(driver);
    Service<InventoryService>().PickLastChancePrize(false);
    WaitOutToasts(driver);
    driver.Tap("LastChanceButton");
    driver.Tap("LastChanceModal/Tabs/Collection");
}

}
