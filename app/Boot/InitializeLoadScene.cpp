/*
 * Two boot modules that work through the LoadingManager, one to load a scene and one to unload it.
 * Each gives the manager its order and then waits in WaitForScenes, frame by frame, until nothing
 * is loading. Without a manager both report an error.
 */
#include "app/Boot/InitializeLoadScene.h"

#include "common/Loading/LoadingManager.h"
#include "common/Loading/LoadingScreenUI.h"
#include "common/Transitions/Entrance.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Task<void> InitializeLoadScene::WaitForScenes() {
    // The manager is tested on every pass, because frames go by between them. If there is none,
    // the wait is over at once.
    const Ref<LoadingManager> loading = LoadingManager::Instance();
    while (loading != nullptr && loading->IsLoading()) co_await NextFrame();
}

Task<InitializationModule::Result> InitializeLoadScene::InitializeInternal() {
    const Ref<LoadingManager> loading = LoadingManager::Instance();
    if (loading == nullptr) co_return Result::Error;
    loading->LoadScene(_sceneName, _mode, _setActive ? _sceneName : "", false);
    co_await WaitForScenes();
    // That the manager has finished does not mean that the scene came, so it is asked for by name.
    co_return loading != nullptr && loading->IsSceneLoaded(_sceneName) ? Result::Initialized : Result::Error;
}

Task<InitializationModule::Result> InitializeUnloadScene::InitializeInternal() {
    if (LoadingScreenUI* screen = LoadingScreenUI::Instance()) screen->ShowComplete();
    Entrance entrance; // of what lies below: only what is there can be dissolved into
    entrance.Begin();
    while (entrance.IsAwaited()) co_await NextFrame();
    // Looked up only after the wait above, so that no plain pointer is held across frames.
    LoadingManager* loading = LoadingManager::Instance();
    if (loading == nullptr) co_return Result::Error;
    // Begun before the unloading, while the scene is still there to dissolve from.
    ScreenFader::Dissolve();
    loading->UnloadScene(_sceneName, {});
    co_await InitializeLoadScene::WaitForScenes();
    co_return Result::Initialized;
}

DESCRIBE(InitializeLoadScene) {
    Field<&Self::_sceneName>();
    Field<&Self::_mode>();
    Field<&Self::_setActive>();
}
DESCRIBE(InitializeUnloadScene) {
    Field<&Self::_sceneName>();
}

}
