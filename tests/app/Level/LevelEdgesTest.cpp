/*
 * Presses on the seams of a level: a loss, a win, a shop, a lesson or a booster meets the back
 * key, a closing window or a killed game. The tests bring a player to such a moment through
 * journey lines or helpers, break in, and then often restart the game to compare lives, coins,
 * powerups and streaks with those before. Step counts between two presses matter, since a question
 * that has just opened takes no answer from the back key yet.
 */
#include "app/Claw/BonusLevelService.h"
#include "app/Menu/AndroidBackButtonController.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/TutorialKit/TutorialElements.h"
#include "engine/App/App.h"
#include "engine/Assets/Assets.h"
#include "engine/Input/Input.h"
#include "engine/Journeys/Sight.h"
#include "engine/View/Screen.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using LevelEdges = GameFixture;

TEST_F(LevelEdges, ThereIsNoMenuWhileALevelEndsAndOneAgainInTheNextTry) {
    MakePlayer(0);
    LoseLevel(game);
    InGameSettingsMenuController& menu = *InGameSettingsMenuController::Instance();
    game.Wait("TryAgain/Close");
    // Called in code, past the button, so it is the menu itself that refuses.
    menu.OnOpenSettings();
    EXPECT_FALSE(menu.IsOpen());
    game.Tap("TryAgain/TryAgain");
    WaitForLevel(game);
    game.Steps(60);
    game.Press(Key::Back);
    game.Until("the menu is open", [&] { return menu.IsOpen(); });
}

TEST_F(LevelEdges, ATapOnTheLevelsPanelEndsTheCelebration) {
    Play("player 20\nmenu\ntap Play\nwin\nsteps 60");
    ASSERT_FALSE(game.Sees("LevelComplete"));
    Play("touch Hud/Moves\nsteps 3");
    EXPECT_TRUE(game.Sees("LevelComplete"));
}

TEST_F(LevelEdges, ClosingTheWindowAsksFirstWhateverLiesOverTheQuestion) {
    const std::pair<const char*, bool> cases[] = {
        {"level", true},
        {"level\ntap Powerups/Hammer/Buy\ntap PowerupShop/Buy\nwait ShopDialog", true},
        {"level\ntap Powerups/ARROW\nwait Aiming/Name", true},
        {"run_out\nwait MoreMoves", false}, // asks already
    };
    EXPECT_FALSE(AndroidBackButtonController::KeepsWindowOpen()); // as after an account was deleted
    EnterMenu(game, 45);
    EXPECT_FALSE(AndroidBackButtonController::KeepsWindowOpen());
    for (const auto& [orders, asks] : cases) {
        SCOPED_TRACE(orders);
        // Sets the player up afresh for each case; with no coins the attempt to buy a hammer ends
        // in the shop.
        Play(std::string("streak 4\npowerups 2 3\ncoins 0\nlives 5\nmenu\ntap Play\n") + orders +
             "\nsteps 60");
        // Asking is part of the call: when it answers true it has also opened the question. A
        // second call right after still says true, and after 60 steps with the question in view
        // the window may close.
        EXPECT_EQ(AndroidBackButtonController::KeepsWindowOpen(), asks);
        if (asks) {
            EXPECT_TRUE(AndroidBackButtonController::KeepsWindowOpen()); // a double click
            Play("wait InGameSettingsScreen/Leave\nsteps 60");
            EXPECT_FALSE(AndroidBackButtonController::KeepsWindowOpen());
        }
        Play("kill");
    }
}

// A press that a slow machine has not taken yet is still played while the game ends.
TEST_F(LevelEdges, NoLevelBeginsInAClosedGame) {
    const std::pair<std::string, std::string> cases[] = {
        {"tap Play", "LevelSelect/Panel/Start"},
        {"tap Play\nrun_out\nwait MoreMoves/Close\nsteps 60\ntap MoreMoves/Close", "TryAgain/TryAgain"},
    };
    EnterMenu(game, 13);
    for (const auto& [orders, button] : cases) {
        SCOPED_TRACE(button);
        Play(orders + "\nwait " + button + "\nsteps 60");
        const int lives = ProgressionHandler::Instance()->GetNumLives();
        const Vector2 place = Sight::Middle(game.Wait(button));
        // Both phases are fed with no step between, so the press is still waiting when the game is
        // told to end.
        Input::FeedTouch(0, TouchPhase::Began, place);
        Input::FeedTouch(0, TouchPhase::Ended, place);
        // Answers true 60 times and then false, which lets the press be played while the game
        // ends.
        App::EndAfter([steps = 60]() mutable { return steps-- > 0; });
        game.Restart();
        Play("menu");
        EXPECT_EQ(ProgressionHandler::Instance()->GetNumLives(), lives);
    }
}

