#include "common/Dialogs/MessageDialogController.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/InitializationSequencer.h"
#include "common/Loading/LoadingManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Sound/AudioClip.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Button.h"
#include "engine/UI/Text.h"
#include "tests/common/GameModes/TestGameMode.h"

#include <gtest/gtest.h>

using namespace Common;

static std::string Counter(const char* path) {
    return World::FindObject("TopBar")->FindChild(path)->GetComponent<Text>()->GetText();
}

// The whole way of a player who has been here before: the first scene, the menu, a level and back.
TEST(Boot, ThroughTheModulesIntoTheMenuAndThroughALevel) {
    LogCapture log;
    TestGameMode::told.clear();
    DeviceStore::SetInt("MATCH3_LEVELS_COMPLETED", 1);
    Assets::AddFile("Match3/Levels/Level2.qoconfig", "{}");
    Assets::AddFile(
        "scenes/Match3.json",
        R"({ "objects": [{ "name": "Level", "components": { "TestGameMode": { "steps": 2 } } }] })");
    Scenes::Load("Boot", LoadMode::Single);
    World::Step();
    EXPECT_NE(World::FindObject("LoadingScreen"), nullptr);
    World::Steps(20);
    const InitializationSequencer& boot = *InitializationSequencer::Instance();
    ASSERT_FALSE(boot.IsInitializing() || boot.IsBlocked());
    EXPECT_EQ(World::FindObject("LoadingScreen"), nullptr);
    const LoadingManager& loading = *LoadingManager::Instance();
    EXPECT_TRUE(loading.IsMainMenuSceneActive());
    EXPECT_EQ(Counter("Coins/Label"), "1,000");

    World::FindObject("Play")->GetComponent<Button>()->Click();
    EXPECT_EQ(ProgressionHandler::Instance()->GetNumLives(), 4);
    World::Steps(12);
    EXPECT_TRUE(loading.IsGameModeSceneActive() && !loading.IsLoading());
    GameModeInterface* mode = GameModeRuntimeManager::PeekMode();
    ASSERT_NE(mode, nullptr);
    EXPECT_TRUE(TestGameMode::told.starts_with("awake load load loaded start update ")) << TestGameMode::told;

    TestGameMode::told.clear();
    mode->RequestQuitToMenu();
    World::Steps(12);
    EXPECT_EQ(TestGameMode::told, "unload unload unloaded ");
    EXPECT_EQ(GameModeRuntimeManager::PeekMode(), nullptr);
    EXPECT_TRUE(loading.IsMainMenuSceneActive() && loading.WasOnGameModeScene());
    EXPECT_EQ(Counter("Lives/Label"), "4");
    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Warning) << line.text;
}

// Rather than before a bar that never fills.
TEST(Boot, AMenuThatCannotBeLoadedLeavesThePlayerBeforeAMessage) {
    LogCapture log;
    DeviceStore::SetInt("MATCH3_LEVELS_COMPLETED", 1);
    Assets::AddFile("scenes/MainMenuScene.json", "{ torn");
    Scenes::Load("Boot", LoadMode::Single);
    World::Steps(20);
    EXPECT_TRUE(InitializationSequencer::Instance()->IsBlocked());
    ASSERT_NE(World::Find<MessageDialogController>(), nullptr);
    EXPECT_TRUE(World::Find<MessageDialogController>()->IsDialogShowing());
}

// Whatever the game may ask for can be heard.
TEST(Boot, EverySoundHasItsClip) {
    const SoundDescriptions* sounds = Assets::Load<SoundDescriptions>("SoundDescriptions");
    ASSERT_NE(sounds, nullptr);
    std::set<std::string> ids;
    for (const SoundInfo& sound : sounds->Sounds) {
        EXPECT_TRUE(ids.insert(sound.id).second) << sound.id << " stands there twice";
        EXPECT_TRUE(sound.audioClip) << sound.id;
    }
    for (const char* id : {"button_click", "button_click_back", "button_toggle_select"})
        EXPECT_TRUE(ids.contains(id)) << id;
}
