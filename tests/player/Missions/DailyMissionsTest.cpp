/*
 * Runs the daily missions inside a whole game: the tests enter the menu, often put missions of
 * their own in place through the configuration, play or signal something, and read a mission's
 * steps by its index. Progress has to outlast restarts and kills, while a shifted clock has to
 * bring in a new set. Reaching a mission, claiming it and completing the whole set are separate
 * steps, in that order. Steps come in by many ways, from direct calls and commands to clicks,
 * cached level statistics and scripted play.
 */
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Navigation/NavigationCommands.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Posts/PlacementData.h"
#include "common/Progression/InGameStats.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Assets/Assets.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyMissionCommands.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;
using enum DailyMissionTaskType;

namespace {

class DailyMissionsTest : public GameFixture {
protected:
    static DailyMissionsService& Missions() { return Service<DailyMissionsService>(); }
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }

    // Today's missions become these, through the remote configuration.
    static void Roll(const std::string& tasks) {
        // The text goes inside the inner list, so it may hold several JSON objects parted by
        // commas.
        RemoteConfiguration::Apply(
            Json::Parse(R"({"DailyGoalsConfig": {"TaskDataList": [{"TaskDataList": [)" + tasks + "]}]}}"));
        // InitializeService takes over the new set but keeps the steps of missions that stay in
        // it. ResetTasks has to follow, or counts from before would carry over.
        Missions().InitializeService();
        Missions().ResetTasks();
    }
    static int Steps(size_t index = 0) {
        return Missions().GetCurrentMissionList().at(index)->CurrentStepCount();
    }
    static void ClaimAll() {
        // Walks a copy, because a claim can bring in the next set through a listener while the
        // loop still runs.
        for (const auto& mission : DailyMissionsService::Missions(Missions().GetCurrentMissionList())) {
            // Far more steps than are asked for, so one call is enough to make the mission
            // claimable.
            Missions().IncrementDailyMission(mission->TaskType(), 1000);
            EXPECT_TRUE(mission->Claim()) << mission->TaskDescription();
        }
    }
    static void Post(std::initializer_list<std::pair<const char*, PlacementType>> characters) {
        PlacementData post;
        for (const auto& [id, size] : characters) post.Add(PlacedCharacter(id, 0, {}, {}, 0, size, false));
        // Goes through the command instead of calling the service, so the way a post's characters
        // are counted is tested as well.
        Container::App().Share<DailyMissionPostOnFeedCommand>()->Execute(post);
    }
    static void Find(const char* name, PlacementType size) {
        // Clicks a button built from the feed's own template, which covers the whole way from the
        // click to the count.
        auto& figure = *Instantiate(*Assets::Template<SnorbelViewButton>("Feed/FigureButton"));
        figure.Setup({.Character = Service<ResourceService>().GetCharacter(name), .PlacementType = size});
        figure.GetComponent<Button>()->click();
    }
    static void FinishLevel(std::initializer_list<std::pair<const char*, int>> stats) {
        // The figures must be in the cache before CountLastLevel, which takes those of the
        // finished level from there.
        for (const auto& [key, count] : stats) InGameStats::Instance()->StatsCache().Set(key, count);
        Missions().CountLastLevel();
    }
};

}

TEST_F(DailyMissionsTest, WhatTheSetNoLongerHoldsIsDropped) {
    EnterMenu(game);
    Missions().IncrementDailyMission(BeatLevels);
    ASSERT_GT(Missions().TotalTasks(), 1);
    RemoteConfiguration::Apply(Json::Parse(R"({"DailyGoalsConfig": {"TaskDataList": [{"TaskDataList": [
        {"taskType": "BeatLevels", "description": "Win!", "targetCount": 1, "stepCount": 2000}]}]}})"));
    // BeatLevels is in the old set and the new one, so its single step survives while the other
    // missions go.
    Missions().InitializeService();
    EXPECT_EQ(Missions().TotalTasks(), 1);
    EXPECT_EQ(Steps(), 1);
}

