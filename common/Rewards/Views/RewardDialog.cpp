/*
 * Asks the listed dialogs in order, so one that accepts many rewards hides narrower ones listed
 * after it.
 */
#include "common/Rewards/Views/RewardDialog.h"

#include "engine/Core/Describe.h"

namespace Common {

RewardDialog* AllRewardDialogs::GetRewardDialog(const Reward& reward) const {
    for (RewardDialog* dialog : _rewardDialogs) {
        if (dialog != nullptr && dialog->IsForReward(reward)) return dialog;
    }
    return _defaultRewardDialog;
}

DESCRIBE(RewardDialog) {}
DESCRIBE(AllRewardDialogs) {
    Field<&Self::_defaultRewardDialog>();
    Field<&Self::_rewardDialogs>();
}

}
