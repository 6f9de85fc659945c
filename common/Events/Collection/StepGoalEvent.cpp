#include "common/Events/Collection/StepGoalEvent.h"

#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

std::string StepGoalEventDataAsset::TabulateEventRewards() const {
    if (_eventSteps.empty()) return NoSteps;
    int total = 0;
    for (const CollectionEventStepData& step : _eventSteps) total = SaturatedSum(total, step.StepGoal);
    return Format("Goal:\n{0} {1}\n\n{2}", total, EventGoal(), BaseEventDataAsset::TabulateEventRewards());
}

int StepGoalEventSaveData::CumulativeProgress(int stepIndex) const {
    if (stepIndex >= int(EventGoalProgress.size())) return -1;
    int sum = 0;
    for (int i = 0; i <= stepIndex; i++) sum = SaturatedSum(sum, EventGoalProgress[size_t(i)].StepGoal);
    return sum;
}

void StepGoalEventSaveData::Redistribute(const std::vector<CollectionEventStepData>& steps) {
    int total = 0;
    size_t keptFull = 0; // the steps before this one
    for (size_t i = 0; i < EventGoalProgress.size(); i++) {
        const int progress = std::exchange(EventGoalProgress[i].StepGoal, 0);
        total = SaturatedSum(total, progress);
        if (progress > 0 || (i < steps.size() && steps[i].StepGoal <= 0))
            continue; // some gifts ask for nothing
        keptFull = i > 0 && !EventGoalProgress[i - 1].StepRewardGiven ? i - 1 : i;
        break;
    }
    for (size_t i = 0; i < steps.size(); i++) {
        const int goal = steps[i].StepGoal;
        if (total <= goal && i >= keptFull && !EventGoalProgress[i].StepRewardGiven) {
            EventGoalProgress[i].StepGoal = total;
            return;
        }
        EventGoalProgress[i].StepGoal = goal;
        total = std::max(SaturatedDifference(total, goal), 0);
    }
}

bool StepGoalEventOrganizer::IsStepCompleted(int stepIndex) const {
    return stepIndex >= 0 && size_t(stepIndex) < StepGoalData().CollectionEventSteps().size() &&
           StepProgress(stepIndex) >= Step(stepIndex).StepGoal;
}

int StepGoalEventOrganizer::GetCumulativeStepProgressRequired(int stepIndex) const {
    if (stepIndex > GetFinalEventStepIndex()) return -1;
    int sum = 0;
    for (int i = 0; i <= stepIndex; i++) sum = SaturatedSum(sum, Step(i).StepGoal);
    return sum;
}

int StepGoalEventOrganizer::MissingUpTo(int stepIndex) const {
    return std::max(
        GetCumulativeStepProgressRequired(stepIndex) - StepGoalProgress().CumulativeProgress(stepIndex), 0);
}

std::optional<EventGoalSubTypePair> StepGoalEventOrganizer::Goal() const {
    return EventGoalSubTypePair{StepGoalData().EventGoal(), StepGoalData().EventSubType()};
}

bool StepGoalEventOrganizer::OpensDialogAutomaticallyAtStart() const {
    return RunCount() < 1 || StepGoalData().RepeatOpensDialogAutomaticallyAtStart();
}

bool StepGoalEventOrganizer::AddProgress(int amount) {
    bool reachedStep = false;
    for (int step = GetCurrentEventStepIndex(); step <= GetFinalEventStepIndex(); step++) {
        const int room = Step(step).StepGoal - StepProgress(step);
        StepGoalProgress().EventGoalProgress[size_t(step)].StepGoal += std::min(amount, room);
        reachedStep |= amount >= room;
        amount -= room;
        if (amount < 1) break;
    }
    return reachedStep;
}

DESCRIBE(CollectionEventStepData) {
    Field<&Self::StepGoal>("_stepGoal");
}

DESCRIBE(StepGoalEventDataAsset) {
    Field<&Self::_rewardPresentationType>();
    Field<&Self::_repeatOpensDialogAutomaticallyAtStart>();
    Field<&Self::_useGlobalEventMultipliers>();
    Field<&Self::_gameMode>();
    Field<&Self::_eventSubType>();
    Field<&Self::_eventRewardBaseModifierEntries>();
    Field<&Self::_flyingItemActiveLimit>();
    Field<&Self::_eventSteps>();
}

DESCRIBE(EventGoalParameter) {
    Field<&Self::GoalRequirement>();
}

DESCRIBE(CollectionEventStepSaveData) {
    Field<&Self::StepGoals>();
    Field<&Self::StepGoal>();
}

DESCRIBE(StepGoalEventSaveData) {
    Field<&Self::EventGoalProgress>();
    Field<&Self::PreviousMeterProgress>();
}

DESCRIBE(StepGoalEventOrganizer) {}

}
