/*
 * Exercises the rules of a running level without playing it. The tests report moves and collected
 * goals straight to the mode, then check what counts as won, what the displays and the character
 * show, when the end game begins, and how boosts and tutorials get along with a start or a retry.
 * Start takes the goals as JSON and further level fields as a second piece of text; Move makes the
 * calls of one whole move in their order. Some results, such as the end game, come steps later, so
 * their tests step the world first.
 */
#include "common/Dialogs/MessageDialogController.h"
#include "common/Items/BoosterToggle.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Toggle.h"
#include "match3/Character/AnimatedCharacterUI.h"
#include "match3/Character/CharacterUIController.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/MovesRemainingUI.h"
#include "match3/Goals/LevelGoalUI.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "tests/common/TutorialKit/TestTutorials.h"
#include "tests/engine/UI/Finger.h"
#include "tests/match3/Levels/LevelFixture.h"

using namespace Match3;

class GameModeTest : public LevelTest {
protected:
    using Mood = AnimatedCharacterUI::AnimationState;
    static Mood CharacterMood() {
        return CharacterUIController::Instance()->GetAnimatedCharacterUI()->CurrentState();
    }
    static void Move() {
        // OnStartMove alone marks a move as spent for HasMovesRemaining but leaves
        // GetMovesRemaining as it is; the calls that follow finish the move. No tiles and no piece
        // are given, so the move stands for itself.
        Mode().OnStartMove();
        Mode().OnInProgressMoveComplete();
        Mode().OnMoveComplete(nullptr, nullptr, PieceType::NONE);
    }
    // "3" or "done"
    static std::string Shown(GoalType goal) {
        const SceneObject& display = LevelGoalsUI::Instance()->GetGoalUI(goal)->Owner();
        // The check mark is asked first, because a goal that is done is no longer told by its
        // number.
        if (display.FindChild("Body/Check")->ActiveSelf()) return "done";
        return display.FindChild("Body/Number")->GetComponent<Text>()->GetText();
    }
};

TEST_F(GameModeTest, AMoveInProgressIsSpentAlready) {
    Start(R"({ "_goalType": 2, "_threshold": 50 })", R"(, "TotalMoves": 2)");
    Mode().OnStartMove();
    EXPECT_TRUE(Mode().HasMovesRemaining());
    // The second start uses up the last of two moves although neither has finished. Going by
    // GetMovesRemaining, which still says 2, a third move could begin while these are running.
    Mode().OnStartMove();
    EXPECT_FALSE(Mode().HasMovesRemaining());
    EXPECT_EQ(Mode().GetMovesRemaining(), 2);
}

TEST_F(GameModeTest, EachColorCountsForItsOwnGoalElseForAnyColor) {
    Start(R"({ "_goalType": 43, "_threshold": 2, "_colorPieceType": "RED" },
             { "_goalType": 43, "_threshold": 3, "_colorPieceType": "DISCO" }, { "_goalType": 15, "_threshold": 1 })");
    // Red has a goal of its own, and two pieces fill it. Blue and green have none, so they count
    // for the goal marked DISCO, which stands for any colour: 2 + 1 = 3 meets it. Yellow would
    // count there too, so nothing is left for it either.
    Count(GoalType::SOAP, 2, PieceType::RED);
    EXPECT_FALSE(Mode().HasGoalRemaining(GoalType::SOAP, PieceType::RED));
    EXPECT_TRUE(Mode().HasGoalRemaining(GoalType::SOAP, PieceType::BLUE));
    Count(GoalType::SOAP, 2, PieceType::BLUE);
    Count(GoalType::SOAP, 1, PieceType::GREEN);
    EXPECT_FALSE(Mode().HasGoalRemaining(GoalType::SOAP, PieceType::YELLOW));
    EXPECT_FALSE(Mode().HasGoalRemaining(GoalType::CRATE, PieceType::NONE)) << "nobody asks for crates";
    // What remains is the duck.
    EXPECT_EQ(Mode().GetRemainingGoals().size(), 1u);
    Count(GoalType::DUCK, 1, PieceType::BLUE); // ducks have no colour
    EXPECT_TRUE(Mode().DidPlayerWin());
}