TEST_F(DailyMissionsTest, WhatWasReachedStaysSoWhenMoreIsAskedFor) {
    EnterMenu(game);
    // Format takes single braces as placeholders, so those of the JSON are doubled. {0} gives all
    // three missions the same number of steps.
    const auto ask = [](int steps) {
        RemoteConfiguration::Apply(
            Json::Parse(Format(R"({{"DailyGoalsConfig": {{"TaskDataList": [{{"TaskDataList": [
            {{"taskType": "BeatLevels", "stepCount": {0}}}, {{"taskType": "CollectAnySnorbels", "stepCount": {0}}},
            {{"taskType": "BuyAnySnorbels", "stepCount": {0}}}]}}]}}}})",
                               steps)));
        Missions().InitializeService();
    };
    ask(2);
    Missions().ResetTasks();
    const auto& missions = Missions().GetCurrentMissionList();
    // Two steps are asked for, so the first two missions are reached and the third stands at one.
    // With the first then claimed, the loop below meets a claimed, a claimable and an unfinished
    // mission.
    for (const auto& [mission, steps] : {std::pair(0, 2), {1, 2}, {2, 1}})
        Missions().IncrementDailyMission(missions[size_t(mission)]->TaskType(), steps);
    EXPECT_TRUE(missions[0]->Claim());
    // The second mission has 2 steps where 3 and then 4 are wanted, yet it stays claimable. The
    // claimed one stays completed and can't be claimed again.
    for (const int steps : {3, 4}) {
        ask(steps);
        EXPECT_TRUE(missions[0]->Completed());
        EXPECT_FALSE(missions[0]->Claim());
        EXPECT_TRUE(missions[1]->Claimable() && !missions[1]->Completed());
        EXPECT_EQ(Steps(2), 1);
    }
    EXPECT_TRUE(missions[1]->Claim());
}

TEST_F(DailyMissionsTest, ANewPlayerWorksThroughTwoSetsThatNeverRunOut) {
    EnterMenu(game, 12);
    Roll(R"({"taskType": "BeatLevels", "stepCount": 1})"); // which is for those who have done both
    // As the dialog does it.
    const auto listen = [] {
        Service<SignalBus>().On<DailyMissionUpdatedSignal>().Add(
            [](const auto&) { Missions().CheckForTotalDailyCompletion(); });
    };
    Missions().IncrementDailyMission(BeatLevels);
    // A set for new players isn't bound to a day: after two days its step is still there, and a
    // timestamp of -1 means that no reset is due.
    game.Restart(TimeSpan::FromDays(2));
    WaitForMenu(game);
    EXPECT_EQ(Steps(), 1);
    EXPECT_EQ(Missions().AllTasksResetTimestamp(), -1);

    // ClaimAll doesn't check for completion itself. Through this listener its last claim completes
    // the first set and brings in the second, which has five missions and starts at zero steps.
    listen();
    const int coins = Player().GetNumCoins();
    ClaimAll();
    EXPECT_EQ(Player().GetNumCoins() - coins, 40 + 200);
    EXPECT_EQ(Missions().TotalTasks(), 5);
    EXPECT_EQ(Steps(), 0);
    EXPECT_EQ(Missions().AllTasksResetTimestamp(), -1);
    ClaimAll();
    // With both sets done a reset is due for the first time, at the start of a day.
    EXPECT_EQ(Missions().AllTasksResetTimestamp(), DateTime(2026, 1, 4).UnixSeconds());
}

