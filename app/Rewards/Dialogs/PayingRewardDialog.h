#pragma once
#include "common/Events/Rewards/EventRewardDialog.h"
#include "player/Rewards/ChestRewards.h"

namespace Snorb {

class BackgroundRewardIcon;
class RewardIconRegistryService;

// Shows rewards that are not paid yet, and pays them at the claim: once, and also those for which it has no room. It is
// set up once, and is gone when it is over.
class PayingRewardDialog : public EventRewardDialog {
    DESCRIBED(PayingRewardDialog, EventRewardDialog)
public:
    std::string gift; // the name on its receipt
    Event<> paid;

    void AcceptRewards() override;
    void CloseDialog() override;

    void ShowRewards();
    void AllowRewardClaim();

protected:
    static constexpr const char *Source = "mainGame", *Subsource = "areaCompleted";

    // False for one that was set up before.
    bool BeginSetup(EventRewardDialogDone onDoneAction, RewardFlyToInfos rewardFlyToInfos);
    // Where the next icon goes; none when all rows are full.
    SceneObject* NextRow();
    void Add(BaseEventRewardIcon* icon);
    virtual bool HasRewardsToPay() const = 0;
    virtual void Pay() = 0;

    void OnPopulateAnimateInRewards() override;
    void OnDoneDestroyDialog() override;

    RewardIconRegistryService* _rewardIconRegistryService = nullptr;

private:
    bool _isSetUp = false;
};

// What a completed area leaves for posts: its background, large, and its stickers. The reward road uses it, too, for what
// it has paid.
class AreaRewardDialogController : public PayingRewardDialog {
    DESCRIBED(AreaRewardDialogController, PayingRewardDialog)
public:
    void SetupDialog(EventRewardList eventRewardParameters, EventRewardDialogDone onDoneAction,
                     RewardFlyToInfos rewardFlyToInfos, bool swapAreaImageById);

protected:
    void SetUpRewards() override;
    bool HasRewardsToPay() const override { return _isOfArea && !_eventRewardParameters.empty(); }
    void Pay() override;

private:
    Ref<BackgroundRewardIcon> _backgroundRewardIcon;
    Ref<SceneObject> _areaBadge, _wordsOnPosts;
    EventRewardList _eventRewardParameters;
    bool _isOfArea = false;
};

// A chest bursts open. Its event rewards are only shown: who opens it pays those.
class RewardChestDialogController : public PayingRewardDialog {
    DESCRIBED(RewardChestDialogController, PayingRewardDialog)
public:
    void SetupDialog(ChestRewardData rewardData, EventRewardDialogDone onDoneAction,
                     RewardFlyToInfos rewardFlyToInfos);
    // Instead of its own chest: a picture of Chests.
    void SetLook(const std::string& picture);

protected:
    void SetUpRewards() override;
    bool HasRewardsToPay() const override { return !_chest.Rewards.empty(); }
    void Pay() override;

private:
    Ref<SceneObject> _openChest, _closedChest;
    Ref<SceneObject> _cashRewardParent; // green cash lies in the chest itself
    ChestRewardData _chest;
};

class RewardChestUtility {
public:
    static std::string GetAreaRewardChestId(int index) { return "Area Chest " + std::to_string(index); }
    static std::string GetBonusRewardChestId(int index) { return "Bonus Chest " + std::to_string(index); }
};

}
