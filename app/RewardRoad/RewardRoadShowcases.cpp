/*
 * Scripts two showcases that claim some steps in advance and open the road; one goes on to the
 * leaderboard.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Container/Container.h"
#include "player/RewardRoad/RewardRoadService.h"

namespace Snorb {

static void OpenRoad(Driver& driver) {
    EnterMenu(driver);
    RewardRoadService& road = Container::App().Get<RewardRoadService>();
    // Looking two steps ahead leaves two to claim: with 0 to 4 claimable, 0 to 2 are claimed.
    for (int step = 0; road.GetStatus(step + 2) == RewardRoadStatus::Claimable; step++)
        road.ClaimReward(step);
    driver.Steps(480); // until the toasts have gone
    driver.Tap("Score/Claim");
}

SHOWCASE(RewardRoad) {
    OpenRoad(driver);
}

SHOWCASE(SquadPointLeaderboard) {
    OpenRoad(driver);
    driver.Tap("TopPlayers/Button");
    driver.Wait("LeaderboardRow");
}

}
