/*
 * Drives a finished level from the call of EndGame through the states of its state machine to the
 * result. A win turns the moves left into powerups and coins, a loss offers another try for a
 * life. Begin loads the level and fetches the player, so it has to run before a test uses player;
 * StepTo then steps the world up to a named state and records the way. Taps on the dialogs do the
 * rest, and the player's balance is compared with the counters of the level.
 */
#include "common/Lives/OutOfLivesDialogController.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/States/StateMachine.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Input/Input.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/Dialogs/TryAgainDialog.h"
#include "match3/EndGame/EndGameAnimation.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/Obstacles/Obstacle.h"
#include "tests/common/Events/TestEvents.h"
#include "tests/engine/UI/Finger.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

class EndGameTest : public BoardTest {
protected:
    // The constructor runs before SetUp, so the clock is fixed before a level or a timer reads it.
    // From then on time passes with the steps, which makes the waiting time for lives predictable.
    EndGameTest() { Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0)); }

    // A level that asks for one blue piece, on an own profile.
    void Begin(int moves, int difficulty = 1) {
        Instantiate(Assets::RequireTemplate("Boot/Progress"));
        LoadLevel(
            R"({ "Width": 7, "Height": 7, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"], "TotalMoves": )" +
            std::to_string(moves) + R"(, "LevelDifficulty": )" + std::to_string(difficulty) +
            R"(, "Goals": [{ "_goalType": 2, "_threshold": 1 }] })");
        player = ProgressionHandler::Instance();
        World::Steps(60); // the board comes in
        Settle();
    }

    static std::string StateName() {
        const EndGameManager* endGame = EndGameManager::Instance();
        // There is no manager any more once a retry has removed the end game, hence "none". "not
        // begun" means that the manager exists but its machine has not entered a state yet.
        if (endGame == nullptr) return "none";
        const State* state = endGame->GetComponentInChildren<StateMachine>()->CurrentState();
        return state != nullptr ? state->Name() : "not begun";
    }
    // Answers the names of the states on the way there.
    static std::string StepTo(std::string_view state, int most = 6000) {
        // The way begins with the current state, and if that is the wanted one already, no step is
        // taken. States are sampled after each step, so one that is entered and left within a
        // single step does not appear.
        std::string way = StateName();
        std::string last = way;
        for (int i = 0; i < most && last != state; i++) {
            World::Step();
            if (StateName() == last) continue;
            last = StateName();
            way += " " + last;
        }
        EXPECT_EQ(last, state) << Restless();
        return way;
    }
    // Press and release lie in separate steps, so a tap takes two steps and the input sees both
    // phases.
    static void Tap() {
        Input::FeedTouch(0, TouchPhase::Began, {540, 960});
        World::Step();
        Input::FeedTouch(0, TouchPhase::Ended, {540, 960});
        World::Step();
    }
    // Counters of this level, not the player's totals: NUM_COINS is what the level has earned,
    // while GetNumCoins is the whole balance.
    static int Stat(std::string_view key) { return InGameStats::Instance()->StatsCache().Get<int>(key); }

    ProgressionHandler* player = nullptr;
};

TEST_F(EndGameTest, AWonLevelPaysForItsMovesAndLeadsToTheMenu) {
    Begin(4);
    const int coins = player->GetNumCoins();
    mode->EndGame(true);
    mode->EndGame(false); // one end for each level
    EXPECT_EQ(StepTo("ShowLevelComplete"),
              "not begun WaitForRest Fanfare ShowReward SpawnPowerups ExplodePowerups ShowLevelComplete");
    EXPECT_EQ(mode->GetMovesRemaining(), 0);
    EXPECT_EQ(player->GetLevelsCompleted("Match3"), 1);
    EXPECT_EQ(player->GetNumStars(), 1);
    // 10 for an easy level, and 2 or 3 for each powerup; some may have made others.
    const int earned = player->GetNumCoins() - coins;
    // Four moves give at least 10 + 4 * 2 = 18. It is a lower bound because a bomb pays 3 and
    // powerups made by the explosions are paid for as well.
    EXPECT_GE(earned, 10 + 4 * 2);
    EXPECT_EQ(Stat("NUM_COINS"), earned);

    ASSERT_TRUE(LevelCompleteDialog::Instance()->IsDialogShowing());
    World::Steps(90);
    EXPECT_EQ(
        LevelCompleteDialog::Instance()->Owner().FindChild("Panel/Level")->GetComponent<Text>()->GetText(),
        "Level 1");
    EXPECT_EQ(LevelCompleteDialog::Instance()
                  ->Owner()
                  .FindChild("Panel/Pay/Coins/Amount")
                  ->GetComponent<Text>()
                  ->GetText(),
              std::to_string(earned));
    TapOn("LevelCompleteClone/Panel/Continue");
    EXPECT_TRUE(mode->GetManagedState().LoadProcess) << "the level is not unloaded";
}

