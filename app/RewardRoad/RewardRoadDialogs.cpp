/*
 * Opens the reward road dialog and the leaderboard by their paths alone.
 */
#include "app/Navigation/RewardRoadDialogs.h"

namespace Snorb {

void RewardRoadDialogs::InstantiateRewardRoadDialog() {
    Open("RewardRoad/Dialog");
}

void RewardRoadDialogs::InstantiateSquadPointLeaderboardDialog() {
    Open("RewardRoad/Leaderboard");
}

}
