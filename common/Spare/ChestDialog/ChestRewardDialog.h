#pragma once
#include "common/Rewards/Views/RewardDialog.h"

namespace Engine {
class Animator;
class Text;
}

namespace Common {

class ChestAnimation;
class RewardIcon;
class StateMachine;

// Presents a reward that holds others: a chest drops in, waits for a tap, opens, and its contents fly away. They
// were granted before. It only holds what its states (ChestDialogStates.h) share, and destroys itself at the end.
class ChestRewardDialog : public RewardDialog {
    DESCRIBED(ChestRewardDialog, RewardDialog)
public:
    // The triggers of the chest's and the rewards' animators, and the numbers of their states.
    enum class AnimationState {
        None,
        ShowChest,
        ClosedIdleChest,
        OpenChest,
        OpenChestIdle,
        HideChest,
        GiveReward,
        RewardDone
    };
    using RewardList = std::vector<std::shared_ptr<Reward>>;

    RewardList Rewards;
    std::string BoxDisplayKey;
    int CountToShow = -1;
    bool ShowTitle = false;
    Ref<Animator> RewardsAnimator;
    Ref<ChestAnimation> ActiveVisuals; // none where its key is unknown: the dialog goes on without a chest
    std::vector<Ref<RewardIcon>> Icons;
    size_t CurrentCustomRewardIndex = 0;

    bool IsForReward(const Reward& reward) const override;
    void Initialize(std::shared_ptr<Reward> reward) override;
    void OpenDialog() override;

    bool ShowSummary() const { return _showSummary; }
    // Those with and without a view of their own.
    RewardList GetCustomRewards() const { return Select(true); }
    RewardList GetNonCustomRewards() const { return Select(false); }

private:
    RewardList Select(bool withView) const;

    Ref<StateMachine> _stateMachine;
    bool _showSummary = false;
};

// The same for what a gacha box has rolled.
class GachaRewardDialog : public ChestRewardDialog {
    DESCRIBED(GachaRewardDialog, ChestRewardDialog)
public:
    bool IsForReward(const Reward& reward) const override;
    void Initialize(std::shared_ptr<Reward> reward) override;

private:
    Ref<Text> _titleText;
};

}
