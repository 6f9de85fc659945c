/*
 * Plays scripted sessions of timed events and their leaderboards while connections, records,
 * clocks and processes fail, then compares coin balances, scores and visible dialogs with what one
 * undisturbed run would give. A test mostly brings the player to the menu, reads the balance,
 * changes the server or the published records, and drives the game by scripts of one command per
 * line. The game object, the event singletons and the device's store are shared by these steps, so
 * their order matters: a balance is read after the coins that should not count and before those
 * that should.
 */
#include "app/Navigation/EventDialogs.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Popups/PopupManager.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "local/Server/BuiltInServerSettings.h"
#include "player/Events/EventCalendar.h"
#include "player/Events/EventHelper.h"
#include "player/Events/LeaderboardScoreHelper.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

#include <fstream>

using namespace Snorb;

// Nothing is paid or counted twice and nothing is lost, whatever becomes of the server or the app.
class EventMishaps : public GameFixture {
protected:
    static inline const std::string Id = "CollectionEvent_Green_104";
    // Expected gains over a balance read earlier. A run that collects 9000 and then wins the board
    // gains 2200 + 3000 = 5200; one whose balance is read after Join gains only the 3000.
    static constexpr int StepCoins = 2200, FirstPrizeCoins = 3000;

    static int Coins() { return ProgressionHandler::Instance()->GetNumCoins(); }
    // Looks the event up anew at each call and does not check for null, so it may be called only
    // while the event is loaded. AwaitNextCup shows that a lookup can find nothing.
    static EventLeaderboardMode& Mode() { return *EventManager::FindOrganizer(Id)->LeaderboardMode(); }
    void Server(std::string_view faults) {
        game.Allow("Error storing objects");
        // The argument is the inside of a JSON object without its braces; doubled braces in the
        // pattern stand for single ones. "offline": true thus becomes {"local": {"server": {
        // "offline": true }}}.
        game.AddSettings(Format(R"({{"local": {{"server": {{ {0} }}}}}})", faults));
    }
    // Leaves the player on the board with a score of 9000 and the coins of the steps already paid,
    // so a balance read afterwards grows only by the prize.
    void Join() {
        EnterMenu(game);
        Play("collect 9000\nmenu\nwait RankBar\nmenu");
    }
    // An event in the first week of that month.
    static std::string HarvestIn(std::string_view month, int requiredLevel = 0,
                                 std::string_view id = "Harvest") {
        // With "01/2026" the event runs from 01/01/2026 to 08/01/2026, day first, which is seven
        // days. Its only step has a goal of 1, so a single win fills it, and it pays 70 coins, the
        // amount that tests look for. As rewards are not given automatically, the filled step
        // stays open until it is collected or the event ends.
        return Format(R"({{ "Event_{2}": {{
            "_eventID": "{2}", "_eventDataType": "CollectionEventDataAsset", "_eventTitleText": "Events/title_stones",
            "_startTimeUTC": "01/{0} 8:00 AM", "_endTimeUTC": "08/{0} 8:00 AM", "_requiredLevel": {1},
            "_iconLocation": "LEFT", "_eventIconKey": "StonesIcon", "_eventDialogKey": "StonesDialog",
            "_eventGoal": "CompleteLevels", "_automaticallyGiveRewards": false, "_eventRewardBaseModifierEntries": [],
            "_eventSteps": [{{ "_stepGoal": 1, "_stepRewards": [
                {{ "EventReward": "Coins", "RewardQuantity": 70 }},
                {{ "EventReward": "InfiniteLives", "RewardQuantity": 30 }}] }}] }} }})",
                      month, requiredLevel, id);
    }
    // As a menu does that opens.
    static void Publish(const std::string& records) {
        // The records have to be applied before the manager is initialized, or it would build its
        // events from the previous ones.
        RemoteConfiguration::Apply(Json::Parse(records));
        EventManager::Instance()->Initialize(true);
    }
    // That of this month, with these members besides or in place of its own.
    static void PublishHarvest(const std::string& members) {
        // The event is changed as a value of its own and then set back into the records; without
        // that last step the changes would be lost. A member is replaced whole: a new
        // "_eventSteps" drops the step of 70 coins, while "_repeatCooldown", which the pattern
        // lacks, is added.
        Json records = Json::Parse(HarvestIn("01/2026")), harvest = records["Event_Harvest"];
        const Json changes = Json::Parse(members);
        for (const auto& [name, value] : changes.Members()) harvest.Set(name, value);
        records.Set("Event_Harvest", harvest);
        Publish(records.ToText());
    }
    template <class T>
    void Await(Task<T> task) {
        // Runs the game until the task has stopped. How the task ended is not looked at, so
        // callers check the scores or the board afterwards.
        game.Until("the server has answered", [&] { return !task.IsRunning(); });
    }
};

