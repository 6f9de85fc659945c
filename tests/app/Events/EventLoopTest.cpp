/*
 * Runs the event manager on definitions written as JSON and checks how events start, show their
 * news, pay, repeat and take in records from elsewhere. A test builds a definition with Ring or
 * Sale, sets it up through Open or TestEvents, and changes progress through an organizer. The
 * manager's loop advances with the game's steps, so results are waited for with Steps or Until.
 * Records are stored under the event's id, which is why a test that starts from an old record
 * writes it before the event is made.
 */
#include "common/Events/Collection/CollectionEventDialogs.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManagerDebug.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Offers/IAPSaleEvent.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Spare/Parts/RemoteEventRecords.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "player/Events/EventHelper.h"
#include "tests/app/GameFixture.h"
#include "tests/common/Events/TestEvents.h"

using namespace Snorb;

// The manager with events of the tests' own, in the menu of a player who has none of the calendar's yet.
class EventLoop : public GameFixture {
protected:
    void SetUp() override { EnterMenu(game, 10); }
    static int Coins() { return ProgressionHandler::Instance()->GetNumCoins(); }
    static EventManager& Events() { return *EventManager::Instance(); }
    // The id must belong to a known event, as the result is dereferenced unchecked. Where an event
    // may be absent, the tests use FindOrganizer, which can return null.
    static BaseEventOrganizer& Organizer(std::string_view id) {
        return *Events().GetEventOrganizerFromAll(id);
    }
    static CollectionEventOrganizer& Collection(std::string_view id) {
        return *EventHelper::GetCollectionEventOrganizer(id);
    }
    // The extra text is laid over the definition last, so it can add keys or replace those set
    // before, even the steps.
    static Json Ring(std::string goal, std::vector<int> steps, std::string_view more = "{}") {
        return TestEvents::With(
            TestEvents::With(
                TestEvents::Collection(std::move(goal), std::move(steps)),
                R"({"_eventIconKey": "StonesIcon", "_eventDialogKey": "StonesDialog", "_iconLocation": "LEFT"})"),
            more);
    }
    // The first step is free and pays 5 coins; the second needs the product picnic_1 and pays 700.
    // The tests below tell by these amounts which step was paid.
    static Json Sale() {
        return TestEvents::With(TestEvents::Event("IAPSaleEventDataAsset", "Sale"), R"({
            "_eventIconKey": "PicnicIcon", "_eventDialogKey": "SaleEvent", "_numStepsForCompletion": 2,
            "_eventSteps": [
            {"_stepRewards": [{"RewardQuantity": 5}]}, {"ProductID": "picnic_1", "_stepRewards": [{"RewardQuantity": 700}]}]})");
    }
    void Open(const std::vector<Json>& definitions) {
        TestEvents::Running(definitions).SetUpRunningEvents();
        Events().RunEventUpdates();
        game.Steps(20);
    }
};

TEST_F(EventLoop, EventsShowTheirNewsByPriorityAndNotWhileTheyAreHeld) {
    // The lower number goes first: BlueGems with 1 comes before RedGems with 5, although it is
    // defined later.
    Open({Ring("RedGems", {9}, R"({"_priorityOrder": 5})"),
          Ring("BlueGems", {9}, R"({"_priorityOrder": 1})")});
    for (const char* id : {"RedGems", "BlueGems"}) {
        Collection(id).AddProgress(3);
        Collection(id).ForceProgressUpdate();
    }
    // Each round holds the loop by one means alone: first by the pause, with the icons in place,
    // then by icons that have not arrived, with the pause lifted. No step lies between the two
    // calls, so the news cannot slip through as the hold changes.
    for (const bool byPause : {true, false}) {
        Events().PauseUpdateRunningEvents(byPause);
        Events().NotifyIconsMoved(byPause);
        game.Steps(40);
        EXPECT_EQ(Organizer("BlueGems").CurrentState(), EventState::Running);
        // A held loop stays in the middle of its round; it has not finished and started over.
        EXPECT_TRUE(Events().IsUpdatingRunningEvents());
    }
    Events().NotifyIconsMoved(true);
    game.Until("the first is shown", [] { return !Organizer("BlueGems").HasProgressToUpdate(); });
    // Checked at the moment the first event is done, which proves the order and not just that both
    // get their turn.
    EXPECT_TRUE(Organizer("RedGems").HasProgressToUpdate());
    game.Until("the second is shown", [] { return !Organizer("RedGems").HasProgressToUpdate(); });
}

