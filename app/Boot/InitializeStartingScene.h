#pragma once
#include "app/Boot/ScenesInBuild.h"
#include "common/Loading/InitializationModule.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Decides where the player lands: somebody who has never completed a level goes straight into the first one,
// everybody else into the menu. The scene of his area comes with it, both beside the title scene.
class InitializeStartingScene : public InitializationModule {
    DESCRIBED(InitializeStartingScene, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    ScenesInBuild _firstActiveScene = ScenesInBuild::MainMenuScene;
    ScenesInBuild _newGameFirstActiveScene = ScenesInBuild::Match3;
    AreaScenesInBuild _defaultArea = AreaScenesInBuild::AreaScene;
};

// Gives the loading bar a first push, so that it never seems stuck at 0 while the player is asked something.
class LoadingScreenFixer : public Component {
    DESCRIBED(LoadingScreenFixer, Component)
protected:
    void OnCreated() override { StartRoutine(Boost()); }

private:
    Routine Boost();

    int _initialProgressBoost = 24;
    float _delay = 0.1f;
};

}