TEST_F(DailyMissionsTest, EveryDayOfAWeekCanBeDoneAndPaysOnce) {
    EnterMenu(game);
    // Takes the joined descriptions of each day. As a set drops duplicates, seven entries at the
    // end prove that no two days were alike.
    std::set<std::string> days;
    for (int day = 0; day < 7; day++) {
        EXPECT_TRUE(Missions().AreNewMissionsAvailable());
        Missions().ClearNewMissionsFlag();
        std::string descriptions;
        std::set<DailyMissionTaskType> types;
        for (const auto& mission : Missions().GetCurrentMissionList()) {
            descriptions += mission->TaskDescription();
            EXPECT_NE(mission->TaskData().badge.Id(), 0u);
            // The second member of what insert returns is false for a type that is already there,
            // so no day may hold a type twice.
            EXPECT_TRUE(types.insert(mission->TaskType()).second);
            // Nothing has been played yet, so a claim has to be refused.
            EXPECT_FALSE(mission->Claim());
        }
        // A brace that is left in a description would be a placeholder that nobody filled.
        EXPECT_EQ(descriptions.find_first_of("{/"), std::string::npos) << descriptions;
        days.insert(descriptions);

        ClaimAll();
        EXPECT_TRUE(Missions().CheckForTotalDailyCompletion());
        const int coins = Player().GetNumCoins();
        // One frame runs before the kill. After it the game has just what was saved to tell that
        // this day is done.
        game.Steps(1);
        game.Kill();
        WaitForMenu(game);
        EXPECT_FALSE(Missions().GetCurrentMissionList().front()->Claim());
        // The answer stays true for a set that was completed earlier, so it doesn't tell whether
        // the bonus was paid. The unchanged coins do.
        EXPECT_TRUE(Missions().CheckForTotalDailyCompletion());
        EXPECT_EQ(Player().GetNumCoins(), coins);

        game.Pass(TimeSpan::FromDays(1)); // with the menu open
        // The running game needs frames to notice the new day, since nothing restarts it here.
        game.Steps(2);
    }
    EXPECT_EQ(days.size(), 7u);
}

// On a slow machine that frame may take seconds.
TEST_F(DailyMissionsTest, WhatIsClaimedInTheFrameOfMidnightLeavesTheNewDayItsRewards) {
    EnterMenu(game);
    // A copy keeps yesterday's missions at hand after the service has moved on to the new day.
    const DailyMissionsService::Missions missions = Missions().GetCurrentMissionList();
    for (const auto& mission : missions) mission->IncrementStep(1000);
    // Moves the clock without running a frame, so the claims fall after midnight but before the
    // game has brought in the new set.
    Clock::Pass(TimeSpan::FromDays(1));
    for (const auto& mission : missions) EXPECT_TRUE(mission->Claim());
    EXPECT_TRUE(Missions().CheckForTotalDailyCompletion());
    game.Steps(2);
    EXPECT_EQ(Missions().TotalCompletedTasks(), 0);
    const int cash = Player().GetNumGreenCash();
    ClaimAll();
    EXPECT_TRUE(Missions().CheckForTotalDailyCompletion());
    // At least the bonus, not exactly, as single missions may pay cash too.
    EXPECT_GE(Player().GetNumGreenCash() - cash,
              Missions().GetAllDailyMissionsClearedReward().RewardQuantity);
}

TEST_F(DailyMissionsTest, WhatAClockThatIsAheadHasBegunGivesWayToToday) {
    EnterMenu(game);
    // The shifts add up: the clock stands 31, 1, 10000 and 2 days after the start. No day comes
    // twice, and at the second and fourth start the saved set lies in the future.
    for (const int days : {31, -30, 9999, -9998}) { // also beyond the last timestamp
        const auto first = Missions().GetCurrentMissionList().front();
        Missions().IncrementDailyMission(first->TaskType(), 1000);
        EXPECT_TRUE(first->Claim());
        game.Restart(TimeSpan::FromDays(days));
        WaitForMenu(game);
        EXPECT_EQ(Missions().TotalCompletedTasks(), 0) << days;
    }
}

TEST_F(DailyMissionsTest, NoDaySendsAChildToTheFeed) {
    MakePlayer(SomeWayIn);
    // Has to be stored before the menu opens, so that the missions are picked with data collection
    // already off.
    DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 0);
    WaitForMenu(game);
    ASSERT_TRUE(DataCollectionManager::IsDataCollectionDisabled());
    for (int day = 0; day < 7; day++) {
        // Leaving out what doesn't suit a child must still leave enough to do on each day.
        EXPECT_GE(Missions().TotalTasks(), 3);
        for (const auto& mission : Missions().GetCurrentMissionList()) {
            for (const char* word : {"feed", "post", "magnet"})
                EXPECT_EQ(mission->TaskDescription().find(word), std::string::npos)
                    << mission->TaskDescription();
        }
        game.Pass(TimeSpan::FromDays(1));
        game.Steps(2);
    }
}

