/*
 * Counts the progress of events whose steps are filled one after another. The goals come from the
 * data asset and the progress from the save record, and the organizer pairs the two by step index.
 * AddProgress pours new amounts in, while Redistribute pours the old ones again when the goals
 * have changed. A step once marked IsReached stays complete with the amount it holds, even if its
 * goal grows, and the sums here respect that.
 */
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
    // TotalProgress passes -1 for an empty record; that gets through this test, the loop doesn't
    // run, and the sum is 0.
    if (stepIndex >= int(EventGoalProgress.size())) return -1;
    int sum = 0;
    for (int i = 0; i <= stepIndex; i++) sum = SaturatedSum(sum, EventGoalProgress[size_t(i)].StepGoal);
    return sum;
}

// The record needs at least as many entries as there are steps, as the second loop indexes it by
// step.
void StepGoalEventSaveData::Redistribute(const std::vector<CollectionEventStepData>& steps) {
    const auto isKept = [](const auto& step) { return step.IsReached || step.StepRewardGiven; };
    int left = 0;
    // First the surplus is gathered. With 10 (reached) and 4 counted, and new goals of 6 and 10,
    // the first step keeps 6 and gives 4, the second gives its 4, and the 8 then go into the
    // second step.
    for (size_t i = 0; i < EventGoalProgress.size(); i++) {
        CollectionEventStepSaveData& step = EventGoalProgress[i];
        const int goal = i < steps.size() ? steps[i].StepGoal : 0;
        const int kept = isKept(step) ? std::min(step.StepGoal, goal) : 0;
        left = SaturatedSum(left, std::exchange(step.StepGoal, kept) - kept);
    }
    for (size_t i = 0; i < steps.size(); i++) {
        CollectionEventStepSaveData& step = EventGoalProgress[i];
        if (isKept(step)) {
            step.IsReached = true;
            continue;
        }
        step.StepGoal = std::min(left, steps[i].StepGoal);
        step.IsReached = step.StepGoal >= steps[i].StepGoal;
        left -= step.StepGoal;
    }
}

bool StepGoalEventOrganizer::IsStepCompleted(int stepIndex) const {
    return stepIndex >= 0 && size_t(stepIndex) < StepGoalData().CollectionEventSteps().size() &&
           (StepGoalProgress().EventGoalProgress[size_t(stepIndex)].IsReached ||
            StepProgress(stepIndex) >= Step(stepIndex).StepGoal);
}

int StepGoalEventOrganizer::GetCumulativeStepProgressRequired(int stepIndex) const {
    if (stepIndex > GetFinalEventStepIndex()) return -1;
    int sum = 0;
    // A step reached with 5 whose goal has since become 8 still asks for 5, so it adds nothing to
    // what is missing.
    for (int i = 0; i <= stepIndex; i++)
        sum = SaturatedSum(sum, IsStepCompleted(i) ? StepProgress(i) : Step(i).StepGoal);
    return sum;
}

int StepGoalEventOrganizer::MissingUpTo(int stepIndex) const {
    // With 5 of 5 and 4 of 10 counted, 15 are required and 9 are there, so 6 are missing up to the
    // second step.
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
        CollectionEventStepSaveData& progress = StepGoalProgress().EventGoalProgress[size_t(step)];
        // A reached step may hold less than a raised goal, yet must take nothing more.
        if (progress.IsReached) continue;
        const int room = Step(step).StepGoal - progress.StepGoal;
        // With goals of 5 and 10, 3 in the first step and an amount of 9, the first takes 2 and is
        // reached, and the second gets 7.
        progress.StepGoal += std::min(amount, room);
        progress.IsReached = amount >= room;
        reachedStep |= progress.IsReached;
        // This drops below zero when the step had more room than was left, which ends the loop as
        // well.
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
    Field<&Self::IsReached>();
}

DESCRIBE(StepGoalEventSaveData) {
    Field<&Self::EventGoalProgress>();
    Field<&Self::PreviousMeterProgress>();
}

DESCRIBE(StepGoalEventOrganizer) {}

}