TEST_F(EventMishaps, WhoHasBegunAnEventIsPaidThoughItsRecordIsGone) {
    EnterMenu(game);
    Publish(HarvestIn("01/2026"));
    Play("wait StonesIcon\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nexpect StonesIcon/Badge 1\n"
         "restart 1d\nmenu\nexpect StonesIcon/Badge 1");
    // Read after the level's own coins have come in and before the end, so the difference is the
    // step's 70 alone. The restarts of one and seven days add up to eight, one more than the event
    // lasts.
    const int coins = Coins();
    Play("restart 7d\nmenu\ngone StonesIcon");
    EXPECT_EQ(Coins(), coins + 70);
}

TEST_F(EventMishaps, AnOperatorsRepeatingEventPaysItsStepsThoughItsNextRunHasBegun) {
    EnterMenu(game);
    // The cooldown is one minute. Eight days therefore reach past the seven of the first run and
    // into the next, while the first run's step is still unpaid.
    PublishHarvest(R"({"_repeatCooldown": "0.00:01:00", "_repeatAmount": -1,
                       "_leaderboardModeEventId": "LeaderboardMode_Harvest"})");
    Play("wait StonesIcon\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nexpect StonesIcon/Badge 1");
    const int coins = Coins();
    Play("pass 8d\nsteps 1200\nmenu");
    EXPECT_EQ(Coins(), coins + 70);
}

TEST_F(EventMishaps, AnOperatorsEventStandsBesideTheWeeksOwn) {
    EnterMenu(game);
    PublishHarvest(R"({"_endTimeUTC": "03/01/2026 8:00 AM", "_automaticallyGiveRewards": true,
                       "_eventDialogKey": "GreenEventDialog", "_leaderboardModeEventId": "LeaderboardMode_Harvest"})");
    Play("wait StonesIcon\nmenu");
    // Both events are running here, and the published one must not take the place of the week's
    // own as the current event.
    EXPECT_EQ(EventHelper::CurrentEventId(), Id);
    // Sixty steps go by before the leaderboard button is looked for, so that one which turns up
    // late would be noticed. The win then has to pay its step, and the streak's cup must still
    // open with the player's own row.
    Play(R"(
        tap StonesIcon
        steps 60
        gone CollectionEvent/Leaderboard
        tap CollectionEvent/Close
        tap Play
        win
        tap LevelComplete/Continue
        tap RewardDialog/Claim
        menu
        tap StreakIcon
        wait StreakCup/Own)");
}

TEST_F(EventMishaps, AnOperatorsEventNamesItsGoalAndIsReadyUntilItsGiftIsTaken) {
    EnterMenu(game);
    // The first goal of 1 gives the number in the dialog's sentence and is met by one win. The
    // second, of 4000, keeps the event on the menu afterwards, so the missing Ready mark tells
    // that the gift was taken and not that the event is over.
    PublishHarvest(
        R"({"_automaticallyGiveRewards": true, "_eventGoal": "RedGems", "_gameMode": "Match3", "_eventSteps": [
        { "_stepGoal": 1, "_stepRewards": [{ "EventReward": "Coins" }] },
        { "_stepGoal": 4000, "_stepRewards": [{ "EventReward": "Coins" }] }]})");
    Play(R"(
        wait StonesIcon
        menu
        tap StonesIcon
        expect Stones/Words Collect 1 red piece for the next gift!
        tap Stones/Close
        tap Play
        win
        tap LevelComplete/Continue
        tap RewardDialog/Claim
        menu
        gone StonesIcon/Plate/Ready)");
}

// The menu is locked until a prize was shown.
TEST_F(EventMishaps, APrizeIsShownThoughAnOperatorsOrderOfPopupsLeavesItOut) {
    EnterMenu(game);
    RemoteConfiguration::Apply(
        Json::Parse(R"({"POPUP_ORDERING_DATA": {"PopupKeysInOrder": ["GreenEventStart", "SaleEvent"]}})"));
    // The first step of the week's event needs 40, so 39 and one win reach it. Its reward dialog
    // is not in the order applied above, yet it must come up, or the menu would stay locked.
    Play("collect 39\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\ntap RewardDialog/Claim\nmenu");
}

TEST_F(EventMishaps, AnOperatorsOrderOfPopupsThatLeavesOutAnEventKeepsNobodyFromPlaying) {
    const std::string file = std::string(profile.Folder()) + "/remote.json";
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before the settings name it. Given by file and before the first menu, the order holds for
    // the restart as well.
    std::ofstream(file) << R"({"POPUP_ORDERING_DATA": {"PopupKeysInOrder": ["SaleEvent"]}})";
    game.AddSettings(Format(R"({{"remoteConfiguration": "{0}"}})", file));
    EnterMenu(game);
    // After seven days another event is due to announce itself, and its popup is missing from the
    // order. The menu must come free nevertheless.
    Play("restart 7d\nmenu\ntap Play");
}

