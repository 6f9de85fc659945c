/*
 * Takes one event through its life by means of _currentState: queued, starting, running, icon
 * update, rewards, and at last completion or expiry and clean-up. Most steps test the state first
 * and do nothing when it doesn't fit, so calls that come too early or twice are harmless, and the
 * state has to be set before the step that relies on it. The definition in _eventData says what
 * the event is, _eventInstance holds the progress, and SetStartingState derives the state from
 * both after each load. The icon reports back through IconUpdateDone, which decides whether
 * rewards are due.
 */
#include "common/Events/BaseEventOrganizer.h"

#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Popups/PopupManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Common {

using enum EventState;

namespace {

constexpr std::string_view Speaker = "BaseEventOrganizer";

// Stops at the first reward that passes. An event without steps or rewards gives false.
bool AnyReward(const BaseEventDataAsset& eventData,
               const std::function<bool(const EventRewardParameter&)>& test) {
    return std::ranges::any_of(eventData.BaseEventSteps(), [&](const BaseEventStepData* step) {
        return std::ranges::any_of(step->StepRewards, test);
    });
}

}

void BaseEventOrganizer::Note(std::string_view speaker, std::string_view what) const {
    Log::Info(EventLogLine(speaker, Format("{0}: {1}", what, EventID())));
}

// ---- loading

void BaseEventOrganizer::CreateOrganizer(Definition eventData) {
    _eventData = std::move(eventData);
    _eventInstance = NewEvent();
    _eventInstance->Load(*_eventData);
    RewardPresentationType = UsualPresentation();
    SetStartingState();
}

// Keeps the instance and fits it to the new definition instead of making another one. The state is
// then derived afresh, as times or steps may have changed.
void BaseEventOrganizer::ReloadOrganizer(Definition eventData) {
    _eventData = std::move(eventData);
    _eventInstance->Adapt(*_eventData);
    SetStartingState();
}

void BaseEventOrganizer::ReloadSaveData(const std::string& dataKey, const std::string& jsonData) {
    ReloadSaveDataInternal(dataKey, jsonData);
    SetStartingState();
    // An icon with progress to show catches up by itself.
    if (dataKey == EventID() && _icon != nullptr && _currentState == Running && !_hasProgressToUpdate)
        MakeIconAnew();
}

// Reload is handed only the definition, not the text, so the text has to be in the store before it
// is called.
void BaseEventOrganizer::ReloadSaveDataInternal(const std::string& dataKey, const std::string& jsonData) {
    DeviceStore::SetText(dataKey, jsonData);
    _eventInstance->Reload(*_eventData);
}

void BaseEventOrganizer::SetStartingState() {
    SetUpStatePrerequisites();
    // Must come before StateByRecord, which doesn't call an event Completed while progress is
    // still to be shown. An idle payout that is still owed thus keeps a completed event from being
    // put away.
    if (CheckHasIdleRewardsToGive()) _hasProgressToUpdate = true;
    CheckIdleRewardsGiven();
    if (_eventData->IsDormant()) {
        // A dormant event becomes Expired only if it has expired and is neither running nor
        // pending. This branch returns before SetUpStateDependencies.
        _currentState = IsRunning() || IsPending() || !IsExpired() ? Dormant : Expired;
        return TraceEvents(Speaker,
                           Format("Organizing Dormant Event: {0} | State: {1}", EventID(), _currentState));
    }
    const EventState before = std::exchange(_currentState, StateByRecord());
    // A presentation goes on.
    const bool isPresenting = before == PresentingRewards || before == AcceptingRewards;
    // The old state is kept only where the record says Running or Expired. Any other result, such
    // as Completed or Pending, ends the presentation.
    if (isPresenting && (_currentState == Running || _currentState == Expired)) _currentState = before;
    TraceEvents(Speaker, Format("Organizing Event: {0} | State: {1}", EventID(), _currentState));
    SetUpStateDependencies();
}

