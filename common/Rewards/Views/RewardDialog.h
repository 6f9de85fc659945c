#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Rewards/Reward.h"
#include "common/Singletons/SceneSingleton.h"

namespace Common {

// A dialog that presents one reward.
class RewardDialog : public BasePopupDialogController {
    DESCRIBED(RewardDialog, BasePopupDialogController)
public:
    virtual bool IsForReward(const Reward& reward) const = 0;
    virtual void Initialize(std::shared_ptr<Reward> reward) = 0;
};

// Knows which dialog presents which reward.
class AllRewardDialogs : public SceneSingleton<AllRewardDialogs> {
    DESCRIBED(AllRewardDialogs, SceneSingleton<AllRewardDialogs>)
public:
    // The first that is for it, else the default one, which may be none.
    RewardDialog* GetRewardDialog(const Reward& reward) const;

private:
    Ref<RewardDialog> _defaultRewardDialog;
    std::vector<Ref<RewardDialog>> _rewardDialogs;
};

}