TEST_F(EventMishaps, WhoIsOnAnotherPageAtTheEndFindsTheRewardsOfTwoEventsAtHome) {
    EnterMenu(game);
    Json both = Json::Parse(HarvestIn("01/2026"));
    // HarvestIn returns an object around the event, so the inner record is taken out and set
    // beside the first. Both have a goal of 1, and one win fills both; hence the two claims once
    // the player is back at Home.
    both.Set("Event_Gather", Json::Parse(HarvestIn("01/2026", 0, "Gather"))["Event_Gather"]);
    Publish(both.ToText());
    Play("wait StonesIcon\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\ntap Tabs/Collection\npass "
         "8d\nsteps 60\ntap Tabs/Home\ntap RewardDialog/Claim\ntap RewardDialog/Claim\nmenu");
}

TEST_F(EventMishaps, WhoHasYetToBeginAnEventFollowsItsLatestRecordAndMayFinishIt) {
    EnterMenu(game);
    // The required level lies one above SomeWayIn, so the event is published but not yet begun.
    // Its record is then moved from February to January and at last withdrawn. The win that
    // follows must still open it by the January dates, and a restart must keep it.
    Publish(HarvestIn("02/2026", SomeWayIn + 1));
    Publish(HarvestIn("01/2026", SomeWayIn + 1)); // the month was wrong
    Publish("{}");
    Play("menu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nwait StonesIcon\nmenu\nrestart "
         "1d\nmenu\nwait StonesIcon");
}

// The store still has to approve it.
constexpr const char* OrderFromPicnic = R"(settings {"local": {"store": {"outcome": "Defer"}}}
    player 40
    menu
    restart 8d
    menu
    tap PicnicIcon
    tap Offer1/Buy
    tap PurchaseSheet/Confirm
    tap PurchaseDeferred/OK)";

TEST_F(EventMishaps, AnOfferPaysWhatWasOrderedThoughItIsAnotherOrGoneByThen) {
    Play(OrderFromPicnic);
    Play(R"(
        tap Offer2/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseDeferred/OK
        tap PicnicSale/Close)");
    // Read while both orders await approval, so neither has been paid yet.
    const int coins = Coins();
    // The new record has a single offer, picnic_2 for 70 coins. Paying by the record of the moment
    // would give 70 or nothing for an order; what was ordered is worth 1500 + 6000 = 7500.
    Publish(R"({ "Event_Picnic": { "_eventID": "PicnicSale", "_eventSteps": [
        { "ProductID": "picnic_2", "_stepRewards": [{ "EventReward": "Coins", "RewardQuantity": 70 }] }] } })");
    Play(
        "menu\ntap PicnicIcon\ntap Offer0/Buy\ntap PurchaseDeferred/OK\ntap PicnicSale/Close"); // where is it?
    // Both approvals fall within this hour, hence two confirmations. The tap on Offer0 just before
    // must not have made a third order, which the exact sum below would show.
    Play("pass 1h\ntap PurchaseComplete/OK\ntap PurchaseComplete/OK\nmenu");
    EXPECT_EQ(Coins(), coins + 1500 + 6000);
}

// As they also are in each new week.
TEST_F(EventMishaps, WhatWasSettledInALevelIsSeenThoughTheEventsAreLoadedAnew) {
    Play(OrderFromPicnic);
    Play(R"(
        tap PicnicSale/Close
        tap Play
        level
        pass 1h
        tap PurchaseComplete/OK)");
    // The purchase is settled while the level is open. Changed settings then make the events load
    // anew on the way back, between the payment and the moment the menu can show it.
    RemoteConfiguration::Apply(Json::Parse(R"({"Harvest": "1"})"));
    Play("win\ntap LevelComplete/Continue\nmenu");
    // Compares the bar with the balance itself, so coins that were paid but left out of the
    // display would be noticed.
    Play("expect Bar/Coins " + ToText(Coins(), "N0"));
}

TEST_F(EventMishaps, NoLeaderboardDialogOpensForAnEventThatHasNone) {
    EnterMenu(game);
    for (const char* line :
         {"Failed to open leaderboard rewards", "Failed to instantiate event leaderboard", "Failed to get"})
        game.Allow(line);
    EventDialogs& dialogs = *EventDialogs::Instance();
    // The first three calls must be refused: an event whose board the player has not entered, and
    // two ids that name no loaded event.
    dialogs.InstantiateEventLeaderboardDialog({.CollectionEventId = Id});
    dialogs.InstantiateOneTimeLeaderboardRewardsDialog("CollectionEvent_Green");
    dialogs.InstantiateOneTimeLeaderboardRewardsDialog("Unknown_7");
    EXPECT_FALSE(PopupManager::Instance()->IsPopupOpen());
    // The counterpart to the refusals: with a valid id a popup does open, so the check above
    // cannot pass merely because popups fail to open here.
    dialogs.InstantiateOneTimeLeaderboardRewardsDialog(Id);
    EXPECT_TRUE(PopupManager::Instance()->IsPopupOpen());
}