TEST_F(EventLoop, APurchaseWaitsForItsEventAndHoldsNoOtherUp) {
    game.Allow("no organizer was found");
    const int before = Coins();
    // Neither purchase has an event yet. The paid one has to be kept until its event comes, while
    // the failed one is dropped at once and must not block the loop.
    Events().SaveIAPResults("Sale", true, "picnic_1");
    Events().SaveIAPResults("Nothing", false, "");
    game.Steps(10);
    EXPECT_FALSE(Events().HasIAPResultsFor("Nothing"));
    // Ending the game shows that the paid result is stored and not merely remembered. The 700
    // coins come only when the sale opens.
    game.Kill();
    WaitForMenu(game);
    EXPECT_EQ(Coins(), before);

    Open({Sale()});
    EXPECT_EQ(Coins(), before + 700);
    EXPECT_FALSE(Events().HasIAPResultsFor("Sale"));
}

TEST_F(EventLoop, AGiftThatIsClaimedTwiceIsPaidOnceAndTheMenuGoesOn) {
    Open({Sale()});
    const int before = Coins();
    // The same gift is claimed twice, and each time a saved record arrives while the claim is
    // still going on. Only the first claim may pay its 5 coins, and the second must still come to
    // an end.
    for (int claim = 0; claim < 2; claim++) {
        Organizer("Sale").UpdateEventProgress_Manual();
        // Another computer's news.
        Events().UpdateLocalSaveData("Sale", Organizer("Sale").BaseEventInstance().ToJson(), true);
        game.Until("the claim is over", [] { return !Organizer("Sale").HasProgressToUpdate(); });
    }
    EXPECT_EQ(Coins(), before + 5);
    // The bar groups its digits, so 1005 coins have to be looked for as 1,005.
    Play(Format("expect Bar/Coins {0:N0}", Coins()));
    game.Tap("Play");
}

TEST_F(EventLoop, ASaleAnnouncesItselfOnceForAllIntervalsThatHavePassed) {
    // The intervals are two and four hours. After five hours both have passed, yet a single
    // announcement must settle both, so the last check finds nothing due.
    TestEvents::Make({TestEvents::With(Sale(), R"({"_popupIntervals": ["0.02:00:00", "0.04:00:00"]})")});
    auto& sale = *As<IAPSaleEventOrganizer>(&Organizer("Sale"));
    EXPECT_FALSE(sale.ShouldShowPopup());
    game.Pass(TimeSpan::FromHours(5));
    EXPECT_TRUE(sale.UpdateEventProgress_Automatic(nullptr));
    EXPECT_FALSE(sale.ShouldShowPopup());
}

TEST_F(EventLoop, ALateDeletionSparesTheNextRunOfTheSameEvent) {
    Open({Ring("RedGems", {9}, R"({"_repeatAmount": -1, "_repeatCooldown": "0.01:00:00"})")});
    // The record has to reach the server before the connection is cut, or there would be nothing
    // there to delete when the run ends.
    game.Until("the server has the record", [] { return DeviceStore::Has("RedGems_VERSION"); });
    game.Allow("error deleting objects");
    game.AddSettings(R"({"local": {"server": {"offline": true}}})");
    // Copied now, because the organizer will have the next run's end time later. A later end is
    // how the wait below recognises the next run.
    const DateTime firstEnd = Organizer("RedGems").EndTime();
    game.Pass(TimeSpan::FromDays(4));
    game.Until("the next run has begun", [&] {
        const BaseEventOrganizer* run = EventManager::FindOrganizer("RedGems");
        return run != nullptr && run->IsStarted() && run->EndTime() > firstEnd;
    });
    game.AddSettings(R"({"local": {"server": {"offline": false}}})");
    // With the server back, these minutes give the delayed deletion its chance. Both runs use the
    // key RedGems, so a deletion meant for the first run could take the second one's record with
    // it.
    for (int minute = 0; minute < 4; minute++) {
        game.Pass(TimeSpan::FromMinutes(1));
        game.Steps(200);
    }
    EXPECT_TRUE(DeviceStore::Has("RedGems"));
}