TEST_F(GameModeTest, ALevelForCoinsEndsWithItsMovesAndIsWon) {
    Start(R"({ "_goalType": 12, "_threshold": 1 })", R"(, "TotalMoves": 1)");
    // Five coins are far beyond the threshold of 1, yet the display counts up and the level goes
    // on. No goal is open during the 600 steps that follow, so it is the spent move that ends the
    // level.
    Count(GoalType::COIN, 5);
    EXPECT_EQ(Shown(GoalType::COIN), "5");
    World::Steps(600);
    EXPECT_EQ(EndGameManager::Instance(), nullptr);
    EXPECT_TRUE(Mode().GetRemainingGoals().empty());
    Move();
    World::Steps(310);
    EXPECT_NE(EndGameManager::Instance(), nullptr);
    EXPECT_TRUE(Mode().DidPlayerWin());
}

TEST_F(GameModeTest, TheEndGameBeginsAWhileAfterTheLastGoal) {
    Start(R"({ "_goalType": 2, "_threshold": 3 })");
    // With moves to spare, the end can come from the goal alone and not from running out of moves.
    Mode().AddMovesRemaining(10);
    Count(GoalType::GEMS_BLUE, 3);
    World::Steps(10); // the scene gives it a fifth of a second
    EXPECT_EQ(EndGameManager::Instance(), nullptr);
    // Ten steps fall short of that delay, twenty-five in all go beyond it.
    World::Steps(15);
    EXPECT_NE(EndGameManager::Instance(), nullptr);
}

TEST_F(GameModeTest, TheLastDuckMayStillBeOnItsWayAfterTheLastMove) {
    Start(R"({ "_goalType": 15, "_threshold": 1 })", R"(, "TotalMoves": 1)");
    Move();
    // The only move is over and the goal still open when the duck appears, so a loss must not be
    // decided as soon as the last move completes.
    Board::Instance()->GetTile(3, 0)->GetPiece()->SetPieceType(PieceType::DUCK); // the bottom collects it
    World::Steps(300);
    EXPECT_EQ(CharacterMood(), Mood::WIN);
}

// He was told what it costs him. How long the way to the menu takes decides nothing: here it never ends.
TEST_F(GameModeTest, WhoLeavesBeforeTheLastGoalHasNotWon) {
    Start(R"({ "_goalType": 2, "_threshold": 3 })");
    Mode().RequestQuitToMenu();
    World::Step();
    // The goal is met one step after the request to quit, and even 600 steps later that must not
    // be booked as a completed level.
    Count(GoalType::GEMS_BLUE, 3);
    World::Steps(600);
    EXPECT_EQ(ProgressionHandler::Instance()->GetLevelsCompleted("Match3"), 0);
}

TEST_F(GameModeTest, GrassIsNotDoneWhileABushMayGrowMore) {
    Start(R"({ "_goalType": 7, "_threshold": 2 }, { "_goalType": 19, "_threshold": 1 })");
    Count(GoalType::GRASS, 2);
    World::Step();
    // Nothing is left to collect, 2 - 2 = 0, but the check mark has to wait for the bush. Once
    // that is counted, both goals are done together.
    EXPECT_EQ(Shown(GoalType::GRASS), "0");
    Count(GoalType::BUSH, 1);
    World::Step();
    EXPECT_EQ(Shown(GoalType::GRASS), "done");
    EXPECT_EQ(Shown(GoalType::BUSH), "done");
}

