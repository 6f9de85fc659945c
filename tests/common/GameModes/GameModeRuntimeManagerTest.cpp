/*
 * Drives scripted game modes frame by frame and checks which of their methods get called, and in
 * what order. The modes append words to one shared string as they are called; Add creates a mode,
 * Told runs some steps and takes the string. The last test leaves the frames aside and checks
 * which level number the analytics receive.
 */
#include "common/GameModes/GameModeRuntimeManager.h"

#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "tests/common/Analytics/AnalyticsNotes.h"
#include "tests/common/GameModes/TestGameMode.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

class GameModeRuntimeManagerTest : public testing::Test {
protected:
    GameModeRuntimeManagerTest() { TestGameMode::told.clear(); }
    // The object stays inactive until steps is set, because activating it awakens the mode.
    static TestGameMode& Add(int steps = 0) {
        SceneObject* object = SceneObject::Create("mode");
        object->SetActive(false);
        TestGameMode& mode = *object->AddComponent<TestGameMode>();
        mode.steps = steps;
        object->SetActive(true);
        return mode;
    }
    // Taking the notes also empties them, so an expectation covers only what came since the last
    // call.
    static std::string Told(int steps) {
        World::Steps(steps);
        return std::exchange(TestGameMode::told, {});
    }

    LogCapture _log;
};

class Progression : public ProgressionHandler {
    DESCRIBED(Progression, ProgressionHandler)
public:
    bool isRandom = false;
    void HandleProgression() override {}
    bool WasGameWon() override { return false; }
    bool IsBonusWinStreakLocked(bool) override { return false; }
    bool IsInRandomMode(Text) override { return isRandom; }
};
DESCRIBE(Progression) {}

}

TEST_F(GameModeRuntimeManagerTest, StepsTheTopModeThroughItsLife) {
    EXPECT_EQ(GameModeRuntimeManager::PeekMode(), nullptr);
    World::Step();
    TestGameMode& mode = Add(2);
    EXPECT_EQ(Told(0), "awake ");
    EXPECT_EQ(Told(2), "load load ");
    // The third frame both ends the loading and starts the mode.
    EXPECT_EQ(Told(1), "loaded start ");
    EXPECT_EQ(Told(2), "update update ");

    // With no steps it loads and starts within one frame. The mode below gets no update until this
    // one is destroyed.
    TestGameMode& above = Add();
    EXPECT_EQ(Told(2), "awake loaded start update ");
    EXPECT_EQ(GameModeRuntimeManager::PeekMode(), &above);
    above.Owner().Destroy();
    EXPECT_EQ(Told(1), "update ");
    mode.RequestQuitToMenu();
    EXPECT_EQ(Told(4), "unload unload unloaded ");
    mode.Owner().Destroy();
    EXPECT_EQ(Told(2), "");
    EXPECT_TRUE(_log.Has("Game Match3 is LOADING") && _log.Has("Game Match3 is RUNNING") &&
                _log.Has("Game Match3 is UNLOADING"));
}

TEST_F(GameModeRuntimeManagerTest, AModeMayLeaveAtAnyTime) {
    TestGameMode& mode = Add(5);
    // Drops the notes of awakening and of the first of five loading steps.
    Told(1);
    mode.RequestQuitToMenu();
    EXPECT_EQ(Told(1), "unload "); // it never starts
    mode.Owner().Destroy();

    TestGameMode& quitter = Add();
    // Quitting from within StartMode leads to unloading without a single update.
    quitter.onStarted = [&quitter] { quitter.RequestQuitToMenu(); };
    EXPECT_EQ(Told(3), "awake loaded start unloaded ");
    quitter.Owner().Destroy();

    // The fault comes after the one loading step. The mode does not start, yet it is unloaded.
    TestGameMode& broken = Add(1);
    broken.fault = "no level";
    EXPECT_EQ(Told(4), "awake load unload unloaded ");
    EXPECT_TRUE(_log.Has("Game Match3 could not be loaded: no level"));
}

TEST_F(GameModeRuntimeManagerTest, LevelsAreReportedWithTheirNumber) {
    TestGameMode& mode = Add();
    Progression& progression = *SceneObject::Create("progression")->AddComponent<Progression>();
    AnalyticsNotes analytics;
    SceneObject::Create("stats")->AddComponent<InGameStats>();
    // Twelve completed levels make 13 the current one, hence Match3 followed by 13.
    progression.SetLevelsCompleted("Match3", 12);
    mode.SendLevelStartAnalytics();
    mode.SendLevelContinueDialogShownAnalytics();
    mode.SendLevelContinueDialogShownAnalytics(); // once a level
    mode.SendLevelContinuedAnalytics("five_moves");
    EXPECT_EQ(std::exchange(analytics.levels, {}), "start:Match313 shown:Match313 five_moves:Match313 ");
    InGameStats::Instance()->ClearCache();
    // In random mode the stored number is reported with a minus: 4 becomes -4.
    progression.isRandom = true;
    DeviceStore::SetInt("RANDOM_LEVEL", 4);
    mode.SendLevelContinueDialogShownAnalytics();
    mode.SendLevelQuitAnalytics();
    EXPECT_EQ(analytics.levels, "shown:Match3-4 exit:Match3-4 ");
}