TEST_F(EventMishaps, WhatAClockMonthsAheadHasBegunGivesWayToWhatRunsNow) {
    EnterMenu(game, 60);
    game.Restart(TimeSpan::FromDays(85));
    Play("menu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nexpect StreakIcon/Score 1");
    // 85 days forward and 84 back leave the clock one day ahead of the start. What was begun in
    // between would have a start some twelve weeks in the future.
    game.Restart(TimeSpan::FromDays(-84));
    Play("menu\nexpect StreakIcon/Score ????");
    // Looks at each running event, not just the cup, for a start that lies ahead of the clock.
    for (const auto& event : EventManager::Instance()->RunningEventOrganizers())
        EXPECT_LE(event->StartTime(), Clock::UtcNow()) << event->EventID();
}

TEST_F(EventMishaps, AScoreReachesTheBoardOnceWhateverIsLostOnTheWay) {
    Join();
    game.Allow("Leaderboard");
    game.Allow("leaderboard");
    int score = 9000, step = 10;
    // A lost request has not reached the server, while a lost answer belongs to one that was
    // carried out. The first must be sent again and the second must not be counted again, though
    // both look the same from here. Four faults in two ways make eight rounds.
    for (const auto& [call, fault] : {std::pair{"get", "loseRequests"},
                                      {"get", "loseAnswers"},
                                      {"update", "loseRequests"},
                                      {"update", "loseAnswers"}}) {
        for (const bool byHelper : {true, false}) {
            SCOPED_TRACE(Format("{0} {1} {2}", call, fault, byHelper));
            Server(Format(R"("only": "event_leaderboard_{0}", "{1}": 1)", call, fault));
            // Each round adds a different amount: 11 gives 9011, then 12 gives 9023, up to 18 and
            // 9116. From a wrong total one can tell which round was dropped or doubled.
            score += ++step;
            // Either the mode sends the points itself or, with false, the helper does so on the
            // next line. The further Submit is the second try after the one fault, and must add
            // nothing if the first came through.
            Await(Mode().UpdateEventProgress(step, !byHelper));
            if (byHelper) Await(LeaderboardScoreHelper::Submit(Id));
            Await(LeaderboardScoreHelper::Submit(Id));
            Await(Mode().UpdateLeaderboardData());
            EXPECT_EQ(EventBoards::OwnEntry(Mode().BoardData())->GetScoreAsNumber(), score);
            EXPECT_EQ(Mode().GetTotalScore(), score);
        }
    }
}

TEST_F(EventMishaps, PointsOfALostMinuteReachTheBoardWhileThePlayerIsHome) {
    Join();
    // Without its first letter the word fits messages that write it with a capital and those that
    // do not.
    game.Allow("eaderboard");
    Play("tap Play\nwin");
    Server(R"("offline": true)");
    Play("tap LevelComplete/Continue\nmenu\nsteps 600");
    EXPECT_GT(Mode().GetTotalScore(), 9000);
    Server(R"("offline": false)");
    // No script runs between the server's return and this wait, so the points have to be sent
    // without any act of the player or a restart.
    game.Until("the board has them", [] {
        return EventBoards::OwnEntry(Mode().BoardData())->GetScoreAsNumber() == Mode().GetTotalScore();
    });
}

// Another computer's record brings them, too, and what is in this one's by then counts as earned here.
TEST_F(EventMishaps, PointsOfAnotherComputerAreNotTakenFromTheBoard) {
    Join();
    // Goes past the mode and straight to the service, as another computer would. The board then
    // holds 9000 + 50 while the total here stays at 9000, and the Submit that follows must not put
    // 9000 over 9050.
    Await(CloudServiceHandler::Instance()->LeaderboardService()->UpdateEventLeaderboardAsync(
        Mode().GetLeaderboardID(), 50, 0, "", {}, false));
    Await(LeaderboardScoreHelper::Submit(Id));
    EXPECT_EQ(EventBoards::OwnEntry(Mode().BoardData())->GetScoreAsNumber(), 9050);
    EXPECT_EQ(Mode().GetTotalScore(), 9000);

    // The incoming record replaces the total of 9000 by 7, yet the event must still count as
    // completed here.
    Mode().UpdateSaveData(R"({"Score": 7, "Activated": true})"); // the steps' record has come first
    EXPECT_TRUE(LeaderboardScoreHelper::Completed(Id));
    EXPECT_EQ(Mode().GetTotalScore(), 7);
}

