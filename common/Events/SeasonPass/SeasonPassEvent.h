#pragma once
#include "common/Events/SeasonPass/SeasonPassEventDataAsset.h"

namespace Common {

struct SeasonPassEventStepSaveData : CollectionEventStepSaveData {
    RECORD(SeasonPassEventStepSaveData, CollectionEventStepSaveData)
    bool VipStepRewardGiven = false;

    bool operator==(const SeasonPassEventStepSaveData&) const = default;
};

struct SeasonPassEventSaveData : BaseEventSaveData {
    RECORD(SeasonPassEventSaveData, BaseEventSaveData)
    std::vector<SeasonPassEventStepSaveData> EventGoalProgress, LoopingGoalProgress;
    int LastCompletedStepIndex = -1;
    int PreviousMeterProgress = 0; // not used by this kind
    bool IsVipActive = false;
    bool IsInLoopingRewards = false; // the last step is full
    int LoopIndex = 0;               // the looping step that is being filled
    int LastLoopRewardClaimedIndex = -1;
    int LoopRewardsToClaim = 0, LoopRewardsClaimed = 0;
    int TotalLoopProgress = 0; // that no paid looping step has used up
    bool ShowStartingDialog = true;
    int LastVipReminderIndex = -1; // the last full step at the last reminder

    // Free and premium rewards of full steps, and with the premium pass the looping ones.
    int CountRewardsToClaim() const;

    bool operator==(const SeasonPassEventSaveData&) const = default;
};

// Keeps the record of a season pass in the shape of its definition, which may change under it.
class SeasonPassEvent : public EventWith<SeasonPassEventSaveData> {
public:
    bool HasRewardsToClaim() const { return Progress().CountRewardsToClaim() > 0; }
    // An expired pass stays until its rewards are claimed, or have waited long enough.
    bool FinishesEndingAutomatically() const override {
        return !HasRewardsToClaim() || EventTime::Now() >= GetAutoExpireTime();
    }
    DateTime GetAutoExpireTime() const { return Progress().GetEndTime() + _autoExpireTime; }

    bool ShouldRemindVipPurchase() const;
    int GetReminderIndex() const; // 1 to 3

protected:
    void OnRecordCreated(const BaseEventDataAsset& eventData) override;
    void OnRecordRead(const BaseEventDataAsset& eventData) override { Fit(eventData); }
    void RecalculateProgressForOverride(const BaseEventDataAsset& eventData) override;

private:
    void Fit(const BaseEventDataAsset& eventData);

    TimeSpan _autoExpireTime;
    std::vector<int> _reminderMilestones; // none for a pass without reminders
};

}
