#include "common/Loading/LoadingManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/States/StateMachine.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/Scenes.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Button.h"
#include "engine/UI/Text.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "tests/engine/Store/ProfileFixture.h"

using namespace Match3;

// What a new player meets: the first level, the way to the next one, a lost level, and the game as he left
// it.
class FirstLevels : public ProfileFixture {
protected:
    void Start() {
        Random::Seed(7);
        Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
        ASSERT_TRUE(DeviceStore::Open());
        World::AddWork(World::Phase::End, [] { DeviceStore::Commit(); });
        for (int level = 1; level <= 3; level++) {
            Assets::AddFile("Match3/Levels/Level" + std::to_string(level) + ".qoconfig",
                            R"({ "Width": 7, "Height": 8, "TotalMoves": 6, "LevelDifficulty": 1,
                                 "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"],
                                 "Goals": [{ "_goalType": 3, "_threshold": 20 }] })");
        }
        Assets::AddFile("tables/GameLevelsConfigDataAsset.json",
                        R"({ "_maxLevel": 3, "_excludedLevelIndices": [1] })");
        Scenes::Load("Boot", LoadMode::Single);
        World::Steps(60);
    }
    void Restart() {
        World::Shutdown();
        StartRun();
        Start();
    }

    static void StepUntil(const char* what, const std::function<bool()>& test) {
        for (int i = 0; i < 6000; i++) {
            if (test()) return;
            World::Step();
        }
        ADD_FAILURE() << "it never comes to " << what;
    }
    static bool IsInMenu() {
        return LoadingManager::Instance()->IsMainMenuSceneActive() && World::FindObject("Play") != nullptr;
    }
    static bool IsInLevel() {
        return GameModeMatch3::Instance() != nullptr && GameModeMatch3::Instance()->IsLoaded();
    }
    static void Click(const char* path) {
        SceneObject* button = World::FindObject(path);
        ASSERT_NE(button, nullptr) << path;
        button->GetComponent<Button>()->Click();
    }
    // He has collected everything, or has made his last move.
    static void FinishLevel(bool wins) {
        World::Steps(60);
        if (wins) {
            GoalsManager::Instance()->Increment(GoalType::GEMS_RED, PieceType::NONE, 20);
        } else {
            while (GameModeMatch3::Instance()->GetMovesRemaining() > 0) GameModeMatch3::Instance()->OnMove();
        }
    }
    static std::string Balance() {
        ProgressionHandler& player = *ProgressionHandler::Instance();
        return std::to_string(player.GetNumLives()) + " lives, " + std::to_string(player.GetNumCoins()) +
               " coins, " + std::to_string(player.GetNumStars()) + " stars, " +
               std::to_string(player.GetLevelsCompleted("Match3")) + " levels";
    }

    LogCapture log;
};

TEST_F(FirstLevels, AreWonAndLostAndKept) {
    Start();
    ASSERT_TRUE(IsInLevel()) << "a new player does not begin with the first level";
    EXPECT_EQ(Balance(), "4 lives, 1000 coins, 0 stars, 0 levels");

    FinishLevel(true);
    StepUntil("the result", [] { return World::FindObject("LevelCompleteClone") != nullptr; });
    const int coins = ProgressionHandler::Instance()->GetNumCoins();
    EXPECT_GE(coins, 1000 + 10 + 6 * 2);
    Click("LevelCompleteClone/Panel/Continue");
    StepUntil("the menu", IsInMenu);
    World::Steps(180); // coins and star arrive
    const SceneObject* bar = World::FindObject("TopBar");
    std::string shown = bar->FindChild("Coins/Label")->GetComponent<Text>()->GetText();
    std::erase(shown, ',');
    EXPECT_EQ(shown, std::to_string(coins));
    EXPECT_EQ(bar->FindChild("Stars/Label")->GetComponent<Text>()->GetText(), "1");
    EXPECT_EQ(World::FindObject("Play")->FindChild("Label")->GetComponent<Text>()->GetText(), "Level 2");
    EXPECT_EQ(World::FindObject("Goals")->FindChild("GoalClone/Number")->GetComponent<Text>()->GetText(),
              "20");

    const std::string won = "5 lives, " + std::to_string(coins) + " coins, 1 stars, 1 levels";
    EXPECT_EQ(Balance(), won);
    Restart();
    ASSERT_TRUE(IsInMenu());
    EXPECT_EQ(Balance(), won);

    Click("Play");
    StepUntil("the second level", IsInLevel);
    EXPECT_EQ(GameModeMatch3::Instance()->levelIndex(), 2);
    FinishLevel(false);
    StepUntil("another try", [] { return World::FindObject("TryAgainClone") != nullptr; });
    Click("TryAgainClone/Panel/TryAgain");
    FinishLevel(false);
    StepUntil("the second loss", [] { return World::FindObject("TryAgainClone") != nullptr; });
    Click("TryAgainClone/Panel/Close");
    StepUntil("the menu", IsInMenu);
    const std::string lost = "3 lives, " + std::to_string(coins) + " coins, 1 stars, 1 levels";
    EXPECT_EQ(Balance(), lost);
    Restart();
    EXPECT_EQ(Balance(), lost);

    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Warning) << line.text;
}

