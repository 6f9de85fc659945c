#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Scene/Scenes.h"

namespace Snorb {

// A module that loads a scene and waits until it is there.
class InitializeLoadScene : public InitializationModule {
    DESCRIBED(InitializeLoadScene, InitializationModule)
public:
    // Ends when no scene is coming or going any more.
    static Task<void> WaitForScenes();

protected:
    Task<Result> InitializeInternal() override;

private:
    std::string _sceneName = "TitleScene";
    LoadMode _mode = LoadMode::Single;
    bool _setActive = true;
};

// One that takes a scene away; what lies below it dissolves into view.
class InitializeUnloadScene : public InitializationModule {
    DESCRIBED(InitializeUnloadScene, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    std::string _sceneName = "TitleScene";
};

}
