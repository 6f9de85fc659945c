#include "app/Boot/RestartHelper.h"

#include "app/Boot/ScenesInBuild.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Loading/LoadingManager.h"
#include "common/Time/TimeUtility.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

std::string RestartHelper::TitleScene() {
    return ToText(ScenesInBuild::TitleScene);
}

std::string RestartHelper::MainMenuScene() {
    return ToText(ScenesInBuild::MainMenuScene);
}

bool RestartHelper::InMainMenu() {
    return Scenes::Active().Name() == MainMenuScene();
}

void RestartHelper::MainMenuAwake() {
    *_mainMenuAwakeTimestamp = TimeUtility::TimestampNow();
}

bool RestartHelper::ShouldForceRestart() {
    return *_mainMenuAwakeTimestamp && Clock::SecondsSinceStep() >= MainMenuMaxOpenSeconds;
}

bool RestartHelper::OnGoingRestart() {
    return *_isAtTitle;
}

std::string RestartHelper::PrintMainMenuTime() {
    const std::optional<int> awake = *_mainMenuAwakeTimestamp;
    return awake ? ToText(TimeSpan::FromSeconds(TimeUtility::TimestampNow() - *awake)) : "-1";
}

void RestartHelper::Restart() {
    const LoadingManager* loading = LoadingManager::Instance();
    // A menu that is just being left counts as left.
    if (InMainMenu() && loading != nullptr && !loading->IsLoading()) return OpenTitle();
    Log::Warning("Failed to restart game, not in main menu");
}

void RestartHelper::DebugRestart() {
    *_mainMenuAwakeTimestamp = TimeUtility::TimestampNow() - 1;
    Restart();
}

void RestartHelper::OpenTitle() {
    *_isAtTitle = true;
    LoadingManager::Instance()->SwapScenes(TitleScene(), MainMenuScene(), TitleScene(), true);
}

void RestartHelper::OpenMainMenu() {
    *_isAtTitle = false;
    LoadingManager::Instance()->SwapScenes(MainMenuScene(), TitleScene(), MainMenuScene(), true);
    if (CloudServiceHandler* server = CloudServiceHandler::Instance())
        AnalyticsEventService::SendSessionBeginEvent(server->GetUserId());
}

void MainMenuRestart::OnAppPaused(bool paused) {
    if (paused || !RestartHelper::ShouldForceRestart()) return;
    Log::Info("Main menu has been open for too long, forcing restart");
    RestartHelper::Restart();
}

Routine TitleRestart::GoOn() {
    co_await Seconds(1);
    if (RestartHelper::OnGoingRestart()) RestartHelper::HandleRestart();
}

DESCRIBE(MainMenuRestart) {}
DESCRIBE(TitleRestart) {}

}
