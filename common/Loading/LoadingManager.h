#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Scene/Scenes.h"

namespace Engine {
class Canvas;
}

namespace Common {

// The one way in which the game changes scenes. It loads and unloads them by key in a few fixed orders, shows
// its overlay meanwhile, remembers which scene is meant to be the active one, and always finds the way back
// to the main menu: also when a scene could not be loaded. It stands in the first scene and lives to the end
// of the run.
class LoadingManager : public Component {
    DESCRIBED(LoadingManager, Component)
public:
    using Keys = std::vector<std::string>;

    // None where a part of the game runs by itself: it has no menu to go back to.
    static LoadingManager* Instance() { return _instance.Get(); }
    // The main menu is the active scene, and none is coming or going.
    static bool IsInMainMenu() {
        const LoadingManager* self = Instance();
        return self != nullptr && self->IsMainMenuSceneActive() && !self->IsLoading();
    }

    // An empty active scene leaves the record as it is.
    void LoadScene(const std::string& key, LoadMode mode, std::string_view activeScene,
                   bool showLoadingScreen);
    // Beside those that are there.
    void LoadScenes(const Keys& keys, std::string_view activeScene, bool showLoadingScreen);
    void UnloadScene(const std::string& key, std::string_view activeScene);
    void UnloadScenes(const Keys& keys, std::string_view activeScene);
    // What goes is unloaded first, as long as a scene remains.
    void SwapScenes(const std::string& load, const std::string& unload, std::string_view activeScene,
                    bool showLoadingScreen);
    void SwapScenes(const Keys& load, const std::string& unload, std::string_view activeScene,
                    bool showLoadingScreen);
    void SwapScenes(const Keys& load, const Keys& unload, std::string_view activeScene,
                    bool showLoadingScreen);
    void LoadInitialScenesAndUnloadUnusedScenes(const std::string& primary, const Keys& secondary,
                                                const std::string& unload, std::string_view activeScene);
    // Does nothing while scenes are coming or going.
    void GoToMainMenu();

    // Recorded when it is asked for, before the scene is there.
    void SetActiveScene(std::string_view name);
    const std::string& CurrentActiveScene() const { return _currentActiveScene; }
    const std::string& PreviousActiveScene() const { return _previousActiveScene; }
    bool IsMainMenuSceneActive() const { return _currentActiveScene == _mainMenuScene; }
    bool IsGameModeSceneActive() const { return IsIn(_gameModeScenes, _currentActiveScene); }
    bool IsDebugSceneActive() const { return IsIn(_debugScenes, _currentActiveScene); }
    bool WasOnGameModeScene() const { return !IsLoading() && IsIn(_gameModeScenes, _previousActiveScene); }

    bool IsLoading() const { return _currentNumLoadingOperations > 0; }
    bool IsSceneLoaded(std::string_view name) const { return _loadedScenes.contains(name); }

    // Called once, when what is being loaded is there.
    void SetOneShotSceneLoadCallback(std::function<void()> callback) {
        _oneShotOnSceneLoadCallback = std::move(callback);
    }
    // Called whenever the way back to the main menu begins.
    void SetReturnToMainMenuCallback(std::function<void()> callback) {
        _returnToMainMenuCallback = std::move(callback);
    }

    void ShowLoadingScreen() { SetOverlay(true); }
    void HideLoadingScreen() { SetOverlay(false); }

protected:
    void OnCreated() override;
    void OnDisabled() override { _loadedScenes.clear(); }

private:
    // Some loads or unloads that were started together; it counts down as they end.
    using Batch = std::shared_ptr<int>;

    static bool IsIn(const Keys& keys, const std::string& key) {
        return std::find(keys.begin(), keys.end(), key) != keys.end();
    }
    void Record(std::string_view activeScene);
    void Begin(int operations, bool showLoadingScreen, Routine steps);

    Routine Load(Keys keys, LoadMode mode);
    Routine Unload(Keys keys);
    Routine Swap(Keys load, Keys unload, bool unloadsFirst);
    Routine LoadInOrder(std::string primary, Keys secondary, std::string unload);
    Routine ReturnToMainMenu(std::string unload, bool isAlone);

    void StartSceneLoad(const std::string& key, LoadMode mode, const Batch& batch);
    void StartSceneUnload(const std::string& key, const Batch& batch);
    void OnLoaded(const std::string& key, LoadStatus status, Scene* scene, const Batch& batch);
    void EndOperation(const Batch& batch);
    void OnAllDone();
    void ActivateRecordedScene();
    void ForgetScenes();
    void SetOverlay(bool visible);

    static inline InstanceSlot<LoadingManager> _instance;

    std::string _mainMenuScene = "MainMenuScene";
    Keys _gameModeScenes, _debugScenes;
    Ref<Canvas> _loadingCanvas;

    std::map<std::string, Ref<Scene>, std::less<>> _loadedScenes; // that this has loaded and not unloaded
    int _currentNumLoadingOperations = 0;
    double _operationStartTime = 0;
    std::string _currentActiveScene, _previousActiveScene;
    std::function<void()> _oneShotOnSceneLoadCallback, _returnToMainMenuCallback;
    // Of the operations since it was last idle.
    std::string _lastLoadedScene;
    bool _hasLoaded = false, _hasFailed = false;
};

}
