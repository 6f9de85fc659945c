/*
 * A start-up step that loads a scene and holds up its result until the loading manager has
 * finished.
 */
#include "app/Loading/InitializeLoadScene.h"

#include "common/Loading/LoadingManager.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeLoadScene::InitializeInternal() {
    LoadingManager* loading = LoadingManager::Instance();
    if (loading == nullptr) co_return Result::Error;
    loading->LoadScene(_sceneName, _mode, _setActive ? _sceneName : "", false);
    while (LoadingManager::Instance() != nullptr && LoadingManager::Instance()->IsLoading()) co_await NextFrame();
    // Also reached if the manager disappears during the wait; it counts as an error just when
    // missing at the start.
    co_return Result::Initialized;
}

DESCRIBE(InitializeLoadScene) {
    Field("_sceneName", &Self::_sceneName);
    Field("_mode", &Self::_mode);
    Field("_setActive", &Self::_setActive);
}

}
