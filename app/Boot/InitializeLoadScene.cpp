#include "app/Boot/InitializeLoadScene.h"

#include "common/Loading/LoadingManager.h"
#include "engine/Core/Describe.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeLoadScene::InitializeInternal() {
    LoadingManager* loading = LoadingManager::Instance();
    if (loading == nullptr) co_return Result::Error;
    const std::string scene = ChooseScene();
    loading->LoadScene(scene, _mode, _setActive ? scene : "", false);
    const Ref<LoadingManager> busy = loading;
    while (busy && busy->IsLoading()) co_await NextFrame();
    co_return busy && busy->IsSceneLoaded(scene) ? Result::Initialized : Result::Error;
}

DESCRIBE(InitializeLoadScene) {
    Field("_sceneName", &Self::_sceneName);
    Field("_mode", &Self::_mode);
    Field("_setActive", &Self::_setActive);
}

}
