/*
 * Brings up each kind of toast over the menu. The text and mission toasts are asked for directly,
 * while the score toast is reached by adding points to the collection score.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/Service.h"
#include "app/Toasts/ToastService.h"
#include "engine/Journeys/Journey.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Missions/DailyMissionsService.h"

namespace Snorb {

SHOWCASE(TextToast) {
    EnterMenu(driver);
    Service<ToastService>().ShowToast("Your player number is copied.");
}

SHOWCASE(MissionToast) {
    EnterMenu(driver);
    // The mission list must not be empty, since its front is dereferenced unchecked.
    DailyMission& mission = *Service<DailyMissionsService>().GetCurrentMissionList().front();
    mission.IncrementStep(1);
    Service<ToastService>().ShowToast(mission);
}

SHOWCASE(ScoreToast) {
    EnterMenu(driver);
    Service<CollectionScoreService>().AddCollectionScore(45);
    driver.Wait("ScoreToast/Score");
}

}
