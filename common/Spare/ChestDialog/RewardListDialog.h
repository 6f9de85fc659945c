#pragma once
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Singletons/SceneSingleton.h"
#include "common/Spare/ChestDialog/PageRewardAnimation.h"

namespace Common {

// The events' reward dialog for a list of Reward: the same way from its first state to its last, with the kit's
// icons and page animations in place of those of the events.
class RewardListDialog : public EventRewardDialog {
    DESCRIBED(RewardListDialog, EventRewardDialog)
public:
    using RewardList = std::vector<std::shared_ptr<Reward>>;
    using Done =
        std::function<void(EventRewardPresentationType, const RewardList&, EventRewardDialogDoneStatus)>;

    // Of the targets it only matters whether there are any: without them the icons fade.
    void SetUpDialog(Done onDoneAction, RewardList rewardsToGive, const LocalisedText& titleText,
                     const RewardFlyToInfos& rewardFlyToInfos);
    void SetUpDialog_ExternalLoc(Done onDoneAction, RewardList rewardsToGive, std::string titleText,
                                 const RewardFlyToInfos& rewardFlyToInfos);
    void SetUpDialog(EventRewardDialogDone, const EventRewardList&, const LocalisedText&,
                     const RewardFlyToInfos&, bool, std::string_view) override {}
    void HideTitle();
    void AcceptRewards() override;
    void DiagonalRewardShimmer() { StartRoutine(DoDiagonalRewardShimmer()); }

protected:
    void SetUpRewards() override;
    Routine AnimateInRewards() override;
    void OnDoneDestroyDialog() override;

private:
    Routine AcceptRewardsRoutine();
    Routine DoDiagonalRewardShimmer();

    RewardList _list;
    std::vector<Ref<RewardIcon>> _icons;
    Done _onDoneActionNew;
};

// Flies the icon itself to one place.
class FlyToDestRewardAnimation : public PageRewardAnimation {
    DESCRIBED(FlyToDestRewardAnimation, PageRewardAnimation)
public:
    const Type& GetRewardType() const override { return Reward::StaticType; } // its content says for which

protected:
    void RunInternal(RewardIcon& icon, const std::string& key, SceneObject* parent) override;

private:
    Ref<SceneObject> _dest;
};

// For a game that flies rewards in a way of its own.
class FlyRewardToUI : public SceneSingleton<FlyRewardToUI> {
    DESCRIBED(FlyRewardToUI, SceneSingleton<FlyRewardToUI>)
public:
    virtual void Run() = 0;
};

}
