#include "app/Menu/StartScreen.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "common/GameModes/GameModeInterface.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Loading/LoadingManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Button.h"
#include "engine/UI/Text.h"

namespace Snorb {

namespace {

constexpr const char* Mode = "Match3";

}

void StartScreen::OnStarted() {
    _play->click.Add(this, &StartScreen::StartNextLevel);
    const int level = GameModeInterface::GetCurrentLevel(Mode);
    _level->SetArguments({std::abs(level)});
    _play->SetInteractable(LoadLevelConfig::HasLevel(Mode, std::abs(level)));
    if (SoundManager::Exists()) SoundManager::Instance()->SwapMusicTracks("MainMenu", 0);
}

void StartScreen::StartNextLevel() {
    LoadingManager* loading = LoadingManager::Instance();
    if (loading == nullptr || loading->IsLoading() || !ProgressionHandler::Exists()) return;
    ProgressionHandler& progression = *ProgressionHandler::Instance();
    if (progression.GetNumLives() <= 0 &&
        progression.HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME)) {
        if (_outOfLives != nullptr) _outOfLives->OpenDialog();
        return;
    }
    progression.PrepareToEnterLevel(Mode, "level");
    loading->SwapScenes(Mode, "MainMenuScene", Mode, true);
}

DESCRIBE(StartScreen) {
    Field("_level", &Self::_level);
    Field("_play", &Self::_play);
    Field("_outOfLives", &Self::_outOfLives);
}

}