// The order decides. Completed is asked first because a completed event may still be within its
// time and would otherwise come out as Running. An event within its time that was not begun is
// Queued, so StartQueuedEvent can pick it up.
EventState BaseEventOrganizer::StateByRecord() const {
    if (IsCompleted() && !IsExpired() && !_hasProgressToUpdate) return Completed;
    if (IsRunning()) return IsStarted() ? Running : Queued;
    if (IsExpired()) return Expired;
    // One that was never begun gives way to the next run.
    return IsPending() || CanReschedule() ? Pending : Inactive;
}

// ---- questions

BaseEventIcon* BaseEventOrganizer::Icon() const {
    return _icon;
}

int BaseEventOrganizer::RunCount() const {
    return EventManager::Instance()->EventRunCount().GetRunCount(EventID());
}

// The end itself no longer counts, so at the exact end time the event is not running here, while
// IsEventRunning of the definition still says yes.
bool BaseEventOrganizer::IsRunning() const {
    const DateTime now = EventTime::Now();
    return StartTime() <= now && now < EndTime();
}

// True when the organizer's own times don't cover this moment but the definition's current run
// does: a new run is under way and this organizer still stands on another.
bool BaseEventOrganizer::CanReschedule() const {
    if (IsRunning()) return false;
    const DateTime start = _eventData->GetCurrentStartTime(), now = EventTime::Now();
    return start <= now && now < _eventData->GetCurrentEndTime();
}

bool BaseEventOrganizer::HasMetLevelRequirement(int totalLevelsCompleted) const {
    return totalLevelsCompleted >= _eventData->RequiredLevel();
}

// One skin that can't be unlocked yet is enough to hold the event back. An event already begun
// passes regardless, so it isn't locked halfway.
bool BaseEventOrganizer::HasMetIdleRequirement() const {
    CustomRewardsHandler* handler = EventManager::RewardsHandler();
    return IsStarted() || !AnyReward(*_eventData, [&](const EventRewardParameter& reward) {
               return reward.EventReward == EventRewardType::IdleSkin &&
                      !handler->IsIdleRewardUnlockable(reward);
           });
}

bool BaseEventOrganizer::CanQueueFromPending(int totalLevelsCompleted) const {
    return !_eventData->IsDormant() && HasMetLevelRequirement(totalLevelsCompleted) && IsRunning() &&
           HasMetIdleRequirement();
}

bool BaseEventOrganizer::HasIdleSkinReward(std::string_view businessName, std::string_view decorationName,
                                           std::string_view skinName) const {
    return AnyReward(*_eventData, [&](const EventRewardParameter& reward) {
        return reward.ShowFromPromo && reward.IdleBusinessName == businessName &&
               reward.IdleDecorationName == decorationName && reward.IdleSkinName == skinName;
    });
}

// The first step not yet completed. The last step is returned whether it is completed or not, so
// ask IsFinalStepCompleted to tell the two apart.
int BaseEventOrganizer::GetCurrentEventStepIndex() const {
    const int last = GetFinalEventStepIndex();
    for (int step = 0; step < last; step++) {
        if (!IsStepCompleted(step)) return step;
    }
    return last;
}

// Searches from the end, so gaps are passed over: with steps 0 and 2 completed but not 1, this
// gives 2, while GetCurrentEventStepIndex gives 1. The result is -1 when no step is completed.
int BaseEventOrganizer::GetLastCompletedEventStepIndex() const {
    int step = GetFinalEventStepIndex();
    while (step >= 0 && !IsStepCompleted(step)) step--;
    return step;
}

// Looks at the last completed step alone; earlier unpaid ones are found by CountUnpaidSteps. With
// no completed step nothing is owed, so the answer is true.
bool BaseEventOrganizer::GetLastStepRewardGiven() const {
    const int step = GetLastCompletedEventStepIndex();
    return step < 0 || IsStepPaid(step);
}

bool BaseEventOrganizer::IsFinalStepCompleted() const {
    const int last = GetFinalEventStepIndex();
    return last >= 0 && IsStepCompleted(last);
}