TEST_F(DailyMissionsTest, WhatThePlayerDoesIsCounted) {
    EnterMenu(game);
    static constexpr PlacementType Small = PlacementType::CharacterSmall,
                                   Medium = PlacementType::CharacterMedium;
    // The streak is written before the signal, so whoever handles the cleared level already finds
    // the win in it. A loss changes the streak and sends no such signal.
    const auto win = [] {
        Player().CacheWinStreaks();
        Player().SetWinStreaks(true);
        PKXProgressionHandler::OnLevelCleared()();
    };
    const auto lose = [] { Player().SetWinStreaks(false); };
    // Spent coins are noticed when data has been saved, so the case for them signals a save around
    // each change.
    const auto save = [] { QuorNakama::NakamaDataManager::OnDataSaved()(); };
    // Each case has one mission, what is played, and the steps expected. A loss takes back an
    // unfinished row, so win, win, lose, win gives 1, but a row of 2 that was reached outlasts a
    // later loss. Coming coins don't lower what was spent: 300 out and 50 in remain 300. Names
    // match whatever their case. Where targetCount is 2, a post with a single fitting character
    // brings no step, while one post with enough of the same can bring two.
    const struct {
        const char* task;
        std::function<void()> play;
        int steps;
    } cases[] = {
        {R"("BeatLevelsInRow", "stepCount": 3)", [&] { win(), win(), lose(), win(); }, 1},
        {R"("BeatLevelsInRow", "stepCount": 2)", [&] { win(), win(), win(), lose(); }, 2},
        {R"("BeatLevels", "stepCount": 2, "levelRequirement": 999)", win, 0},
        {R"("SpendCoins", "stepCount": 999)",
         [&] { save(), Player().SpendCoins("", 300, ""), save(), Player().AddCoins("", 50, ""), save(); },
         300},
        {R"("SpendVerozAvoze", "stepCount": 999)",
         [] { Player().AddGreenCash(90, "", "", false), Player().SpendGreenCash(70, "", "", "", false); },
         70},
        {R"("PiecesMatched", "stepCount": 99, "PieceTypes": ["RED", "BLUE"])",
         [] {
             // Red and blue make 3 + 4 = 7. The five green ones aren't asked for.
             Missions().HandlePieceMatch({{PieceType::RED, 3}, {PieceType::BLUE, 4}, {PieceType::GREEN, 5}});
         },
         7},
        {R"("Match3UseSpecificBoosts", "stepCount": 9, "powerupType": "Bomb")",
         [] { Missions().HandleBoosterUsage(1), Missions().HandleBoosterUsage(2); }, 1},
        {R"("Match3UseAnyPowerups", "stepCount": 9)",
         [] {
             // Disco doesn't count as a powerup here, so the two hammers alone make the 2.
             Missions().HandlePowerupUsageMissions(
                 {{DailyMissionPowerupType::Disco, 1}, {DailyMissionPowerupType::Hammer, 2}});
         },
         2},
        {R"("Match3UseSpecificPowerups", "stepCount": 9, "powerupType": "Hammer")",
         [] { FinishLevel({{"NUM_POWERUP1", 2}, {"NUM_POWERUP2", 1}}); }, 2},
        {R"("PowerUpsCreated", "stepCount": 9, "PieceTypes": ["BOMB", "DISCO"])",
         [] { FinishLevel({{"POWERUP_CREATED_BOMB", 2}, {"POWERUP_CREATED_HELICOPTER", 4}}); }, 2},
        {R"("Magnet", "stepCount": 9)", [] { Player().MagnetizeSnorb("Dandle", CharacterSource::AreaClaw); },
         1},
        {R"("FindSpecificSnorbels", "stepCount": 9, "snorbName": "sipsy")",
         [] { Find("Pim", Small), Find("Sipsy", Medium); }, 1},
        {R"("FindSpecificSizeSnorbels", "stepCount": 9, "snorbSize": "CharacterMedium")",
         [] { Find("Pim", Small), Find("Sipsy", Medium); }, 1},
        {R"("ShareTask2", "stepCount": 9, "targetCount": 2)",
         [] { Post({{"Pim", Small}}), Post({{"Pim", Small}, {"Sipsy", Small}}); }, 1},
        {R"("ShareSpecificSnorbels", "stepCount": 9, "targetCount": 2, "snorbName": "sipsy", "snorbSize": "CharacterSmall")",
         [] { Post({{"Sipsy", Small}, {"Sipsy", Medium}}), Post({{"Sipsy", Small}, {"SIPSY", Small}}); }, 1},
        {R"("ShareSameSnorbels", "stepCount": 9, "targetCount": 2)",
         [] { Post({{"Pim", Small}, {"Sipsy", Small}, {"Pim", Small}, {"Pim", Small}, {"Pim", Medium}}); },
         2},
        {R"("ShareSpecificSizeSnorbels", "stepCount": 9, "snorbSize": "CharacterMedium")",
         [] { Post({{"Pim", Small}}), Post({{"Pim", Medium}}); }, 1},
    };
    for (const auto& test : cases) {
        // The case's text begins with the name of the type and goes on with further fields, so the
        // key before it and the brace after it make it a whole object. Rolling anew also keeps the
        // steps of one case out of the next.
        Roll(std::string(R"({"taskType": )") + test.task + "}");
        test.play();
        EXPECT_EQ(Steps(), test.steps) << test.task;
    }
}

