/*
 * Moves the events through their lives while the main menu is open, as a state machine that
 * OnFrame advances by one step a frame. SetUpRunningEvents arms the activation, which counts the
 * last level and then rests until RunEventUpdates is called. From there the steps go round: show
 * progress, run follow-up tasks, retire completed events, queue pending ones, expire and wind down
 * old ones, start queued ones, and begin again. Many loops walk a copy of a place's list, because
 * Move and Take change the list itself and the copy keeps the organizers alive. Menu input is
 * locked when something is about to be shown and released through UnlockMenu.
 */
#include "common/Events/EventManager.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/SuperDiscoBallEventIcon.h"
#include "common/Events/Screens/X2MultiplierTimer.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "common/Time/TimeSync.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

using Organizers = EventManager::Organizers;
using Step = EventManager::EventUpdateState;

// The final step is paid, and the player has seen it.
bool IsDone(const BaseEventOrganizer& organizer) {
    return organizer.CurrentState() == EventState::SetToComplete && !organizer.HasProgressToUpdate();
}

bool IsClockSynchronised() {
    // Where there is no time service, the clock counts as synchronised, so events are not held up.
    return TimeSync::Instance() == nullptr || TimeSync::Instance()->DidSyncTime();
}

void LockMenu() {
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->DisableMainMenuInput();
}

bool IsAtHome() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    // Without a menu there is no other page to be on, so this counts as home.
    return menu == nullptr || menu->IsMainMenuOnHomePage();
}

// An open dialog keeps its own lock, and so does what was bought, until it has flown.
void UnlockMenu() {
    const auto* bought = IAPPurchaseRewardAnimationManager::Instance();
    if (PopupManager::Instance()->IsPopupOpen() || (bought != nullptr && bought->IsAnimatingReward())) return;
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->EnableMainMenuInput();
}

}

// Starts counting when first asked, not when it is made. First asked at second 10 with a length of
// 2, it is over from second 12 on and stays so until it is replaced by an empty one. The length
// matters only in that first call.
bool EventManager::Pause::IsOver(float seconds) {
    if (!end) end = Clock::GameSeconds() + seconds;
    return Clock::GameSeconds() >= *end;
}

void EventManager::SetUpRunningEvents() {
    for (const auto& organizer : Organizers(At(Place::Expired))) {
        if (organizer->CurrentState() == EventState::Ended) Replace(organizer); // the menu was left just then
    }
    // Left out before the first initialisation; ActivateRunningEvents then waits until it is done.
    if (_initialized) {
        Initialize(!LocalDataMatchesRemote());
        UpdateLevelsCompleted();
        ResetPriorityParameters();
    }
    _currentEventUpdateState = Step::ActivateRunningEvents;
    // Forgets a request from the last visit to the menu, which would otherwise start the updates
    // as soon as activation ends.
    _calledRunEventUpdates = false;
    // The pauses between events apply to the first round only; FinishUpdatingRunningEvents
    // switches them off.
    _usePriorityDelays = true;
    _nextIdleSkinRewards->Clear();
}

// May be called before activation has finished. Then only the flag is set, and
// ActivateRunningEvents makes the call again at its end.
void EventManager::RunEventUpdates() {
    _calledRunEventUpdates = true;
    if (!_initialized || _currentEventUpdateState == Step::ActivateRunningEvents) return;
    _currentUpdateIndex = 0;
    _currentEventUpdateState = Step::UpdateRunningEvents;
}

// Stops the steps but not the payouts, which OnFrame handles in any state. The argument only picks
// the log line.
void EventManager::PauseEventUpdates(bool onMainMenu) {
    _currentEventUpdateState = Step::None;
    Log::Info(EventLogLine("EventManager", onMainMenu ? "Entering MainMenuScene" : "Leaving MainMenuScene"));
}

bool EventManager::IsUpdatingRunningEvents() const {
    return _currentEventUpdateState == Step::UpdateRunningEvents ||
           _currentEventUpdateState == Step::PostUpdateRunningEvents;
}

bool EventManager::IsShowingProgress() const {
    return IsUpdatingRunningEvents() &&
           Find({Place::Running}, &BaseEventOrganizer::HasProgressToUpdate) != nullptr;
}

