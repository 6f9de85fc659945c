/*
 * Checks the rules by which events run, count progress, pay rewards and rank players. The fixture
 * enters the menu first, so that a test finds the events already set up; it then works on the
 * current event, on a single one built with chosen goals, or on definitions fed in through the
 * remote configuration. Progress flows from a played level through the organizer into saved steps,
 * and from there into rewards and the leaderboard score. Time is moved by restarting or passing
 * days, which brings later events and seasons into play.
 */
#include "app/Events/Leaderboard/EventLeaderboardRows.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/ReferAFriend/ReferAFriendEvent.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/FlyingItems.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/StatDescriptions.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "player/Events/EventId.h"
#include "player/Events/LeaderboardScoreHelper.h"
#include "player/Inventory/InventoryService.h"
#include "player/Rewards/ChestRewards.h"
#include "player/Rewards/PKXGiveReward.h"
#include "tests/app/GameFixture.h"
#include "tests/common/Events/TestEvents.h"

using namespace Snorb;

class EventRules : public GameFixture {
protected:
    void SetUp() override { EnterMenu(game); }
    static CollectionEventOrganizer& Current() {
        return *EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId());
    }
    // Replaces the running events by one with these goals, then looks up the current organizer
    // again, since the former one no longer stands for what is running.
    static CollectionEventOrganizer& Only(std::vector<int> goals) {
        TestEvents::Running({TestEvents::Collection("RedGems", std::move(goals))});
        return Current();
    }
    // In the saved record StepGoal holds the progress made on a step, not the goal to reach.
    static std::vector<int> Progress(const StepGoalEventSaveData& record) {
        std::vector<int> steps;
        for (const CollectionEventStepSaveData& step : record.EventGoalProgress)
            steps.push_back(step.StepGoal);
        return steps;
    }
};

TEST_F(EventRules, ARunLastsFromItsStartAndRepeatsAfterItsCooldown) {
    // Run and rest make a period of 15 hours. Begun 12 hours ago with one repeat, the next run
    // starts in 3 hours and ends in 13. After 16 hours the second run is one hour old and has 9
    // left. After 31 hours both are over, the last for 6. With -1 it repeats without end: 15001 is
    // 1000 periods and one hour.
    struct Case {
        int startedHoursAgo, repeats;
        bool isRunning, isPending;
        int endsInHours;
    };
    // A run of 10 hours, then 5 of rest.
    for (const Case& c : {Case{-2, 0, false, true, 12},
                          {3, 0, true, false, 7},
                          {12, 0, false, false, -2},
                          {12, 1, false, true, 13},
                          {16, 1, true, false, 9},
                          {31, 1, false, false, -6},
                          {15001, -1, true, false, 9}}) {
        SCOPED_TRACE(Format("{0} hours, {1} repeats", c.startedHoursAgo, c.repeats));
        // The sign is turned, so a case with -2 hours starts two hours from now.
        const DateTime start = EventTime::Now().AddHours(-c.startedHoursAgo);
        CollectionEventDataAsset data;
        // The doubled braces are for Format, which turns them into the single ones of the JSON
        // text.
        FromJson(
            data,
            Format(
                R"({{"_startTimeUTC": "{0}", "_endTimeUTC": "{1}", "_repeatCooldown": "0.05:00:00", "_repeatAmount": {2}}})",
                ToText(start, EventTime::DATETIME_FORMAT),
                ToText(start.AddHours(10), EventTime::DATETIME_FORMAT), c.repeats));
        EXPECT_EQ(data.IsEventRunning(), c.isRunning);
        // Pending is looked at only for events that are not running, so the column has no effect
        // in the running rows.
        if (!c.isRunning) EXPECT_EQ(data.IsEventPending(), c.isPending);
        // The margin of 0.1 hours, six minutes, allows for the way of the dates through text and
        // for the time between two readings of the clock.
        EXPECT_NEAR((data.GetCurrentEndTime() - EventTime::Now()).TotalHours(), c.endsInHours, 0.1);
    }
    // A whole day is shown in hours and does not roll over to zero.
    EXPECT_EQ(EventTime::Left(TimeSpan::FromDays(1)), "24:00:00");
}

