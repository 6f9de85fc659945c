/*
 * Stages event screens one at a time, as a made-up player would meet them on a chosen day of the
 * calendar. As a rule a showcase goes through BeginOn, by itself or inside EnterMenuOn, OpenOn,
 * JoinLeaderboard or ShowRewards, then adds progress or taps an icon, and lets some steps pass for
 * what has opened. That order is needed: Collect and Title ask for the running collection event,
 * which hangs on where BeginOn has put the clocks.
 */
#include "app/Adverts/EventProgressAdsService.h"
#include "app/Debug/MadeUpPlayer.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/X2MultiplierTimer.h"
#include "engine/Assets/Assets.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "engine/Time/Clock.h"
#include "player/Events/EventHelper.h"

namespace Snorb {

namespace {

// The calendar comes round every six weeks. These are days from the Thursday of a green week.
constexpr int CalendarDays = 42, GreenDay = 0, StreakDay = 1, DealsDay = 5, PicnicDay = 8, MatineeDay = 12;
constexpr int SuperDiscoLevels = 300;

// Before the first step: the clocks go on to the next such day, so that it does not matter when the game is started.
void BeginOn(Driver& driver, int day, int levelsWon = SomeWayIn) {
    const DateTime morning = DateTime::Parse("01/01/2026 12:00 PM", EventTime::DATETIME_FORMAT)->AddDays(day);
    const int64_t round = TimeSpan::FromDays(CalendarDays).Ticks();
    MakePlayer(levelsWon);
    // C++ gives a remainder the sign of its dividend, so a morning in the past yields a negative
    // one; adding a round and taking the remainder again brings it to at least 0 and below 42
    // days. If that morning was 50 days ago, -50 becomes -8, then 34, and the clocks land 84 days
    // after it, on the same day of the calendar.
    driver.Pass(TimeSpan::FromTicks(((morning - Clock::UtcNow()).Ticks() % round + round) % round));
}

// Throws where no collection event runs, so that a showcase on a wrong day ends with a message and
// not on a null pointer.
CollectionEventOrganizer& CurrentEvent() {
    CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId());
    if (event == nullptr) throw std::invalid_argument("no collection event runs");
    return *event;
}

// The amount goes to the steps and, where there is one, to the leaderboard before the updates are
// forced, so that these find both already changed.
void Collect(int amount) {
    CollectionEventOrganizer& event = CurrentEvent();
    event.AddProgress(amount);
    event.CollectionEventInstance().Save();
    if (event.HasLeaderboardMode())
        event.LeaderboardMode()->UpdateEventProgress(amount, event.IsInLeaderboardMode());
    event.ForceProgressUpdate();
    EventManager::Instance()->RunEventUpdates();
}

void EnterMenuOn(Driver& driver, int day, int levelsWon = SomeWayIn) {
    BeginOn(driver, day, levelsWon);
    WaitForMenu(driver);
}

void OpenOn(Driver& driver, int day, std::string_view icon) {
    EnterMenuOn(driver, day);
    driver.Tap(icon);
    driver.Steps(90);
}

void JoinLeaderboard(Driver& driver) {
    EnterMenuOn(driver, GreenDay);
    // The total of all steps is enough even from no progress, and 40 go beyond it: with 500
    // required, 540 are collected. The rank bar waited for below needs the steps completed.
    Collect(CurrentEvent().GetTotalCumulativeStepProgressRequired() + 40);
    driver.Steps(60);
    WaitForMenu(driver);
    driver.Wait("RankBar");
    driver.Steps(120);
    WaitForMenu(driver);
}

// For those that are not in the calendar.
void RunBesides(const std::string& definition) {
    // "Stones" loads Events/Definitions/Stones; a name without such an asset throws, which shows a
    // mistyped order at once.
    auto* event = Assets::Load<BaseEventDataAsset>("Events/Definitions/" + definition);
    if (event == nullptr) throw std::invalid_argument("there is no event \"" + definition + "\"");
    EventManager::Instance()->AddLocalEvent(*event);
}

// Enters the menu on a green day before it calls open, since the callers' Title() needs a running
// event. The callback for the dialog's end does nothing.
void ShowRewards(
    Driver& driver,
    const std::function<void(EventDialogFactory&, EventRewardDialogDone, EventRewardList)>& open) {
    using enum EventRewardType;
    EnterMenuOn(driver, GreenDay);
    open(*EventDialogFactory::Instance(), [](auto&&...) {},
         {EventRewardParameter::Of(Coins, 1500), EventRewardParameter::Of(InfiniteLives, 90),
          EventRewardParameter::Of(Hammers, 2), EventRewardParameter::Of(InfiniteBombs, 15)});
    driver.Steps(150);
}

const LocalisedText& Title() {
    return CurrentEvent().BaseEventData().EventTitleText();
}

}

// As if levels had brought the current collection event so much.
JOURNEY_ORDER(collect) {
    WaitForGame(driver);
    Collect(words.Number());
}

// "event Stones": that definition runs, too, until the game is restarted.
JOURNEY_ORDER(event) {
    WaitForGame(driver);
    RunBesides(words.Next());
}

SHOWCASE(EventStart) {
    // BeginOn without the WaitForMenu that EnterMenuOn would add, because the EventStart dialog
    // itself is what is waited for.
    BeginOn(driver, GreenDay);
    driver.Wait("EventStart");
    driver.Steps(60);
}

