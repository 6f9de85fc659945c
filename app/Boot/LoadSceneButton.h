#pragma once
#include "app/Boot/ScenesInBuild.h"
#include "engine/UI/Widgets/Button.h"

namespace Snorb {

// A button that leads to another scene. Its content says whether the click does that itself.
class LoadSceneButton : public Button {
    DESCRIBED(LoadSceneButton, Button)
public:
    virtual void LoadNextScene();

private:
    ScenesInBuild NextScene = ScenesInBuild::MainMenuScene;
    bool UnloadThisScene = true; // else the new one comes beside it
    bool ShowLoadingScreen = false;
};

// The button that starts a level from the menu, once the menu has prepared it.
class LoadGameSceneButton : public Button {
    DESCRIBED(LoadGameSceneButton, Button)
public:
    virtual void LoadNextScene();

private:
    ScenesInBuild NextScene = ScenesInBuild::Match3;
    ScenesInBuild SceneToUnload = ScenesInBuild::MainMenuScene;
};

}