TEST_F(EventMishaps, AKillAtAnyMomentOfThePayoutNeitherLosesNorDoublesIt) {
    EnterMenu(game);
    const int before = Coins();
    Play("collect 9000");
    // Steps are counted from the last kill, so each round breaks off at another point of the same
    // payout. Whatever was done by then, the sum must come to the steps' coins exactly once.
    for (const int steps : {1, 30, 90, 200, 400, 800}) {
        game.Steps(steps);
        game.Kill();
    }
    Play("menu\nwait RankBar\nmenu");
    EXPECT_EQ(Coins(), before + StepCoins);

    Server(R"("delayMs": 1500)"); // too slow to hear of the claim before the kill
    Play("restart 82h\ntap EventResults/Claim\nsteps 2\nkill\nmenu\ngone RankBar\nkill");
    // The event's record leaves the device once the event is over, which serves as the sign that
    // the claim has been settled after all.
    game.Until("the event has ended", [] { return !DeviceStore::Has(Id); });
    Play("menu\ngone EventResults\ntap Play");
    EXPECT_EQ(Coins(), before + StepCoins + FirstPrizeCoins);
}

TEST_F(EventMishaps, WhoHasAllStepsThatAreLeftOfAnEventHasHisPlaceOnItsBoard) {
    EnterMenu(game);
    Play("collect 350\nmenu");
    for (const auto& [key, text] : IEventCalendar::Instance()->TextsByKey()) {
        if (key != Id) continue;
        Json event = Json::Parse(text), steps = Json::Array();
        // Keeps the first three steps and leaves the event's other members as they are. The 350
        // collected before must cover these three, so nothing is left to collect and one more
        // piece has to lead to the board.
        for (size_t i = 0; i < 3; i++) steps.Add(event["_eventSteps"].Items()[i]);
        event.Set("_eventSteps", steps);
        Publish(Json::Object().Set("Event_Shorter", event).ToText());
    }
    Play("collect 1\nmenu\nwait RankBar");
}

// An update that adds one does the same.
TEST_F(EventMishaps, ThePrizeOfAWeekIsPaidThoughTheEventsTakeOtherTurnsSince) {
    Join();
    const int before = Coins();
    auto* calendar = dynamic_cast<EventCalendar*>(IEventCalendar::Instance());
    // Writes another order of themes into the living calendar after the player has joined. The
    // prize must then come from what was begun, not from what the calendar now gives for that
    // week.
    ReadRecord(EventCalendar::StaticType, static_cast<Object*>(calendar),
               Json::Parse(R"({"_themes": [{"name": "Green"}, {"name": "Yellow"}, {"name": "Propeller"}]})"));
    Play("pass 82h\ntap EventResults/Claim\nmenu");
    EXPECT_EQ(Coins(), before + FirstPrizeCoins);
}

TEST_F(EventMishaps, ACupIsPlayedOfflineToo) {
    EnterMenu(game);
    Play("pass 1d\nmenu");
    Server(R"("offline": true)");
    Play("restart\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu");
    Server(R"("offline": false)");
    Play("restart\nmenu\nexpect StreakIcon/Score 1");
    // Another computer was left in the cup before, and its score of then arrives only now.
    const std::string key = EventLeaderboardMode::DataKeyOf("LeaderboardMode_HotStreakCup");
    EventManager& events = *EventManager::Instance();
    const Json here = Json::Parse(events.GetSingleStorageObjectInfo(key, false)->Data);
    Json there = here;
    there.Set("Score", 40);
    there.Set("StartTimeUTC", "2025-12-19 08:00:00Z");
    there.Set("EndTimeUTC", "2025-12-21 20:00:00Z");
    // The other record has 40 points but the dates of the cup before, so the current one must win
    // unchanged, even against a higher score.
    EXPECT_EQ(events.MergeData(key, {}, here, there), here);
    // Both have scored in the new one before they heard of each other.
    const Json both = events.MergeData(key, there, here, here);
    EXPECT_EQ(both["Score"].AsInteger(), 2 * here["Score"].AsInteger());
    // Each has begun a record of its own.
    const Json steps =
        Json::Parse(R"({"Started": true, "EventGoalProgress": [{"StepGoal": 3}, {"StepGoal": 2}]})");
    EXPECT_EQ(
        events.MergeData("CollectionEvent_1", Json::Object(), steps, steps)["EventGoalProgress"].ToText(),
        R"([{"StepGoal":6},{"StepGoal":4}])");
    // Taking in the old cup's record must not carry its 40 points into the running one, so the
    // total reads 0.
    events.UpdateLocalSaveData(key, there.ToText(), false);
    EXPECT_EQ(EventManager::FindOrganizer("HotStreakCup")->LeaderboardMode()->GetTotalScore(), 0);
}

// A race of streaks repeats on one board, where a new place takes that of the old.
class StreakCup : public EventMishaps {
protected:
    static constexpr int FirstPrize = 1500;

