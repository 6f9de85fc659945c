#pragma once
#include "common/Events/Collection/CollectionEventDialogs.h"
#include "common/Events/Collection/CollectionEventIcons.h"

namespace Snorb {

// Shows in the middle of the screen what the level has earned, and ends when that has flown to the target.
Routine FlyLevelScoreIn(const CollectionEventOrganizer& event, EventLastGameProgressData level,
                        const SceneObject* iconTemplate, SceneObject* flyToTarget);

// The current event's bar in the main menu.
class PKXEventProgressBar : public EventProgressBar {
    DESCRIBED(PKXEventProgressBar, EventProgressBar)

protected:
    void OnStarted() override;
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;

private:
    Routine CheckTimerText();
    bool ValidateUITextValue(TimeSpan remaining) const;

    Ref<Text> hoursTimer, minutesTimer;
    Ref<SceneObject> eventProgressIcon, flyToTarget;
};

// Beside a collection event's dialog: closes it again if the event opened it by itself.
class CollectionEventDialogCloser : public Component {
    DESCRIBED(CollectionEventDialogCloser, Component)

protected:
    void OnStarted() override;
};

// The bar of an event whose steps are done. The columns of icons make room for it when the menu has come to rest.
class CompletedEventProgressbar : public Component {
    DESCRIBED(CompletedEventProgressbar, Component)

public:
    void SetupEventCompleted(CollectionEventOrganizer& organizer);

private:
    Routine WaitForEventUpdates(Ref<CollectionEventOrganizer> organizer);
};

// A step's row. The timeline is lit up to the current step, and the last is the top prize.
class PKXCollectionEvent : public CollectionEventStepPanel {
    DESCRIBED(PKXCollectionEvent, CollectionEventStepPanel)

public:
    void SetUpCollectionStepPanel(const BaseEventStepData& stepData, Place place) override;

private:
    Ref<SceneObject> topActiveLine, bottomActiveLine, currentStep;
    Ref<Text> activetepCountText;
};

}
