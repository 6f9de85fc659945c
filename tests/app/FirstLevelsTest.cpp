/*
 * Takes a new player through short made-up levels and checks that his lives, coins, stars and
 * levels are right, also when the game was killed in between. The fixture puts three small levels
 * in place before the game takes its first step; Start, FinishLevel and Restart then drive it, and
 * Balance sums up the player in one text. A parameterized part breaks off a won level in five
 * states and three ways.
 */
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/States/StateMachine.h"
#include "engine/Assets/Assets.h"
#include "engine/Text/Format.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Goals/GoalsManager.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

// What a new player meets: the first level, the way to the next one, a lost level, and the game as he left
// it.
class FirstLevels : public GameFixture {
protected:
    FirstLevels() { AddLevels(); }
    static void AddLevels() {
        for (int level = 1; level <= 3; level++) {
            Assets::AddFile("Match3/Levels/Level" + std::to_string(level) + ".qoconfig",
                            R"({ "Width": 7, "Height": 8, "TotalMoves": 6, "LevelDifficulty": 1,
                                 "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"],
                                 "Goals": [{ "_goalType": 3, "_threshold": 20 }] })");
        }
        // Level 1 is kept out of the random choice that follows level 3; GoOnWithRandomOnes relies
        // on it.
        Assets::AddFile("tables/GameLevelsConfigDataAsset.json",
                        R"({ "_maxLevel": 3, "_excludedLevelIndices": [1] })");
    }
    void Start(int levelsWon = 0) {
        MakePlayer(levelsWon);
        levelsWon == 0 ? WaitForLevel(game) : WaitForMenu(game);
    }
    // The levels are put in place again before the new run steps. It waits for the menu, so the
    // player must have won a level or have no life left.
    void Restart() {
        game.Kill();
        AddLevels();
        WaitForMenu(game);
    }

    // He has collected everything, or has made his last move.
    void FinishLevel(bool wins) {
        WaitForLevel(game);
        if (wins) {
            // Meets the threshold of 20 at once without making a move, so all six moves are left
            // to be paid for.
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
};

TEST_F(FirstLevels, AreWonAndLostAndKept) {
    Start();
    // The running level has taken one of five lives; a win gives it back.
    EXPECT_EQ(Balance(), "4 lives, 1000 coins, 0 stars, 0 levels");

    FinishLevel(true);
    game.Tap("LevelComplete/Continue");
    WaitForMenu(game);
    const int coins = ProgressionHandler::Instance()->GetNumCoins();
    // That is 1022 at the least: 10 for the level and 2 for each of six moves; bombs bring more.
    EXPECT_GE(coins, 1000 + 10 + 6 * 2);
    game.Expect("TopBar/Coins", ToText(coins, "N0"));
    game.Expect("Play", "Level 2");

    const std::string won = "5 lives, " + std::to_string(coins) + " coins, 1 stars, 1 levels";
    EXPECT_EQ(Balance(), won);
    Restart();
    EXPECT_EQ(Balance(), won);

    game.Tap("Play");
    FinishLevel(false);
    EXPECT_EQ(GameModeMatch3::Instance()->levelIndex(), 2);
    game.Tap("MoreMoves/Close");
    game.Tap("TryAgain/Panel/TryAgain");
    FinishLevel(false);
    game.Tap("MoreMoves/Close");
    game.Tap("TryAgain/Close");
    WaitForMenu(game);
    // Both tries cost a life, 5 - 1 - 1 = 3, while coins, stars and levels stay.
    const std::string lost = "3 lives, " + std::to_string(coins) + " coins, 1 stars, 1 levels";
    EXPECT_EQ(Balance(), lost);
    Restart();
    EXPECT_EQ(Balance(), lost);
}

// Whenever the game is killed after a win, or the player leaves or has seen enough, he has what the level
// brings, and once.
class LeavingAWonLevel : public FirstLevels,
                         public testing::WithParamInterface<std::tuple<std::string, std::string>> {
protected:
    static bool IsAt(std::string_view state) {
        const EndGameManager* endGame = EndGameManager::Instance();
        // Without a manager or a current state the answer is no, so that Until can go on asking.
        const State* current =
            endGame != nullptr ? endGame->GetComponentInChildren<StateMachine>()->CurrentState() : nullptr;
        return current != nullptr && current->Name() == state;
    }
};

TEST_P(LeavingAWonLevel, PaysItsCoinsOnce) {
    const auto& [state, way] = GetParam();
    Start();
    FinishLevel(true);
    game.Until(state, [&] { return IsAt(state); });
    game.Steps(20);
    const StatsCache& stats = InGameStats::Instance()->StatsCache();
    // 10 for the level, 3 for each bomb and 2 for each rocket that a move becomes, until the result is known.
    int coins = stats.Get<int>("NUM_COINS");
    // No total yet means the test broke in before the count, so it is worked out here: a bomb pays
    // 1 more than a rocket, thus one bomb gives 10 + 12 + 1 = 23.
    if (coins == 0) coins = 10 + 6 * 2 + stats.Get<int>("POWERUP_CREATED_BOMB");
    if (way == "Skipped") { // also what flies to the counter, but not what stands there
        // The Ref turns null if the object is destroyed, which shows whether the skip cleared more
        // than it should.
        const Ref<SceneObject> shelf = SceneObject::Create("Shelf", &FlyToUIParent::Instance()->Owner());
        game.TapAt({540, 1500});
        game.Steps(2);
        EXPECT_NE(shelf, nullptr);
    } else if (way == "Left") {
        GameModeMatch3::Instance()->RequestQuitToMenu();
        WaitForMenu(game);
    }
    // A game about to be killed may not have paid yet; its coins are checked after the restart.
    if (way != "Killed") EXPECT_EQ(ProgressionHandler::Instance()->GetNumCoins(), 1000 + coins);
    // The first start may still pay what was owed; the second must add nothing.
    for (int starts = 0; starts < 2; starts++) {
        Restart();
        EXPECT_EQ(Balance(), "5 lives, " + std::to_string(1000 + coins) + " coins, 1 stars, 1 levels");
    }
}

INSTANTIATE_TEST_SUITE_P(States, LeavingAWonLevel,
                         testing::Combine(testing::Values("Fanfare", "ShowReward", "SpawnPowerups",
                                                          "ExplodePowerups", "ShowLevelComplete"),
                                          testing::Values("Killed", "Left", "Skipped")),
                         [](const auto& info) { return std::get<0>(info.param) + std::get<1>(info.param); });

TEST_F(FirstLevels, GoOnWithRandomOnes) {
    Start(2);
    for (const char* title : {"Level 3", "Surprise level", "Surprise level"}) {
        game.Tap("Play");
        game.Expect("LevelSelect/Header", title);
        FinishLevel(true);
        EXPECT_GT(GameModeMatch3::Instance()->levelIndex(), 1);
        game.Expect("LevelComplete/Level", title);
        game.Tap("LevelComplete/Continue");
        WaitForMenu(game);
    }
    // Two levels won beforehand and level 3 make three; the surprise levels are not counted.
    EXPECT_EQ(ProgressionHandler::Instance()->GetLevelsCompleted("Match3"), 3);
}

// The menu says when he may play again, and he is not thrown into a level that he can't pay for.
TEST_F(FirstLevels, WaitForALife) {
    Start();
    // Takes the four lives that are left, as the running level already holds the fifth.
    ProgressionHandler::Instance()->UpdateLives(-4, "test");
    game.Steps(1);
    Restart();
    Play("tap Play\ntap LevelSelect/Start\ntap OutOfLives/Refill\nexpect TopBar/Coins 100");
    EXPECT_EQ(Balance(), "5 lives, 100 coins, 0 stars, 0 levels");
    WaitForLevel(game);
}
