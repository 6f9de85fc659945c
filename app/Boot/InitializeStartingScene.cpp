/*
 * Ends the boot by loading the first scene together with the scene of an area. A player who has
 * cleared no level and may enter one is led straight into level 1; anyone else gets the usual
 * first scene and his current area. The steps are shown on the loading screen, if there is one.
 * LoadingScreenFixer works apart from this: after a delay it lifts a bar that is still at zero.
 */
#include "app/Boot/InitializeStartingScene.h"

#include "app/Boot/InitializeLoadScene.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Loading/LoadingManager.h"
#include "common/Loading/LoadingScreenUI.h"
#include "common/Progression/PaidMoves.h"
#include "engine/Core/Describe.h"
#include "match3/Levels/LevelConfigFile.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/ZorvathHandler.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

void ShowStep(int step) {
    if (LoadingScreenUI* screen = LoadingScreenUI::Instance()) screen->StartLoadingStep(step);
}

void EnterFirstLevel(PKXProgressionHandler& player) {
    PaidMoves::KeepUnused(); // as the menu does, past which this leads
    player.PrepareToEnterNextLevel();
    // Loaded here only for its number of moves, which goes into the record of the attempt. If the
    // level can't be loaded, the record says 0.
    const auto level = LoadLevelConfig::LoadLevel<LevelConfigFile>(PKXProgressionHandler::GameMode, 1);
    AnalyticsEventService::InitializeLevelAttempt(1, "tutorial", false, false, 0, 0, player.GetNumCoins(),
                                                  level != nullptr ? level->TotalMoves : 0,
                                                  player.GetMaxLives());
}

}

Task<InitializationModule::Result> InitializeStartingScene::InitializeInternal() {
    const Ref<LoadingManager> loading = LoadingManager::Instance();
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    if (loading == nullptr) co_return Result::Error;
    ZorvathHandler::BeginLoadingSegment();
    ShowStep(15);
    // He may have lost all his lives in the first level: the menu tells him when the next one comes.
    const bool isNew =
        player.GetLevelsCompleted(PKXProgressionHandler::GameMode) == 0 && player.CanEnterLevel();
    // Comes before the loading, so that the level is prepared by the time its scene starts.
    if (isNew) EnterFirstLevel(player);
    const std::string first = ToText(isNew ? _newGameFirstActiveScene : _firstActiveScene);
    // A new player gets the default area, and so does one whose saved area is not a name in the
    // enum.
    const AreaScenesInBuild area =
        ParseEnum<AreaScenesInBuild>(isNew ? "" : player.CurrentArea()).value_or(_defaultArea);
    ZorvathHandler::SendLoadingEvent("16_Game_Boot_Complete");
    ShowStep(16);
    loading->LoadScenes({first, ToText(area)}, first, false);
    co_await InitializeLoadScene::WaitForScenes();
    // Only the first scene decides the result; an area that did not load is not reported here.
    co_return loading != nullptr && loading->IsSceneLoaded(first) ? Result::Initialized : Result::Error;
}

// Acts once, and only on a bar that nothing has moved: no step is queued, nothing is shown and no
// target is set. If loading has got under way during the delay it does nothing, since setting the
// target then could throw the progress back.
Routine LoadingScreenFixer::Boost() {
    co_await Seconds(_delay);
    // Fetched after the delay, as the screen may have come or gone in the meantime.
    const LoadingScreenUI* screen = LoadingScreenUI::Instance();
    if (screen == nullptr || !screen->LoadingStepQueue().empty() || screen->CurrentLoadingAmount() != 0 ||
        LoadingScreenUI::TargetLoadingAmount() != 0)
        co_return;
    LoadingScreenUI::SetTargetLoadingAmount(_initialProgressBoost);
    Log::Info("[LoadingScreenFixer] Bumped initial loading progress to avoid 0% freeze");
}

DESCRIBE(InitializeStartingScene) {
    Field<&Self::_firstActiveScene>();
    Field<&Self::_newGameFirstActiveScene>();
    Field<&Self::_defaultArea>();
}
DESCRIBE(LoadingScreenFixer) {
    Field<&Self::_initialProgressBoost>();
    Field<&Self::_delay>();
}

}