void EventManager::OnFrame() {
    if (_currentEventUpdateState != Step::None) {
        RunStep();
        // Dialogs wait at home: the way there stays open.
        if (!IsAtHome()) UnlockMenu();
        // One deletion at a time: the next begins when the last is no longer under way.
        if (!_isDeleting && !At(Place::Deleting).empty()) DeleteEventRemoteData();
    }
    // Outside the condition, so purchases are paid even while the steps are paused.
    ProcessIAPPayouts();
}

// A step that returns without choosing another is run again in the next frame. That is how the
// steps wait.
void EventManager::RunStep() {
    switch (_currentEventUpdateState) {
    case Step::None:
        return;
    case Step::ActivateRunningEvents:
        return ActivateRunningEvents();
    case Step::UpdateRunningEvents:
        return UpdateRunningEvents();
    case Step::PostUpdateRunningEvents:
        return PostUpdateRunningEvents();
    case Step::EndCompletedEvents:
        return EndCompletedEvents();
    case Step::CheckPendingEvents:
        return CheckPendingEvents();
    case Step::CheckExpiredEvents:
        return CheckExpiredEvents();
    case Step::EndExpiredEvents:
        return EndExpiredEvents();
    case Step::StartQueuedEvents:
        return StartQueuedEvents();
    }
}

// ---- the menu opens

// All in one frame: the level's record is played in and deleted with the same write to the device.
void EventManager::ActivateRunningEvents() {
    // Stays in this step and tries again each frame until the manager is initialised.
    if (!_initialized) return;
    // Events begun from their first dialog have to stand among the running ones before anything is
    // counted for them.
    PromoteBegun();
    CheckForMetaEventUpdates(At(Place::Running));

    // After a win the icons are made first, so that they have something to catch up with.
    const bool wasWon = ProgressionHandler::Instance()->WasGameWon();
    // Without a win there is nothing to animate, so the level is counted first and the icons are
    // made with the result already in them.
    if (!wasWon) CountLastLevel();
    for (const auto& organizer : Organizers(At(Place::Expired))) {
        organizer->ResetExpiredEventState();
        // Events that end by themselves are not populated again.
        if (!organizer->BaseEventInstance().FinishesEndingAutomatically()) organizer->PopulateEvent();
    }
    for (const auto& organizer : Organizers(At(Place::Running))) {
        organizer->PopulateEvent();
        organizer->ResetRunningEventState();
    }
    if (EventDialogFactory* factory = EventDialogFactory::Instance()) factory->OrderIcons();
    DisableMainMenuInputForStartingEvents();
    if (wasWon) {
        CountLastLevel();
        // Kept in memory for the showing of progress, and so read before the stored record is
        // deleted below.
        _lastGameProgress = GetLastLevelEventProgress();
    }
    // Left in place, the record would be counted again the next time the menu opens.
    DeleteLastLevelEventProgress();

    if (X2MultiplierTimer* timer = X2MultiplierTimer::Instance()) timer->StartTimer();
    // Has to precede the next line: RunEventUpdates does nothing but set its flag while the
    // activation step is current.
    PauseEventUpdates(true);
    if (_calledRunEventUpdates) RunEventUpdates();
    // Last, so that the saved state includes the progress counted above.
    SaveEventsToCloud();
}

void EventManager::PromoteBegun() {
    for (const auto& organizer : Organizers(At(Place::Queued))) {
        if (organizer->CurrentState() == EventState::Running)
            Promote(organizer); // left from its first dialog
    }
}

void EventManager::CountLastLevel() {
    // Expired events come in as well, since a level begun before the end still counts for them.
    FastForwardGameEventProgress(At(Place::Expired));
    FastForwardGameEventProgress(At(Place::Running));
}

void EventManager::DisableMainMenuInputForStartingEvents() {
    // StartQueuedEvents starts nothing until the clock is synchronised, so locking the menu now
    // would be for no dialog.
    if (!IsClockSynchronised()) return;
    // Pending events that can be queued are looked at too, because they may reach their dialog in
    // the round about to begin.
    if (Find({Place::Queued}, &BaseEventOrganizer::OpensDialogAutomaticallyAtStart) != nullptr ||
        Find({Place::Pending}, [this](const auto& organizer) { return CanQueue(organizer); }) != nullptr)
        LockMenu();
}