// Whenever he taps, the player gets what he would have got for what is planned, flies or stands there.
class EndGameSkip : public EndGameTest, public testing::WithParamInterface<const char*> {};

TEST_P(EndGameSkip, ATapLeadsToTheResultAndLosesNothing) {
    Begin(5, 2);
    const int coins = player->GetNumCoins();
    mode->EndGame(true);
    StepTo(GetParam());
    // Goes a little way into the state, so the tap does not fall on its very first step.
    World::Steps(15);
    // The mix of bombs and rockets is not fixed, so the pay is worked out from the counters: three
    // bombs and two rockets give 3 * 3 + 2 * 2 = 13, and with the 100 for this difficulty 113
    // coins. It is taken before the tap, which may neither drop nor add anything.
    int planned = 0;
    for (const char* type : {"BOMB", "ROCKET_HORIZONTAL", "ROCKET_VERTICAL"})
        planned += Stat("POWERUP_CREATED_" + std::string(type)) * (type[0] == 'B' ? 3 : 2);
    EXPECT_GE(planned, 5 * 2);
    Tap();
    // No further step is made here, so the two steps of the tap itself have to be enough to reach
    // the result.
    EXPECT_EQ(StateName(), "ShowLevelComplete");
    EXPECT_EQ(mode->GetMovesRemaining(), 0);
    EXPECT_EQ(Stat("NUM_COINS"), 100 + planned);
    EXPECT_EQ(player->GetNumCoins() - coins, 100 + planned);
    // Whatever was still under way at the tap must not pay a second time later.
    World::Steps(300);
    EXPECT_EQ(player->GetNumCoins() - coins, 100 + planned);
}

// These are the states a win passes between WaitForRest and ShowLevelComplete. The last argument
// names each test after its state.
INSTANTIATE_TEST_SUITE_P(States, EndGameSkip,
                         testing::Values("Fanfare", "ShowReward", "SpawnPowerups", "ExplodePowerups"),
                         [](const auto& info) { return std::string(info.param); });

// With three colours, powerups go on making powerups: here for thirteen seconds.
TEST_F(EndGameTest, TheResultWaitsUntilNoPowerupIsLeft) {
    // The seed makes the board and its long chain of powerups the same in each run.
    Random::Seed(54);
    LoadLevel(R"({ "Width": 8, "Height": 8, "AvailableGems": ["BLUE", "GREEN", "RED"], "TotalMoves": 20,
        "Goals": [{ "_goalType": 2, "_threshold": 1 }] })");
    World::Steps(60);
    mode->EndGame(true);
    StepTo("ExplodePowerups");
    StepTo("ShowLevelComplete");
    EXPECT_TRUE(Board::Instance()->IsBoardAtRest(true)) << Restless();
    EXPECT_FALSE(std::ranges::any_of(World::FindAll<Piece>(), &Piece::IsPowerup));
}

// It can't be fired, so nobody may wait for it; but it is paid for.
TEST_F(EndGameTest, APowerupUnderAChainKeepsNobodyWaitingAndCountsAllTheSame) {
    Begin(1);
    // Spends the only move, so no powerup comes from moves left over and the chained bomb alone
    // adds to the pay: 10 + 3.
    mode->OnMove();
    const int coins = player->GetNumCoins();
    Tile& chained = At(3, 3);
    chained.GetPiece()->SetPieceType(PieceType::BOMB);
    Blocker::Put(chained, true, true).SetObstacleType(ObstacleType::CHAIN);
    mode->EndGame(true);
    // The limit is well below the usual 6000 steps, so an end game that waits for the chained bomb
    // fails here instead of being carried along.
    StepTo("ShowLevelComplete", 1500);
    EXPECT_EQ(player->GetNumCoins() - coins, 10 + 3);
}

