/*
 * Runs tutorials over the real main menu and, in the last test, in a level, and checks what a
 * player can press, see and skip meanwhile. Begin turns a JSON list of stages into a tutorial
 * called Lesson and starts it. The tests then act as a finger or as the game, step on and ask the
 * manager which stage is current. Two listeners write to one string, which thereby tells how a
 * tutorial came to its end. Stages count from 0, and 60 steps make a second.
 */
#include "app/Profile/Kit/ChangeNameDialogController.h"
#include "common/Loading/LoadingManager.h"
#include "common/TutorialKit/TutorialRunner.h"
#include "common/TutorialKit/TutorialTarget.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerEvents.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "tests/app/GameFixture.h"
#include "tests/common/TutorialKit/TestTutorials.h"

using namespace Snorb;

// Tutorials over the real main menu.
class OverlayTutorial : public GameFixture {
protected:
    OverlayTutorial() { EnterMenu(game); }
    // Can be called repeatedly in one test, as MakeTutorials gives the table a new name at each
    // call. The words and the listeners are in place before Load, since a tutorial that cannot be
    // shown fails within the 20 steps that follow.
    TutorialManager& Begin(const std::string& stages, TutorialDynamicConfig words = {}) {
        TutorialManager& tutorials = MakeTutorials(stages);
        tutorials.SetDynamicConfig(std::move(words));
        tutorials.TutorialEndAddListener([this] { heard += "end "; });
        tutorials.AddTutorialFailedListener([this] { heard += "failed "; });
        tutorials.Load("Lesson", true);
        game.Steps(20); // he has seen it
        return tutorials;
    }
    std::string heard;
};

TEST_F(OverlayTutorial, OnlyTheAwaitedButtonCanBePressed) {
    TutorialDynamicConfig words;
    words.AddReplaceablePopupText(0, {"Play"});
    words.AddReplaceableTargetTriggerText(1, {"Play"});
    // The first number is the stage: the popup text belongs to stage 0, the awaited button and the
    // highlight to stage 1. In the highlight's entry the second number, 0, is the place in
    // HighlightInfos.
    words.AddReplaceableUIElementTargetWords(TutorialUIElementType::HIGHLIGHT, {{1, 0, {"Play"}}});
    TutorialManager& tutorials = Begin(R"(
        { "TriggerNextStageAction": { "TriggerType": "SCREEN_CLICK" },
          "PopupInfos": [{ "TargetName": "Play", "Text": "This is {0}" }], "ArrowInfos": [{ "TargetName": "Nowhere" }] },
        { "UseDarkenBackground": true, "HighlightInfos": [{ "TargetName": "{0}" }],
          "TriggerNextStageAction": { "TriggerType": "BUTTON", "TargetTriggerName": "{0}" } })",
                                       words);
    // The arrow of this stage points at a target that does not exist. That does not stop the
    // stage, whereas a highlight without its target makes the tutorial fail, as a later test
    // shows.
    Play("expect Play_Popup This is Play");
    game.TapAt({540, 1200});
    game.Steps(30);
    EXPECT_EQ(tutorials.GetCurrStageIndex(), 1);
    // Another button of the menu is touched while the stage waits for Play: nothing may open and
    // the tutorial must go on.
    game.Touch("TopBar/Coins");
    game.Steps(30);
    EXPECT_FALSE(game.Sees("LevelSelect"));
    EXPECT_TRUE(TutorialManager::IsRunning());

    game.Touch("Play");
    game.Wait("LevelSelect/Start");
    EXPECT_EQ(heard, "end ");
    // The table says that Lesson is not repeated, so it cannot run again once it is finished. The
    // restart shows that this is stored and not just remembered by the running manager.
    EXPECT_FALSE(tutorials.HasRunnableTutorialWithName("Lesson", TutorialStartType::HOOK));
    game.Restart();
    EXPECT_TRUE(TutorialManager::IsTutorialCompleted("Lesson"));
}

TEST_F(OverlayTutorial, AHighlightStaysOnItsTargetWhenTheWindowWidens) {
    Begin(R"({ "UseDarkenBackground": true, "HighlightInfos": [{ "TargetName": "Bar/Settings" }] })");
    Screen::SetSize({1440, 1920});
    game.Steps(10);
    // The target is measured after the resize, so the hole must have moved with it; one kept from
    // the old size could miss the new centre.
    const Vector2 target = PointerEvents::ScreenRect(*TutorialTarget::Find("Bar/Settings")).Center();
    ASSERT_TRUE(TutorialManager::IsRunning());
    EXPECT_TRUE(World::Find<TutorialStage>()->IsOpenAt(target));
}