TEST_F(EventRules, EachRewardGoesToItsOwnCounter) {
    using enum EventRewardType;
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    // Takes a picture of all counters at once. Unlimited items are counted as minutes left:
    // rounding hides the moments between two pictures, and an end time in the past counts as 0
    // instead of a negative number.
    const auto counters = [&] {
        const auto minutes = [&](std::string_view key) {
            return std::max(
                int(std::round((player.GetInfiniteEndTime(key) - Clock::UtcNow()).TotalMinutes())), 0);
        };
        const auto boostMinutes = [&](int number) {
            return minutes(Format("{0}{1}", Common::StatDescriptions::INFINITE_BOOST_END_TIME, number));
        };
        return std::map<EventRewardType, int>{
            {Coins, player.GetNumCoins()},
            {Rockets, player.GetBoostCount(1)},
            {Bombs, player.GetBoostCount(2)},
            {DiscoBalls, player.GetBoostCount(3)},
            {Hammers, player.GetPowerupCount(1)},
            {HorizontalSweepers, player.GetPowerupCount(2)},
            {VerticalSweepers, player.GetPowerupCount(3)},
            {Shufflers, player.GetPowerupCount(4)},
            {InfiniteRockets, boostMinutes(1)},
            {InfiniteBombs, boostMinutes(2)},
            {InfiniteDiscoBalls, boostMinutes(3)},
            {InfiniteLives, minutes(Common::StatDescriptions::INFINITE_LIVES_END_TIME)},
            {x2Multiplier, minutes(Common::StatDescriptions::X2_MULTIPLIER_END_TIME)}};
    };
    // Only the kinds are taken from this first picture. The expected values are taken anew in each
    // round, because earlier gifts stay with the player. Comparing the whole map also shows that
    // no other counter has moved.
    for (const auto& [kind, unused] : counters()) {
        auto expected = counters();
        expected[kind] += 7;
        GiveReward::Give(EventRewardParameter::Of(kind, 7), "event", "test", "");
        EXPECT_EQ(counters(), expected) << NameOf(kind);
    }
}

TEST_F(EventRules, ALevelIsWorthItsCountThenTheAdvertThenTheMultiplierAndSpillsOver) {
    CollectionEventOrganizer& event = Only({10, 20, 30});
    struct Case {
        int count;
        const char* advert;
        bool isDoubled;
        std::vector<int> steps;
    };
    // The cases build on each other. A count of 0 earns nothing, even with advert and multiplier.
    // Then 4 is added, then (3 + 5) * 2 = 16, which fills the first step and puts 10 into the
    // second, then 5 * 2 = 10, which fills that too. The 500 stop at the last goal, and the rest
    // is dropped.
    for (const Case& c : {Case{0, "+5", true, {0, 0, 0}},
                          {4, "", false, {4, 0, 0}},
                          {3, "+5", true, {10, 10, 0}},
                          {5, "X2", false, {10, 20, 0}},
                          {500, "", false, {10, 20, 30}}}) {
        // An advert's reward would otherwise carry over into the next case, as only some cases set
        // one.
        EventProgressAdReward::reset();
        if (*c.advert != 0) EventProgressAdReward::setReward(c.advert);
        EventLastGameProgressData level;
        level.LastGameProgress.push_back({*event.Goal(), c.count, c.count, "", c.isDoubled});
        event.UpdateEventProgress_Automatic(&level);
        EXPECT_EQ(Progress(event.StepGoalProgress()), c.steps) << c.count;
    }
    const int coins = ProgressionHandler::Instance()->GetNumCoins();
    event.GiveRewards(false);
    // The second call must pay nothing: the coins expected are those of the three steps, once.
    event.GiveRewards(false);
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumCoins(), coins + 100 + 200 + 300);
}

TEST_F(EventRules, ProgressIsPouredIntoChangedStepsAndReachedOnesKeepTheirs) {
    struct Case {
        std::vector<int> goals, steps;
        bool isFirstReached;
        int first = 10;
    };
    // The record holds 10 and 4, so 14 are poured into the new goals: {5, 10} takes 5 and 9, {20,
    // 5} takes all 14 in its first step. A reached first step keeps its 10 even if the goal is now
    // 20. If it holds more than its goal, the surplus moves on: 10 on a goal of 8 leaves 2, which
    // make the second step 6.
    for (const Case& c : {Case{{5, 10}, {5, 9}, false},
                          {{20, 5}, {14, 0}, false},
                          {{20, 5}, {10, 4}, true},
                          {{8, 10}, {8, 6}, true}, // two computers have counted it
                          {{0, 5}, {0, 4}, true, 0}}) {
        StepGoalEventSaveData record;
        record.EventGoalProgress.resize(2);
        record.EventGoalProgress[0].StepGoal = c.first;
        record.EventGoalProgress[0].IsReached = c.isFirstReached;
        record.EventGoalProgress[1].StepGoal = 4;
        std::vector<CollectionEventStepData> steps(c.goals.size());
        for (size_t i = 0; i < steps.size(); i++) steps[i].StepGoal = c.goals[i];
        record.Redistribute(steps);
        EXPECT_EQ(Progress(record), c.steps);
    }
}

