/*
 * Carries out scene changes as counted operations. A request records the scene meant to be active,
 * then Begin adds its number of operations to _currentNumLoadingOperations and starts a routine
 * that works through one or more batches. Whether a scene succeeds, fails or is skipped, it ends
 * in EndOperation, and the last one calls OnAllDone, which runs the callback, hides the overlay
 * and turns to the main menu after a failure. The number given to Begin must match what the
 * routine starts, or the count does not reach zero at the right moment.
 */
#include "common/Loading/LoadingManager.h"

#include "common/Loading/LoadingScreenUI.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"

namespace Common {

namespace {

constexpr float DissolveSeconds = 0.25f;
constexpr std::string_view Tag = "<color=red>[LoadingManager]</color> ";

}

void LoadingManager::OnCreated() {
    // An instance that does not get the slot must leave the overlay alone and not be kept.
    if (!_instance.TakeOrDestroy(*this)) return;
    HideLoadingScreen();
    Owner().KeepAcrossScenes();
}

// ---- what others ask for

void LoadingManager::LoadScene(const std::string& key, LoadMode mode, std::string_view activeScene,
                               bool showLoadingScreen) {
    Record(activeScene);
    Begin(1, showLoadingScreen, Load({key}, mode));
}

void LoadingManager::LoadScenes(const Keys& keys, std::string_view activeScene, bool showLoadingScreen) {
    Record(activeScene);
    Begin(int(keys.size()), showLoadingScreen, Load(keys, LoadMode::Additive));
}

void LoadingManager::UnloadScene(const std::string& key, std::string_view activeScene) {
    UnloadScenes({key}, activeScene);
}

void LoadingManager::UnloadScenes(const Keys& keys, std::string_view activeScene) {
    Record(activeScene);
    Begin(int(keys.size()), false, Unload(keys));
}

void LoadingManager::SwapScenes(const std::string& load, const std::string& unload,
                                std::string_view activeScene, bool showLoadingScreen) {
    Record(activeScene);
    // With a single scene there is nothing to unload separately: Single mode replaces it, so one
    // operation is counted instead of two.
    if (Scenes::Count() > 1) {
        Begin(2, showLoadingScreen, Swap({load}, {unload}, true));
    } else {
        Begin(1, showLoadingScreen, Load({load}, LoadMode::Single));
    }
}

void LoadingManager::SwapScenes(const Keys& load, const std::string& unload, std::string_view activeScene,
                                bool showLoadingScreen) {
    SwapScenes(load, Keys{unload}, activeScene, showLoadingScreen);
}

void LoadingManager::SwapScenes(const Keys& load, const Keys& unload, std::string_view activeScene,
                                bool showLoadingScreen) {
    Record(activeScene);
    // Unloading goes first only if a scene remains: 2 of 3 are unloaded before the load, 2 of 2
    // after it.
    Begin(int(load.size() + unload.size()), showLoadingScreen,
          Swap(load, unload, int(unload.size()) < Scenes::Count()));
}

void LoadingManager::LoadInitialScenesAndUnloadUnusedScenes(const std::string& primary, const Keys& secondary,
                                                            const std::string& unload,
                                                            std::string_view activeScene) {
    Record(activeScene);
    // The two extra operations are the primary scene and the unload; three secondary scenes make
    // five.
    Begin(int(secondary.size()) + 2, false, LoadInOrder(primary, secondary, unload));
}

void LoadingManager::GoToMainMenu() {
    if (IsLoading()) return;
    if (_returnToMainMenuCallback) _returnToMainMenuCallback();
    const bool isAlone = Scenes::Count() <= 1;
    // The record still names the scene to leave here. It is passed by value, since the routine
    // changes the record later.
    Begin(isAlone ? 1 : 2, true, ReturnToMainMenu(_currentActiveScene, isAlone));
}

void LoadingManager::Record(std::string_view activeScene) {
    if (!activeScene.empty()) SetActiveScene(activeScene);
}

void LoadingManager::SetActiveScene(std::string_view name) {
    _previousActiveScene = std::exchange(_currentActiveScene, std::string(name));
}

// ---- the orders in which scenes come and go

void LoadingManager::Begin(int operations, bool showLoadingScreen, Routine steps) {
    // With no operation nothing would ever reach OnAllDone, and the overlay would stay up.
    if (operations == 0) return;
    if (showLoadingScreen) {
        ScreenFader::Dissolve(DissolveSeconds);
        ShowLoadingScreen();
    }
    // Must come before the routine starts: a skipped scene ends its operation at once and would
    // take the count below zero.
    _currentNumLoadingOperations += operations;
    StartRoutine(std::move(steps));
}

// Keys are taken by value here and in the other routines, as they run on after the caller's
// arguments are gone. The batch is shared with the callbacks, which count it down. An empty list
// leaves it at 0, so the wait has nothing to wait for.
Routine LoadingManager::Load(Keys keys, LoadMode mode) {
    _operationStartTime = Clock::GameSeconds();
    const Batch batch = std::make_shared<int>(int(keys.size()));
    for (const std::string& key : keys) StartSceneLoad(key, mode, batch);
    co_await Until([batch] { return *batch == 0; });
}

Routine LoadingManager::Unload(Keys keys) {
    _operationStartTime = Clock::GameSeconds();
    const Batch batch = std::make_shared<int>(int(keys.size()));
    for (const std::string& key : keys) StartSceneUnload(key, batch);
    co_await Until([batch] { return *batch == 0; });
}

Routine LoadingManager::Swap(Keys load, Keys unload, bool unloadsFirst) {
    if (unloadsFirst) co_await Unload(unload);
    co_await Load(load, LoadMode::Additive);
    if (!unloadsFirst) co_await Unload(unload);
}

Routine LoadingManager::LoadInOrder(std::string primary, Keys secondary, std::string unload) {
    co_await Load({primary}, LoadMode::Additive);
    co_await Load(secondary, LoadMode::Additive);
    co_await Unload({unload});
}

Routine LoadingManager::ReturnToMainMenu(std::string unload, bool isAlone) {
    if (!isAlone) co_await Unload({unload});
    // The menu is recorded before its load, so that OnLoaded finds it as the scene to activate.
    SetActiveScene(_mainMenuScene);
    co_await Load({_mainMenuScene}, isAlone ? LoadMode::Single : LoadMode::Additive);
}

// ---- single scenes

void LoadingManager::StartSceneLoad(const std::string& key, LoadMode mode, const Batch& batch) {
    // Single mode drops the other scenes. Without forgetting them first, loading the current scene
    // anew would be skipped as already loaded.
    if (mode == LoadMode::Single) ForgetScenes();
    if (IsSceneLoaded(key)) {
        Log::Error(Format("{0}The scene {1} is already loaded and will be skipped.", Tag, key));
        // A skipped load counts as a load too, so that OnAllDone goes on to hide the overlay.
        _hasLoaded = true;
        EndOperation(batch);
        return;
    }
    Log::Info(Format("{0}LOAD SCENE: {1}", Tag, key));
    const Ref<LoadingManager> self = this;
    Scenes::Load(key, mode, [self, key, batch](LoadStatus status, Scene* scene) {
        if (self) self->OnLoaded(key, status, scene, batch);
    });
}

void LoadingManager::OnLoaded(const std::string& key, LoadStatus status, Scene* scene, const Batch& batch) {
    _hasLoaded = true;
    if (status == LoadStatus::Succeeded) {
        // Filed under the scene's own name, while StartSceneUnload searches by key: the two must
        // agree for a scene to be unloaded.
        _loadedScenes[scene->Name()] = scene;
        _lastLoadedScene = scene->Name();
        Log::Info(Format("{0}LOAD COMPLETE: {1}", Tag, scene->Name()));
        ActivateRecordedScene();
    } else {
        Log::Error(Format("{0}Failed to load scene: {1}", Tag, key));
        // If B was recorded after A and B fails, A is the recorded scene again.
        if (_currentActiveScene == key) _currentActiveScene = _previousActiveScene;
        // A failed main menu does not count, or OnAllDone would ask for it again without end.
        _hasFailed = _hasFailed || key != _mainMenuScene;
    }
    EndOperation(batch);
}

void LoadingManager::StartSceneUnload(const std::string& key, const Batch& batch) {
    const auto found = _loadedScenes.find(key);
    if (found == _loadedScenes.end()) {
        Log::Error(Format("{0}The scene {1} is not loaded and will be skipped.", Tag, key));
        EndOperation(batch);
        return;
    }
    // Forgotten before the unload ends, so a second request for the same scene is skipped. It
    // stays forgotten even if the unload fails.
    _loadedScenes.erase(found);
    Log::Info(Format("{0}UNLOAD SCENE: {1}", Tag, key));
    const Ref<LoadingManager> self = this;
    Scenes::Unload(key, [self, batch](LoadStatus status) {
        if (!self) return;
        if (status == LoadStatus::Succeeded) {
            Log::Info(Format("{0}UNLOAD COMPLETE", Tag));
            self->ActivateRecordedScene();
        } else {
            Log::Error(Format("{0}Failed to unload scene", Tag));
        }
        self->EndOperation(batch);
    });
}

// Whatever came of it: the loading screen waits for each.
void LoadingManager::EndOperation(const Batch& batch) {
    --*batch;
    // This counts across batches: between the halves of a one-for-one swap the batch is at 0 but
    // this is still 1, so the overlay stays.
    if (--_currentNumLoadingOperations == 0) OnAllDone();
}

void LoadingManager::OnAllDone() {
    // State is taken and reset before the callback runs, because the callback may begin new loads
    // that need a fresh start.
    const bool hasLoaded = std::exchange(_hasLoaded, false);
    const bool hasFailed = std::exchange(_hasFailed, false);
    const std::string lastLoaded = std::exchange(_lastLoadedScene, {});
    const double seconds = Clock::GameSeconds() - _operationStartTime;
    Log::Info(Format("{0}TOTAL {1} TIME: {2}s", Tag, hasLoaded ? "LOAD" : "UNLOAD", float(seconds)));
    // After mere unloads the one-shot callback is kept for the next load.
    if (!hasLoaded) return;
    if (const auto callback = std::exchange(_oneShotOnSceneLoadCallback, {})) callback();
    LoadingScreenUI* screen = LoadingScreenUI::Instance();
    if (screen != nullptr && !lastLoaded.empty()) screen->LoadingComplete(lastLoaded);
    if (IsLoading()) return; // the callback wants more
    HideLoadingScreen();
    // Comes after hiding, since it shows the overlay again for its own load.
    if (hasFailed && !IsSceneLoaded(_mainMenuScene)) GoToMainMenu();
}

void LoadingManager::ActivateRecordedScene() {
    const auto found = _loadedScenes.find(_currentActiveScene);
    // The record is made before the scene arrives, so until then there is nothing to activate.
    if (found == _loadedScenes.end() || !found->second) return;
    Scenes::SetActive(*found->second);
    Log::Info(Format("{0}ACTIVE SCENE: {1}", Tag, _currentActiveScene));
}

void LoadingManager::ForgetScenes() {
    for (const auto& [name, scene] : _loadedScenes) {
        // The reference is empty although StartSceneUnload never removed the entry.
        if (!scene)
            Log::Error(Format("{0}A scene tracked by LoadingManager was unloaded by something else!", Tag));
    }
    _loadedScenes.clear();
}

void LoadingManager::SetOverlay(bool visible) {
    if (!_loadingCanvas) return;
    _loadingCanvas->SetEnabled(visible);
    _loadingCanvas->Owner().SetActive(visible);
}

DESCRIBE(LoadingManager) {
    Field<&Self::_mainMenuScene>();
    Field<&Self::_gameModeScenes>();
    Field<&Self::_debugScenes>();
    Field<&Self::_loadingCanvas>();
}

}