TEST_F(EndGameTest, BombsAndRocketsTakeTurnsUnlessAnEventWantsOthers) {
    Begin(7);
    mode->EndGame(true);
    StepTo("Fanfare");
    const int bombs = Stat("POWERUP_CREATED_BOMB");
    // Seven turns that alternate give four of one kind and three of the other, depending on which
    // begins.
    EXPECT_TRUE(bombs == 3 || bombs == 4) << bombs;

    TestEvents::InLevel({TestEvents::Collection("HelicoptersMade", {10})});
    // Plans again now that the event is there. GetSpawnData hands out one entry per call until
    // none is left, and exactly seven must come: leftovers of the first plan would raise the
    // number or show up as another type.
    EndGameManager::Instance()->SetUpSpawnData();
    int planned = 0;
    while (const auto data = EndGameManager::Instance()->GetSpawnData()) {
        EXPECT_EQ(data->PowerupType, PieceType::HELICOPTER);
        planned++;
    }
    EXPECT_EQ(planned, 7);
    EXPECT_EQ(Stat("HelicoptersMade"), 7);
}

TEST_F(EndGameTest, ALostLevelCanBeTriedAgainForALife) {
    Begin(1);
    mode->EndGame(false);
    EXPECT_EQ(StepTo("OutOfMoves"), "not begun WaitForRest OutOfMoves");
    EndGameAnimation& banner = *World::Find<EndGameAnimation>();
    banner.SetLossText("So close!");
    EXPECT_EQ(banner.Owner().FindChild("Loss/Ribbon/Text")->GetComponent<Text>()->GetText(), "So close!");
    EXPECT_EQ(StepTo("Continue"), "OutOfMoves Continue");
    TapOn("MoreMovesClone/Panel/Close");
    EXPECT_EQ(StateName(), "TryAgain");
    EXPECT_EQ(player->GetLevelsCompleted("Match3"), 0);
    EXPECT_EQ(Stat("MATCH3_LEVELS_COMPLETED") + Stat("NUM_STARS") + Stat("NUM_COINS"), 0);
    SceneObject* dialog = &World::Find<TryAgainDialog>()->Owner();
    SceneObject* goals = dialog->FindChild("Panel/Goals");
    // The dialog repeats the goals of the level. There is one, and since it was not met it has to
    // carry the mark for failed.
    ASSERT_EQ(goals->ChildCount(), 1);
    EXPECT_TRUE(goals->Child(0)->FindChild("Failed")->ActiveSelf());
    EXPECT_FALSE(goals->Child(0)->FindChild("Completed")->ActiveSelf());

    const int lives = player->GetNumLives();
    TapOn("TryAgainClone/Panel/TryAgain");
    EXPECT_EQ(player->GetNumLives(), lives - 1);
    // All of this holds right after the tap: the manager and the dialog have gone with the old
    // try, and the level has been reloaded, not left.
    EXPECT_EQ(EndGameManager::Instance(), nullptr);
    EXPECT_EQ(World::Find<TryAgainDialog>(), nullptr);
    EXPECT_EQ(mode->ReloadCount(), 1);
    EXPECT_TRUE(mode->IsLoaded());
}

// Two fingers may lie on both buttons.
TEST_F(EndGameTest, WhoGoesHomeDoesNotTryAgain) {
    Begin(1);
    mode->EndGame(false);
    StepTo("Continue");
    TapOn("MoreMovesClone/Panel/Close");
    const int lives = player->GetNumLives();
    const SceneObject& dialog = World::Find<TryAgainDialog>()->Owner();
    // Click goes straight to the buttons, past the touches, so both are pressed without a step in
    // between. Close comes first, and the second click must not take a life any more.
    for (const char* button : {"Panel/Close", "Panel/TryAgain"})
        dialog.FindChild(button)->GetComponent<Button>()->Click();
    EXPECT_EQ(player->GetNumLives(), lives);
}