    static EventLeaderboardMode& Cup() {
        return *EventManager::FindOrganizer("HotStreakCup")->LeaderboardMode();
    }
    // Every test of this class starts with the cup over, its results on screen and first place won
    // but unclaimed. The balance is read before the end, so Won counts from there.
    void SetUp() override {
        EnterMenu(game);
        Play("pass 1d\nmenu");
        for (int streak = 1; streak <= 40; streak++) Await(Cup().UpdateEventProgress(streak, true));
        _coins = Coins();
        Play("pass 57h\nwait EventResults/Claim\nsteps 10"); // the board has been read
    }
    void AwaitNextCup() {
        // Between two cups there may be no organizer at all, hence the check for null. The old cup
        // fails IsRunning, and one that is merely announced fails IsStarted.
        game.Until("the next cup", [] {
            const BaseEventOrganizer* cup = EventManager::FindOrganizer("HotStreakCup");
            return cup != nullptr && cup->IsStarted() && cup->IsRunning();
        });
    }
    int Won() const { return Coins() - _coins; }

private:
    int _coins = 0;
};

TEST_F(StreakCup, APrizeThatWasPaidOnOneComputerIsNotOfferedOnTheOther) {
    Play("menu\nsign_in\nother_computer\nplayer 3\nmenu\nsign_in\nsteps 600\nother_computer");
    Play("tap EventResults/Claim\nmenu\nsteps 600\nother_computer\nsteps 1200");
    EXPECT_FALSE(game.Sees("EventResults"));
    Play("menu\ngone StreakIcon\ntap Play");
    // Coins are read on the second computer here, while the earlier balance comes from the first.
    // 1500 shows that the prize has come over; 3000 would mean that it was paid on both.
    EXPECT_EQ(Won(), FirstPrize);
}

// He turns the page before a slow server has answered.
TEST_F(StreakCup, WhoOpensItsChestOnAnotherPageCanGoHomeToTheEventThatHasBegunMeanwhile) {
    Server(R"("delayMs": 800)");
    // The thirteen hours pass while the chest is still open, so the next event begins underneath
    // it. Its start dialog has to wait until the player is back at Home.
    Play("tap EventResults/Claim\ntap Tabs/Collection\nwait ChestRewardDialog/Claim\npass 13h\n"
         "tap ChestRewardDialog/Claim\ntap Tabs/Home\ntap EventStart/Close\nmenu");
}

TEST_F(StreakCup, TheNextOneCountsWhatTwoComputersHaveWonApart) {
    // Waits for the next cup before scoring, since points given earlier would go to the one that
    // has ended.
    const auto win = [this](int points) {
        Play("menu");
        AwaitNextCup();
        Await(Cup().UpdateEventProgress(points, true));
    };
    Play("menu\nsign_in\nother_computer\nplayer 3\nmenu\nsign_in\nsteps 600\nother_computer");
    Play("tap EventResults/Claim\nmenu\nsteps 600\nother_computer\nmenu\nsteps 1200");
    Server(R"("offline": true)");
    Play("restart 12d");
    win(3);
    Server(R"("offline": false)");
    Play("other_computer");
    win(2);
    Play("steps 600\nother_computer\nmenu");
    // One computer has won 3 offline and the other 2. Their points add up to 5; taking the higher
    // score would leave 3.
    game.Until("the points of both", [] { return Cup().GetTotalScore() == 5; });
}

TEST_F(StreakCup, TheNextOneWaitsForAPlayerWhoHasClosedHisResults) {
    Server(R"("delayMs": 40)");
    // Closing the results with Back leaves the prize unclaimed, and the missing icon shows that no
    // new cup has begun over it.
    Play("restart 12d\ntap EventStart/Close\nwait EventResults\nkey Back\nmenu\ngone StreakIcon");
    Play("restart\ntap EventResults/Claim");
    // The coins are awaited before the chest is tapped, so the payment must not depend on the
    // player closing that dialog.
    game.Until("the prize", [this] { return Won() == FirstPrize; });
    Play("tap ChestRewardDialog/Claim");
    AwaitNextCup();
}

TEST_F(StreakCup, ResultsThatCouldNotBeReadAreShownOnceTheyCan) {
    game.Allow("eaderboard");
    Server(R"("offline": true)");
    Play("restart\nmenu"); // the player is not signed in when the server answers again
    Server(R"("offline": false)");
    Play("wait EventResults/Claim");

    // Only the reading of the board fails, and often enough that retries fail too. The results
    // then open and close again without a claim, and must return after the server has recovered.
    Server(R"("only": "event_leaderboard_get", "loseRequests": 99)");
    Play("restart\nwait EventResults\ngone EventResults");
    Server(R"("loseRequests": 0)");
    Play("pass 1m\ntap EventResults/Claim");
    game.Until("the prize", [this] { return Won() == FirstPrize; });
}