int BaseEventOrganizer::CountUnpaidSteps() const {
    int count = 0;
    // Nothing above the last completed step can count, so the walk begins there. With steps 0 to 2
    // completed and only 0 paid, the sum is 2. A result of -1 skips the loop.
    for (int step = GetLastCompletedEventStepIndex(); step >= 0; step--)
        count += IsStepCompleted(step) && !IsStepPaid(step);
    return count;
}

// ---- starting

void BaseEventOrganizer::ForceLockedEventToPending(int totalLevelsCompleted) {
    if (_currentState == Inactive || _currentState == Dormant) return;
    if (HasMetLevelRequirement(totalLevelsCompleted) && HasMetIdleRequirement()) return;
    TraceEvents(Speaker, "Forced Locked Event to Pending: " + EventID());
    _currentState = Pending;
}

void BaseEventOrganizer::SetFromActiveToDormant() {
    // Set before the icon goes: DestroyEventIcon turns UpdatingIcons into Running, which would
    // undo a state set too late.
    _currentState = Dormant;
    TraceEvents(Speaker, Format("{0} forced to dormant | State: {1}", EventID(), _currentState));
    DestroyEventIcon();
}

// The reference points into the definition, so it shouldn't be kept across ReloadOrganizer.
const std::string& BaseEventOrganizer::GetStartingOrEventDialogKey() const {
    const std::string& starting = _eventData->StartingDialogKey();
    return ShouldShowStartingDialog() && !starting.empty() ? starting : _eventData->EventDialogKey();
}

void BaseEventOrganizer::QueuePopup(std::string_view popupKey, std::function<void()> open, bool canForceOpen,
                                    bool preventDuplicates) {
    // After the event's end only results open, which are forced.
    const auto canOpen = [self = Ref(this), canForceOpen] {
        return self != nullptr && self->IsOrganizerValid() && (canForceOpen || self->IsRunning());
    };
    PopupManager::Instance()->AddPopupToQueue(popupKey, canOpen, std::move(open), false, canForceOpen,
                                              preventDuplicates);
}

void BaseEventOrganizer::StartQueuedEvent() {
    const std::string& key = GetStartingOrEventDialogKey();
    const auto isWaiting = [&] {
        return PopupManager::Instance() && PopupManager::Instance()->HasQueuedPopup(key);
    };
    // A Starting event is let through again if no popup waits under its key, so a start whose
    // popup got lost isn't stuck.
    if (_currentState != Queued && (_currentState != Starting || isWaiting())) return;
    TraceEvents(Speaker, "Starting Queued Event: " + EventID());
    _currentState = Starting;
    if (OpensDialogAutomaticallyAtStart()) {
        QueuePopup(key, [this] { PopulateQueuedEvent(); }, false, false);
        // If the popup is waiting, it will call PopulateQueuedEvent itself, and going on here
        // would populate the event twice.
        if (isWaiting()) return; // the queue does not know every key
    }
    PopulateQueuedEvent();
}

// The icon is made before the dialog because ShowEventDialog passes it on. The event counts as
// started only after both.
void BaseEventOrganizer::PopulateQueuedEvent() {
    UpdateQueuedEvent();
    PopulateEvent();
    if (EventDialogFactory* factory = EventDialogFactory::Instance()) factory->OrderIcons();
    if (OpensDialogAutomaticallyAtStart()) ShowEventDialog(true);
    FinishStartingQueuedEvent();
}

void BaseEventOrganizer::FinishStartingQueuedEvent() {
    if (_currentState != Starting) return;
    TraceEvents(Speaker, "Finished Starting Queued Event: " + EventID());
    _currentState = Running;
    // Saved at once, so that the event is known to have begun when it is next loaded and isn't
    // queued a second time.
    Record().Started = true;
    _eventInstance->Save();
}

void BaseEventOrganizer::ShowEventDialog(bool wasAutoStarted) {
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateEventDialog(GetStartingOrEventDialogKey(), EventID(), _icon, wasAutoStarted);
}

// ---- the icon

bool BaseEventOrganizer::ReportDuplicateIcon(std::string_view complaint) const {
    if (_icon == nullptr) return false;
    Log::Exception(Format("{0}: {1} Started: {2} Completed: {3} Expired: {4} Step Index: {5}", complaint,
                          EventID(), Record().Started, Record().Completed, IsExpired(),
                          GetLastCompletedEventStepIndex()));
    return true;
}