// Whenever the game is killed after a win, or the player leaves or has seen enough, he has what the level
// brings, and once.
class LeavingAWonLevel : public FirstLevels, public testing::WithParamInterface<const char*> {
protected:
    static bool IsAt(std::string_view state) {
        const EndGameManager* endGame = EndGameManager::Instance();
        const State* current =
            endGame != nullptr ? endGame->GetComponentInChildren<StateMachine>()->CurrentState() : nullptr;
        return current != nullptr && current->Name() == state;
    }
};

TEST_P(LeavingAWonLevel, PaysItsCoinsOnce) {
    for (const std::string way : {"killed", "left", "skipped"}) {
        SCOPED_TRACE(way);
        Start();
        ASSERT_TRUE(IsInLevel());
        FinishLevel(true);
        StepUntil(GetParam(), [] { return IsAt(GetParam()); });
        World::Steps(20);
        const StatsCache& stats = InGameStats::Instance()->StatsCache();
        // 10 for the level, 3 for each bomb and 2 for each rocket that a move becomes, until the result is known.
        int coins = stats.Get<int>("NUM_COINS");
        if (coins == 0) coins = 10 + 6 * 2 + stats.Get<int>("POWERUP_CREATED_BOMB");
        if (way == "skipped") { // also what flies to the counter, but not what stands there
            const Ref<SceneObject> shelf = SceneObject::Create("Shelf", &FlyToUIParent::Instance()->Owner());
            InputScript::Play(Format("{0} tap 540 1500", World::StepNumber() + 1));
            World::Steps(3);
            EXPECT_NE(shelf, nullptr);
        } else if (way == "left") {
            GameModeMatch3::Instance()->RequestQuitToMenu();
            StepUntil("the menu", IsInMenu);
            World::Step();
        }
        if (way != "killed") EXPECT_EQ(ProgressionHandler::Instance()->GetNumCoins(), 1000 + coins);
        for (int starts = 0; starts < 2; starts++) {
            Restart();
            EXPECT_EQ(Balance(), "5 lives, " + std::to_string(1000 + coins) + " coins, 1 stars, 1 levels");
        }
        DeviceStore::DeleteAll();
        DeviceStore::Commit();
        World::Shutdown();
        StartRun();
    }
}

INSTANTIATE_TEST_SUITE_P(States, LeavingAWonLevel,
                         testing::Values("Fanfare", "ShowReward", "SpawnPowerups", "ExplodePowerups",
                                         "ShowLevelComplete"),
                         [](const auto& info) { return std::string(info.param); });

TEST_F(FirstLevels, GoOnWithRandomOnes) {
    ASSERT_TRUE(DeviceStore::Open());
    DeviceStore::SetInt("MATCH3_LEVELS_COMPLETED", 2);
    DeviceStore::Commit();
    Restart();
    for (const char* title : {"Level 3", "Surprise level", "Surprise level"}) {
        ASSERT_TRUE(IsInMenu());
        EXPECT_EQ(World::FindObject("Play")->FindChild("Label")->GetComponent<Text>()->GetText(), title);
        Click("Play");
        StepUntil("a level", IsInLevel);
        EXPECT_GT(GameModeMatch3::Instance()->levelIndex(), 1);
        FinishLevel(true);
        StepUntil("the result", [] { return World::FindObject("LevelCompleteClone") != nullptr; });
        EXPECT_EQ(World::FindObject("LevelCompleteClone/Panel/Level")->GetComponent<Text>()->GetText(),
                  title);
        Click("LevelCompleteClone/Panel/Continue");
        StepUntil("the menu", IsInMenu);
        World::Steps(10);
    }
    EXPECT_EQ(ProgressionHandler::Instance()->GetLevelsCompleted("Match3"), 3);
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumStars(), 1);
}

// The menu says when he may play again, and he is not thrown into a level that he can't pay for.
TEST_F(FirstLevels, WaitForALife) {
    Start();
    ProgressionHandler::Instance()->UpdateLives(-4, "test");
    World::Step();
    Restart();
    ASSERT_TRUE(IsInMenu());
    Click("Play");
    World::Steps(30);
    EXPECT_TRUE(IsInMenu());
    Click("OutOfLivesClone/Panel/Refill");
    World::Steps(2);
    EXPECT_EQ(Balance(), "5 lives, 100 coins, 0 stars, 0 levels");
    EXPECT_EQ(World::FindObject("TopBar")->FindChild("Coins/Label")->GetComponent<Text>()->GetText(), "100");
    Click("Play");
    StepUntil("the first level", IsInLevel);
}