TEST_F(LevelEdges, TheBackKeyAsksBeforeItLeavesAlsoWhenTheGearWasPressed) {
    MakePlayer(13);
    // Two presses after the gear leave the question standing, also 60 steps later; the third goes
    // to the menu.
    Play("tap Play\nlevel\ntap Hud/Settings\nsteps 60\nkey Back\nkey Back\nwait "
         "InGameSettingsScreen/Leave\nsteps 60\n"
         "wait InGameSettingsScreen/Leave\nkey Back\nmenu");
}

TEST_F(LevelEdges, WhoPressesEscapeOnAndOnGivesNothingUp) {
    Play("player 40\nstreak 3\nmenu\ntap Play\nlevel\nsteps 60");
    // The presses come 20 steps apart, too soon to count as an answer; the key does leave a level
    // once the question has stood for some 60 steps.
    for (int presses = 0; presses < 6; presses++) {
        game.Press(Key::Back);
        game.Steps(20);
    }
    Play("tap InGameSettingsScreen/Stay");
}

// Who shops while the board still moves is not kept from the result.
TEST_F(LevelEdges, BothShopsCloseOverAWonLevel) {
    Play("player 24\nmenu\ncoins 0\ntap Play\nlevel\ntap Powerups/Hammer/Buy\ntap PowerupShop/Buy\n"
         "wait ShopDialog/Close");
    // Ends the level while both shops are open; the tap on Continue works only if neither is in
    // the way.
    GameModeMatch3::Instance()->EndGame(true);
    Play("tap LevelComplete/Continue\nmenu");
}

// From the last goal on, also while the board still moves.
TEST_F(LevelEdges, WhatIsWonIsWonHoweverThePlayerLeaves) {
    EnterMenu(game, 13);
    // This player stands before level 14. The first win is left with the back key, the second by a
    // restart right after it; the menu must count both, and the lives are full again.
    Play("tap Play\nwin\nkey Back\nsteps 40\nkey Back\ntap LevelComplete/Continue\nmenu\n"
         "expect LevelPanel/Play Level 15\ntap Play\nwin\nrestart\nmenu\nexpect LevelPanel/Play Level 16\n"
         "expect LevelPanel/Lives 5");
}

// The lesson waits for a swap that never comes.
TEST_F(LevelEdges, WhoWinsWithTheFreeBroomAloneHasThoseThatComeWithIt) {
    Play("player 19\ntap PowerupUnlocked/OK\ntap Play\ntutorial");
    // Shots go along one row of tiles from column 0 to 8 and begin again, so shot 10 hits
    // Tile_1_4, until the goals are met.
    for (int shot = 0; GameModeMatch3::Instance()->HasGoalsRemaining(); shot++)
        Play("tap Powerups/CANNON\nsteps 30\ntouch Tile_" + std::to_string(shot % 9) + "_4\nsteps 300");
    Play("kill\nmenu");
    EXPECT_EQ(ProgressionHandler::Instance()->GetPowerupCount(3), 3);
}

TEST_F(LevelEdges, TheFreeBroomOfALessonOpensNoOtherPowerups) {
    Play("player 19\npowerups 1 3\ntap PowerupUnlocked/OK\ntap Play\ntutorial\n"
         "tap Powerups/CANNON\nsteps 30\ntouch Tile_3_4\nsteps 300\n"
         "touch Powerups/Hammer\nsteps 30\ntouch Tile_3_4\nsteps 200\nkill\nmenu");
    // Still three: the touch on the hammer after the free shot has spent none.
    EXPECT_EQ(ProgressionHandler::Instance()->GetPowerupCount(1), 3);
}