TEST_F(EventRules, TheEventBonusCountsForStepsAndScoreAlike) {
    const std::string id = Current().EventID();
    // The 3 waiting in the cache are added to the 42 passed below, so steps and leaderboard both
    // show 45.
    DeviceStore::SetInt("EventBonusCache", 3);
    EventBonusHelper::Apply(id, 42);
    EXPECT_EQ(CollectionEventHelper::CurrentStepIndex(id), 1);
    EXPECT_EQ(CollectionEventHelper::GetSaveData(id)->TotalProgress(), 45);
    EXPECT_EQ(LeaderboardScoreHelper::LocalScore(id), 45);
    EXPECT_FALSE(LeaderboardScoreHelper::Completed(id));
    Play("streak 5"); // doubles it
    // Passes no progress of its own, so the 6 points gained come from the bonus alone.
    EventBonusHelper::Apply(id, 0);
    EXPECT_EQ(LeaderboardScoreHelper::LocalScore(id), 45 + 2 * 3);
}

TEST_F(EventRules, ARankHasTheFirstBandThatHoldsIt) {
    const EventId id = EventIdBuilder().Build();
    EXPECT_EQ(id.ToString(), "EventId: [CollectionEventId='CollectionEvent_Green_104', SnorbEventId='Green', "
                             "LeaderboardModeEventId='LeaderboardMode_Green_104', "
                             "NakamaLeaderboardId='green_104', CollectionEventType='Green']");
    // The same band is written in two ways: as a whole, or as the place of one rank in it. The
    // ranks are chosen for their endings, as 12 takes "th" but 22 takes "nd", and rank 1 has a
    // band to itself.
    for (const auto& [rank, band, place] : {std::tuple{1, "1st place", "1st place"},
                                            {4, "4th - 10th place", "4th place"},
                                            {12, "11th - 20th place", "12th place"},
                                            {22, "21st - 30th place", "22nd place"}}) {
        EXPECT_EQ(EventRewardEntry::PlaceText(*FindRankBand(*id.CollectionEventId, rank),
                                              EventRewardEntry::WholeBand),
                  band);
        EXPECT_EQ(EventRewardEntry::PlaceText(*FindRankBand(*id.CollectionEventId, rank), rank), place);
    }
    // The last band ends at 30, so the next rank has none and gets a null pointer.
    EXPECT_EQ(FindRankBand(*id.CollectionEventId, 31), nullptr);
    EXPECT_EQ(EventIdBuilder().WithCollectionEventId("CollectionEvent_Yellow_105").Build().EventIdStatus,
              EventIdStatus::Pending);
}

TEST_F(EventRules, TheBestOfTheLeaderboardWinTheSeasonsOwnSnorbel) {
    // Far enough ahead for the season to have changed, so an older event and the current one can
    // be compared side by side.
    game.Restart(TimeSpan::FromDays(35)); // in Inkwell Sky
    WaitForMenu(game);
    const auto& inventory = Container::App().Get<InventoryService>();
    // An event that began before the season's turn keeps its prize.
    for (const auto& [event, trophy] :
         {std::pair<std::string, const char*>("CollectionEvent_Yellow_108", "Posytail"),
          {EventHelper::CurrentEventId(), "Ladlebear"}}) {
        // Hands out everything the band of rank 3 holds, then looks for one small copy of the
        // trophy.
        for (const EventRewardParameter& reward : FindRankBand(event, 3)->Rewards())
            PKXGiveReward::Give(reward, "event", "test");
        EXPECT_EQ(inventory.GetOwnedCharacterAmount(trophy, PlacementType::CharacterSmall), 1) << event;
    }
}

