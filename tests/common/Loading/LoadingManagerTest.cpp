/*
 * Drives LoadingManager with scene files registered in memory and checks which scenes come and go,
 * and in which order. The fixture loads a Start scene that carries the manager and its overlay,
 * then listens to the scene events, so _told gathers "+name " for a load and "-name " for an
 * unload. A test makes its requests, lets Run() step the world, and compares the text that Run()
 * hands over and clears. Scenes stay loaded from one request to the next, so an expected text
 * depends on the requests before it.
 */
#include "common/Loading/LoadingManager.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

class LoadingManagerTest : public testing::Test {
protected:
    LoadingManagerTest() {
        for (const char* name : {"Title", "MainMenuScene", "Area", "Match3"}) {
            Assets::AddFile(std::string("scenes/") + name + ".json",
                            R"({ "objects": [{ "name": "thing" }] })");
        }
        Assets::AddFile("scenes/Start.json", R"({ "objects": [{ "name": "Loader",
            "components": { "LoadingManager": { "_gameModeScenes": ["Match3"], "_loadingCanvas": "Overlay" } },
            "children": [{ "name": "Overlay", "components": { "Canvas": {} } }] }] })");
        Scenes::Load("Start", LoadMode::Single);
        World::Steps(2);
        // By now the overlay is switched off, as the first test checks, so the search has to take
        // in inactive objects.
        _overlay = World::Find<Canvas>(true);
        // Added only after Start is in, so that its own load stays out of _told.
        Scenes::SceneLoaded().Add([this](Scene* scene) { _told += "+" + scene->Name() + " "; });
        Scenes::SceneUnloaded().Add([this](Scene* scene) { _told += "-" + scene->Name() + " "; });
    }
    LoadingManager& Loader() { return *LoadingManager::Instance(); }
    std::string Run() {
        World::Steps(12);
        EXPECT_FALSE(Loader().IsLoading());
        return std::exchange(_told, {});
    }

    LogCapture _log;
    Ref<Canvas> _overlay;
    std::string _told;
};

}

TEST_F(LoadingManagerTest, ScenesComeAndGoSoThatOneAlwaysRemains) {
    EXPECT_FALSE(_overlay->IsActiveAndEnabled());
    Loader().SwapScenes("Title", "Start", "Title", true); // alone, so it is replaced
    EXPECT_TRUE(_overlay->IsActiveAndEnabled());
    EXPECT_EQ(Run(), "-Start +Title ");
    EXPECT_FALSE(_overlay->IsActiveAndEnabled());
    EXPECT_EQ(Scenes::Active().Name(), "Title");

    // Title is the only scene loaded, so it may leave only when the new ones are in.
    Loader().LoadInitialScenesAndUnloadUnusedScenes("MainMenuScene", {"Area"}, "Title", "MainMenuScene");
    EXPECT_EQ(Run(), "+MainMenuScene +Area -Title ");
    // Area is still loaded and stays, so here the old scene can leave before the new one comes.
    Loader().SwapScenes("Match3", "MainMenuScene", "Match3", true);
    EXPECT_TRUE(Loader().IsGameModeSceneActive());
    EXPECT_EQ(Run(), "-MainMenuScene +Match3 ");
    EXPECT_EQ(Scenes::Active().Name(), "Match3");

    Loader().GoToMainMenu();
    Loader().GoToMainMenu(); // is already on the way
    // The answer changes only when the main menu has arrived: false at the request, true after
    // Run().
    EXPECT_FALSE(Loader().WasOnGameModeScene());
    EXPECT_EQ(Run(), "-Match3 +MainMenuScene ");
    EXPECT_TRUE(Loader().IsMainMenuSceneActive() && Loader().WasOnGameModeScene());

    // Both loaded scenes are to leave, so the new pair must come first.
    Loader().SwapScenes({"Title", "Match3"}, std::vector<std::string>{"MainMenuScene", "Area"}, "", true);
    EXPECT_EQ(Run(), "+Title +Match3 -MainMenuScene -Area ");
    EXPECT_FALSE(_overlay->IsActiveAndEnabled()); // also when unloading came last
}

TEST_F(LoadingManagerTest, TheCallbackWaitsForAllOfThem) {
    int called = 0;
    Loader().SetOneShotSceneLoadCallback([&] {
        called++;
        EXPECT_TRUE(Loader().IsSceneLoaded("Title") && Loader().IsSceneLoaded("Area"));
    });
    Loader().LoadScenes({"Title", "Area"}, "Title", true);
    // An empty request while two loads are under way must neither set off the callback early nor
    // set it off twice.
    Loader().LoadScenes({}, "", true); // asks for nothing
    Run();
    EXPECT_EQ(called, 1);
    Loader().LoadScene("Match3", LoadMode::Additive, "", false);
    Run();
    EXPECT_EQ(called, 1);
}

TEST_F(LoadingManagerTest, WhateverGoesWrongEndsInTheMainMenu) {
    Loader().LoadScene("Match3", LoadMode::Single, "Match3", false);
    Run();
    Loader().LoadScene("Match3", LoadMode::Additive, "", true);
    EXPECT_EQ(Run(), ""); // it is there
    EXPECT_TRUE(_log.Has(
        "<color=red>[LoadingManager]</color> The scene Match3 is already loaded and will be skipped."));
    Loader().UnloadScene("Title", "");
    EXPECT_EQ(Run(), "");
    EXPECT_TRUE(
        _log.Has("<color=red>[LoadingManager]</color> The scene Title is not loaded and will be skipped."));

    Loader().SwapScenes("Nowhere", "Match3", "Nowhere",
                        true); // the only one: it stays until the new one is there
    EXPECT_EQ(Run(), "-Match3 +MainMenuScene ");
    EXPECT_TRUE(_log.Has("<color=red>[LoadingManager]</color> Failed to load scene: Nowhere"));
    EXPECT_TRUE(Loader().IsMainMenuSceneActive());
    EXPECT_FALSE(_overlay->IsActiveAndEnabled());

    // The main menu is where failures end, so with a broken one the fallback fails too, and the
    // overlay must still go away.
    Assets::AddFile("scenes/MainMenuScene.json", "{ broken");
    Loader().GoToMainMenu();
    Run(); // and does not try for ever
    EXPECT_FALSE(_overlay->IsActiveAndEnabled());
}

TEST_F(LoadingManagerTest, ASceneThatFailedIsNotTheCurrentOne) {
    Loader().LoadScene("MainMenuScene", LoadMode::Single, "MainMenuScene", false);
    Run();
    // Nowhere was asked to become the active scene; as it does not arrive, the main menu stays the
    // active one and no scene event is told.
    Loader().LoadScene("Nowhere", LoadMode::Additive, "Nowhere", true);
    EXPECT_EQ(Run(), "");
    EXPECT_TRUE(Loader().IsMainMenuSceneActive());
}