TEST_F(DailyMissionsTest, WhatIsSpentInTheShopCountsByTheTimeHeIsHome) {
    EnterMenu(game);
    Roll(R"({"taskType": "SpendCoins", "stepCount": 999, "reward": {"RewardType": "Coins", "Amount": 5}})");
    game.Tap("Tabs/Shop");
    game.Steps(60);
    // Unlike the case above, no save is signalled by hand: going home has to be enough for the 300
    // to count.
    Player().SpendCoins("", 300, "");
    game.Tap("Tabs/Home");
    // Waits for the count, as it may come some frames after the tap.
    game.Until("it counts", [] { return Steps() == 300; });
}

// Boosts count as a try starts, pieces of its last try when the menu opens; a row of wins ends with a lost level.
TEST_F(DailyMissionsTest, WhatIsPlayedCountsHoweverItEnds) {
    const auto addMissions = [] { // for each start of the game
        Assets::AddFile("remote/DailyGoalsConfig.json", R"({ "TaskDataList": [{ "TaskDataList": [
            { "taskType": "PiecesMatched", "stepCount": 999, "reward": { "RewardType": "Coins", "Amount": 5 },
              "PieceTypes": ["RED", "BLUE", "GREEN", "YELLOW", "PURPLE"] },
            { "taskType": "BeatLevelsInRow", "stepCount": 9, "reward": { "RewardType": "Coins", "Amount": 5 } },
            { "taskType": "Match3UseAnyBoosts", "stepCount": 9,
              "reward": { "RewardType": "Coins", "Amount": 5 } } ] }] })");
    };
    addMissions();
    EnterMenu(game);
    // Each script ends a level that was begun with one boost and one move. Trying again without a
    // move leaves no pieces, as the last try alone is looked at, while a boost chosen for the
    // second try adds to the first and makes 2. Going on after running out and then winning is a
    // win like another.
    const struct {
        const char* end;
        bool doPiecesCount;
        int winsInRow;
        int boosts = 1;
    } cases[] = {
        {"win\ntap LevelComplete/Continue", true, 2},
        {"win\nwait LevelComplete/Continue\nrestart", true, 2},
        {"run_out\ntap FreeOffer/Word\ntap FreeOffer/Gift\nwin\ntap LevelComplete/Continue", true, 2},
        {"lose\ntap TryAgain/Close", true, 0},
        {"lose\ntap TryAgain/TryAgain\nlevel\nkey Back\ntap InGameSettingsScreen/Leave", false, 0},
        {"lose\ntap Boosters/BoosterClone\ntap TryAgain/TryAgain\nkill", false, 0, 2},
        {"key Back\ntap InGameSettingsScreen/Leave", true, 0},
        {"kill", false, 0},
    };
    for (const auto& test : cases) {
        Missions().ResetTasks();
        // The stored streak and the mission both start at one win. A win then makes 2, and a level
        // that is lost, left or killed makes 0.
        DeviceStore::SetInt("TOTAL_WIN_STREAK", 1);
        Missions().IncrementDailyMission(BeatLevelsInRow);
        Play("lives 5\nboosts 1 9\ntap Play\ntap LevelSelect/Booster#1\nmove");
        Play(test.end);
        // Some endings start the game again, so the file is put back before the menu is reached.
        addMissions();
        Play("menu");
        // How many pieces a move takes isn't fixed, so the check is just whether there are some.
        EXPECT_EQ(Steps(0) > 0, test.doPiecesCount) << test.end;
        EXPECT_EQ(Steps(1), test.winsInRow) << test.end;
        EXPECT_EQ(Steps(2), test.boosts) << test.end;
    }
}

