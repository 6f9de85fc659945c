#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/InitializationSequencer.h"
#include "common/Loading/LoadingManager.h"
#include "common/Sound/SoundManager.h"
#include "common/Time/TimeSync.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Sound/AudioClip.h"
#include "tests/common/GameModes/TestGameMode.h"

#include <gtest/gtest.h>

using namespace Common;

// The whole way of a player: the first scene, the menu, a level and back.
TEST(Boot, ThroughTheModulesIntoTheMenuAndThroughALevel) {
    // Captures from the very start, since the check at the end covers every line logged on the
    // way.
    LogCapture log;
    TestGameMode::told.clear();
    Assets::AddFile("scenes/MainMenuScene.json", R"({ "objects": [{ "name": "Menu" }] })");
    Assets::AddFile(
        "scenes/Match3.json",
        R"({ "objects": [{ "name": "Level", "components": { "TestGameMode": { "steps": 2 } } }] })");
    Scenes::Load("Boot", LoadMode::Single);
    World::Steps(10);
    // Swapping scenes makes sense only once the modules have run and none of them blocks.
    ASSERT_FALSE(InitializationSequencer::Instance()->IsInitializing() ||
                 InitializationSequencer::Instance()->IsBlocked());

    LoadingManager& loading = *LoadingManager::Instance();
    loading.SwapScenes("MainMenuScene", "Boot", "MainMenuScene", false);
    World::Steps(4);
    EXPECT_NE(World::FindObject("Menu"), nullptr);
    EXPECT_EQ(World::FindObject("LoadingScreen"), nullptr);

    loading.SwapScenes("Match3", "MainMenuScene", "Match3", true);
    World::Steps(12);
    EXPECT_TRUE(loading.IsGameModeSceneActive() && !loading.IsLoading());
    GameModeInterface* mode = GameModeRuntimeManager::PeekMode();
    ASSERT_NE(mode, nullptr);
    // Only the beginning is compared, because further updates follow within the 12 steps.
    EXPECT_TRUE(TestGameMode::told.starts_with("awake load load loaded start update ")) << TestGameMode::told;

    TestGameMode::told.clear();
    // The request alone has to bring the menu back; no scene is swapped by hand here. The mode is
    // gone afterwards, so the pointer must not be used after these steps.
    mode->RequestQuitToMenu();
    World::Steps(12);
    EXPECT_EQ(TestGameMode::told, "unload unload unloaded ");
    EXPECT_EQ(GameModeRuntimeManager::PeekMode(), nullptr);
    EXPECT_TRUE(loading.IsMainMenuSceneActive() && loading.WasOnGameModeScene());
    EXPECT_NE(World::FindObject("Menu"), nullptr);
    EXPECT_TRUE(TimeSync::Instance() != nullptr && SoundManager::Exists());
    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Warning) << line.text;
}

// Whatever the game may ask for can be heard.
TEST(Boot, EverySoundHasItsClip) {
    const SoundDescriptions* sounds = Assets::Load<SoundDescriptions>("SoundDescriptions");
    ASSERT_NE(sounds, nullptr);
    std::set<std::string> ids;
    for (const SoundInfo& sound : sounds->Sounds) {
        // The second member of the result is false when the id was already in the set.
        EXPECT_TRUE(ids.insert(sound.id).second) << sound.id << " stands there twice";
        EXPECT_TRUE(sound.audioClip) << sound.id;
    }
    for (const char* id : {"button_click", "button_click_back", "button_toggle_select"})
        EXPECT_TRUE(ids.contains(id)) << id;
}