void BaseEventOrganizer::PopulateEvent() {
    Note(Speaker, "Populating Event");
    EventDialogFactory* factory = EventDialogFactory::Instance();
    // Without a factory no icon is made and the event goes on without one; UpdateRunningEventIcons
    // allows for that.
    if (ReportDuplicateIcon("Duplicate Event Icon") || factory == nullptr) return;
    _icon = factory->CreateIcon(_eventData->EventIconKey(), EventID(), _eventData->GetIconLocation(),
                                _eventData->PreferredIconSlot());
}

// The old icon has to go first, since PopulateEvent makes none while one still stands.
void BaseEventOrganizer::MakeIconAnew() {
    DestroyEventIcon();
    PopulateEvent();
    if (EventDialogFactory* factory = EventDialogFactory::Instance()) factory->OrderIcons();
}

void BaseEventOrganizer::DestroyEventIcon() {
    if (_icon == nullptr) return;
    if (_currentState == UpdatingIcons) _currentState = Running; // this icon will never report
    EventDialogFactory* factory = EventDialogFactory::Instance();
    // The factory lets go of the icon before it is destroyed, and the icons at that location are
    // scaled only afterwards.
    if (factory != nullptr) factory->RemoveIcon(*_icon);
    _icon->DestroyIcon();
    if (factory != nullptr) factory->ScaleIcons(_eventData->GetIconLocation(), 0);
}

// ---- updating

void BaseEventOrganizer::UpdateRunningEvent() {
    if (_currentState == Running) return UpdateRunningEventIcons();
    if (_currentState != PresentingRewards) return;
    GiveRewards(false);
    PresentEventRewards();
}

void BaseEventOrganizer::UpdateRunningEventIcons() {
    if (_currentState != Running) return;
    Note(Speaker, "Update Running Event");
    // Set before the icon is called, since IconUpdateDone ignores a report in any state but
    // UpdatingIcons or ExpiringIcons, and an icon might report at once.
    _currentState = UpdatingIcons;
    if (_icon != nullptr && _icon->Owner().IsActive()) {
        _icon->UpdateProgress(EventID());
    } else {
        // A missing or inactive icon is not waited for; the update counts as done straight away.
        IconUpdateDone();
    }
}

// Only marks the state. ShowResultsAtEnd or IconUpdateDone moves the event on from here.
void BaseEventOrganizer::UpdateExpiredEventIcons() {
    if (_currentState != Expired) return;
    Note(Speaker, "Update Expired Event");
    _currentState = ExpiringIcons;
}

void BaseEventOrganizer::IconUpdateDone() {
    if (_currentState != UpdatingIcons && _currentState != ExpiringIcons) return;
    // An expiring event pays even if its rewards are not given automatically while it runs.
    const bool pays = _currentState == ExpiringIcons || _eventInstance->AutomaticallyGiveRewards();
    // An event that has become shorter may have paid all its steps already.
    const bool isDue = !GetLastStepRewardGiven() || (IsFinalStepCompleted() && !Record().Completed);
    _currentState = pays && IsStarted() && isDue ? PresentingRewards : DoneUpdating;
}

void BaseEventOrganizer::ShowResultsAtEnd() {
    if (_currentState == UpdatingIcons || (_currentState == ExpiringIcons && FinishesEndingAutomatically()))
        _currentState = DoneUpdating;
    // While the results can't be shown the state stays ExpiringIcons, so a later call tries again.
    if (_currentState != ExpiringIcons || !LeaderboardMode()->CanShowResults()) return;
    if (LeaderboardMode()->SettleIfPaid()) return;
    _currentState = ShowingPopupDialog;
    LeaderboardMode()->ShowResults();
}

// Going back to ExpiringIcons lets ShowResultsAtEnd try once more.
void BaseEventOrganizer::PutResultsOff() {
    if (_currentState != ShowingPopupDialog) return;
    _currentState = ExpiringIcons;
    LeaderboardMode()->WaitForServer();
}