// Before it is counted, they are still locked.
TEST_F(DailyMissionsTest, OfTheLevelThatOpensThemOnlyThePiecesCount) {
    // One level before the missions open. Winning it adds nothing to the first mission, while the
    // second gets its pieces, at least the three of one match.
    EnterMenu(game, 11);
    Play("tap Play\nlevel\nwin\ntap LevelComplete/Continue\nmenu");
    EXPECT_EQ(Steps(0), 0);
    EXPECT_GE(Steps(1), 3);
}

TEST_F(DailyMissionsTest, ALongSetGivesTwelveInItsOrder) {
    EnterMenu(game);
    std::string tasks;
    // The types are given by number here, not by name. With one left out there are still more than
    // the twelve that a set takes.
    for (int type = 1; type <= 20; type++)
        if (type != int(CraftNewSize)) // which nothing counts
            tasks += R"({"stepCount": 1, "snorbSize": 2, "taskType": )" + ToText(type) + "},";
    LogCapture log;
    Roll(tasks);
    const auto& missions = Missions().GetCurrentMissionList();
    EXPECT_EQ(missions.size(), 12u);
    // The tasks were written in rising order of type, so a sorted list means that the cut to
    // twelve kept the order.
    EXPECT_TRUE(std::ranges::is_sorted(missions, {}, &DailyMission::TaskType));
}

TEST_F(DailyMissionsTest, AWonLevelCountsAndAMissionLeadsToTheNext) {
    EnterMenu(game);
    // Opens the level menu the way a tap on a mission would, and the win that follows has to count
    // for the mission.
    Container::App().Share<OpenLevelMenuCommand>()->Execute("goal");
    Play("win\ntap LevelComplete/Continue\nmenu");
    EXPECT_EQ(Steps(), 1);
}

TEST_F(DailyMissionsTest, AClaimedOneStandsLastAtOnce) {
    EnterMenu(game);
    Play("missions_reached\ntap MissionsButton");
    // Holds on to the row itself, so the second check proves that this same object has moved from
    // the first place to the last, within one frame of the claim.
    const SceneObject& row = game.Wait("Missions/BeatLevels");
    EXPECT_EQ(row.SiblingIndex(), 0);
    Play("tap Missions/BeatLevels/Claim\nsteps 1");
    EXPECT_EQ(row.SiblingIndex(), Missions().TotalTasks() - 1);
}

TEST_F(DailyMissionsTest, ALevelCanBeCountedByCommand) {
    EnterMenu(game, 12);
    // Runs the command without playing a level, so the step can come from nowhere else.
    DailyMissionLevelClearedCommand(Missions()).Execute();
    EXPECT_EQ(Steps(), 1);
}
