#pragma once
#include "common/Events/Collection/StepGoalEvent.h"
#include "common/Events/Screens/BaseEventDialog.h"

namespace Common {

// All its steps are completed a day after the player has invited somebody. They are so, too, as long as he never
// has: mind that before you schedule one.
class ReferAFriendDataAsset : public StepGoalEventDataAsset {
    DESCRIBED(ReferAFriendDataAsset, StepGoalEventDataAsset)

public:
    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    bool CanBeMadeRemotely() const override { return false; }
    std::string EventGoal() const override { return _eventGoal; }

private:
    std::string _eventGoal;
};

using ReferAFriendEventSaveData = PaidStepsEventSaveData;

class ReferAFriendEvent : public EventWith<ReferAFriendEventSaveData> {
public:
    bool AutomaticallyGiveRewards() const override { return true; }
};

class ReferAFriendEventOrganizer : public EventOrganizerOf<ReferAFriendDataAsset, ReferAFriendEvent> {
    DESCRIBED(ReferAFriendEventOrganizer, BaseEventOrganizer)

public:
    bool IsStepCompleted(int stepIndex) const override;
    bool UpdateEventProgress_Manual() override; // the player has invited somebody

protected:
    EventRewardPresentationType UsualPresentation() const override {
        return EventRewardPresentationType::IMMEDIATE;
    }
};

// Shows what an invitation brings, and copies one for the player to send.
class ReferAFriendEventDialog : public BaseEventDialog {
    DESCRIBED(ReferAFriendEventDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OnShareButtonPress();

private:
    Ref<SceneObject> _rewardRow;
    Ref<Text> _message;
    LocalisedText _invitationString, _copiedString; // the first has a place for the link
};

}