void EventManager::CheckForMetaEventUpdates(const Organizers& organizers) {
    for (const auto& organizer : Organizers(organizers)) {
        if (!organizer->CanUpdateMetaEventProgress() || organizer->BaseEventData().IsDormant()) continue;
        organizer->FlagHasIdleRewardsToGive();
        // There is no level behind this update, hence the null. The menu is locked only if the
        // event reports that something changed.
        if (organizer->UpdateEventProgress_Automatic(nullptr)) LockMenu();
    }
}

void EventManager::FastForwardGameEventProgress(const Organizers& organizers) {
    const std::optional<EventLastGameProgressData> level = GetLastLevelEventProgress();
    for (const auto& organizer : Organizers(organizers)) {
        const bool pays = organizer->BaseEventInstance().AutomaticallyGiveRewards();
        if (level && Counts(*level, *organizer)) {
            // Each event works on its own copy, so what one does to the record cannot reach the
            // next.
            EventLastGameProgressData own = *level;
            if (organizer->UpdateEventProgress_Automatic(&own) && pays) LockMenu();
        }
        // Independent of any level: a reward still owed from the last step is brought up again
        // even when there is no record.
        if (pays && !organizer->GetLastStepRewardGiven()) {
            organizer->ForceProgressUpdate();
            LockMenu();
        }
    }
}

// ---- running events show what is new

void EventManager::UpdateRunningEvents() {
    const bool anyHasNews = Find({Place::Running}, &BaseEventOrganizer::HasProgressToUpdate) != nullptr;
    const auto showWin = [] {
        if (SuperDiscoBallEventIcon* icon = SuperDiscoBallEventIcon::Instance()) icon->ShowWinAnimations();
    };
    // The way out of this step. As long as any running event has news, the priorities are gone
    // through again and again.
    if (!anyHasNews) {
        if (_usePriorityDelays) showWin(); // also when no event had anything to show
        return FinishUpdatingRunningEvents();
    }
    // Runs before the first group too. Once over, it stays over while a group takes several
    // frames, and is reset when the group is finished.
    if (_usePriorityDelays && !_betweenPriorities.IsOver(TIME_DELAY_BETWEEN_PRIORITIES)) return;

    UpdateCurrentPriority(At(Place::Running));
    _didUpdateRunningTick = false;
    // The index is a member so that a group can be left in the middle and taken up at the same
    // event in the next frame.
    for (; _currentUpdateIndex < _currentPriorityEventOrganizers.size(); _currentUpdateIndex++) {
        const std::shared_ptr<BaseEventOrganizer> organizer =
            _currentPriorityEventOrganizers[_currentUpdateIndex];
        if (!UpdateOrganizer(organizer)) return;
    }
    showWin();
    _currentUpdateIndex = 0;
    _advancePriority = true;
    // Makes the next group wait its full pause again.
    _betweenPriorities = {};
}

// Whether the next of its group may have its turn.
bool EventManager::UpdateOrganizer(const std::shared_ptr<BaseEventOrganizer>& organizer) {
    if (!organizer->HasProgressToUpdate() || std::ranges::count(At(Place::Running), organizer) == 0)
        return true;
    // Nothing is shown while updates are paused or the icons are out of sight. The event keeps its
    // turn.
    if (_pauseUpdateRunningEvents || !_areIconsOnscreen) return false;
    organizer->UpdateRunningEvent();

    if (!organizer->UpdatesDone() || organizer->DialogIsOpen()) {
        // An unfinished event holds up the others unless the pauses are in use and it allows them
        // to go ahead.
        if (!_usePriorityDelays || !organizer->LetsOthersUpdate()) return false;
        if (!_withinPriority.IsOver(TIME_DELAY_INTERNAL_PRIORITIES)) return false;
        // Reset so that the next event gets a pause of its own. The one passed over still has
        // news, and its turn comes again when the priorities start over.
        _withinPriority = {};
        return true;
    }
    if (X2MultiplierTimer* timer = X2MultiplierTimer::Instance()) {
        timer->UpdateEndTime();
        timer->StartTimer();
    }
    organizer->OnUpdateComplete();
    _didUpdateRunningTick = true;
    return true;
}

void EventManager::FinishUpdatingRunningEvents() {
    ResetPriorityParameters();
    _currentUpdateIndex = 0;
    _usePriorityDelays = false;
    _lastGameProgress.reset();
    // With events in the queue the menu stays as it is; StartQueuedEvents releases it once their
    // dialogs are dealt with.
    if (_didUpdateRunningTick && At(Place::Queued).empty()) {
        _didUpdateRunningTick = false;
        UnlockMenu();
    }
    // Only now, when no running event has anything left to show, are dormant events taken out.
    MoveActiveEventsToDormant(Place::Queued);
    MoveActiveEventsToDormant(Place::Running);
    _currentEventUpdateState = Step::PostUpdateRunningEvents;
}