// All that this can cost is what the moves that are left would have brought.
TEST_F(LevelEdges, AWonLevelCountsOnceWheneverTheGameIsKilled) {
    // This win counts 1 toward the cup checked at the end, and the three in the loop count 2, 3
    // and 4.
    Play("player 40\nmenu\nrestart 1d\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu");
    // Fetched at each use, since a kill replaces the instance.
    const auto player = [] { return PKXProgressionHandler::Instance(); };
    const auto count = [player] {
        // Each win in the loop must raise these four numbers by exactly one, though the game is
        // killed.
        return std::vector{player()->Match3LevelsCompleted(), player()->GetTotalWinStreak(),
                           player()->GetProfileStatValue(ProfileStatType::FIRST_TRY_WINS),
                           Service<InventoryService>().SeasonPassCurrency()};
    };
    for (const char* moment : {"steps 0", "steps 60", "wait LevelComplete/Continue"}) {
        std::vector<int> expected = count();
        for (int& number : expected) number++;
        const int coins = player()->GetNumCoins();
        Play(std::string("tap Play\nwin\n") + moment);
        // Read before the kill: what the level owes at this moment is what the menu must show as
        // paid.
        const int reward = player()->GetLevelReward().second;
        EXPECT_GE(reward, 10) << moment;
        Play("kill\nmenu");
        EXPECT_EQ(count(), expected) << moment;
        EXPECT_EQ(player()->GetNumCoins(), coins + reward) << moment;
        EXPECT_EQ(player()->GetNumLives(), 5) << moment;
    }
    // Each win brings as many points as the streak is long.
    EXPECT_EQ(EventManager::FindOrganizer("HotStreakCup")->LeaderboardMode()->GetTotalScore(), 1 + 2 + 3 + 4);
}

TEST_F(LevelEdges, ClosingTheWindowAsksAlsoDuringALesson) {
    MakePlayer(0);
    WaitForTutorial(game);
    EXPECT_TRUE(AndroidBackButtonController::AskWhetherToLeaveLevel());
    game.Tap("InGameSettingsScreen/Leave");
}

TEST_F(LevelEdges, ALessonGoesOnOnceTheGoalsHaveBeenCounted) {
    MakePlayer(0);
    FollowTutorial(game);
    EXPECT_FALSE(FlyToUIParent::Instance()->HasChildren());
}

TEST_F(LevelEdges, NoLessonShowsAMoveOnceAToolHasChangedTheBoard) {
    Play("player 11\nmenu\ntap Play\ntap LevelSelect/Start\ntutorial");
    // The gesture has to be seen first, or its absence later would say nothing.
    EXPECT_NE(World::Find<TutorialGesture>(), nullptr);
    Play("tap Powerups/Hammer\naim\nsteps 200");
    EXPECT_EQ(World::Find<TutorialGesture>(), nullptr);
}

TEST_F(LevelEdges, BoostersAreSpentAsTheLevelStarts) {
    EnterMenu(game, 45);
    Play("boosts 1 2\ntap Play\ntap LevelSelect/Booster#1\nlevel\nkill\nmenu");
    // One of two is gone though the level was killed right after it began, so the booster is not
    // first taken at the end.
    EXPECT_EQ(ProgressionHandler::Instance()->GetBoostCount(1), 1);
}

TEST_F(LevelEdges, TheBackKeyWaitsUntilTheMenuIsSetUp) {
    MakePlayer(13);
    WaitForMenu(game);
    Play("tap Play\ntap LevelSelect/Start");
    game.Until("the level has a menu", [] { return InGameSettingsMenuController::Instance() != nullptr; });
    // Early presses may go unheard, so the key is pressed again every 30 steps, 20 times at most.
    for (int step = 0; step < 20 && !InGameSettingsMenuController::Instance()->IsOpen(); step++)
        Play("key Back\nsteps 30");
    Play("steps 60\nkey Back\nmenu");
}

TEST_F(LevelEdges, TheLargestBoardIsPlayedAndAnObstacleMayStandInAHole) {
    // Neither the hole nor the crate names a place, so both fall on (0, 0). The file has to be
    // there before the game steps and loads the level.
    Assets::AddFile("Match3/Levels/Level1.qoconfig", R"({ "Width": 9, "Height": 10,
        "AvailableGems": ["BLUE", "RED", "GREEN", "YELLOW"], "Goals": [{ "_goalType": 2, "_threshold": 9 }],
        "MissingTiles": [{}], "Obstacles": [{ "ObstacleType": "CRATE" }] })");
    MakePlayer(0);
    WaitForLevel(game);
    EXPECT_TRUE(Board::Instance()->GetTile(0, 0)->HasObstacle());
    EXPECT_LT(Sight::Middle(Board::Instance()->GetTile(8, 9)->Owner()).y, 0.81f * Screen::Size().y);
    WinLevel(game);
}

