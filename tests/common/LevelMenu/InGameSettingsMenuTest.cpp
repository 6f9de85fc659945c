/*
 * Plays through the settings menu of a running level with taps on its real buttons. The gear opens
 * the menu, and its quit button leads to a panel where the player stays or leaves. With events
 * running, that panel goes through further pages before it lets the player go. The buttons move
 * over several frames, so the tests run World steps between taps; whether the level was really
 * left is read from the log.
 */
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/LevelMenu/QuitPanelController.h"
#include "common/Progression/InGameStats.h"
#include "common/Sound/SoundManager.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "tests/common/Events/TestEvents.h"
#include "tests/engine/UI/Finger.h"
#include "tests/match3/Levels/LevelFixture.h"

using namespace Match3;

// The menu as a level has it.
class SettingsMenuTest : public LevelTest {
protected:
    void SetUp() override { Start(R"({ "_goalType": 2, "_threshold": 50 })"); }
    static InGameSettingsMenuController& Menu() { return *InGameSettingsMenuController::Instance(); }
    static bool IsShown(std::string_view path) { return World::FindObject(path) != nullptr; }
    static constexpr const char* Gear = "Hud/Screen/Bottom/Settings";
    static constexpr const char* Content = "Hud/Menu/InGameSettingsScreen/Content";
};

TEST_F(SettingsMenuTest, ItOpensOverTheGearAndClosesAgain) {
    const SceneObject& gear = *World::FindObject(Gear);
    // The tap opens the menu at once, but the gear takes no further click until the buttons have
    // arrived, well within 60 steps.
    TapOn(Gear);
    EXPECT_TRUE(Menu().IsOpen());
    EXPECT_FALSE(gear.GetComponent<Button>()->IsInteractable()) << "while the buttons fly";
    World::Steps(60);
    EXPECT_TRUE(gear.GetComponent<Button>()->IsInteractable());
    const SceneObject* music = World::FindObject(std::string(Content) + "/Buttons/Music");
    // The buttons come to rest straight above the gear: the same x, and y more than 1 higher.
    EXPECT_NEAR(music->Position().x, gear.Position().x, 0.01f);
    EXPECT_GT(music->Position().y, gear.Position().y + 1);
    TapOn(std::string(Content) + "/Buttons/Music");
    EXPECT_FALSE(SoundManager::Instance()->IsMusicOn());
    EXPECT_TRUE(SoundManager::Instance()->IsSoundEffectsOn());

    // A second close during the first must change nothing. The click on the gear comes while the
    // menu is still closing and has to be ignored, or the menu would be open after the 60 steps.
    Menu().OnCloseSettings();
    Menu().OnCloseSettings();
    gear.GetComponent<Button>()->Click(); // too early, and from code
    World::Steps(60);
    EXPECT_FALSE(Menu().IsOpen());
    TapOn(Gear);
    EXPECT_TRUE(Menu().IsOpen());
}

TEST_F(SettingsMenuTest, LeavingIsConfirmedFirst) {
    TapOn(Gear);
    World::Steps(60);
    TapOn(std::string(Content) + "/Buttons/Quit");
    EXPECT_TRUE(IsShown(std::string(Content) + "/QuitPanelOfSteps/Lives/Limited"));
    // Staying closes the whole menu, not just the panel, and the level goes on.
    TapOn(std::string(Content) + "/QuitPanelOfSteps/Stay");
    World::Steps(60);
    EXPECT_FALSE(Menu().IsOpen());
    EXPECT_FALSE(log.Has("Game Match3 is UNLOADING"));

    TapOn(Gear);
    World::Steps(60);
    TapOn(std::string(Content) + "/Buttons/Quit");
    TapOn(std::string(Content) + "/QuitPanelOfSteps/Leave");
    EXPECT_TRUE(log.Has("Game Match3 is UNLOADING"));
}

// Each press names one more thing that leaving costs, and the last one leaves.
TEST_F(SettingsMenuTest, WhatTheEventsLoseIsNamedToo) {
    // Three events with goals of 5, 20 and 10. The level has collected 3 red and 12 blue pieces
    // and no crates, so the red ones count as lost progress, the blue ones as a lost reward, and
    // the crates are not mentioned.
    TestEvents::InLevel({TestEvents::Collection("Crates", {5}), TestEvents::Collection("RedGems", {20}),
                         TestEvents::Collection("BlueGems", {10})});
    InGameStats::Instance()->StatsCache().Set("RedGems", 3);
    InGameStats::Instance()->StatsCache().Set("BlueGems", 12);

    const std::string panel = std::string(Content) + "/QuitPanelOfSteps/";
    TapOn(Gear);
    World::Steps(60);
    Menu().OnClickQuit();
    // Answers "not shown" for a missing object, so that a page can be checked before it appears.
    const auto text = [&](const char* path) {
        const SceneObject* object = World::FindObject(panel + path);
        return object != nullptr ? object->GetComponent<Text>()->GetText() : "not shown";
    };
    const auto leave = [&] {
        World::Steps(30); // he reads
        TapOn(panel + "Leave");
    };
    EXPECT_EQ(text("EventProgress/Amount"), "not shown");
    leave();
    EXPECT_EQ(text("EventProgress/Amount"), "3");
    EXPECT_EQ(text("EventProgress/Message"), "You will lose 3 red pieces.");
    leave();
    // 12 blue pieces were collected, but the amount stops at the goal of 10.
    EXPECT_EQ(text("EventReward/Amount"), "10/10");
    EXPECT_EQ(text("EventReward/Message"), "10 blue pieces would have earned you a reward!");
    QuitPanelController& pages = *World::Find<QuitPanelController>();
    const auto icons = [&] { return pages.Owner().GetComponentsInChildren<BaseEventRewardIcon>().size(); };
    // Entering the same page again must replace its reward icon, not add a second one.
    pages.ChangeToPanel(QuitPanelController::ViewPanelState::EVENT_REWARD); // shown once more
    EXPECT_EQ(icons(), 1);
    EXPECT_FALSE(log.Has("Game Match3 is UNLOADING"));
    leave();
    EXPECT_TRUE(log.Has("Game Match3 is UNLOADING"));
}

TEST_F(SettingsMenuTest, ThePlayerLeavesOnceHoweverOftenHePresses) {
    TapOn(Gear);
    Menu().OnClickQuit();
    QuitPanelController& pages = *World::Find<QuitPanelController>();
    int quits = 0;
    // Takes the place of the real way out, so the presses are counted and the level stays loaded.
    pages.Init([&] { quits++; });
    // No frame passes between the presses, so the panel itself has to hold back the second and
    // third.
    for (int presses = 0; presses < 3; presses++) pages.OnQuitClick();
    EXPECT_EQ(quits, 1);
}
