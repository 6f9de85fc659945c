#include "app/Boot/InitializeStartingScene.h"

#include "app/Save/PKXProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Snorb {

std::string InitializeStartingScene::ChooseScene() {
    auto* player =
        ProgressionHandler::Exists() ? As<PKXProgressionHandler>(ProgressionHandler::Instance()) : nullptr;
    const bool isNew = player != nullptr && player->GetLevelsCompleted(PKXProgressionHandler::GameMode) == 0;
    // He may have lost all his lives in the first level: the menu tells him when the next one comes.
    if (!isNew || !player->CanEnterLevel()) return InitializeLoadScene::ChooseScene();
    player->PrepareToEnterNextLevel();
    return _newGameSceneName;
}

DESCRIBE(InitializeStartingScene) {
    Field("_newGameSceneName", &Self::_newGameSceneName);
}

}
