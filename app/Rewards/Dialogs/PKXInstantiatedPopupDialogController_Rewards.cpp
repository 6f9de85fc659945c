/*
 * Opens the reward dialogs from their templates. Each payable kind goes the same way: the dialog
 * is fetched by its template path, given its rewards, callback and fly targets, and then opened.
 * The two chest calls differ only in the template, while the two area calls also differ in a flag
 * that decides whether the dialog pays.
 */
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "app/Rewards/Dialogs/RewardDialogs.h"

namespace Snorb {

namespace {

// Sets up before it opens, so that the dialog has its rewards when it is shown. The values are
// copies and are moved on into SetupDialog.
template <class DialogType, class... Values>
void SetUpAndOpen(DialogType& dialog, Values... values) {
    dialog.SetupDialog(std::move(values)...);
    dialog.OpenDialog();
}

}

void PKXInstantiatedPopupDialogController::InstantiateRewardChestDialog(ChestRewardData reward,
                                                                        RewardsDone onHideAction,
                                                                        FlyTargets flytargets) {
    SetUpAndOpen(Dialog<RewardChestDialogController>("Rewards/AreaChest"), reward, onHideAction, flytargets);
}

void PKXInstantiatedPopupDialogController::InstantiateCommonRewardChestDialog(ChestRewardData reward,
                                                                              RewardsDone onHideAction,
                                                                              FlyTargets flytargets) {
    SetUpAndOpen(Dialog<RewardChestDialogController>("Rewards/CommonChest"), reward, onHideAction,
                 flytargets);
}

void PKXInstantiatedPopupDialogController::InstantiateAreaRewardDialog(Rewards eventRewardParameters,
                                                                       RewardsDone onHideAction,
                                                                       FlyTargets flytargets) {
    // With true the dialog counts as one of an area: it pays the rewards itself at the claim.
    SetUpAndOpen(Dialog<AreaRewardDialogController>("Rewards/AreaReward"), eventRewardParameters,
                 onHideAction, flytargets, true);
}

void PKXInstantiatedPopupDialogController::InstantiateBackgroundAndStickerRewardDialog(
    Rewards eventRewardParameters, RewardsDone onHideAction, FlyTargets flytargets) {
    // With false the rewards are only shown, so they must be paid elsewhere.
    SetUpAndOpen(Dialog<AreaRewardDialogController>("Rewards/ItemReward"), eventRewardParameters,
                 onHideAction, flytargets, false);
}

void PKXInstantiatedPopupDialogController::InstantiateAdminRewardsDialog() {
    Open("Rewards/AdminRewards");
}

}
