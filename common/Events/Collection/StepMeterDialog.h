#pragma once
#include "common/Events/Rewards/EventRewardIconDescription.h"
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Events/Screens/EventWidgets.h"
#include "engine/Localisation/LocalisedText.h"

namespace Engine {
class Animator;
}

namespace Common {

class DingDongContainer_UI;
class StepGoalEventOrganizer;

// The gift that stands for one step on a meter.
class LevelCollectionEventStepIcon : public Component {
    DESCRIBED(LevelCollectionEventStepIcon, Component)

public:
    enum class AnimationStates { NONE, IN_PROGRESS, READY, HIDE }; // the names are its animator's triggers

    void DoAnimate(AnimationStates progressType);
    void Hide();
    // It goes, and its rewards pop out.
    void GiveRewardDingDongs(EventRewardList rewards);
    Button* GetButton() const;

private:
    Routine PopOut(EventRewardList rewards);

    Ref<Button> _button;
    Ref<DingDongContainer_UI> _dingDongContainer;
    std::string _dingDongSFX;
    Ref<Animator> _animator;
};

// The bubble that tells what a step brings and how much it still needs.
class LevelCollectionEventStepDescriptionsPanel : public Component {
    DESCRIBED(LevelCollectionEventStepDescriptionsPanel, Component)

public:
    void Show(const EventRewardList& rewards, int missing); // a step that is complete has no text
    void Hide() { Owner().SetActive(false); }
    bool IsActive() const { return Owner().ActiveSelf(); }

private:
    RewardLines _rewardLines;
    Ref<Text> _descriptionText;
    LocalisedText _descriptionString;
};

// One meter over all steps of an event, with a gift at the end of each. It moves on from where the player saw it
// last; meanwhile the dialog takes no input. One button leads on, the other claims what is due.
class StepMeterDialog : public BaseEventDialog {
    DESCRIBED(StepMeterDialog, BaseEventDialog)

public:
    static constexpr std::string_view START_STEP_ANIM_KEY = "START_STEP", NEXT_STEP_ANIM_KEY = "NEXT_STEP";

    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    virtual void OnClickAcceptRewards() = 0;
    void OnClickViewDescription(int stepIndex);

protected:
    StepGoalEventOrganizer* StepOrganizer() const;
    bool IsMeterMoving() const { return _isMeterMoving; }
    // The meter has passed that step's gift.
    virtual void OnMeterReached(int stepIndex);

    std::vector<Ref<LevelCollectionEventStepIcon>> _collectionStepIcons;
    Ref<Button> _playButton;

private:
    void AddStepIcon(const StepGoalEventOrganizer& event, int step);
    Routine AdvanceProgress();
    void ToggleButtonStates(bool interactable);

    EventMeter _eventStepProgress;
    Ref<Image> _progressTrackerImage;
    Ref<LevelCollectionEventStepIcon> _stepIconTemplate;
    Ref<SceneObject> _stepIconsParent; // as wide as the meter
    Ref<LevelCollectionEventStepDescriptionsPanel> _descriptionPanel;
    float _progressFillSpeed = 0.25f; // a frame
    float _longestFillSeconds = 2.5f;
    Ref<Button> _acceptRewardsButton;
    Ref<Animator> _stepAnimator;
    Ref<Text> _eventDescription;
    // The first has places for how much is missing, for the goal's type, and for both in words.
    LocalisedText _eventDescriptionString, _canClaimRewardString;

    int _describedStep = -1;
    bool _isMeterMoving = false;
};

// For collection events whose steps the player claims himself.
class LevelCollectionEventDialog : public StepMeterDialog {
    DESCRIBED(LevelCollectionEventDialog, StepMeterDialog)

public:
    void OnClickAcceptRewards() override;

protected:
    // A gift that was left lying is paid when the next is reached.
    void OnMeterReached(int stepIndex) override;
};

}
