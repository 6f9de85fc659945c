#include "app/Debug/MadeUpPlayer.h"
#include "app/Events/EventHelper.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"

namespace Snorb {

namespace {

// Days from the Thursday on which a run without a window begins.
constexpr int StreakDay = 1, DealsDay = 5, PicnicDay = 8, MatineeDay = 12;

CollectionEventOrganizer& CurrentEvent() {
    CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId());
    if (event == nullptr) throw std::runtime_error("No collection event runs.");
    return *event;
}

void Collect(int amount) {
    CollectionEventOrganizer& event = CurrentEvent();
    event.AddProgress(amount);
    event.CollectionEventInstance().Save();
    if (event.HasLeaderboardMode())
        event.LeaderboardMode()->UpdateEventProgress(amount, event.IsInLeaderboardMode());
    event.ForceProgressUpdate();
    EventManager::Instance()->RunEventUpdates();
}

void EnterMenuOn(Driver& driver, int day) {
    EnterMenu(driver);
    driver.Pass(TimeSpan::FromDays(day));
    driver.Steps(60);
    WaitForMenu(driver);
}

void OpenOn(Driver& driver, int day, std::string_view icon) {
    EnterMenuOn(driver, day);
    driver.Tap(icon);
    driver.Steps(90);
}

void JoinLeaderboard(Driver& driver) {
    EnterMenu(driver);
    Collect(CurrentEvent().GetTotalCumulativeStepProgressRequired() + 40);
    driver.Steps(60);
    WaitForMenu(driver);
    driver.Wait("RankBar");
    driver.Steps(120);
    WaitForMenu(driver);
}

// For those that are not in the calendar.
void RunBesides(const std::string& definition) {
    EventManager::Instance()->AddLocalEvent(
        *Assets::Load<BaseEventDataAsset>("Events/Definitions/" + definition));
}

void ShowRewards(
    Driver& driver,
    const std::function<void(EventDialogFactory&, EventRewardDialogDone, EventRewardList)>& open) {
    using enum EventRewardType;
    EnterMenu(driver);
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
    Collect(words.Number());
}

// "event Stones": that definition runs, too, until the game is restarted.
JOURNEY_ORDER(event) {
    RunBesides(words.Next());
}

SHOWCASE(EventStart) {
    MakePlayer(SomeWayIn);
    driver.Wait("EventStart");
    driver.Steps(60);
}

SHOWCASE(EventIcons) {
    MakePlayer(80);
    WaitForMenu(driver);
    driver.Pass(TimeSpan::FromDays(StreakDay));
    RunBesides("Stones");
    RunBesides("Buddy");
    driver.Steps(60);
    WaitForMenu(driver);
}

SHOWCASE(EventSteps) {
    EnterMenu(driver);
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
    OpenOn(driver, 0, "EventBar");
    driver.Tap("CollectionEvent/Leaderboard");
    driver.Steps(60);
}

SHOWCASE(EventLeaderboardStart) {
    EnterMenu(driver);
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
    driver.Pass(TimeSpan::FromHours(84));
    driver.Wait("EventResults");
    driver.Steps(150);
}

SHOWCASE(EventStreakCup) {
    EnterMenuOn(driver, StreakDay);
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
    EnterMenu(driver);
    RunBesides("Stones");
    driver.Wait("Stones");
    driver.Steps(60);
}

SHOWCASE(EventBuddy) {
    EnterMenu(driver);
    RunBesides("Buddy");
    driver.Wait("BringABuddy");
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
