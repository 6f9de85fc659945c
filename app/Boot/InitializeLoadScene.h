#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Scene/Scenes.h"

namespace Snorb {

// A module that loads a scene and waits until it is there.
class InitializeLoadScene : public InitializationModule {
    DESCRIBED(InitializeLoadScene, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
    virtual std::string ChooseScene() { return _sceneName; }

private:
    std::string _sceneName = "TitleScene";
    LoadMode _mode = LoadMode::Single;
    bool _setActive = true;
};

}