TEST_F(GameModeTest, TheCharacterGetsNervousAtExactlyFiveMoves) {
    struct Case {
        int difficulty, moves, added;
        Mood mood;
    };
    // Move takes one off. 6 - 1 = 5 makes the character nervous, while 5 - 1 = 4 does not, as five
    // was never reached by a move. At difficulty 4 even five leaves it calm. In the last case 3 -
    // 1 + 3 = 5 shows that added moves count as well.
    for (const Case& c : {Case{1, 6, 0, Mood::LOW_MOVES}, Case{1, 5, 0, Mood::IDLE},
                          Case{4, 6, 0, Mood::IDLE}, Case{1, 3, 3, Mood::LOW_MOVES}}) {
        SCOPED_TRACE(c.moves);
        Start(R"({ "_goalType": 2, "_threshold": 50 })",
              ", \"LevelDifficulty\": " + std::to_string(c.difficulty) +
                  ", \"TotalMoves\": " + std::to_string(c.moves));
        Move();
        if (c.added > 0) Mode().AddMovesRemaining(c.added);
        EXPECT_EQ(CharacterMood(), c.mood);
    }
}

TEST_F(GameModeTest, TheLastMovesAreRedUntilTheGoalsAreMet) {
    Start(R"({ "_goalType": 2, "_threshold": 3 })", R"(, "TotalMoves": 5)");
    const Text& number = *MovesRemainingUI::Instance()->Owner().FindChild("Number")->GetComponent<Text>();
    // The colour is read from the display while five moves are left, so the test needs no fixed
    // value for red.
    const Color red = number.GetColor();
    Move();
    for (int step = 0; step < 30; step++) {
        World::Step();
        // Checked after each step, because a colour that changes for a moment would escape a
        // single look at the end.
        ASSERT_EQ(number.GetColor(), red) << step;
    }
    Count(GoalType::GEMS_BLUE, 3);
    World::Steps(2);
    EXPECT_NE(number.GetColor(), red);
}

TEST_F(GameModeTest, ARetryBeginsEverythingAnew) {
    // The second goal stays open, so meeting the first does not end the level before the retry.
    Start(R"({ "_goalType": 2, "_threshold": 3 }, { "_goalType": 3, "_threshold": 3 })",
          R"(, "TotalMoves": 9)");
    Move();
    Count(GoalType::GEMS_BLUE, 3);
    World::Step();
    EXPECT_EQ(Shown(GoalType::GEMS_BLUE), "done");
    // Set after the start, so the bomb found at the end can only have come with the reload.
    Stats().Set("NUM_BOOST2", 1);
    Mode().ReloadGame();
    World::Steps(120);
    EXPECT_EQ(Mode().GetMovesRemaining(), 9);
    EXPECT_EQ(Mode().ReloadCount(), 1);
    EXPECT_EQ(Shown(GoalType::GEMS_BLUE), "3");
    for (const LevelGoalWithStatus& goal : Mode().GetGoalsWithStatus()) {
        // Completion is kept in two places, in the status and in the goal inside it. Both have to
        // be cleared, or the new try would begin with a goal that counts as met.
        EXPECT_FALSE(goal.Completed);
        EXPECT_FALSE(goal.LevelGoal.Completed);
    }
    EXPECT_EQ(CountPieces(PieceType::BOMB), 1);
}

TEST_F(GameModeTest, BoostsStandOnTheBoardBeforeTheFirstMove) {
    Stats().Set("NUM_BOOST1", 1);
    Stats().Set("NUM_BOOST3", 1);
    Stats().Set("NUM_COINS", 77); // of the level before
    Start(R"({ "_goalType": 2, "_threshold": 50 })");
    World::Steps(30);
    // The rocket may lie either way, so both kinds are added up.
    EXPECT_EQ(CountPieces(PieceType::ROCKET_HORIZONTAL) + CountPieces(PieceType::ROCKET_VERTICAL), 1);
    EXPECT_EQ(CountPieces(PieceType::DISCO), 1);
    // Placing a boost uses up its counter, which is why NUM_BOOST3 is set again before the reload
    // below. Otherwise each retry would repeat the boosts for nothing.
    EXPECT_EQ(Stats().Get<int>("NUM_BOOST1"), 0);
    EXPECT_EQ(Stats().Get<int>("NUM_COINS"), 0);
    EXPECT_EQ(Stats().Get<std::string>("GAME_TYPE"), "Match3");

    Stats().Set("NUM_BOOST3", 1);
    // The same boost now has to give the super disco instead of the ordinary one.
    ProgressionHandler::Instance()->SetSuperDiscoBallActive(true);
    Mode().ReloadGame();
    World::Steps(120);
    EXPECT_EQ(CountPieces(PieceType::SUPER_DISCO), 1);
}

