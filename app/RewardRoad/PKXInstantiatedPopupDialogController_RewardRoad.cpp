/*
 * Opens the reward road dialog and the squad point leaderboard and reports each; the leaderboard
 * is set up before it is opened and reported.
 */
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "app/RewardRoad/SquadPointLeaderboardDialog.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiateRewardRoadDialog() {
    Report(Open("RewardRoad/Dialog"));
}

void PKXInstantiatedPopupDialogController::InstantiateSquadPointLeaderboardDialog() {
    auto& dialog = Dialog<SquadPointLeaderboardDialog>("RewardRoad/Leaderboard");
    dialog.SetUpDialog();
    dialog.OpenDialog();
    Report(dialog);
}

}