TEST_F(OverlayTutorial, AHighlightFitsATargetThatSwellsAsTheStageComes) {
    SceneObject& play = *World::FindObject("Play");
    const float width = PointerEvents::ScreenRect(play).width;
    // The button is 1.7 times its size while the stage comes and shrinks back afterwards. The hole
    // must end at the width taken before that, within one unit, so a single measurement at the
    // start would be too wide.
    play.SetLocalScale({1.7f, 1.7f, 1});
    Begin(R"({ "HighlightInfos": [{ "TargetName": "Play" }] })");
    play.SetLocalScale({1, 1, 1});
    game.Steps(2);
    EXPECT_NEAR(World::Find<TutorialHighlight>()->Holes().front().width, width, 1);
}

TEST_F(OverlayTutorial, WhatCannotBeShownLocksNobodyIn) {
    // Four stages that cannot work: a highlight without a target, a list of buttons of which one
    // is missing, a text with two places for the one word given, and no stage at all. Each must
    // fail, then end, and leave the menu usable. The exact text also shows that listeners of an
    // earlier Begin do not answer again.
    for (
        const char* stage : {
            R"({ "HighlightInfos": [{ "TargetName": "Nowhere" }] })",
            R"({ "TriggerNextStageAction": { "TriggerType": "BUTTON", "TargetTriggerName": "Play,Nowhere" } })",
            R"({ "PopupInfos": [{ "TargetName": "Play", "Text": "{0} and {1}" }] })",
            "",
        }) {
        TutorialDynamicConfig words;
        words.AddReplaceablePopupText(0, {"one"});
        heard.clear();
        Begin(stage, words);
        EXPECT_EQ(heard, "failed end ") << stage;
        EXPECT_TRUE(game.CanTap("Play")) << stage;
    }

    Begin(R"({ "TriggerNextStageAction": { "TriggerType": "BUTTON", "TargetTriggerName": "Play" } })");
    // Here the stage starts well and the awaited button disappears afterwards. The tutorial has to
    // end, since the player could no longer do what it waits for.
    World::FindObject("Play")->SetActive(false);
    game.Steps(2);
    EXPECT_FALSE(TutorialManager::IsRunning());
}

TEST_F(OverlayTutorial, AStageCanBeHiddenAndShownAndTakesItsElementsWithIt) {
    TutorialManager& tutorials = Begin(R"(
        { "TriggerNextStageAction": { "TriggerType": "SCREEN_CLICK" }, "HighlightInfos": [{ "TargetName": "Play" }],
          "PopupInfos": [{ "TargetName": "Play", "Text": "Here" }] }, {})");
    EXPECT_EQ(game.Wait("Play_Popup").GetComponentInParent<Canvas>(), tutorials.MainCanvas());
    TutorialStage& stage = *World::Find<TutorialStage>();
    // The point is kept while the hole exists, so that the same spot can be asked about when the
    // stage is hidden and when it is shown again.
    const Vector2 play = World::Find<TutorialHighlight>()->Holes().front().Center();
    stage.Hide();
    EXPECT_FALSE(game.Sees("Play_Popup") || stage.IsOpenAt(play));
    stage.Show(false);
    game.Wait("Play_Popup");
    EXPECT_TRUE(stage.IsOpenAt(play));

    game.TapAt({540, 1200});
    game.Steps(30);
    EXPECT_EQ(tutorials.GetCurrStageIndex(), 1);
    EXPECT_EQ(World::Find<TutorialPopup>(true), nullptr);

    Camera::Main()->Owner().SetPosition(Vector3{3, 4, -10});
    // Only x and y of the camera count: its distance of -10 gives 0 in the offset.
    EXPECT_EQ(tutorials.GetGameCameraOffset(), (Vector3{3, 4, 0}));
}