TEST_F(StreakCup, ThePrizeOutlastsAServerThatFailsAfterItHasTakenTheClaim) {
    game.Allow("eaderboard");
    // The server carries out the claim and then reports a failure once. The repeated claim meets a
    // prize that is already taken and still has to pay it.
    Server(R"("only": "event_leaderboard_claim", "failAnswers": 1)");
    Play("tap EventResults/Claim");
    game.Until("the prize", [this] { return Won() == FirstPrize; });
}

TEST_F(StreakCup, ThePrizeOutlastsAKillBeforeTheServersAnswerHasCome) {
    Server(R"("only": "event_leaderboard_claim", "loseAnswers": 99)");
    Play("tap EventResults/Claim\nsteps 30\nkill");
    // Nothing may be paid before the server has answered. The claim has been carried out there, so
    // the second one, after the kill, must be granted as well.
    EXPECT_EQ(Won(), 0);
    Server(R"("loseAnswers": 0)");
    Play("tap EventResults/Claim");
    game.Until("the prize", [this] { return Won() == FirstPrize; });
}

TEST_F(StreakCup, APrizeWhoseAnswerWasLostIsPaidOnTheOtherComputer) {
    game.Allow("eaderboard");
    Play("menu\nsign_in\nother_computer\nplayer 3\nmenu\nsign_in\nsteps 600\nother_computer\nsteps 600");
    Server(R"("only": "event_leaderboard", "loseAnswers": 99)");
    Play("tap EventResults/Claim\nsteps 1\nother_computer");
    Server(R"("loseAnswers": 0)");
    Play("restart\ntap EventResults/Claim");
    game.Until("the prize", [this] { return Won() == FirstPrize; });
    Play("menu\nsteps 600\nother_computer\nmenu\nsteps 1200");
    // The prize was claimed on both computers, with the first answer lost. Back on the first one,
    // after time to exchange records, the gain must still be 1500 and not 3000.
    EXPECT_EQ(Won(), FirstPrize);
}

