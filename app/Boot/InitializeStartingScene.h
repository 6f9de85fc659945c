#pragma once
#include "app/Boot/InitializeLoadScene.h"

namespace Snorb {

// Decides where the player lands: somebody who has never completed a level goes straight into the first one,
// everybody else into the menu.
class InitializeStartingScene : public InitializeLoadScene {
    DESCRIBED(InitializeStartingScene, InitializeLoadScene)
protected:
    std::string ChooseScene() override;

private:
    std::string _newGameSceneName = "Match3";
};

}