TEST_F(LevelEdges, ABoardWithoutAnyMoveSaysSoOnce) {
    // Three gems in a row of three: swapping changes their order but not their colours, so no swap
    // can make a match. The log error that this brings is allowed below, since it would fail the
    // test.
    Assets::AddFile("Match3/Levels/Level1.qoconfig", R"({ "Width": 3, "Height": 1,
        "AvailableGems": ["BLUE", "RED", "GREEN"], "Goals": [{ "_goalType": 2, "_threshold": 9 }] })");
    MakePlayer(0);
    Play("allow Cannot find valid shuffle\ntutorial\nexpect StagePopups/Words There is no move left*\n"
         "steps 20\ntouch StagePopups/Words\ngone StagePopups\nsteps 300\ngone StagePopups");
}

TEST_F(LevelEdges, NoPinwheelIsSpentOnABoardWithoutAnyMove) {
    Assets::AddFile("Match3/Levels/Level61.qoconfig", R"({ "Width": 3, "Height": 1,
        "AvailableGems": ["BLUE", "RED", "GREEN"], "Goals": [{ "_goalType": 2, "_threshold": 9 }] })");
    Play(
        "allow Cannot find valid shuffle\nplayer 60\npowerups 4 3\nmenu\ntap Play\nlevel\ntap "
        "Powerups/Shuffle\n"
        "wait StagePopups/Words\ngone ConsumableButton\nsteps 20\ntouch StagePopups/Words\ngone StagePopups\n"
        "expect Powerups/Shuffle 3");
}

TEST_F(LevelEdges, ColoursCountAlsoWhereNothingFliesToTheGoal) {
    MakePlayer(0);
    WaitForLevel(game);
    // Without a template no piece can fly, so the goals have to be counted another way; the
    // settings can be reached once the level runs.
    const_cast<Match3GameSettings&>(GameModeMatch3::Instance()->GameSettings()).FlyingPieceUITemplate =
        nullptr;
    WinLevel(game);
}

// Its last explosions win more than was paid before them.
TEST_F(LevelEdges, ABonusLevelPaysTheCoinsThatWereSeenWhenTheWindowIsClosed) {
    EnterMenu(game, 40);
    const auto coins = [] { return ProgressionHandler::Instance()->GetNumCoins(); };
    const int before = coins();
    (void)Service<BonusLevelService>().EnterBonusLevel(0);
    WinLevel(game);
    game.Until("it is paid", [&] { return coins() > before; });
    int seen = 0;
    // Here seen keeps the first total that is above what has been paid: with 1000 before, 1010
    // paid and 15 on show, 1015 is more than 1010. At least that much must be there after the
    // restart.
    game.Until("more has come", [&] {
        seen = EndGameManager::Instance()->GetCoins();
        return before + seen > coins();
    });
    game.Restart();
    WaitForGame(game);
    EXPECT_GE(coins(), before + seen);
}

// No other level was played since the game was started.
TEST_F(LevelEdges, ABonusLevelCanBeLeftForNothingAndAddsToTheStreak) {
    Play("player 40\nstreak 7\nmenu");
    ProgressionHandler& player = *ProgressionHandler::Instance();
    const auto enter = [this] {
        (void)Service<BonusLevelService>().EnterBonusLevel(0);
        WaitForLevel(game);
    };
    enter();
    // No life is at stake here: the question shows the free sign, the streak stays at 7 and the
    // lives stay full.
    Play("steps 60\nkey Back\nwait Lives/Free\ngone Lives/Limited\ntap Leave\nmenu");
    EXPECT_EQ(player.GetTotalWinStreak(), 7);
    EXPECT_EQ(player.GetNumLives(), player.GetMaxLives());

    enter();
    GameModeMatch3::Instance()->EndGame(true);
    game.Wait("LevelComplete/Continue");
    EXPECT_EQ(player.GetTotalWinStreak(), 8);
    EXPECT_EQ(player.GetBonusWinStreak(), 8);
}