TEST_F(GameModeTest, BoostsComeAlongIntoTheNextTry) {
    using State = BoosterToggle::BoosterToggleState;
    ProgressionHandler& player = *ProgressionHandler::Instance();
    player.SetLevelsCompleted("Match3", 10);
    // One minute of free use for the first boost; the second has to be paid from its count, and
    // ten completed levels do not yet unlock the third.
    player.SetInfiniteEndTime("INFINITE_BOOST_END_TIME1", 1, {}, {});
    GameModeRuntimeManager::Instance().CustomLevelIndex = 1;
    Start(R"({ "_goalType": 2, "_threshold": 50 })");
    const auto giveUp = [] {
        Mode().EndGame(false);
        World::Steps(600);
        TapOn("MoreMovesClone/Panel/Close");
    };
    giveUp();
    const std::vector<BoosterToggle*> boosts = World::FindAll<BoosterToggle>();
    ASSERT_EQ(boosts.size(), 3u);
    EXPECT_EQ(boosts[0]->GetState(), State::INFINITE);
    EXPECT_EQ(boosts[1]->GetState(), State::COUNT);
    EXPECT_EQ(boosts[2]->GetState(), State::LOCKED);
    Toggle& bomb = *boosts[1]->GetComponent<Toggle>();
    // Switching on, off and on again must choose the bomb once. If each switch counted, more than
    // one bomb would appear or be taken from the player.
    for (const bool isOn : {true, false, true}) bomb.SetOn(isOn);
    TapOn("TryAgainClone/Panel/TryAgain");
    World::Steps(120);
    EXPECT_EQ(CountPieces(PieceType::ROCKET_HORIZONTAL) + CountPieces(PieceType::ROCKET_VERTICAL), 1);
    EXPECT_EQ(CountPieces(PieceType::BOMB), 1);
    EXPECT_EQ(CountPieces(PieceType::DISCO), 0);
    EXPECT_EQ(player.GetBoostCount(1), 3); // free for a while
    EXPECT_EQ(player.GetBoostCount(2), 2);

    // When the time is over, he decides himself.
    giveUp();
    BoosterToggle& rocket = *World::FindAll<BoosterToggle>().front();
    EXPECT_TRUE(rocket.IsToggleOn());
    // At sixty steps a second this is a minute, so the free time is over even if all of it had
    // been left. The rocket was switched on because it was free, and has to go off so that none is
    // spent unasked.
    World::Steps(60 * 60);
    EXPECT_EQ(rocket.GetState(), State::COUNT);
    EXPECT_FALSE(rocket.IsToggleOn());
}

TEST_F(GameModeTest, AMissingLevelSaysSoAndLeadsBack) {
    GameModeRuntimeManager::Instance().CustomLevelIndex = 4711;
    Load();
    World::Steps(60);
    auto* dialog = World::Find<MessageDialogController>();
    ASSERT_NE(dialog, nullptr);
    EXPECT_TRUE(dialog->IsDialogShowing());
    EXPECT_TRUE(log.Has("There is no level 4711 to play."));
    TapOn("Panel/Confirm");
    EXPECT_TRUE(log.Has("Game Match3 is UNLOADING"));
    World::Steps(5);
}

// ---- tutorials

