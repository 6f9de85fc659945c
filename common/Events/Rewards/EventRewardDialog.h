#pragma once
#include "common/Events/Rewards/IEventRewardDialog.h"
#include "common/Rewards/Cargo.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class HorizontalLayout;
class Text;
}

namespace Common {

// The rewards pop up one by one, shimmer, and at the player's tap fly to their counters. Its animator leads
// through the states below; the code moves it on by triggers. Template: Events/Rewards/Dialog.
class EventRewardDialog : public IEventRewardDialog {
    DESCRIBED(EventRewardDialog, IEventRewardDialog)

public:
    enum class AnimatorStates {
        HideRewardDialogOnEnter = 0,
        ShowRewardDialog = 1,
        PopulateRewards = 2,
        AllowRewardClaim = 3,
        Idle = 4,
        ExitRewardDialog = 5,
        Done = 6,
    };

    void SetUpDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                     const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos,
                     bool animateMenuBar, std::string_view sourceKey) override;
    void OpenDialog() override;
    // It goes at once, and counts as claimed: its event waits for that.
    void CloseDialog() override { OnDoneDestroyDialog(); }
    virtual void AcceptRewards();

    // For its animations to call.
    void DiagonalRewardShimmer() { StartRoutine(ShimmerIcons()); }
    void PlaySFXAnimationEvent(const std::string& sfxName);

    // The icons' indexes, from the last one towards the first in slanting lines.
    static std::vector<int> ShimmerOrder(int iconCount, int iconsPerRow);

protected:
    void OnCreated() override;
    virtual void SetUpRewards();
    virtual void OnPopulateAnimateInRewards() { StartRoutine(AnimateInRewards()); }
    virtual Routine AnimateInRewards();
    virtual bool HasFlyingRewards();
    virtual void OnDoneDestroyDialog();
    // False from the second time on.
    bool BeginAccepting();

    Ref<Animator> _eventRewardDialogAnimator;
    Ref<AnimatorStateHandler> _eventRewardDialogAnimatorStateHandler;
    std::string _showRewardDialogTrigger = "ShowRewardDialog", _allowRewardClaimTrigger = "AllowRewardClaim",
                _exitRewardDialogTrigger = "ExitRewardDialog",
                _waitForFlyingRewardsTrigger = "WaitForFlyingRewards";
    float _rewardIconShimmerDelay = 0.33f;
    Ref<Text> _eventTitleText, _rewardText;
    LocalisedText _rewardString; // with a place for the number of rewards
    int _maxIconsPerRow = 3;
    std::vector<Ref<HorizontalLayout>> _rewardRows;
    EventRewardPresentationType _nextRewardPresentationType = EventRewardPresentationType::NONE;
    std::string _dialogShowSfx, _rewardShowSfx, _acceptRewardSfx;

    std::vector<Ref<BaseEventRewardIcon>> _rewardIcons;
    EventRewardList _rewards;
    RewardFlyToInfos _rewardFlyToInfos;
    bool _animateMenuBar = false;

private:
    Routine FlyRewards();
    void Fly(BaseEventRewardIcon& icon);
    Routine ShimmerIcons();

    bool _isAccepted = false;
    EventRewardList _unlanded;
    Cargo _cargo; // of what does not fly yet
};

// The rewards lie in something that the player taps open. They stay where they appear.
class InteractableEventRewardDialog : public EventRewardDialog {
    DESCRIBED(InteractableEventRewardDialog, EventRewardDialog)

public:
    enum class AdditionalAnimatorStates { RevealComplete = 7 };

    using EventRewardDialog::SetUpDialog;
    void SetUpDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                     const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos,
                     bool animateMenuBar, int stepIndex, std::string_view sourceKey);
    void OnRevealRewards();
    void ShowRewardsAnimationEvent();
    void RevealStateComplete();
    void AcceptRewards() override { BeginAccepting(); }

protected:
    void SetUpRewards() override;
    void OnPopulateAnimateInRewards() override;

private:
    std::vector<Ref<SceneObject>> _rewardParents;
    std::string _onInputTrigger = "OnInput", _stepStartIntName = "StepStart",
                _startPopulateRewardsTrigger = "StartPopulateRewards";
    Ref<Text> _tapToClaimText, _actionText;
    LocalisedText _tapToClaimString, _actionString;
    Ref<Button> _inputButton;
    std::string _actionSfx;
    bool _loopActionSfx = false;
};

// The rewards come out of a chest, which looks as its type does.
class ChestEventRewardDialog : public EventRewardDialog {
    DESCRIBED(ChestEventRewardDialog, EventRewardDialog)

public:
    void SetUpChestDialog(EventRewardDialogDone onDoneAction, const EventRewardList& rewardsToGive,
                          const LocalisedText& titleText, const RewardFlyToInfos& rewardFlyToInfos,
                          bool animateMenuBar, std::string_view chestSetKey, ChestRewardType chestType,
                          std::string_view sourceKey) override;

private:
    Ref<GachaBoxComponentLibraryDataAsset> _chestLibrary;
    Ref<GachaBoxUI> _chest;
};

}
