/*
 * Puts the season pass event into chosen states so that its dialogs can be looked at without
 * playing up to them. Most showcases go through one helper that enters the menu, adds the event,
 * starts the pass and sets its progress; they then tap their way to the dialog in question. The
 * journey order does the same in two separate steps.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"

namespace Snorb {

// It is not in the calendar.
static void AddCarnival() {
    EventManager::Instance()->AddLocalEvent(*Assets::Load<BaseEventDataAsset>("Events/Definitions/Carnival"));
}

// The order matters: the event must be added before its start dialog can be tapped, and the
// organizer exists only once the pass runs, hence the wait before it is dereferenced.
static SeasonPassEventOrganizer& BeginCarnival(Driver& driver, int progress) {
    EnterMenu(driver);
    AddCarnival();
    driver.Tap("PassStart/Start");
    driver.Until("the pass runs", [] { return SeasonPassEventOrganizer::First() != nullptr; });
    SeasonPassEventOrganizer::First()->AddProgress(progress);
    WaitForMenu(driver);
    return *SeasonPassEventOrganizer::First();
}

// "carnival" runs the kit's season pass, "carnival 5" moves it on.
JOURNEY_ORDER(carnival) {
    WaitForGame(driver);
    if (words.IsEmpty()) return AddCarnival();
    // Progress needs a running pass; the number is added to what is there, so "carnival 5" twice
    // gives 10 more.
    if (SeasonPassEventOrganizer::First() == nullptr)
        throw std::invalid_argument("the carnival has not begun");
    SeasonPassEventOrganizer::First()->AddProgress(words.Number());
}

SHOWCASE(PassEventStart) {
    EnterMenu(driver);
    // The helper is not used here, as it would tap the start dialog away.
    AddCarnival();
    driver.Wait("PassStart");
}

SHOWCASE(PassEvent) {
    BeginCarnival(driver, 10);
    driver.Tap("PassIcon");
}

SHOWCASE(PassEventLoop) {
    // The purchase's success is reported directly, so the premium pass is active without a visit
    // to the store.
    BeginCarnival(driver, 47).OnIAPSuccess("seasonpass", true);
    driver.Tap("PassIcon");
}

SHOWCASE(PassEventInstructions) {
    BeginCarnival(driver, 0);
    driver.Tap("PassIcon");
    driver.Tap("PassDialog/Info");
}

SHOWCASE(PassEventPremium) {
    BeginCarnival(driver, 0);
    driver.Tap("PassIcon");
    driver.Tap("PassDialog/Activate");
}

SHOWCASE(PassEventReminder) {
    BeginCarnival(driver, 35);
    driver.Tap("PassIcon");
    driver.Wait("PassReminder");
}

SHOWCASE(PassEventRewards) {
    BeginCarnival(driver, 35).CollectAllRewards();
    driver.Steps(240);
}

// More kinds than there is room for.
SHOWCASE(PassEventManyRewards) {
    using enum EventRewardType;
    // Fourteen kinds of 30 each, handed straight to the reward dialog, so the pass itself can stay
    // at progress 0.
    EventRewardList rewards;
    for (const EventRewardType kind :
         {Coins, Lives, InfiniteLives, Rockets, InfiniteRockets, Bombs, InfiniteBombs, DiscoBalls,
          InfiniteDiscoBalls, Hammers, HorizontalSweepers, VerticalSweepers, Shufflers, x2Multiplier})
        rewards.push_back(EventRewardParameter::Of(kind, 30));
    const SeasonPassEventDataAsset& pass = BeginCarnival(driver, 0).EventData();
    EventDialogFactory::Instance()->CreateSeasonPassEventRewardDialog(
        {}, pass.RewardClaimDialogKey(), rewards, pass.EventTitleText(), true, "default");
    driver.Steps(240);
}

}
