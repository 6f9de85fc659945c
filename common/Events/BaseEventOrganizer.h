#pragma once
#include "common/Events/BaseEvent.h"
#include "common/Events/BaseEventDataAsset.h"
#include "common/Events/EventGoals.h"
#include "common/Rewards/Cargo.h"

namespace Common {

class BaseEventIcon;
class EventLeaderboardMode;
struct EventLastGameProgressData;

enum class EventState {
    Pending = 0, // before its start, or locked
    Queued = 1,
    Starting = 2, // its first dialog may wait in the popup queue
    Running = 3,
    ShowingPopupDialog = 4,
    UpdatingIcons = 5,
    ExpiringIcons = 6,
    PresentingRewards = 7, // they are to be paid and shown
    AcceptingRewards = 8,  // they are on the screen
    DoneUpdating = 9,
    RunningPostUpdateTask = 10,
    Expired = 11,
    WaitingToEnd = 12,
    Ended = 13,
    SetToComplete = 14, // the final step is paid
    Completed = 15,
    Inactive = 16,
    Dormant = 17,
};

// Leads one run of one event from its start to its end: it owns the event's record and its icon, pays the steps
// and has their rewards shown. EventManager owns it and steps it; an operation called in a state that it is not
// meant for does nothing. Whoever waits for something holds it by a Ref, as it may be gone by then.
//
// Kinds derive from EventOrganizerOf, below. Best example: WatchAdsEventOrganizer.
class BaseEventOrganizer : public Object {
    DESCRIBED(BaseEventOrganizer, Object)

public:
    using Definition = std::shared_ptr<const BaseEventDataAsset>;
    using List = std::vector<std::shared_ptr<BaseEventOrganizer>>;

    void CreateOrganizer(Definition eventData);
    void ReloadOrganizer(Definition eventData);
    // The server's copy of a record replaces the device's.
    void ReloadSaveData(const std::string& dataKey, const std::string& jsonData);

    const BaseEventDataAsset& BaseEventData() const { return *_eventData; }
    const Definition& SharedEventData() const { return _eventData; }
    BaseEvent& BaseEventInstance() const { return *_eventInstance; }
    const std::string& EventID() const { return _eventData->EventID(); }

    EventState CurrentState() const { return _currentState; }
    bool HasProgressToUpdate() const { return _hasProgressToUpdate; }
    bool DialogIsOpen() const { return _dialogIsOpen; } // the event does not expire meanwhile
    void SetDialogIsOpen(bool isOpen) { _dialogIsOpen = isOpen; }
    BaseEventIcon* Icon() const;

    // For the next presentation.
    EventRewardPresentationType RewardPresentationType = EventRewardPresentationType::DIALOG_AUTO;
    ChestRewardType RewardChestType = ChestRewardType::None;

    // ---- What a kind is like
    virtual bool OpensDialogAutomaticallyAtStart() const { return true; }
    virtual bool ShouldShowStartingDialog() const { return false; }
    virtual bool FinishesEndingAutomatically() const { return _eventInstance->FinishesEndingAutomatically(); }
    // What its icon and dialogs show as the thing to collect.
    virtual std::optional<EventGoalSubTypePair> Goal() const { return std::nullopt; }
    // What levels count for it.
    virtual std::optional<EventGoalSubTypePair> GoalInLevels() const { return std::nullopt; }
    virtual EventLeaderboardMode* LeaderboardMode() const { return nullptr; }
    // The player belongs on the leaderboard, even if the server has not heard of it yet.
    virtual bool HasScored() const { return false; }
    // Whether others of its priority may go ahead while it is being updated.
    virtual bool LetsOthersUpdate() const { return false; }

    // ---- What only a season pass has to say
    virtual bool IsSeasonPass() const { return false; }
    virtual bool IsWaitingForExpiredSeasonPass(const List& expired, const List& running) const {
        return false;
    }
    virtual int ExtraMaxLives() const { return 0; }
    virtual bool CanUnlockVIP(std::string_view productID) const { return false; }

