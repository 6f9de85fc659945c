/*
 * Takes the game from its first scene to the menu, through a level run by a test mode and back,
 * and then tries a menu scene that cannot be read. Scene files are replaced before the boot
 * reaches them. The last test needs no game and goes through the list of sounds.
 */
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/InitializationSequencer.h"
#include "common/Loading/LoadingManager.h"
#include "common/Loading/LoadingScreenUI.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/Sound/AudioClip.h"
#include "tests/app/GameFixture.h"
#include "tests/common/GameModes/TestGameMode.h"

#include <gtest/gtest.h>

using namespace Common;

// The whole way of a player who has been here before: the first scene, the menu, a level and back.
TEST_F(GameFixture, BootsThroughTheModulesIntoTheMenuAndThroughALevel) {
    // The text is static and outlives a test, so it must be emptied before the mode adds to it.
    TestGameMode::told.clear();
    Snorb::MakePlayer(1);
    // The 2 steps show as two "load" on the way in and two "unload" on the way out.
    Assets::AddFile(
        "scenes/Match3.json",
        R"({ "objects": [{ "name": "Level", "components": { "TestGameMode": { "steps": 2 } } }] })");
    game.Wait("LoadingScreen");
    Snorb::WaitForMenu(game);
    const InitializationSequencer& boot = *InitializationSequencer::Instance();
    EXPECT_FALSE(boot.IsInitializing() || boot.IsBlocked());
    const LoadingManager& loading = *LoadingManager::Instance();
    EXPECT_TRUE(loading.IsSceneLoaded("AreaScene"));
    EXPECT_EQ(LoadingScreenUI::TargetLoadingAmount(), 100); // the bar reached its end

    Play("tap Play\ntap LevelSelect/Start");
    // Only the beginning is compared, because each further update adds to the text while the level
    // runs.
    game.Until("the level runs",
               [] { return TestGameMode::told.starts_with("awake load load loaded start update "); });
    // The menu shows the same 4 after the quit, so leaving does not give the life back.
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumLives(), 4);

    // Emptied again, so that the comparison below covers the way out alone.
    TestGameMode::told.clear();
    GameModeRuntimeManager::PeekMode()->RequestQuitToMenu();
    Snorb::WaitForMenu(game);
    EXPECT_EQ(TestGameMode::told, "unload unload unloaded ");
    EXPECT_EQ(GameModeRuntimeManager::PeekMode(), nullptr);
    EXPECT_TRUE(loading.WasOnGameModeScene());
    game.Expect("LevelPanel/Lives", "4");
}

// Rather than before a bar that never fills.
TEST_F(GameFixture, AMenuThatCannotBeLoadedLeavesThePlayerBeforeAMessage) {
    game.Allow("");
    Snorb::MakePlayer(1);
    // This is no valid JSON, so reading the menu scene fails and the boot stays blocked behind the
    // dialog.
    Assets::AddFile("scenes/MainMenuScene.json", "{ torn");
    game.Wait("LoadErrorDialog");
    EXPECT_TRUE(InitializationSequencer::Instance()->IsBlocked());
}

// Whatever the game may ask for can be heard.
TEST(Boot, EverySoundHasItsClip) {
    const SoundDescriptions* sounds = Assets::Load<SoundDescriptions>("SoundDescriptions");
    ASSERT_NE(sounds, nullptr);
    std::set<std::string> ids;
    for (const SoundInfo& sound : sounds->Sounds) {
        // insert() reports false in "second" when the id is already in the set.
        EXPECT_TRUE(ids.insert(sound.id).second) << sound.id << " stands there twice";
        EXPECT_TRUE(sound.audioClip) << sound.id;
    }
    for (const char* id : {"button_click", "button_click_back", "button_toggle_select"})
        EXPECT_TRUE(ids.contains(id)) << id;
}