TEST_F(EventLoop, AStoredRecordIsBroughtInLineWithItsDefinition) {
    game.Allow("Save data upgraded");
    game.Allow("can't be read");
    // The definition has three steps of 10, and the stored progress is spread over them anew. A
    // total of 25 fills two steps and leaves 5 in the third, so the current index is 25 / 10 = 2.
    // The second record gives 10 + 4 = 14 and index 1. The third cannot be parsed, and the event
    // starts from 0.
    const struct {
        const char* stored;
        int total;
    } cases[] = {{R"({"Started": true, "EventGoalProgress": [{"StepGoal": 25}]})",
                  25}, // fewer steps, other goals, no times
                 {R"({"Started": true, "EventGoalProgress": [{"StepGoals": [{"GoalRequirement": 10}]},
             {"StepGoals": [{"GoalRequirement": 4}]}]})",
                  14},
                 {R"({"Started": tr)", 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.stored);
        DeviceStore::SetText("RedGems", c.stored);
        TestEvents::Make({Ring("RedGems", {10, 10, 10})});
        const auto& event = *As<CollectionEventOrganizer>(&Organizer("RedGems"));
        EXPECT_TRUE(event.IsRunning());
        EXPECT_EQ(event.StepGoalProgress().TotalProgress(), c.total);
        EXPECT_EQ(event.GetCurrentEventStepIndex(), c.total / 10);
    }

    // The same conversion has to work when an old record arrives for an event that is already
    // running: step 2 then holds the remaining 5.
    Events().UpdateLocalSaveData("RedGems", cases[0].stored, false);
    EXPECT_EQ(Organizer("RedGems").CurrentState(), EventState::Running);
    EXPECT_EQ(Collection("RedGems").StepProgress(2), 5);
}

TEST_F(EventLoop, ARunOfAnotherComputerGoesOnThoughItArrivesBeforeTheLevels) {
    TestEvents::Make({Ring("RedGems", {10}, R"({"_requiredLevel": 500})")});
    ASSERT_EQ(Organizer("RedGems").CurrentState(), EventState::Pending);
    // Locally the event still waits for level 500. A record that says it has started counts for
    // more, otherwise progress made on the other computer would be lost until the levels arrive.
    Events().UpdateLocalSaveData("RedGems", R"({"Started": true})", false);
    EXPECT_EQ(Organizer("RedGems").CurrentState(), EventState::Running);
}

TEST_F(EventLoop, ALeaderboardsRecordOfTheOlderFormKeepsItsScoreAndItsBoard) {
    DeviceStore::SetText("LeaderboardMode_Red_SaveData",
                         R"({"FormattedLeaderboardID": "redup", "Score": 12, "ShowStartingDialog": true})");
    TestEvents::Running({Ring("RedGems", {9}, R"({"_leaderboardModeEventId": "LeaderboardMode_Red"})")});
    EventLeaderboardMode& mode = *Organizer("RedGems").LeaderboardMode();
    EXPECT_EQ(mode.GetTotalScore(), 12);
    EXPECT_EQ(mode.GetLeaderboardID(), "redup");

    // The server has the record without its definition.
    Events().UpdateLocalSaveData(
        mode.GetDataKey(), R"({"FormattedLeaderboardID": "redup", "Score": 30, "Version": "1.0.0"})", false);
    EXPECT_EQ(mode.GetRunningData()->SaveData.Score, 30);
    // The arriving record must replace the score but not wipe out the definition that the running
    // mode already has.
    EXPECT_TRUE(mode.GetRunningData()->LeaderboardDefinition.has_value());
}

