/*
 * Declares the calls that open the reward dialogs; those that show something won take the reward,
 * an action for the hiding of the dialog and the fly targets, all by value.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"
#include "common/Events/Rewards/IEventRewardDialog.h"

namespace Snorb {

// Declaring the struct is enough here, even for a by-value parameter, but a file that calls or
// defines these methods needs its full definition.
struct ChestRewardData;

class RewardDialogs : public DialogsOf<RewardDialogs> {
public:
    void InstantiateRewardChestDialog(ChestRewardData reward, EventRewardDialogDone onHideAction,
                                      RewardFlyToInfos flytargets);
    // Looks like the chest of that id.
    void InstantiateCommonRewardChestDialog(ChestRewardData reward, EventRewardDialogDone onHideAction,
                                            RewardFlyToInfos flytargets);
    void InstantiateAreaRewardDialog(EventRewardList eventRewardParameters,
                                     EventRewardDialogDone onHideAction, RewardFlyToInfos flytargets);
    void InstantiateBackgroundAndStickerRewardDialog(EventRewardList eventRewardParameters,
                                                     EventRewardDialogDone onHideAction,
                                                     RewardFlyToInfos flytargets);
    void InstantiateAdminRewardsDialog();
};

}