bool BaseEventOrganizer::UpdatesDone() const {
    return _currentState == SetToComplete || _currentState == DoneUpdating;
}

// SetToComplete is left alone because CompleteEvent accepts no other state. DoneUpdating leads
// back to Running, by way of the post-update task if there is one.
void BaseEventOrganizer::OnUpdateComplete() {
    if (!UpdatesDone()) return;
    _hasProgressToUpdate = false;
    if (_currentState == DoneUpdating) _currentState = HasPostUpdateTask() ? RunningPostUpdateTask : Running;
}

// The three states named here are kept, because a dialog, a presentation or a completion still has
// to run its course. Anything else falls back to Running.
void BaseEventOrganizer::ResetRunningEventState() {
    PresentRewardsAgain();
    if (_currentState != ShowingPopupDialog && _currentState != PresentingRewards &&
        _currentState != SetToComplete)
        _currentState = Running;
}

// Only an open results dialog is taken back to Expired, the one state from which EndEvent works.
void BaseEventOrganizer::ResetExpiredEventState() {
    PresentRewardsAgain();
    if (_currentState == ShowingPopupDialog) _currentState = Expired;
}

bool BaseEventOrganizer::CheckHasIdleRewardsToGive() const {
    return CustomRewardsHandler::HasIdlePayout(EventID());
}

void BaseEventOrganizer::FlagHasIdleRewardsToGive() {
    if (CheckHasIdleRewardsToGive()) BeginPresentingRewards();
}

// ---- purchases

void BaseEventOrganizer::OnIAPSuccess(const std::string&, bool) {
    Note(Speaker, "OnIAPSuccess Running Event");
}

void BaseEventOrganizer::OnIAPFailed() {
    Note(Speaker, "OnIAPFailed Running Event");
}

// ---- ending

void BaseEventOrganizer::CompleteEvent() {
    if (_currentState != SetToComplete) return;
    Note(Speaker, "Completed Event");
    // Cleared so that a later SetStartingState finds the event Completed rather than still
    // running.
    _hasProgressToUpdate = false;
    _currentState = Completed;
    CompleteEventInternal();
}

// Works from any state, unlike the steps around it. The button is switched off, but the icon stays
// until CleanEvent.
void BaseEventOrganizer::ExpireEvent() {
    _currentState = Expired;
    if (_icon != nullptr) _icon->DisableButton();
}

void BaseEventOrganizer::EndEvent() {
    if (_currentState != Expired) return;
    Note(Speaker, "Ending Running Event");
    _hasProgressToUpdate = false;
    // FinishEndingEvent accepts only this state, so it has to be set before the choice below. An
    // event that doesn't finish by itself stays here with its icon showing that it has expired,
    // unless a new run is already under way.
    _currentState = WaitingToEnd;
    if (FinishesEndingAutomatically() || CanReschedule()) {
        FinishEndingEvent();
    } else if (_icon != nullptr) {
        _icon->ShowExpiredState();
    }
}

// Asks again for an event left waiting by EndEvent. The answer can change with time, as
// CanReschedule becomes true once the next run begins.
void BaseEventOrganizer::ForceEndEvent() {
    if (_currentState != WaitingToEnd || !(FinishesEndingAutomatically() || CanReschedule())) return;
    Note(Speaker, "Force Ending Running Event");
    FinishEndingEvent();
}

void BaseEventOrganizer::FinishEndingEvent() {
    if (_currentState != WaitingToEnd) return;
    Note(Speaker, "Ended Event");
    // Set before the clean-up, so a second call finds another state and deletes nothing twice.
    _currentState = Ended;
    CleanEvent();
}

// Removes the icon, the leaderboard's data and the instance's own record, so nothing of this run
// should be needed afterwards.
void BaseEventOrganizer::CleanEvent() {
    DestroyEventIcon();
    EventLeaderboardMode::DeleteData(_eventData->LeaderboardModeEventId());
    _eventInstance->Delete();
}

DESCRIBE(BaseEventOrganizer) {}

}