TEST_F(EventRules, ABadRemoteDefinitionIsSkippedAndTheOthersRun) {
    // Starts from a complete definition and lays the given members over it, so an entry differs
    // from a sound one just in what its call names. "Sound" passes an empty object and is
    // therefore the control.
    const auto remote = [](std::string id, std::string_view members) {
        Json event =
            TestEvents::With(TestEvents::Collection(id, {5}),
                             R"({"_eventDataType": "CollectionEventDataAsset", "_eventGoal": "RedGems",
            "_eventIconKey": "StonesIcon", "_eventDialogKey": "StonesDialog", "_iconLocation": "LEFT"})");
        return TestEvents::With(event, members);
    };
    Json config = Json::Object();
    // Cut off in the middle, so it cannot be parsed. The entries after it must still be read.
    config.Set("Event_1", "{ \"_eventID\": ");
    config.Set("Event_2", remote("Unknown", R"({"_eventDataType": "Nothing"})"));
    config.Set("Event_3", remote("Stepless", R"({"_eventSteps": []})"));
    config.Set("Event_4", remote("Sound", "{}"));
    config.Set("Event_6", remote("Misspelt", R"({"_eventSteps": [{"_stepGoal": 5, "_stepRewards": [
        {"EventReward": "Custom", "CustomReward": "Snorbels-Misspelt"}]}]})"));
    config.Set("Event_7", remote("Uncounted", R"({"_eventGoal": "RedJems"})"));
    config.Set("Event_12", remote("WrongIcon", R"({"_eventIconKey": "PassIcon"})"));
    config.Set("Event_13", remote("OthersOffer", R"({"_eventDataType": "IAPSaleEventDataAsset",
        "_eventIconKey": "PicnicIcon", "_eventSteps": [{"ProductID": "deals_1", "_stepRewards": [{"RewardQuantity": 1}]}]})"));
    // Begun with a game that still took it.
    DeviceStore::SetText("REMOTE_EVENTS",
                         Json::Object().Set("WrongIcon", config["Event_12"].ToText()).ToText());
    // Progress saved under its id does not rescue this event: it is expected to be missing like
    // the other bad ones.
    DeviceStore::SetText("WrongIcon", "{}");
    // Builds a season pass that differs only in its premium reward. ExtraMaxLives is accepted,
    // while Currency_3 makes the whole pass be refused.
    const auto pass = [&](std::string id, std::string premium) {
        return remote(
            id,
            R"({"_eventDataType": "SeasonPassEventDataAsset", "_eventIconKey": "PassIcon", "_eventDialogKey": "PassDialog", "_premiumPassUnlockDialogKey": "PremiumPass",
            "_rewardClaimDialogKey": "SeasonPassReward", "_eventSteps": [{"_stepGoal": 5, "_stepRewards": [{"RewardQuantity": 1}],
            "_vipStepRewards": [{"RewardQuantity": 1, "EventReward": ")" +
                premium + R"("}]}]})");
    };
    config.Set("Event_9", pass("SoundPass", "ExtraMaxLives"));
    config.Set("Event_10", pass("UnpaidPass", "Currency_3"));
    // Uses the id of an event the game already has, but with a single step that sells coins. The
    // sale must keep its own steps, which is why more than one is expected at the end.
    config.Set("Event_5", R"({"_eventID": "PicnicSale", "_eventSteps": [{"ProductID": "coins_1"}]})");
    game.Allow("stays as it was");
    RemoteConfiguration::Apply(config);
    // The configuration has to be applied before this call, which sets the events up again with
    // the new definitions.
    EventManager::Instance()->Initialize(true);
    WaitForMenu(game);
    for (const char* id :
         {"Unknown", "Stepless", "Misspelt", "Uncounted", "UnpaidPass", "WrongIcon", "OthersOffer"})
        EXPECT_EQ(EventManager::Instance()->GetEventOrganizerFromAll(id), nullptr) << id;
    for (const char* id : {"Sound", "SoundPass", "CollectionEvent_Green_104"})
        EXPECT_NE(EventManager::FindOrganizer(id), nullptr) << id;
    const auto* sale = EventManager::Instance()->GetEventOrganizerFromAll("PicnicSale");
    EXPECT_GT(sale->BaseEventData().BaseEventSteps().size(), 1u) << "the shop's coins are no event's";
}

