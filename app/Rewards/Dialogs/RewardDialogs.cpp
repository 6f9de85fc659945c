/*
 * Opens the reward dialogs for callers who know only the navigation interface. Each dialog is
 * fetched by its template path, set up with its rewards, callback and fly targets, and then
 * opened. The common chest also gets a look of its own before that, and the area and item dialogs
 * share a class but not the duty to pay.
 */
#include "app/Navigation/RewardDialogs.h"

#include "app/Rewards/Dialogs/PayingRewardDialog.h"

namespace Snorb {

namespace {

// The order matters: opening comes after SetupDialog has filled the dialog.
template <class DialogType, class... Values>
void SetUpAndOpen(DialogType& dialog, Values... values) {
    dialog.SetupDialog(std::move(values)...);
    dialog.OpenDialog();
}

}

void RewardDialogs::InstantiateRewardChestDialog(ChestRewardData reward, EventRewardDialogDone onHideAction,
                                                 RewardFlyToInfos flytargets) {
    SetUpAndOpen(Dialog<RewardChestDialogController>("Rewards/AreaChest"), reward, onHideAction, flytargets);
}

void RewardDialogs::InstantiateCommonRewardChestDialog(ChestRewardData reward,
                                                       EventRewardDialogDone onHideAction,
                                                       RewardFlyToInfos flytargets) {
    auto& dialog = Dialog<RewardChestDialogController>("Rewards/CommonChest");
    // The chest's id doubles as the picture name. An id of Blue loads Chests/Blue for the closed
    // chest and Chests/BlueOpen for the open one, so both must exist for each id used here.
    dialog.SetLook(reward.Id);
    SetUpAndOpen(dialog, reward, onHideAction, flytargets);
}

void RewardDialogs::InstantiateAreaRewardDialog(EventRewardList eventRewardParameters,
                                                EventRewardDialogDone onHideAction,
                                                RewardFlyToInfos flytargets) {
    // The true makes the dialog pay these rewards when they are accepted.
    SetUpAndOpen(Dialog<AreaRewardDialogController>("Rewards/AreaReward"), eventRewardParameters,
                 onHideAction, flytargets, true);
}

void RewardDialogs::InstantiateBackgroundAndStickerRewardDialog(EventRewardList eventRewardParameters,
                                                                EventRewardDialogDone onHideAction,
                                                                RewardFlyToInfos flytargets) {
    // The false makes it show them without paying, for rewards that the caller sees to.
    SetUpAndOpen(Dialog<AreaRewardDialogController>("Rewards/ItemReward"), eventRewardParameters,
                 onHideAction, flytargets, false);
}

void RewardDialogs::InstantiateAdminRewardsDialog() {
    Open("Rewards/AdminRewards");
}

}