static std::string WithTutorial(const std::string& name, const std::string& stageOfBoard) {
    // Begins with a comma because it is appended to the fields of the level. The stage goes in
    // without quotes, so it has to be the text of a number.
    return R"(, "TutorialGameInfo": { "TriggerOnStart": true, "Name": ")" + name +
           R"(", "DelayStartUntilTutorialStage": )" + stageOfBoard + "}";
}

// Whatever the tutorial does, and however often the level is tried, the boosts come once for each attempt.
TEST_F(GameModeTest, BoostsWaitForTheTutorialAndComeOnce) {
    // The first stage passes on at once. The second has no trigger and therefore holds the
    // tutorial at index 1 until ExitFromFailure ends it.
    MakeTutorials(R"({ "TriggerNextStageAction": { "TriggerType": "IMMEDIATE" } }, {})",
                  "Match3TutorialDescriptions");
    ProgressionHandler& player = *ProgressionHandler::Instance();
    for (const char* stage : {"-1", "1"}) {
        SCOPED_TRACE(stage);
        // Chooses the bomb for the coming attempt. A start uses the choice up, so it is made again
        // before each reload.
        player.UseBoost(2, 1);
        Start(R"({ "_goalType": 2, "_threshold": 50 })", WithTutorial("Lesson", stage));
        for (int attempt = 0; attempt < 2; attempt++) {
            World::Steps(60);
            ASSERT_EQ(TutorialManager::Instance()->GetCurrStageIndex(), 1);
            // A move while the tutorial is still running must not release the waiting boosts; the
            // end of the tutorial has to do that.
            Move();
            EXPECT_EQ(CountPieces(PieceType::BOMB), 0);
            TutorialManager::Instance()->ExitFromFailure();
            World::Steps(60);
            EXPECT_EQ(CountPieces(PieceType::BOMB), 1);
            player.UseBoost(2, 1);
            Mode().ReloadGame();
        }
    }
}

TEST_F(GameModeTest, TheCharacterFollowsTheStagesOfItsLevelsTutorial) {
    TutorialManager& tutorials =
        MakeTutorials(R"({ "TriggerNextStageAction": { "TriggerType": "IMMEDIATE" } }, {})");
    // The instructions are for level 3: hidden at first, then WIN at the stage with index 1. Level
    // 4, or level 3 with the second argument set to true, must ignore them and stay at IDLE.
    Assets::AddFile("templates/Actor.json", R"({ "name": "Actor", "components": { "AnimatedCharacterUI": {
        "_allTutorialInstructions": [
            { "GameLevel": 3, "StartState": "HIDE", "Instructions": [{ "StageIndex": 1, "NextState": "WIN" }] }] } } })");
    AnimatedCharacterUI& actor = *Instantiate(*Assets::Template<AnimatedCharacterUI>("Actor"));
    actor.Initialize(4, false, false);
    EXPECT_EQ(actor.CurrentState(), Mood::IDLE) << "another level";
    actor.Initialize(3, true, false);
    EXPECT_EQ(actor.CurrentState(), Mood::IDLE) << "played without its tutorial";
    actor.Initialize(3, false, false);
    EXPECT_EQ(actor.CurrentState(), Mood::HIDE);
    // The tutorial is loaded after the actor was initialized and reaches index 1 by itself, so the
    // actor has to hear of stages that begin later.
    ASSERT_TRUE(tutorials.Load("Lesson", false));
    World::Steps(60);
    EXPECT_EQ(actor.CurrentState(), Mood::WIN);
}

TEST_F(GameModeTest, ATutorialThatIsNotThereKeepsNobodyWaiting) {
    MakeTutorials("{}", "Match3TutorialDescriptions");
    for (const char* stage : {"-1", "1"}) {
        // In both passes the bomb has to stand within 30 steps. A start that waited for a stage of
        // this tutorial would never place it, since no stage can come.
        Stats().Set("NUM_BOOST2", 1);
        Start(R"({ "_goalType": 2, "_threshold": 50 })", WithTutorial("Missing", stage));
        World::Steps(30);
        EXPECT_EQ(CountPieces(PieceType::BOMB), 1);
    }
}
