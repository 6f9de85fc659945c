#include "app/Navigation/RewardRoadDialogs.h"

#include "app/RewardRoad/SquadPointLeaderboardDialog.h"

namespace Snorb {

void RewardRoadDialogs::InstantiateRewardRoadDialog() {
    Open("RewardRoad/Dialog");
}

void RewardRoadDialogs::InstantiateSquadPointLeaderboardDialog() {
    auto& dialog = Dialog<SquadPointLeaderboardDialog>("RewardRoad/Leaderboard");
    dialog.SetUpDialog();
    dialog.OpenDialog();
}

}
