#pragma once
#include "common/Events/Collection/CollectionEvent.h"
#include "engine/Tasks/Task.h"

namespace Common {

// Leads a collection event: what a won level is worth, how that spills over the steps, and the hand-over to the
// leaderboard after the last one. Without a server there is no leaderboard, and the event ends with its steps.
class CollectionEventOrganizer
    : public EventOrganizerOf<CollectionEventDataAsset, CollectionEvent, StepGoalEventOrganizer> {
    DESCRIBED(CollectionEventOrganizer, StepGoalEventOrganizer)

public:
    static constexpr int CONNECTION_CHECK_WAIT_TIME_MILLISECONDS = 60000;

    const CollectionEventDataAsset& CollectionEventData() const { return EventData(); }
    CollectionEvent& CollectionEventInstance() const { return EventInstance(); }

    EventLeaderboardMode* LeaderboardMode() const override { return _leaderboardMode.get(); }
    bool HasLeaderboardMode() const { return _leaderboardMode != nullptr; }
    bool IsInLeaderboardMode() const {
        return HasLeaderboardMode() && EventInstance().Progress().LeaderboardMode;
    }

    // The level's count, times its difficulty's modifier, with an advert's bonus, times the multiplier.
    int CalcLastGameProgressForGoal(const EventLastGameProgressData& lastGameProgressData) const;
    int CountWithModifier(const EventLastGameProgressData& lastGameProgressData) const;
    int MultiplierOf(const EventLastGameProgressData& lastGameProgressData) const;
    bool WillProgressCompleteStep(int progressMade) const;

    // Of the steps' first rewards, the first that is one.
    const EventRewardParameter* GetChasePrizeRewardParameter() const;
    EventRewardList GetChasePrizeRewardParameters(bool unobtainedOnly) const;
    EventRewardList GetNextIdleSkinRewards() const override;

    std::optional<EventGoalSubTypePair> GoalInLevels() const override { return Goal(); }
    bool LetsOthersUpdate() const override { return !EventInstance().AutomaticallyGiveRewards(); }
    bool FinishesEndingAutomatically() const override;
    bool IsCompleted() const override;
    bool IsStepCompleted(int stepIndex) const override; // logs an index that lies well beyond the steps
    bool IsOrganizerValid() const override { return IsRunning() || IsExpired(); }

    void PopulateEvent() override;
    bool CanUpdateGameEventProgress(std::string_view lastGameMode) const override;
    bool UpdateEventProgress_Automatic(EventLastGameProgressData* lastGameProgressData) override;
    bool HasScored() const override { return IsFinalStepCompleted(); } // also while its prize is still shown
    bool UpdateEventProgress_Manual() override;                        // the player claims what is due
    void UpdateRunningEvent() override;
    void IconUpdateDone() override;
    // The teaser of the leaderboard.
    bool HasPostUpdateTask() const override;
    void RunPostUpdateTask() override;
    void AcceptEventRewards() override;

protected:
    void SetUpStatePrerequisites() override;
    void ReloadSaveDataInternal(const std::string& dataKey, const std::string& jsonData) override;
    void CompleteEventInternal() override;
    // The prize of the results opens as soon as it is claimed.
    bool QueuesRewardDialogs() const override { return !(IsInLeaderboardMode() && IsPastEndTime()); }

private:
    void ShowTeaserDialog();
    Task<void> ActivateLeaderboardMode();
    Task<void> PopulateLeaderboard();

    std::shared_ptr<EventLeaderboardMode> _leaderboardMode;
};

}