TEST_F(EndGameTest, WithoutALifeThePlayerWaitsForTheNextOne) {
    Begin(1);
    player->UpdateLives(-player->GetNumLives(), "test");
    // Lets the manager see at once that the lives are gone, so the wait for the next one starts
    // here.
    NewLivesTimerManager::Instance()->UpdateState();
    mode->EndGame(false);
    StepTo("Continue");
    TapOn("MoreMovesClone/Panel/Close");
    TapOn("TryAgainClone/Panel/TryAgain");
    EXPECT_EQ(StateName(), "OutOfLives");
    EXPECT_FALSE(World::Find<TryAgainDialog>()->IsDialogShowing());
    auto* lives = World::Find<InGameOutOfLivesDialogController>();
    ASSERT_TRUE(lives->IsDialogShowing());
    const std::string next(lives->Owner().FindChild("Panel/Next")->GetComponent<Text>()->GetText());
    // The wait has just begun, so a little less than thirty minutes are left. The last digit stays
    // open because it depends on the steps taken so far.
    EXPECT_TRUE(Sight::Matches(next, "The next one comes in <b>29:5*</b>")) << next;

    // Half an hour and a minute after the start is enough for one life but not for two. The dialog
    // for another try has to come back by itself, without a tap.
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 31, 0));
    World::Steps(2);
    EXPECT_EQ(player->GetNumLives(), 1);
    EXPECT_EQ(StateName(), "TryAgain");
    EXPECT_TRUE(World::Find<TryAgainDialog>()->IsDialogShowing());
    EXPECT_FALSE(lives->IsDialogShowing());

    // He may also buy them.
    player->UpdateLives(-1, "test");
    TapOn("TryAgainClone/Panel/TryAgain");
    const int coins = player->GetNumCoins();
    TapOn("OutOfLivesClone/Panel/Refill");
    EXPECT_EQ(player->GetNumLives(), player->GetMaxLives());
    EXPECT_EQ(player->GetNumCoins(), coins - player->RefillLivesCost());
    // Buying lives leads back to the question and does not start the level; the player still has
    // to choose another try.
    EXPECT_EQ(StateName(), "TryAgain");

    // Or another of his computers brings endless ones while he thinks about it.
    player->UpdateLives(-player->GetNumLives(), "test");
    TapOn("TryAgainClone/Panel/TryAgain");
    EXPECT_EQ(StateName(), "OutOfLives");
    // The end time is written past the ProgressionHandler, so the waiting state has to notice it
    // on its own within two steps.
    Kept<DateTime>(Common::StatDescriptions::INFINITE_LIVES_END_TIME).Set(Clock::UtcNow().AddHours(1));
    World::Steps(2);
    EXPECT_EQ(StateName(), "TryAgain");
}

TEST_F(EndGameTest, DuringInfiniteLivesAnotherTryNeedsNoLife) {
    Begin(1);
    player->SetInfiniteEndTime(Common::StatDescriptions::INFINITE_LIVES_END_TIME, 30, {}, {});
    DeviceStore::SetInt(Common::StatDescriptions::NUM_LIVES, 0); // the gift has filled them up
    mode->EndGame(false);
    StepTo("Continue");
    TapOn("MoreMovesClone/Panel/Close");
    ASSERT_EQ(player->GetNumLives(), 0);
    TapOn("TryAgainClone/Panel/TryAgain");
    // With no life left this tap would normally lead to OutOfLives. "none" shows that the end game
    // is already gone and the retry has gone through.
    EXPECT_EQ(StateName(), "none");
    EXPECT_EQ(mode->ReloadCount(), 1);
}

TEST_F(EndGameTest, TheStreakGrowsBelowTheResult) {
    Begin(1);
    // This test and the next lie on either side of the point where streaks begin to count: 31
    // completed levels show the panel, 29 do not.
    player->SetLevelsCompleted("Match3", 31);
    player->SetAndCacheWinStreaks();
    mode->EndGame(true);
    StepTo("Fanfare");
    // The streak has grown by the time of the fanfare, long before the panel shows it, so skipping
    // the rest cannot lose it.
    EXPECT_EQ(player->GetBonusWinStreak(), 1);
    Tap();
    World::Steps(180);
    const SceneObject* panel = LevelCompleteDialog::Instance()->Owner().FindChild("BottomPanelClone");
    ASSERT_NE(panel, nullptr);
    EXPECT_TRUE(panel->IsActive());
    EXPECT_EQ(panel->FindChild("Content/Steps/Text")->GetComponent<Text>()->GetText(), "1/5");
    EXPECT_FALSE(panel->FindChild("Content/Gift")->ActiveSelf());
}

TEST_F(EndGameTest, UntilStreaksCountTheResultSaysNothingOfThem) {
    Begin(1);
    player->SetLevelsCompleted("Match3", 29);
    mode->EndGame(true);
    StepTo("Fanfare");
    Tap();
    World::Steps(180);
    // The panel exists in both cases and is merely switched off here, which is why FindChild can
    // be followed without a check.
    EXPECT_FALSE(LevelCompleteDialog::Instance()->Owner().FindChild("BottomPanelClone")->ActiveSelf());
}