TEST_F(EventMishaps, AServerThatRefusesTheBoardIsAskedLessAndLess) {
    Join();
    game.Allow("eaderboard");
    Server(R"("only": "event_leaderboard", "failAnswers": 10000)");
    Play("collect 500\nrestart\nmenu\nsteps 18000");
    // The server counts this number down with each answer it fails, so the difference from 10,000
    // is the number of requests it refused: fewer than 60 in 18,000 steps.
    EXPECT_LT(10'000 - Local::builtInServerSettings->failAnswers, 60);
    Server(R"("failAnswers": 0)");
    // By now the pause between two tries has grown long, so the test allows 3600 steps for the
    // next one to fall due.
    Play("steps 3600");
    EXPECT_EQ(EventBoards::OwnEntry(Mode().BoardData())->GetScoreAsNumber(), Mode().GetTotalScore());
}

TEST_F(EventMishaps, PointsWithoutAConnectionCostNoPlaceAfterTheEnd) {
    Join();
    const int before = Coins();
    game.Allow("eaderboard");
    Server(R"("offline": true)");
    Play("collect 500\nmenu\nrestart 8d\nmenu");
    Server(R"("offline": false)");
    Play("restart\nwait EventResults/Claim\nexpect EventResults/Result You came 1st!\ntap "
         "EventResults/Claim\nmenu");
    // The 500 points were collected offline and the event ended before they could be sent. They
    // must not cost the first place that the 9000 had gained.
    EXPECT_EQ(Coins(), before + FirstPrizeCoins);
}

// His other computer has gone on in the event, and tells of it when he is back at this one.
TEST_F(EventMishaps, ALevelThatLiesOpenOverTheEndCountsThoughNewsComesIn) {
    EnterMenu(game);
    Play("collect 39\nmenu\ntap Play\nlevel\npass 82h");
    // Hands the event its own stored record as if it were news. The content is the same; what
    // matters is that it arrives while a level is open past the end.
    EventManager::Instance()->UpdateLocalSaveData(Id, DeviceStore::GetText(Id), false);
    // 39 and this win make the 40 of the first step, so a reward is due although 82 hours have
    // ended the event meanwhile.
    Play("win\ntap LevelComplete/Continue\ntap RewardDialog/Claim\nmenu");
}

TEST_F(EventMishaps, TheLastStepsPrizeLeadsToTheLeaderboardThoughNewsComesIn) {
    EnterMenu(game);
    const int before = Coins();
    Play("collect 9000\nwait ChestRewardDialog/Claim");
    // The same news now comes while the last step's chest is open. The way from that chest to the
    // leaderboard must survive it, or the first prize below would be missing.
    EventManager::Instance()->UpdateLocalSaveData(Id, DeviceStore::GetText(Id), false);
    Play("tap ChestRewardDialog/Claim\nmenu\nrestart 82h\ntap EventResults/Claim\nmenu");
    EXPECT_EQ(Coins(), before + StepCoins + FirstPrizeCoins);
}

TEST_F(EventMishaps, APrizeIsClaimedWithoutAConnection) {
    Join();
    const int before = Coins();
    Play("pass 82h\nwait EventResults/Claim\nsteps 60"); // until the board is there
    // Unlike the helper Server, this also takes the device offline. The standings were read after
    // the end, so they are enough to pay the prize.
    game.AddSettings(R"({"local": {"server": {"offline": true}, "device": {"offline": true}}})");
    Play("sleep 5m\nsteps 60\ntap EventResults/Claim\nmenu");
    EXPECT_EQ(Coins(), before + FirstPrizeCoins);
}

TEST_F(EventMishaps, APrizeWaitsForTheServerAndForAPlayerWhoIsYearsAway) {
    Join();
    const int before = Coins();
    Server(R"("offline": true)");
    Play("restart 800d\nmenu\ngone EventResults");
    // While the server is silent there are no results to show and nothing is paid. The prize is
    // kept, though, and must be there after 800 days.
    EXPECT_EQ(Coins(), before);
    Server(R"("offline": false)");
    game.Restart();
    game.Until("the results", [&] { return game.CanTap("EventResults/Claim"); });
    Play("tap EventResults/Claim\nmenu\ngone RankBar");
    EXPECT_EQ(Coins(), before + FirstPrizeCoins);
}

TEST_F(EventMishaps, AnEventWhosePrizeIsPaidEndsWithoutTheServerAndLetsTheNextBegin) {
    Join();
    Play("restart 82h\ntap EventResults/Claim\nsteps 2");
    Server(R"("offline": true)");
    // The prize was paid before the connection went, so the old event has to close on its own and
    // let the next one announce itself.
    Play("restart 4d\ntap EventStart/Close\nmenu\ntap Play");
}

TEST_F(EventMishaps, NoPrizeIsPaidByStandingsFromBeforeTheEnd) {
    Join();
    game.Allow("eaderboard");
    const int before = Coins();
    Server(R"("only": "event_leaderboard_get", "loseAnswers": 100)");
    Play("pass 82h\nwait EventResults");
    // Stops at either outcome, results that have closed or a claim that can be tapped, so that a
    // wrong offer fails at the next check instead of by running out of time.
    game.Until("the results have given up",
               [&] { return !game.Sees("EventResults") || game.CanTap("EventResults/Claim"); });
    EXPECT_FALSE(game.Sees("EventResults"));

    Server(R"("loseAnswers": 0)");
    Play("restart\ntap EventResults/Claim\nmenu");
    EXPECT_EQ(Coins(), before + FirstPrizeCoins);
}

TEST_F(EventMishaps, AGameThatSleepsForWeeksSignsInAgainAndHasOneBar) {
    Join();
    const int before = Coins();
    Play("pass 34d\ntap EventStart/Close\ntap EventResults/Claim\ntap RewardDialog/Claim\nmenu\nwait "
         "EventBar\ngone RankBar\ntap Play");
    // The reward claimed after the prize must add no coins: the gain over 34 days is the 3000
    // alone.
    EXPECT_EQ(Coins(), before + FirstPrizeCoins);
}

TEST_F(EventMishaps, APlayerWhoNeverReachedTheBoardGetsNothingAndTheEventEnds) {
    // The server is gone before the player joins, so the board has no score of his, although the
    // steps were paid here.
    Server(R"("offline": true)");
    Join();
    const int before = Coins();
    game.Pass(TimeSpan::FromHours(82));
    game.Steps(60);
    Server(R"("offline": false)");
    game.Restart();
    // The results can still be closed by their button, but without a place on the board the
    // balance must stay as it was and the event's record must go.
    game.Tap("EventResults/Claim");
    game.Until("the event has ended", [] { return !DeviceStore::Has(Id); });
    EXPECT_EQ(Coins(), before);
    Play("menu\ntap Play");
}

TEST_F(EventMishaps, WithoutAServerTheStepsStillPay) {
    Server(R"("offline": true)");
    EnterMenu(game);
    const int before = Coins();
    // 0/40 is the first step of the next event, untouched by the 9000 of the last one.
    Play("collect 9000\nmenu\nrestart 5d\nmenu\nexpect EventBar/Amount 0/40\ntap Play");
    EXPECT_EQ(Coins(), before + StepCoins);
}

TEST_F(EventMishaps, AChildCollectsButHasNoLeaderboardAndNoOffers) {
    Play("age 8\ntap Privacy/Continue\ntap PurchaseNotice/Continue\nlevel");
    // Enough completed levels are set, before the restart, that the missing offers cannot be put
    // down to a player who has not come far enough.
    DeviceStore::SetInt("Match3LevelsCompleted", 70);
    Play("restart 5d\nmenu\nwait EventBar\ngone DealsIcon\ngone ExplorerIcon\ncollect 9000\nmenu\ngone "
         "EventBar\ngone RankBar\ntap Play");
}