void EventManager::MoveActiveEventsToDormant(Place place) {
    for (const auto& organizer : Organizers(At(place))) {
        if (!organizer->BaseEventData().IsDormant()) continue;
        organizer->SetFromActiveToDormant();
        Take(*organizer);
    }
}

void EventManager::ResetPriorityParameters() {
    _advancePriority = false;
    _currentPriorityIndex.reset();
    _currentPriorityEventOrganizers.clear();
    _betweenPriorities = _withinPriority = {};
}

// Chooses the group whose turn it is. With priorities 1, 5, 9 the calls that advance pick index 0,
// 1 and 2; the next finds index 3 past the end and clears everything, so the one after starts
// again at 1.
void EventManager::UpdateCurrentPriority(const Organizers& organizers) {
    // The group stays fixed while it is being worked through, or the index into it would point at
    // another event.
    if (_currentPriorityIndex && !_advancePriority) return;
    const size_t index = _currentPriorityIndex ? *_currentPriorityIndex + 1 : 0;
    if (index >= _eventPriorityValues.size()) return ResetPriorityParameters();

    _currentPriorityIndex = index;
    _advancePriority = false;
    _currentPriorityEventOrganizers = organizers;
    std::erase_if(_currentPriorityEventOrganizers, [&](const auto& organizer) {
        return organizer->BaseEventData().PriorityOrder() != _eventPriorityValues[index];
    });
}

void EventManager::PostUpdateRunningEvents() {
    for (const auto& organizer : Organizers(At(Place::Running))) {
        if (organizer->CurrentState() == EventState::RunningPostUpdateTask) organizer->RunPostUpdateTask();
    }
    // Goes by way of EndCompletedEvents only when there is an event to retire.
    _currentEventUpdateState =
        Find({Place::Running}, IsDone) != nullptr ? Step::EndCompletedEvents : Step::CheckPendingEvents;
}

void EventManager::EndCompletedEvents() {
    for (const auto& organizer : Organizers(At(Place::Running))) {
        if (!IsDone(*organizer)) continue;
        // Moved before it is told, so that during CompleteEvent it no longer counts as running.
        Move(organizer, Place::Completed);
        organizer->CompleteEvent();
    }
    _currentEventUpdateState = Step::CheckPendingEvents;
}

// ---- events come and go

bool EventManager::CanQueue(const BaseEventOrganizer& organizer) const {
    // Besides its own conditions, an event may have to wait for an expired season pass. Both lists
    // are needed to judge that.
    return organizer.CanQueueFromPending(_totalLevelsCompleted) &&
           !organizer.IsWaitingForExpiredSeasonPass(At(Place::Expired), At(Place::Running));
}

void EventManager::CheckPendingEvents() {
    // Comes first, so that the pending events are checked as the calendar has them now.
    FollowCalendar();
    for (const auto& organizer : Organizers(At(Place::Pending))) {
        if (!CanQueue(*organizer)) continue;
        organizer->QueuePendingEvent();
        Move(organizer, Place::Queued);
    }
    _currentEventUpdateState = Step::CheckExpiredEvents;
}

void EventManager::CheckExpiredEvents() {
    for (const Place place : {Place::Running, Place::Completed, Place::Queued, Place::Pending}) {
        for (const auto& organizer : Organizers(At(place))) {
            // An event whose dialog is open is left alone and expires in a later round.
            if (!organizer->IsPastEndTime() || organizer->DialogIsOpen()) continue;
            organizer->ExpireEvent();
            // A dormant event that never started has nothing to wind down, so it is dropped
            // instead of expiring.
            if (organizer->BaseEventData().IsDormant() && !organizer->IsStarted())
                Take(*organizer);
            else
                Move(organizer, Place::Expired);
        }
    }
    // EndExpiredEvents depends on this order: it stops at the first event that ends by itself.
    SortExpiredOrganizers();
    _currentEventUpdateState = At(Place::Expired).empty() ? Step::StartQueuedEvents : Step::EndExpiredEvents;
}

