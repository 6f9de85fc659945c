/*
 * Counts unclaimed rewards, decides when to offer the premium pass again and fits saved progress
 * to the present definition. Fit runs when a record is created, read or recalculated, and the
 * counting relies on the index range that it leaves. RecalculateProgressForOverride then spreads
 * the saved progress over the new goals.
 */
#include "common/Events/SeasonPass/SeasonPassEvent.h"

#include "common/Events/EventLog.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Common {

int SeasonPassEventSaveData::CountRewardsToClaim() const {
    int count = IsVipActive ? LoopRewardsToClaim : 0;
    // An index of -1 skips the loop. With the premium pass, 1 looping reward and steps 0 to 2
    // full, where 0 and 1 have given their free reward and none its paid one, the count is 1 + 1 +
    // 1 + 2 = 5.
    for (int i = 0; i <= LastCompletedStepIndex; i++) {
        const SeasonPassEventStepSaveData& step = EventGoalProgress[size_t(i)];
        count += !step.StepRewardGiven + (IsVipActive && !step.VipStepRewardGiven);
    }
    return count;
}

bool SeasonPassEvent::ShouldRemindVipPurchase() const {
    // With milestones 4, 9 and 19, step 10 full and the last reminder at 4, milestone 9 is due.
    // Once a reminder is recorded at 10, nothing is due until step 19.
    return !Progress().IsVipActive && std::ranges::any_of(_reminderMilestones, [this](int step) {
        return Progress().LastCompletedStepIndex >= step && Progress().LastVipReminderIndex < step;
    });
}

int SeasonPassEvent::GetReminderIndex() const {
    // Counts from 1: with milestones 4, 9 and 19 and a last reminder at 4 the next is 9, so the
    // result is 2. This needs them in rising order, and gives 3 when none is left.
    const auto next = std::ranges::find_if(
        _reminderMilestones, [this](int step) { return step > Progress().LastVipReminderIndex; });
    return next != _reminderMilestones.end() ? int(next - _reminderMilestones.begin()) + 1 : 3;
}

void SeasonPassEvent::OnRecordCreated(const BaseEventDataAsset& eventData) {
    Fit(eventData);
    Log::Info(EventLogLine("SeasonPassEvent", "Save data for event " + _eventID + " created"));
    CustomRewardsHandler::RemoveIdlePayout(_eventID);
}

// Afterwards every index of the record names a step that the definition has, and every step has its record.
void SeasonPassEvent::Fit(const BaseEventDataAsset& eventData) {
    const auto& pass = static_cast<const SeasonPassEventDataAsset&>(eventData);
    _autoExpireTime = pass.GetAutoExpireTime();
    _reminderMilestones =
        pass.PurchaseReminderDialogKey().empty() ? std::vector<int>() : pass.PurchaseVipReminderMilestones();

    SeasonPassEventSaveData& record = Progress();
    const int steps = int(pass.SeasonPassEventSteps().size()), loops = int(pass.LoopingEventSteps().size());
    // Clamped against the old size of the record, before the resize, so that blank records added
    // for new steps cannot pass as completed. An index of 9 in a record of 10 becomes 7 for 8
    // steps and stays 9 for 12.
    record.LastCompletedStepIndex = std::clamp(record.LastCompletedStepIndex, -1,
                                               std::min(steps, int(record.EventGoalProgress.size())) - 1);
    // This list does not shrink, so progress in steps that the definition has dropped can still be
    // shared out by RecalculateProgressForOverride.
    record.EventGoalProgress.resize(std::max(record.EventGoalProgress.size(), size_t(steps)));
    record.LoopingGoalProgress.resize(size_t(loops));
    if (record.LoopIndex < 0 || record.LoopIndex >= loops) record.LoopIndex = 0;
    if (record.LastLoopRewardClaimedIndex < -1 || record.LastLoopRewardClaimedIndex >= loops)
        record.LastLoopRewardClaimedIndex = -1;
    if (loops == 0) record.LoopRewardsToClaim = 0;
}

// Steps that were completed stay full, whatever they ask for now: their rewards are the player's.
void SeasonPassEvent::RecalculateProgressForOverride(const BaseEventDataAsset& eventData) {
    Fit(eventData);
    const auto& steps = static_cast<const SeasonPassEventDataAsset&>(eventData).SeasonPassEventSteps();
    SeasonPassEventSaveData& record = Progress();
    int total = 0;
    for (SeasonPassEventStepSaveData& step : record.EventGoalProgress)
        total = SaturatedSum(total, std::max(std::exchange(step.StepGoal, 0), 0));
    for (size_t i = 0; i < steps.size(); i++) {
        const int goal = steps[i].Goal();
        const bool isKept =
            int(i) <= record.LastCompletedStepIndex || record.EventGoalProgress[i].StepRewardGiven;
        // Saved amounts of 10, 10 and 5 make 25. For goals 5, 5, 10 and 10 with steps 0 and 1
        // completed, the steps get 5, 5, 10 and 5, and step 2 becomes the last completed one.
        record.EventGoalProgress[i].StepGoal = isKept ? goal : std::min(total, goal);
        total = std::max(total - goal, 0);
        // What two computers have filled together is complete.
        if (int(i) == record.LastCompletedStepIndex + 1 && record.EventGoalProgress[i].StepGoal >= goal)
            record.LastCompletedStepIndex++;
    }
}

DESCRIBE(SeasonPassEventStepSaveData) {
    Field<&Self::VipStepRewardGiven>();
}
DESCRIBE(SeasonPassEventSaveData) {
    Field<&Self::EventGoalProgress>();
    Field<&Self::LoopingGoalProgress>();
    Field<&Self::LastCompletedStepIndex>();
    Field<&Self::PreviousMeterProgress>();
    Field<&Self::IsVipActive>();
    Field<&Self::IsInLoopingRewards>();
    Field<&Self::LoopIndex>();
    Field<&Self::LastLoopRewardClaimedIndex>();
    Field<&Self::LoopRewardsToClaim>();
    Field<&Self::LoopRewardsClaimed>();
    Field<&Self::TotalLoopProgress>();
    Field<&Self::ShowStartingDialog>();
    Field<&Self::LastVipReminderIndex>();
}

}