    // ---- Time and requirements
    DateTime StartTime() const { return Record().GetStartTime(); }
    DateTime EndTime() const { return Record().GetEndTime(); }
    virtual TimeSpan GetRemainingTime() const { return EndTime() - EventTime::Now(); }
    bool IsStarted() const { return Record().Started; }
    bool IsRunning() const;
    bool IsExpired() const { return Record().IsSaveDataExpired(); }
    bool IsQueued() const { return IsRunning() && !IsStarted(); }
    bool IsPending() const { return EventTime::Now() < _eventData->GetCurrentStartTime(); }
    bool IsPastEndTime() const { return EventTime::Now() >= EndTime(); }
    bool CanReschedule() const; // its run is over, and the next has begun
    virtual bool IsCompleted() const { return Record().Completed; }
    // Whether its popups may still open.
    virtual bool IsOrganizerValid() const { return IsRunning(); }
    bool HasMetLevelRequirement(int totalLevelsCompleted) const;
    bool HasMetIdleRequirement() const;
    virtual bool CanQueueFromPending(int totalLevelsCompleted) const;

    // ---- Steps
    virtual bool IsStepCompleted(int stepIndex) const = 0;
    bool IsStepPaid(int stepIndex) const {
        return _eventInstance->BaseEventGoalProgress(stepIndex).StepRewardGiven;
    }
    int GetCurrentEventStepIndex() const; // the first that is not completed, else the final one
    int GetFinalEventStepIndex() const { return _eventData->GetFinalStepIndex(); }
    int GetLastCompletedEventStepIndex() const; // -1 for none
    bool GetLastStepRewardGiven() const;
    bool IsFinalStepCompleted() const;
    int CountUnpaidSteps() const; // of those that are completed
    bool HasIdleSkinReward(std::string_view businessName, std::string_view decorationName,
                           std::string_view skinName) const;
    // The skins that the player can reach next.
    virtual EventRewardList GetNextIdleSkinRewards() const { return {}; }

    // ---- Starting
    void ForceLockedEventToPending(int totalLevelsCompleted);
    void SetFromActiveToDormant();
    void QueuePendingEvent() { _currentState = EventState::Queued; }
    void StartQueuedEvent();
    void PopulateQueuedEvent();
    void FinishStartingQueuedEvent();
    virtual void PopulateEvent(); // makes the icon
    void DestroyEventIcon();
    void ShowEventDialog(bool wasAutoStarted);
    void AutoShowEventDialog() { ShowEventDialog(true); }
    const std::string& GetStartingOrEventDialogKey() const;

    // ---- Updating. The updates answer whether there was progress.
    virtual bool CanUpdateGameEventProgress(std::string_view lastGameMode) const { return false; }
    virtual bool CanUpdateMetaEventProgress() const { return false; }
    virtual bool UpdateEventProgress_Automatic(EventLastGameProgressData* lastGameProgressData) {
        return false;
    }
    virtual bool UpdateEventProgress_Manual() = 0;
    // Once a frame while there is progress to show: by default the icon shows it, then steps are paid.
    virtual void UpdateRunningEvent();
    void UpdateRunningEventIcons();
    void UpdateExpiredEventIcons();
    virtual void IconUpdateDone();
    void PutResultsOff(); // they could not be read
    bool UpdatesDone() const;
    void OnUpdateComplete();
    virtual bool HasPostUpdateTask() const { return false; }
    virtual void RunPostUpdateTask() {}
    // The main menu opens: whatever was on the screen when it closed is gone.
    void ResetRunningEventState();
    void ResetExpiredEventState();
    void ForceProgressUpdate() { _hasProgressToUpdate = true; }
    bool CheckHasIdleRewardsToGive() const;
    void FlagHasIdleRewardsToGive();

    // ---- Rewards
    // Pays all completed steps that are not paid yet.
    virtual void GiveRewards(bool excludeCurrentIndex, const std::string& productID = {},
                             const std::string& sourceOverride = {},
                             const std::string& subsourceOverride = {});
    void PresentEventRewards();
    // They have been paid, and are shown with the next presentation; once more if the menu closes meanwhile.
    void AddRewardsForPresentation(const EventRewardList& paid);
    virtual void AcceptEventRewards();
    virtual void CreateEventRewardDialog(const EventRewardList& rewardsToGive);
    void CreateChestEventRewardDialog(const EventRewardList& rewardsToGive);
    void CreateInteractableEventRewardDialog(const EventRewardList& rewardsToGive);
    virtual void OnDoneWithRewardDialog(EventRewardPresentationType presentationType,
                                        const EventRewardList& rewards,
                                        EventRewardDialogDoneStatus doneStatus);