TEST_F(OverlayTutorial, ADoubleClickLeadsOnByOneStage) {
    const std::string stage = R"({ "TriggerNextStageAction": { "TriggerType": "SCREEN_CLICK" } })";
    const TutorialManager& tutorials = Begin(stage + "," + stage + "," + stage);
    // The second tap comes 6 steps after the first and must be swallowed, so the index goes from 0
    // to 1 and then to 2. With three stages, a tap too many would overshoot the expected index.
    for (const int next : {1, 2}) {
        game.TapAt({540, 1200});
        game.Steps(6);
        game.TapAt({540, 1200});
        game.Steps(30);
        EXPECT_EQ(tutorials.GetCurrStageIndex(), next);
    }
}

TEST_F(OverlayTutorial, CanBeSkippedAfterTenSecondsOrSevenTaps) {
    Begin("{}");
    // With the 20 steps in Begin this makes 560, short of the 600 of ten seconds; the 70 below
    // bring it to 630.
    game.Steps(9 * 60);
    EXPECT_FALSE(game.Sees("Tutorial/Skip"));
    game.Steps(70);
    EXPECT_TRUE(game.Sees("Tutorial/Skip"));

    Begin("{}");
    for (int taps = 0; taps < 7; taps++) {
        // Asked before each tap, so the button must still be hidden after six taps and appear with
        // the seventh. The new Begin has also hidden the one from the first half.
        EXPECT_FALSE(game.Sees("Tutorial/Skip"));
        game.TapAt({540, 960});
    }
    EXPECT_TRUE(game.Sees("Tutorial/Skip"));
    game.Tap("Tutorial/Skip");
    EXPECT_TRUE(TutorialManager::IsTutorialCompleted("Lesson"));
}

TEST_F(OverlayTutorial, GoesOnWhenTheGameHasDoneAllThatItWaitsFor) {
    TutorialManager& tutorials =
        Begin(R"({ "TriggerNextStageAction": { "TriggerType": "GAME_ACTION", "GameActionNumber": 3 } },
                                          { "TriggerNextStageAction": { "TriggerType": "MANUAL" } }, {})");
    bool isAtRest = false;
    // Does the deed, gives the manager 5 steps to act on it and returns the stage that is then
    // current.
    const auto stageAfter = [&](const std::function<void()>& deed) {
        deed();
        game.Steps(5);
        return tutorials.GetCurrStageIndex();
    };
    EXPECT_EQ(stageAfter([&] { tutorials.TriggerNextStage(2); }), 0);
    // The number fits, but the condition is not yet true. The manager keeps the request and asks
    // again in later steps, so setting isAtRest is enough below, without a second trigger. The
    // condition refers to that local variable, which must therefore live as long as it may be
    // asked.
    EXPECT_EQ(stageAfter([&] { tutorials.TriggerNextStage(3, [&] { return isAtRest; }); }), 0);
    EXPECT_EQ(stageAfter([&] { isAtRest = true; }), 1);
    EXPECT_EQ(stageAfter([&] { tutorials.DoManualAdvance(); }), 2);

    // One that a change of scene cuts short comes again.
    LoadingManager::Instance()->LoadScenes({"Match3"}, "Match3", false);
    // The end is announced as usual, yet the tutorial is not marked as completed.
    game.Until("its end", [&] { return heard == "end "; });
    EXPECT_FALSE(TutorialManager::IsTutorialCompleted("Lesson"));
}

TEST_F(OverlayTutorial, TheNameDialogStaysUntilItsTutorialIsOver) {
    TutorialManager::Instance()->Load("ProfileTutorial", true);
    Instantiate(*Assets::Template<ChangeNameDialogController>("Profile/Kit/Name"))
        ->OnOpen(ChangeNameDialogController::ChangeNameDialogContext::SET_NAME, {}, "", false);
    Play("expect Panel_Popup Other collectors*");
    // The dialog was opened under a running tutorial, so its close button is out of reach until
    // the tutorial has been skipped.
    EXPECT_FALSE(game.CanTap("UserName/Close"));
    Play("tap Tutorial/Skip\ntap UserName/Close");
}

using PowerupTutorial = GameFixture;

TEST_F(PowerupTutorial, EndsWhenThePowerupIsPutDown) {
    Play("player 19\nmenu\ntap Play\nfollow\nfollow\ntutorial");
    // Resuming the game ends the tutorial without the powerup being used: the count must show 3
    // and the level must still be playable to a win.
    HandlePlayerClicks::Instance()->OnResumeGame();
    game.Steps(2);
    EXPECT_FALSE(TutorialManager::IsRunning());
    Play("expect Powerups/CANNON 3\nwin");
}