SHOWCASE(EventIcons) {
    EnterMenuOn(driver, StreakDay, SuperDiscoLevels);
    // The multiplier, Stones and Buddy do not come with the chosen day, so each is started by
    // hand.
    GiveReward::Give(EventRewardParameter::Of(EventRewardType::x2Multiplier, 30), "", "", "");
    X2MultiplierTimer::Instance()->StartTimer();
    RunBesides("Stones");
    RunBesides("Buddy");
    driver.Steps(60);
    WaitForMenu(driver);
}

SHOWCASE(EventSteps) {
    EnterMenuOn(driver, GreenDay);
    Collect(150);
    driver.Steps(60);
    WaitForMenu(driver);
    driver.Tap("EventBar");
    driver.Steps(60);
}

SHOWCASE(EventStepsYellow) {
    OpenOn(driver, DealsDay, "EventBar");
}
SHOWCASE(EventStepsPropeller) {
    OpenOn(driver, MatineeDay, "EventBar");
}

SHOWCASE(EventPrizes) {
    OpenOn(driver, GreenDay, "EventBar");
    driver.Tap("CollectionEvent/Leaderboard");
    driver.Steps(60);
}

SHOWCASE(EventLeaderboardStart) {
    EnterMenuOn(driver, GreenDay);
    CurrentEvent().LeaderboardMode()->ShowStartingDialog();
    driver.Steps(60);
}

SHOWCASE(EventRankBar) {
    JoinLeaderboard(driver);
}

SHOWCASE(EventLeaderboard) {
    JoinLeaderboard(driver);
    driver.Tap("RankBar");
    driver.Steps(150);
}

SHOWCASE(EventLeaderboardInfo) {
    JoinLeaderboard(driver);
    driver.Tap("RankBar");
    driver.Tap("EventLeaderboard/Help");
    driver.Steps(60);
}

SHOWCASE(EventResults) {
    JoinLeaderboard(driver);
    // From noon on Thursday, where BeginOn has put the clocks, 84 hours lead to the midnight
    // between Sunday and Monday at least; the results are waited for after that.
    driver.Pass(TimeSpan::FromHours(84));
    driver.Wait("EventResults");
    driver.Steps(150);
}

SHOWCASE(EventStreakCup) {
    EnterMenuOn(driver, StreakDay);
    // Goes to the cup's own leaderboard, as Collect would add to the current collection event
    // instead.
    EventManager::FindOrganizer("HotStreakCup")->LeaderboardMode()->UpdateEventProgress(3, true);
    driver.Tap("StreakIcon");
    driver.Steps(150);
}

SHOWCASE(EventDeals) {
    OpenOn(driver, DealsDay, "DealsIcon");
}
SHOWCASE(EventSale) {
    OpenOn(driver, PicnicDay, "PicnicIcon");
}

SHOWCASE(EventMatinee) {
    OpenOn(driver, MatineeDay, "MatineeIcon");
    driver.Tap("Matinee/Step1/Gift");
}

SHOWCASE(EventInitialOffer) {
    EnterMenu(driver, 60);
    driver.Tap("ExplorerIcon");
    driver.Steps(60);
}

SHOWCASE(EventStones) {
    EnterMenuOn(driver, GreenDay);
    RunBesides("Stones");
    driver.Wait("Stones");
    driver.Steps(60);
}

SHOWCASE(EventBuddy) {
    EnterMenuOn(driver, GreenDay);
    RunBesides("Buddy");
    driver.Wait("BringABuddy");
    driver.Steps(60);
}

SHOWCASE(EventFlight) {
    EnterMenuOn(driver, GreenDay, 10);
    RunBesides("StonesBar");
    driver.Tap("Stones/Play");
    WinLevel(driver);
    driver.Tap("LevelComplete/Continue");
    // Ends as soon as Haul is there, with no further steps, so that it is caught at its beginning.
    driver.Wait("Haul");
}
SHOWCASE(EventAdvertOffer) {
    EnterMenuOn(driver, GreenDay);
    Collect(20);
    WaitForMenu(driver);
    // Four wins are only reported to the service, so that a single level has to be played before
    // the offer.
    for (int win = 0; win < 4; win++) Container::App().Get<EventProgressAdsService>().LevelCompleted();
    driver.Tap("Play");
    WinLevel(driver);
    driver.Wait("AdvertOffer/Watch");
    driver.Steps(120);
}
SHOWCASE(EventSuperDisco) {
    EnterMenuOn(driver, GreenDay, SuperDiscoLevels);
    driver.Tap("SuperDiscoIcon");
    driver.Steps(60);
}

SHOWCASE(EventReward) {
    ShowRewards(driver, [](auto& factory, auto done, auto rewards) {
        factory.CreateEventRewardDialog(done, rewards, Title(), false, "");
    });
}

SHOWCASE(EventGift) {
    ShowRewards(driver, [](auto& factory, auto done, auto rewards) {
        factory.CreateInteractableEventRewardDialog(done, rewards, Title(), false, 1, "");
    });
}

SHOWCASE(EventChest) {
    ShowRewards(driver, [](auto& factory, auto done, auto rewards) {
        factory.CreateChestEventRewardDialog(done, rewards, Title(), false, "CHEST", ChestRewardType::Gold,
                                             "");
    });
}

}