TEST_F(EventRules, AChildGetsNothingThatHeCanNotUse) {
    // With data collection switched off the player is treated as a child. The flag beside each
    // prize tells whether a sale of it may still appear.
    DataCollectionManager::SetDataCollectionEnabled(false);
    const std::pair<std::string, bool> prizes[] = {{"Ticket", true},
                                                   {"Snorbels-Pim", true},
                                                   {"SeasonToken", false},
                                                   {"Key", false},
                                                   {"Snorbels-Tullaby", false}};
    Json config = Json::Object();
    // Every sale has the same product, dates and icon and takes its prize's name as event id. So
    // the prize alone decides, and the lookup below can ask for it by name.
    for (const auto& [prize, isSold] : prizes)
        config.Set(
            "Event_" + prize,
            R"({"_eventDataType": "IAPSaleEventDataAsset", "_iapID": "PicnicSale", "_eventIconKey": "PicnicIcon",
            "_eventDialogKey": "SaleEvent", "_startTimeUTC": "01/01/2026 8:00 AM", "_endTimeUTC": "01/01/2200 8:00 AM",
            "_eventSteps": [{"ProductID": "picnic_1", "_stepRewards": [{"RewardQuantity": 1, "EventReward": "Custom", "CustomReward": ")" +
                prize + R"("}]}], "_eventID": ")" + prize + R"("})");
    RemoteConfiguration::Apply(config);
    EventManager::Instance()->Initialize(true);
    for (const auto& [prize, isSold] : prizes)
        EXPECT_EQ(EventManager::Instance()->GetEventOrganizerFromAll(prize) != nullptr, isSold) << prize;
    // Chests are held to the same rule: the rewards drawn for this one must all suit a child.
    const auto chest = Service<ChestRewardService>().GetRewardChest("Area Chest 1");
    EXPECT_TRUE(EventRewardParameterExtensions::SuitsAChild(chest->EventRewardParameters, {}));
}

TEST_F(EventRules, InTenYearsEveryKindStillRunsWithinFourWeeks) {
    game.Restart(TimeSpan::FromDays(3650));
    std::set<std::string> seen;
    // Looks in every second day, fourteen times, and collects the kinds seen. At each look at most
    // three events run, and exactly one of them is a collection event.
    for (int day = 0; day < 28; day += 2) {
        WaitForMenu(game);
        const EventManager::Organizers& running = EventManager::Instance()->RunningEventOrganizers();
        EXPECT_LE(running.size(), 3u);
        EXPECT_EQ(EventManager::Instance()->GetRunningCollectionEventOrganizers().size(), 1u) << day;
        for (const auto& event : running) {
            const BaseEventDataAsset& definition = event->BaseEventData();
            // The analytics id is shared by all runs of a kind, so the set stays small however
            // many numbered events pass by.
            seen.insert(definition.AnalyticsID());
            // A full win streak doubles already: a step has to bring something else.
            for (const BaseEventStepData* step : definition.BaseEventSteps())
                EXPECT_NE(step->StepRewards.back().EventReward, EventRewardType::x2Multiplier);
        }
        game.Pass(TimeSpan::FromDays(2));
    }
    // Sets are compared as a whole, so a kind that is missing and one that is not listed both
    // fail.
    EXPECT_EQ(seen, (std::set<std::string>{"HotStreakCup", "MoonlightMatinee", "PicnicSale",
                                           "TreasureEvent_EndlessDeals", "collectionGreen",
                                           "collectionPropeller", "collectionYellow"}));
}

TEST_F(EventRules, AFriendCountsADayAfterTheInvitation) {
    // A negative number puts the invitation two days into the future, as after a change of the
    // clock, and must not count. 23 and 25 hours lie on either side of the full day.
    const std::pair<int, bool> hoursAgo[] = {{-48, false}, {23, false}, {25, true}};
    for (const auto& [hours, isCompleted] : hoursAgo) {
        ProgressionHandler::Instance()->SetReferAFriendTime(Clock::LocalNow().AddHours(-hours));
        EXPECT_EQ(std::make_shared<ReferAFriendEventOrganizer>()->IsStepCompleted(0), isCompleted) << hours;
    }
}

TEST_F(EventRules, AsManyThingsFlyAsWereWon) {
    auto& flight = *Instantiate(*Assets::Template<CollectionEventFlyingItemSystem>("Events/Icons/Flight"),
                                World::FindObject("Flights"));
    flight.SetUp(IconLocation::LEFT, nullptr);
    int landed = 0;
    // 20 spawned things times the multiplier 2 make 40 landings. The limit of 6 holds for those in
    // the air at one time and must not reduce the total.
    flight.Run(Assets::Load<Sprite>("Rewards/BigStar"),
               {.activeLimit = 6, .numSpawn = 20, .multiplier = 2, .onCollect = [&landed] { landed++; }});
    // The callback refers to the local counter, so the flight has to be over before the count is
    // read and the test returns.
    game.Until("all have landed", [&flight] { return !flight.IsRunning(); });
    EXPECT_EQ(landed, 40);
}