// Those that end by themselves stand first, and are wound down one at a time.
void EventManager::EndExpiredEvents() {
    // Replace takes events out of the place during the loop, so the positions refer to this copy.
    const Organizers expired = At(Place::Expired);
    size_t position = 0;
    for (; position < expired.size(); position++) {
        const std::shared_ptr<BaseEventOrganizer>& organizer = expired[position];
        switch (organizer->CurrentState()) {
        case EventState::Expired:
            organizer->UpdateExpiredEventIcons();
            break;
        case EventState::ExpiringIcons:
            organizer->IconUpdateDone();
            break;
        case EventState::PresentingRewards:
            organizer->UpdateRunningEvent();
            break;
        case EventState::Running: // a kind has finished an update by itself
        case EventState::DoneUpdating:
        case EventState::SetToComplete:
            // The event has left its expired state, so it is put back into it before being ended.
            organizer->ExpireEvent();
            organizer->EndEvent();
            break;
        case EventState::WaitingToEnd:
            organizer->ForceEndEvent();
            break;
        case EventState::Ended:
            Replace(organizer);
            break;
        default:
            break;
        }
        // Leaves the position on this event, so the rest wait for a later frame.
        if (organizer->FinishesEndingAutomatically()) break;
    }
    // Compared with the place as it is now, not with the copy. If the only event was replaced,
    // position 0 meets size 0 and the step ends. If another is left, 0 is below 1 and the step
    // runs again.
    if (position >= At(Place::Expired).size()) _currentEventUpdateState = Step::StartQueuedEvents;
}

// The caller must pass a pointer of its own, such as one from a copied list, because the place's
// entry is gone before the event is used for the last time.
void EventManager::Replace(const std::shared_ptr<BaseEventOrganizer>& ended) {
    // A stored version key means there is still data to delete, so the event waits in Deleting,
    // where OnFrame picks it up.
    if (DeviceStore::Has(GetVersionKey(ended->EventID())))
        Move(ended, Place::Deleting);
    else
        Take(*ended);
    RescheduleEvent(ended->SharedEventData());
}

void EventManager::Promote(const std::shared_ptr<BaseEventOrganizer>& organizer) {
    Move(organizer, Place::Running);
    // A run is counted here, when the event joins the running ones, and not when it is queued.
    _eventRunCount.AddRun(organizer->EventID());
}

void EventManager::StartQueuedEvents() {
    if (IsClockSynchronised() && !At(Place::Queued).empty()) {
        // Progress of running events is shown before any new event opens its dialog.
        if (Find({Place::Running}, &BaseEventOrganizer::HasProgressToUpdate) != nullptr) {
            _currentEventUpdateState = Step::UpdateRunningEvents;
            return;
        }
        const bool isAtHome = IsAtHome();
        const Organizers lastFirst(At(Place::Queued).rbegin(), At(Place::Queued).rend());
        for (const auto& organizer : lastFirst) {
            const EventState state = organizer->CurrentState();
            if (organizer->HasProgressToUpdate()) {
                Promote(organizer);
                _currentEventUpdateState = Step::UpdateRunningEvents;
            } else if (state == EventState::Running && !organizer->DialogIsOpen() && isAtHome) {
                // Its dialog has been closed and it has nothing to show, so it simply joins the
                // running events.
                Promote(organizer);
            } else if (!organizer->IsRunning()) {
                // No longer running although still queued, so the next step looks whether it has
                // expired.
                _currentEventUpdateState = Step::CheckExpiredEvents;
            } else {
                organizer->StartQueuedEvent();
            }
        }
    }

    PopupManager& popups = *PopupManager::Instance();
    popups.DoneAddingEventPopups();
    const auto isStarting = [&popups](const BaseEventOrganizer& organizer) {
        return !popups.WaitsInVain(organizer.GetStartingOrEventDialogKey());
    };
    // While a queued event may still get its dialog, this leaves the menu untouched and keeps the
    // step chosen above. Otherwise that choice is overwritten at the end.
    if (!popups.HasHitCutoffIndex() && Find({Place::Queued}, isStarting) != nullptr) return;
    // During a tutorial the menu's input is not released from here.
    if (!TutorialManager::IsRunning()) UnlockMenu();
    SortOrganizers();
    // Closes the circle: the next round begins with whatever the newly running events have to
    // show.
    _currentEventUpdateState = Step::UpdateRunningEvents;
}

}
