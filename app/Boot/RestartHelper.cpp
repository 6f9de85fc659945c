/*
 * Takes the main menu down and brings it up again by way of the title scene. Restart sets
 * _isAtTitle and swaps to the title, where TitleRestart finds the flag after a second and calls
 * HandleRestart, which clears it and swaps back. MainMenuRestart decides when: a loaded
 * progression or a long pause only marks the menu as outdated, and OnFrame then waits for a quiet
 * moment.
 */
#include "app/Boot/RestartHelper.h"

#include "app/Boot/ScenesInBuild.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Loading/LoadingManager.h"
#include "common/Popups/PopupManager.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Time/TimeUtility.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"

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
    // The timestamp only has to be there; the 1800 seconds are measured by
    // Clock::SecondsSinceStep, not from it.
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
    RemoteConfiguration::KeepUp(); // mostly in time for the menu that comes
    LoadingManager::Instance()->SwapScenes(TitleScene(), MainMenuScene(), TitleScene(), true);
}

void RestartHelper::OpenMainMenu() {
    *_isAtTitle = false;
    LoadingManager::Instance()->SwapScenes(MainMenuScene(), TitleScene(), MainMenuScene(), true);
    // Coming back from the title is reported as a new session, provided that a cloud handler is
    // there to give the user's id.
    if (CloudServiceHandler* server = CloudServiceHandler::Instance())
        AnalyticsEventService::SendSessionBeginEvent(server->GetUserId());
}

void MainMenuRestart::OnCreated() {
    RestartHelper::MainMenuAwake();
    RemoteConfiguration::KeepUp(); // what the start could not reach
    _builtFor = LevelAndArea();
    // An area change that the inventory announces moves the mark along, so that the next load does
    // not take it for progress made elsewhere.
    InventoryService::OnAreaChanged().Add(*this,
                                          [this](const AreaChangedArgs&) { _builtFor = LevelAndArea(); });
    // Once set, the flag survives later loads that match. A menu built for {40, 2} is outdated by
    // a load that gives {43, 2}, but not by one that gives {40, 2}.
    PKXProgressionHandler::OnProgressionLoad().Add(
        *this, [this](const ProgressionLoadArgs&) { _isOutdated |= LevelAndArea() != _builtFor; });
}

std::pair<int, int> MainMenuRestart::LevelAndArea() const {
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    return {player.Match3LevelsCompleted() + player.RandomModeLevelsCompleted(), _inventory->AreaIndex()};
}

void MainMenuRestart::OnFrame() {
    if (!_isOutdated || LoadingManager::Instance()->IsLoading() || !PopupManager::Instance()->IsTurnOfNews())
        return;
    // Cleared first, so that a restart which is refused is not tried again on every frame.
    _isOutdated = false;
    Log::Info("The main menu comes up anew");
    RestartHelper::Restart();
}

void MainMenuRestart::OnAppPaused(bool paused) {
    if (paused || !RestartHelper::ShouldForceRestart()) return;
    Log::Info("Main menu has been open for too long, forcing restart");
    // Only marks the menu, which leaves the checks in OnFrame to choose the moment.
    _isOutdated = true;
}

Routine TitleRestart::GoOn() {
    co_await Seconds(1);
    if (RestartHelper::OnGoingRestart()) RestartHelper::HandleRestart();
}

DESCRIBE(MainMenuRestart) {
    Inject(&Self::_inventory);
}

DESCRIBE(TitleRestart) {}

}
