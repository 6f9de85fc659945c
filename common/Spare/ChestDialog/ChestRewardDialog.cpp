/*
 * Fills the dialog from a reward and starts its states. Initialize has to come before OpenDialog,
 * since the first state reads the box key to make the chest. The two dialogs differ in the reward
 * they accept and in what they copy from it; a reward of another class leaves the list as it was.
 */
#include "common/Spare/ChestDialog/ChestRewardDialog.h"

#include "common/Spare/ChestDialog/ChestAnimation.h"
#include "common/Spare/ChestDialog/ChestDialogStates.h"
#include "common/Spare/Gacha/GachaReward.h"
#include "common/States/StateMachine.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

bool ChestRewardDialog::IsForReward(const Reward& reward) const {
    return reward.GetType().IsA(ChestReward::StaticType);
}

void ChestRewardDialog::Initialize(std::shared_ptr<Reward> reward) {
    const ChestReward* chest = As<ChestReward>(reward.get());
    if (chest == nullptr) return;
    const auto contents = chest->GetRewards();
    Rewards.assign(contents.begin(), contents.end());
    BoxDisplayKey = chest->GetDisplayKey();
}

void ChestRewardDialog::OpenDialog() {
    RewardDialog::OpenDialog();
    _stateMachine->SetState<ShowBoxState>();
}

ChestRewardDialog::RewardList ChestRewardDialog::Select(bool withView) const {
    RewardList selected = Rewards;
    std::erase_if(selected, [withView](const std::shared_ptr<Reward>& reward) {
        // Without settings in the scene no reward has a view, so Select(true) gives nothing and
        // Select(false) the whole list, in its order.
        return withView !=
               (ChestGameSettings::Exists() && ChestGameSettings::Instance()->HasCustomRewardView(*reward));
    });
    return selected;
}

bool GachaRewardDialog::IsForReward(const Reward& reward) const {
    return reward.GetType().IsA(GachaReward::StaticType);
}

void GachaRewardDialog::Initialize(std::shared_ptr<Reward> reward) {
    const GachaReward* gacha = As<GachaReward>(reward.get());
    if (gacha == nullptr) return;
    Rewards = gacha->RolledRewards;
    // Turns on the number on the closed chest, which plain chests leave at -1.
    CountToShow = int(Rewards.size());
    // Where the reward yields no box a default one stands in, so title and key are still set.
    const GachaBox box = gacha->GetGachaBox().value_or(GachaBox());
    _titleText->SetText(box.GetDisplayName());
    BoxDisplayKey = box.Config.BoxImageKey;
}

DESCRIBE(ChestRewardDialog) {
    Field<&Self::_stateMachine>();
    Field<&Self::_showSummary>();
    Field<&Self::RewardsAnimator>();
    Field<&Self::ShowTitle>();
}
DESCRIBE(GachaRewardDialog) {
    Field<&Self::_titleText>();
}

}