    // ---- Purchases
    virtual bool IsForSale(std::string_view productID) const { return false; }
    virtual void OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene);
    void OnIAPFailed();

    // ---- Ending
    void CompleteEvent();
    virtual void ExpireEvent();
    void EndEvent();
    void ForceEndEvent();
    // Removes its icon and its records.
    void CleanEvent();

    // Queues a popup that opens only while this organizer is there and valid.
    void QueuePopup(std::string_view popupKey, std::function<void()> open, bool canForceOpen,
                    bool preventDuplicates = true);

protected:
    void MakeIconAnew();
    BaseEventSaveData& Record() const { return _eventInstance->BaseEventProgress(); }
    int RunCount() const;                                             // of this event, for this player
    void Note(std::string_view speaker, std::string_view what) const; // logs it with the event's id

    // An event with a board ends once the player has seen its result, or has had his prize.
    void ShowResultsAtEnd();

    virtual std::unique_ptr<BaseEvent> NewEvent() const = 0;
    virtual EventRewardPresentationType UsualPresentation() const {
        return EventRewardPresentationType::DIALOG_AUTO;
    }
    virtual void ReloadSaveDataInternal(const std::string& dataKey, const std::string& jsonData);
    virtual void SetUpStatePrerequisites() {}
    virtual void SetUpStateDependencies() {}
    virtual void CheckIdleRewardsGiven() {}
    virtual void UpdateQueuedEvent() {}
    virtual void CompleteEventInternal() { DestroyEventIcon(); }
    void FinishEndingEvent();
    // Logs, and answers true, when there is an icon already.
    bool ReportDuplicateIcon(std::string_view complaint) const;

    // The next update pays and shows what is due.
    void BeginPresentingRewards();
    void GiveRewardsForStep(int eventStepIndex, const std::string& productID,
                            const std::string& sourceOverride, const std::string& subsourceOverride,
                            EventRewardList& allRewards);
    virtual void GiveRewardsForStepIdle(const EventRewardParameter& reward,
                                        const std::string& analyticsSource,
                                        const std::string& analyticsSubsource);
    // On the device at once, on the server when it answers.
    void SaveAfterPayout(EventRewardList paid);
    EventRewardList GetRewardsForPresentation();
    // Shows them as RewardPresentationType says, and in the end accepts them.
    virtual void PresentEventRewardsInternal(const EventRewardList& rewardsToGive);
    // Else reward dialogs open at once.
    virtual bool QueuesRewardDialogs() const { return true; }
    // Lets the menu's counters show what was paid.
    void RefreshCounters(const EventRewardList& rewards);
    // Has them fly as purchases do, and accepts them then. False where the menu can't.
    bool PresentAsPurchase(const EventRewardList& rewards);
    // The profile counts it at once: its dialog may never be claimed.
    void SetCompleted();
    // For a dialog that is made now: it shows the rewards from here on.
    EventRewardDialogDone WhenRewardDialogIsDone();

    EventState _currentState = EventState::Queued;
    bool _hasProgressToUpdate = false;
    Ref<BaseEventIcon> _icon;

private:
    using OpenRewardDialog = void (BaseEventOrganizer::*)(const EventRewardList&);

    void SetStartingState();
    void PresentRewardsAgain();
    EventState StateByRecord() const;
    void ShowRewardDialog(EventRewardPresentationType type, const EventRewardList& rewards, bool queued);

    Definition _eventData;
    std::unique_ptr<BaseEvent> _eventInstance;
    bool _dialogIsOpen = false;
    EventRewardList _unseenRewards, _shownRewards; // paid, and not shown yet, or not accepted
    ChestRewardType _unseenChest = ChestRewardType::None;
    Cargo _cargo; // until a dialog or a flight has it
};

// An organizer that knows the classes of its definition and its event.
template <class Data, class Instance, class Base = BaseEventOrganizer>
class EventOrganizerOf : public Base {
public:
    const Data& EventData() const { return static_cast<const Data&>(this->BaseEventData()); }
    Instance& EventInstance() const { return static_cast<Instance&>(this->BaseEventInstance()); }

protected:
    std::unique_ptr<BaseEvent> NewEvent() const override { return std::make_unique<Instance>(); }
};

}
