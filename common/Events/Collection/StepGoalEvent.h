#pragma once
#include "common/Events/BaseEventOrganizer.h"

namespace Common {

// What the kinds of event share whose steps each need an amount of something, and fill one after the other.

struct CollectionEventStepData : BaseEventStepData {
    RECORD(CollectionEventStepData, BaseEventStepData)
    int StepGoal = 0; // by itself, without the steps before
};

class StepGoalEventDataAsset : public BaseEventDataAsset {
    DESCRIBED(StepGoalEventDataAsset, BaseEventDataAsset)

public:
    Steps BaseEventSteps() const override { return StepsOf(_eventSteps); }
    const std::vector<CollectionEventStepData>& CollectionEventSteps() const { return _eventSteps; }

    virtual std::string EventGoal() const = 0;
    const std::string& EventSubType() const { return _eventSubType; }
    EventRewardPresentationType RewardPresentationType() const { return _rewardPresentationType; }
    bool RepeatOpensDialogAutomaticallyAtStart() const { return _repeatOpensDialogAutomaticallyAtStart; }
    bool UseGlobalEventMultipliers() const { return _useGlobalEventMultipliers; }
    EventGameModeTypes GameMode() const { return _gameMode; }
    const std::vector<EventRewardBaseModifierEntry>& BaseRewardModifiers() const {
        return _eventRewardBaseModifierEntries;
    }
    int FlyingItemActiveLimit() const { return _flyingItemActiveLimit; }

    std::string TabulateEventRewards() const override;

protected:
    EventRewardPresentationType _rewardPresentationType = EventRewardPresentationType::DIALOG_AUTO;
    bool _repeatOpensDialogAutomaticallyAtStart = false, _useGlobalEventMultipliers = true;
    EventGameModeTypes _gameMode = EventGameModeTypes::Meta;
    std::string _eventSubType;
    std::vector<EventRewardBaseModifierEntry> _eventRewardBaseModifierEntries =
        EventRewardBaseModifierEntry::Defaults();
    int _flyingItemActiveLimit = 6;
    std::vector<CollectionEventStepData> _eventSteps;
};

struct EventGoalParameter {
    RECORD(EventGoalParameter)
    int GoalRequirement = 1;

    bool operator==(const EventGoalParameter&) const = default;
};

struct CollectionEventStepSaveData : BaseEventStepSaveData {
    RECORD(CollectionEventStepSaveData, BaseEventStepSaveData)
    std::vector<EventGoalParameter> StepGoals; // older records kept the progress in the first
    int StepGoal = 0;                          // the progress, despite its name
    bool IsReached = false;                    // it stays so, whatever it asks for later

    bool operator==(const CollectionEventStepSaveData& other) const {
        return StepGoals == other.StepGoals && StepGoal == other.StepGoal;
    }
};

struct StepGoalEventSaveData : BaseEventSaveData {
    RECORD(StepGoalEventSaveData, BaseEventSaveData)
    std::vector<CollectionEventStepSaveData> EventGoalProgress;
    int PreviousMeterProgress = 0; // the total that the dialog's meter showed last

    int TotalProgress() const { return CumulativeProgress(int(EventGoalProgress.size()) - 1); }
    int CumulativeProgress(int stepIndex) const; // -1 beyond the last step
    // Pours the progress into steps whose goals may have changed. Those that are reached keep what they have counted; what is
    // more than they ask for goes on to the next.
    void Redistribute(const std::vector<CollectionEventStepData>& steps);

    bool operator==(const StepGoalEventSaveData&) const = default;
};

template <class Record>
class StepGoalEvent : public EventWith<Record> {
public:
    // Unchecked: the caller knows how much fits.
    void UpdateStepProgress(int stepIndex, int amountToAdd) {
        this->Progress().EventGoalProgress.at(size_t(stepIndex)).StepGoal += amountToAdd;
    }
    int GetCumulativeStepProgress(int stepIndex) const {
        return this->Progress().CumulativeProgress(stepIndex);
    }

protected:
    void RecalculateProgressForOverride(const BaseEventDataAsset& eventData) override {
        this->Progress().Redistribute(
            static_cast<const StepGoalEventDataAsset&>(eventData).CollectionEventSteps());
    }
};

class StepGoalEventOrganizer : public BaseEventOrganizer {
    DESCRIBED(StepGoalEventOrganizer, BaseEventOrganizer)

public:
    const StepGoalEventDataAsset& StepGoalData() const {
        return static_cast<const StepGoalEventDataAsset&>(BaseEventData());
    }
    StepGoalEventSaveData& StepGoalProgress() const { return static_cast<StepGoalEventSaveData&>(Record()); }
    const CollectionEventStepData& Step(int stepIndex) const {
        return StepGoalData().CollectionEventSteps().at(size_t(stepIndex));
    }
    int StepProgress(int stepIndex) const {
        return StepGoalProgress().EventGoalProgress.at(size_t(stepIndex)).StepGoal;
    }

    bool IsStepCompleted(int stepIndex) const override; // false for a step that there is not
    // -1 beyond the last step. One that is reached has asked for what it counted.
    int GetCumulativeStepProgressRequired(int stepIndex) const;
    int GetTotalCumulativeStepProgressRequired() const {
        return GetCumulativeStepProgressRequired(GetFinalEventStepIndex());
    }
    // How much is still needed to complete that step and those before it.
    int MissingUpTo(int stepIndex) const;
    // Fills the steps from the current one on, and drops what is left after the last. Answers whether a step was
    // reached. It saves nothing.
    bool AddProgress(int amount);

    std::optional<EventGoalSubTypePair> Goal() const override;
    bool OpensDialogAutomaticallyAtStart() const override;
    bool ShouldShowStartingDialog() const override { return StepProgress(0) < 1; }

    // The icon has seen the last step completed, and lets nothing more fly.
    bool CeaseIconCollecting = false;

protected:
    EventRewardPresentationType UsualPresentation() const override {
        return StepGoalData().RewardPresentationType();
    }
};

}