TEST_F(EventLoop, ARemoteTextChangesAPackagedEventOrPutsItToSleep) {
    Open({Ring("RedGems", {10, 10})});
    Collection("RedGems").AddProgress(7);
    RemoteEventDataSerializable text;
    FromJson(text, Ring("RedGems", {5, 10}, R"({"_repeatCooldown": "1.00:00:00",
        "_eventDataType": "CollectionEventDataAsset"})")
                       .ToText());
    // Serves the text as it stands at the time of the call, so a test changes a field and calls
    // this again. Initialize makes the manager read the new configuration.
    const auto serve = [&] {
        Json config = Json::Object();
        config.Set("summerEvent", TestEvents::With(Json::Parse(ToJson(text)), R"({"_eventGoal": "RedGems",
            "_eventIconKey": "StonesIcon", "_eventDialogKey": "StonesDialog", "_iconLocation": "LEFT"})"));
        RemoteConfiguration::Apply(config);
        Events().Initialize(true);
        game.Steps(60);
    };
    serve();
    // The 7 points were collected against a goal of 10. With the first goal lowered to 5, they
    // fill that step and leave 2 in the next.
    EXPECT_EQ(Collection("RedGems").StepProgress(1), 2);
    EXPECT_TRUE(game.Sees("StonesIcon"));

    text._isDormant = true;
    serve();
    EXPECT_EQ(EventManager::FindOrganizer("RedGems"), nullptr);
    EXPECT_FALSE(game.Sees("StonesIcon"));

    text._isDormant = false;
    serve();
    // Sleeping removes the organizer and its icon but not the progress, so the 2 points are there
    // again on waking.
    EXPECT_EQ(Collection("RedGems").StepProgress(1), 2);
}

TEST_F(EventLoop, ARestartForgetsProgressAndRuns) {
    Open({Ring("RedGems", {10})});
    Collection("RedGems").AddProgress(7);
    // Saving first makes sure that a stored record exists, so the restart has to clear it as well
    // as the progress in memory.
    Collection("RedGems").CollectionEventInstance().Save();
    Events().Restart();
    EXPECT_FALSE(Organizer("RedGems").IsStarted());
    EXPECT_EQ(Events().EventRunCount().GetRunCount("RedGems"), 0);
}

TEST_F(EventLoop, ThingsFlyToARingWhateverItsLimitSays) {
    Open({Ring("RedGems", {9}, R"({"_flyingItemActiveLimit": 0})")});
    EventLastGameProgressData level;
    level.LastGameProgress.push_back({{"RedGems", ""}, 0, 3, "", true});
    Collection("RedGems").Icon()->UpdateProgress("RedGems", level);
    // A limit of 0 flying things must not keep the icon from announcing the progress: the amount
    // appears and goes away again.
    game.Expect("StonesIcon/Amount", "+6");
    game.Gone("StonesIcon/Amount");
}

