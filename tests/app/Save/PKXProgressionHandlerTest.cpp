/*
 * Checks that a player's progress outlives a killed game, that win streaks rise and fall as levels
 * are entered and won, and that a second set of managers does not push out the first. The fixture
 * opens the device store, registers a few JSON assets by hand, instantiates the boot template and
 * steps the world once so that the managers come up. Tests then talk to the handler directly, and
 * a simulated kill repeats the same start to see what had been stored.
 */
#include "app/Save/PKXProgressionHandler.h"

#include "common/Progression/InGameStats.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "tests/engine/Store/ProfileFixture.h"

#include <fstream>
#include <sstream>

using namespace Snorb;

namespace {

class PKXProgressionHandlerTest : public ProfileFixture {
protected:
    PKXProgressionHandlerTest() { Start(); }

    void Start() {
        EXPECT_TRUE(DeviceStore::Open());
        std::stringstream text;
        text << std::ifstream("content/templates/Boot/Progress.json").rdbuf();
        Assets::AddFile("templates/Boot/Progress.json", text.str());
        Assets::AddFile("tables/ProgressionSettings.json", "{}");
        // The maximum of 2 is what lets the first test reach random mode with its second win.
        Assets::AddFile("tables/GameLevelsConfigDataAsset.json", R"({ "_maxLevel": 2 })");
        Instantiate(*Assets::Template("Boot/Progress"));
        World::Step();
    }
    // As if the game was killed: nothing is closed.
    void KillAndStart() {
        World::Shutdown();
        StartRun();
        Start();
    }
    static ProgressionHandler& Store() { return *ProgressionHandler::Instance(); }

    // Books a level without playing it: the stats are filled in by hand and HandleProgression
    // reads them. The cache is cleared first, so a lost level carries nothing over from the win
    // before it.
    static void Play(bool isWon) {
        Store().PrepareToEnterLevel("Match3", "level");
        StatsCache& stats = InGameStats::Instance()->StatsCache();
        stats.Clear();
        if (isWon) {
            stats.Set("MATCH3_LEVELS_COMPLETED", 1);
            stats.Set("NUM_COINS", 10);
            stats.Set("NUM_STARS", 1);
            stats.Set("NUM_LIVES", 1);
        }
        Store().HandleProgression();
    }
};

}

TEST_F(PKXProgressionHandlerTest, KeepsWhatLevelsHaveBrought) {
    Play(true);
    Play(false);
    DeviceStore::Commit(); // as at the end of every frame
    KillAndStart();
    EXPECT_EQ(Store().GetLevelsCompleted("Match3"), 1);
    // The one win brought 10 coins on top of the 1000 that were there before; the lost level
    // brought none.
    EXPECT_EQ(Store().GetNumCoins(), 1010);
    EXPECT_EQ(Store().GetNumStars(), 1);
    EXPECT_EQ(Store().GetNumLives(), 4);
    EXPECT_FALSE(Store().IsInRandomMode("Match3"));
    Play(true);
    EXPECT_TRUE(Store().IsInRandomMode("Match3"));
    // A win in random mode still pays coins, 1000 + 3 × 10 = 1030, but the level count stays at
    // its maximum of 2 and no third star is added.
    Play(true);
    EXPECT_EQ(Store().GetLevelsCompleted("Match3"), 2);
    EXPECT_EQ(Store().GetNumCoins(), 1030);
    EXPECT_EQ(Store().GetNumStars(), 2);
}

TEST_F(PKXProgressionHandlerTest, WinsInARowCountUntilALevelIsLeft) {
    const auto enter = [] { As<PKXProgressionHandler>(&Store())->PrepareToEnterNextLevel(); };
    for (int wins = 1; wins <= 3; wins++) {
        enter();
        EXPECT_EQ(Store().GetTempCachedBonusWinStreak(), wins - 1); // what the level begins with
        Store().SetWinStreaks(true);
        EXPECT_EQ(Store().GetBonusWinStreak(), wins);
    }
    // This level is entered but not won. Entering has already taken the streak away, so a kill in
    // the middle of a level can't save it.
    enter();
    DeviceStore::Commit();
    KillAndStart();
    EXPECT_EQ(Store().GetBonusWinStreak() + Store().GetTotalWinStreak(), 0);
}

TEST_F(PKXProgressionHandlerTest, StreaksCountFromTheLevelThatTheSettingsName) {
    Assets::AddFile("tables/Match3GameSettings.json", R"({ "MinWinStreakLevel": 3 })");
    for (int levels = 0; levels < 5; levels++) {
        Store().SetLevelsCompleted("Match3", levels);
        // With the setting at 3, the streak opens at 3 completed levels for false and one level
        // sooner, at 2, for true.
        EXPECT_EQ(Store().IsBonusWinStreakLocked(false), levels < 3) << levels;
        EXPECT_EQ(Store().IsBonusWinStreakLocked(true), levels < 2) << levels;
    }
}

TEST_F(PKXProgressionHandlerTest, ASecondSetOfManagersGoesByItself) {
    ProgressionHandler* first = &Store();
    // The same template again in a running world: the first handler has to stay the instance, and
    // the other managers have to stay on its object.
    Instantiate(*Assets::Template("Boot/Progress"));
    World::Step();
    EXPECT_EQ(&Store(), first);
    EXPECT_EQ(World::FindAll<InGameStats>().size(), 1u);
    EXPECT_EQ(NewLivesTimerManager::Instance()->GetComponent<ProgressionHandler>(), first);
    EXPECT_EQ(SuperDiscoBallRemoteConfig::Instance()->GetComponent<ProgressionHandler>(), first);
}
