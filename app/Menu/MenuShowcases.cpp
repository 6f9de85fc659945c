#include "app/Debug/MadeUpPlayer.h"
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "app/Menu/Popups/ForcedPopups.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/DeviceStore.h"

namespace Snorb {

static void SetLives(int lives) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    player.UpdateLives(lives - player.GetNumLives(), "debug");
    NewLivesTimerManager::Instance()->UpdateState();
}

JOURNEY_ORDER(lives) {
    SetLives(words.Number());
}

JOURNEY_ORDER(popups) {
    DeviceStore::Delete(ForcedPopups::UndisturbedKey);
}

SHOWCASE(Home) {
    EnterMenu(driver);
}

SHOWCASE(LevelSelect) {
    EnterMenu(driver, 11);
    driver.Tap("Play");
}

SHOWCASE(LevelSelectStreak) {
    EnterMenu(driver);
    driver.Tap("Play");
}

SHOWCASE(OutOfLives) {
    EnterMenu(driver);
    SetLives(0);
    driver.Tap("LevelPanel/Lives");
}

SHOWCASE(NoConnection) {
    EnterMenu(driver);
    PKXInstantiatedPopupDialogController::Instance()->InstantiateInternetConnectionLostDialog(&driver);
}

SHOWCASE(UpdateRequired) {
    driver.AddSettings(R"({ "links": { "store": "https://example.org/store" } })");
    Assets::AddFile("remote/ForcedUpdateMinVersion.json", R"({ "Android": "99", "IOS": "99" })");
    MakePlayer(SomeWayIn);
    driver.Wait("UpdateRequired");
}

SHOWCASE(WinStreakInfo) {
    EnterMenu(driver);
    driver.Tap("LevelPanel/WinStreak");
}

}