TEST_F(EventLoop, SkinsAreOwedOneByOneAndKnownByTheirNames) {
    EventRewardParameter skin = EventRewardParameter::Of(EventRewardType::IdleSkin, 1);
    skin.IdleBusinessName = "farm", skin.IdleDecorationName = "gate", skin.IdleSkinName = "red";
    // The same skin is owed twice. Removing a payout takes away one of them, so one must still be
    // left.
    for (int owed = 0; owed < 2; owed++) CustomRewardsHandler::SaveIdlePayout("Sale", skin, "", "");
    CustomRewardsHandler::RemoveIdlePayout("Sale");
    EXPECT_TRUE(CustomRewardsHandler::HasIdlePayout("Sale"));
    Open({Ring(
        "RedGems", {9},
        R"({"_eventSteps": [{"_stepGoal": 9, "_stepRewards": [{"EventReward": "IdleSkin", "IsChasePrize": true,
        "ShowFromPromo": true, "IdleBusinessName": "farm", "IdleDecorationName": "gate", "IdleSkinName": "red"}]}]})")});
    EXPECT_EQ(Events().GetRunningIdleSkinPromo("farm", "gate", "red"), &Organizer("RedGems"));
    EXPECT_EQ(Events().GetRunningChaseEventPrizes(true).size(), 1u);
    NextIdleSkinRewards& next = Events().GetNextIdleSkinRewards();
    for (const EventRewardParameter& reward : Events().GetNextIdleSkinRewardParameters())
        next.AddIdleSkinReward(reward, nullptr);
    // This skin is a separate object from the one read from the definition, so it can only be
    // found by its three names.
    EXPECT_TRUE(next.Contains(skin));
    // Nine points complete the only step, after which its chase prize no longer counts as one to
    // play for.
    Collection("RedGems").AddProgress(9);
    EXPECT_TRUE(Events().GetRunningChasePrizeEventOrganizers(true).empty());
}

TEST_F(EventLoop, TestersSeeTwoCyclesOfTheLoopAndNoMore) {
    TestEvents::Make({});
    EXPECT_EQ(Events().Owner().GetComponent<EventManagerDebug>(), nullptr);
    const LogCapture log;
    Events().RunEventUpdates();
    // Forty calls are more than two cycles need. The closing line must appear once, and the states
    // after it must not be logged.
    for (int step = 0; step < 40; step++) {
        Events().Debug_LogStateChange();
        game.Steps(1);
    }
    Events().Debug_PrintAllOrganizers();
    const auto count = [&](std::string_view text) {
        return std::ranges::count_if(log.Lines(),
                                     [&](const auto& line) { return line.text.find(text) != text.npos; });
    };
    EXPECT_EQ(count("Current State: StartQueuedEvents"), 2);
    EXPECT_EQ(count("Done logging event update loop"), 1);
    EXPECT_EQ(count("Running: []"), 1);
}

TEST_F(EventLoop, TestersReadAnEndTimeOffATemplateAndWhetherAStepIsLocked) {
    Assets::AddFile("templates/Test/Notes.json", R"({"name": "Notes", "components":
        {"EventManagerDebug": {"_seasonPassEndTimeOverride": "02/03/2026 12:00 AM"}}})");
    // The value is read from the template itself, without making an instance. The day comes first:
    // 02/03/2026 is the second of March.
    EXPECT_EQ(
        Assets::RequireTemplate("Test/Notes").GetComponent<EventManagerDebug>()->SeasonPassEndTimeOverride(),
        DateTime(2026, 3, 2));

    auto* panel =
        Instantiate(Assets::RequireTemplate("Events/Dialogs/Step"))->GetComponent<CollectionEventStepPanel>();
    game.Allow("");
    const LogCapture log;
    // Step 1 is locked while step 0 is active, so the first press logs "Locked" and no popup. In
    // the second round the step is active and the press logs a popup. The log covers both rounds,
    // so a "Locked" count that stays at 1 shows that the second press was not refused.
    for (const int current : {0, 1}) {
        panel->SetUpCollectionStepPanel(BaseEventStepData(),
                                        {.step = 1, .activeIndex = current, .lastStep = 2});
        panel->OnButtonPress();
        EXPECT_EQ(log.Count("Locked"), 1);
        EXPECT_EQ(log.Count("POPUP"), current);
    }
}

// Six icons in rows of three form 0 1 2 above 3 4 5. The lines run from 5 through 2 and 4, then 1
// and 3, to 0. Four icons leave one alone in the last row, and the order is simply backwards.
TEST(EventRewardShimmer, RunsInSlantingLinesFromTheLastIcon) {
    EXPECT_EQ(EventRewardDialog::ShimmerOrder(6, 3), (std::vector{5, 2, 4, 1, 3, 0}));
    EXPECT_EQ(EventRewardDialog::ShimmerOrder(4, 3), (std::vector{3, 2, 1, 0}));
}
