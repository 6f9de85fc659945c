#include "app/Debug/MadeUpPlayer.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "player/Missions/DailyMissionsService.h"

namespace Snorb {

static DailyMissionsService::Missions CurrentMissions() {
    return Container::App().Get<DailyMissionsService>().GetCurrentMissionList();
}

// "missions_reached [N]": the first N of the current missions, or all, are reached and wait to be claimed.
JOURNEY_ORDER(missions_reached) {
    WaitForGame(driver);
    DailyMissionsService::Missions missions = CurrentMissions();
    if (!words.IsEmpty()) missions.resize(std::min(missions.size(), size_t(words.Number())));
    for (const auto& mission : missions) mission->IncrementStep(mission->TaskData().stepCount);
}

// With the dialog open: taps every claim button of the current set.
JOURNEY_ORDER(claim_missions) {
    WaitForGame(driver);
    for (const auto& mission : CurrentMissions()) {
        if (!mission->Claimable() || mission->Completed()) continue;
        driver.Tap(Format("Missions/{0}/Claim", mission->TaskType()));
    }
}

SHOWCASE(Missions) {
    EnterMenu(driver);
    const DailyMissionsService::Missions missions = CurrentMissions();
    for (size_t i = 0; i < 3; i++)
        missions[i]->IncrementStep(missions[i]->TaskData().stepCount / (i < 2 ? 1 : 2));
    missions[0]->Claim();
    driver.Steps(150); // its reward lands
    driver.Tap("MissionsButton");
}

}
