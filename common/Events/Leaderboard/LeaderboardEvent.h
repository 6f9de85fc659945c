/*
 * Declares the definition, the record and the organizer of an event that consists of a
 * leaderboard. The definition names the mode's event and says how a won level scores; the
 * organizer builds the mode from it and owns it. Most overrides switch off what step-based events
 * do, since progress and prizes here come from the board.
 */
#pragma once
#include "common/Events/BaseEventOrganizer.h"

namespace Common {

// What a won level adds to the score. LEVEL adds nothing either, and divides the players by how far they are.
enum class LeaderboardEventType { NONE = 0, LEVEL = 1, WIN_STREAK = 2 };

// An event that is a leaderboard and nothing else.
class LeaderboardEventDataAsset : public BaseEventDataAsset {
    DESCRIBED(LeaderboardEventDataAsset, BaseEventDataAsset)

public:
    Steps BaseEventSteps() const override { return StepsOf(_eventSteps); }
    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    bool CanBeMadeRemotely() const override { return false; }
    // Prizes are paid from the band of the player's rank, so an event without any steps of its own
    // is still complete.
    bool NeedsSteps() const override { return false; }
    std::string LeaderboardModeEventId() const override { return _leaderboardModeEventId; }
    LeaderboardEventType ModeType() const { return _modeType; }
    EventRewardPresentationType RewardPresentationType() const { return _rewardPresentationType; }
    std::string TabulateEventRewards() const override { return {}; }

protected:
    std::string ValidateChildItems() override { return {}; }

private:
    std::string _leaderboardModeEventId;
    LeaderboardEventType _modeType = LeaderboardEventType::NONE;
    EventRewardPresentationType _rewardPresentationType = EventRewardPresentationType::DIALOG_AUTO;
    std::vector<BaseEventStepData> _eventSteps;
};

using LeaderboardEventSaveData = PaidStepsEventSaveData;

class LeaderboardEvent : public EventWith<LeaderboardEventSaveData> {
public:
    bool AutomaticallyGiveRewards() const override { return true; }
};

// Without a server it has no icon and does nothing.
class LeaderboardEventOrganizer : public EventOrganizerOf<LeaderboardEventDataAsset, LeaderboardEvent> {
    DESCRIBED(LeaderboardEventOrganizer, BaseEventOrganizer)

public:
    EventLeaderboardMode* LeaderboardMode() const override { return _leaderboardMode.get(); }
    bool HasLeaderboardMode() const { return _leaderboardMode != nullptr; }
    bool HasScored() const override;

    bool OpensDialogAutomaticallyAtStart() const override { return false; }
    bool IsStepCompleted(int) const override { return false; }
    // Without a result there is nothing to wait for. With one, the ending is held until the mode
    // is settled; the order matters, because IsSettled needs a mode and HasResult proves that
    // there is one.
    bool FinishesEndingAutomatically() const override { return !HasResult() || IsSettled(); }
    // An expired event stays valid while it has a mode, so that the player can still get his
    // result. Without a mode it is valid only while it runs.
    bool IsOrganizerValid() const override { return IsRunning() || (HasLeaderboardMode() && IsExpired()); }
    std::optional<EventGoalSubTypePair> GoalInLevels() const override;

    void PopulateEvent() override;
    // Game modes other than "Meta" don't move this event on.
    bool CanUpdateGameEventProgress(std::string_view lastGameMode) const override {
        return lastGameMode == "Meta";
    }
    bool UpdateEventProgress_Automatic(EventLastGameProgressData* lastGameProgressData) override;
    bool UpdateEventProgress_Manual() override; // the player claims his result
    void UpdateRunningEvent() override;
    void IconUpdateDone() override { ShowResultsAtEnd(); }
    void AcceptEventRewards() override;

protected:
    EventRewardPresentationType UsualPresentation() const override {
        return EventData().RewardPresentationType();
    }
    bool QueuesRewardDialogs() const override { return false; }
    void SetUpStatePrerequisites() override;
    void ReloadSaveDataInternal(const std::string& dataKey, const std::string& jsonData) override;
    void CompleteEventInternal() override;

private:
    bool HasResult() const; // a player who never scored has none
    bool IsSettled() const;

    // Null until set-up succeeds, and again after a failed load. LeaderboardMode() lends out a
    // bare pointer, which must not outlive this one.
    std::shared_ptr<EventLeaderboardMode> _leaderboardMode;
};

}
