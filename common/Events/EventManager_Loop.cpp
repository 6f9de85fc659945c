#include "common/Events/EventManager.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/SuperDiscoBallEventIcon.h"
#include "common/Events/Screens/X2MultiplierTimer.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/FreeTimeWaits.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/TimeSync.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"

namespace Common {

namespace {

using Organizers = EventManager::Organizers;
using Step = EventManager::EventUpdateState;

bool Contains(const Organizers& list, const std::shared_ptr<BaseEventOrganizer>& organizer) {
    return std::ranges::find(list, organizer) != list.end();
}

bool IsClockSynchronised() {
    return TimeSync::Instance() == nullptr || TimeSync::Instance()->DidSyncTime();
}

void LockMenu() {
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->DisableMainMenuInput();
}

bool IsAtHome() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    return menu == nullptr || menu->IsMainMenuOnHomePage();
}

// An open dialog keeps its own lock.
void UnlockMenu() {
    if (PopupManager::Instance()->IsPopupOpen()) return;
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->EnableMainMenuInput();
}

void MoveActiveEventsToDormant(Organizers& organizers) {
    for (const auto& organizer : Organizers(organizers)) {
        if (!organizer->BaseEventData().IsDormant()) continue;
        organizer->SetFromActiveToDormant();
        std::erase(organizers, organizer);
    }
}

}

bool EventManager::Pause::IsOver(float seconds) {
    if (!end) end = Clock::GameSeconds() + seconds;
    return Clock::GameSeconds() >= *end;
}

void EventManager::SetUpRunningEvents() {
    for (const auto& organizer : Organizers(_expiredEventOrganizers)) {
        if (organizer->CurrentState() == EventState::Ended) Replace(organizer); // the menu was left just then
    }
    if (_initialized) {
        Initialize(!LocalDataMatchesRemote());
        UpdateLevelsCompleted();
        ResetPriorityParameters();
    }
    _currentEventUpdateState = Step::ActivateRunningEvents;
    _calledRunEventUpdates = false;
    _usePriorityDelays = true;
    _nextIdleSkinRewards->Clear();
}

void EventManager::RunEventUpdates() {
    _calledRunEventUpdates = true;
    if (!_initialized || _currentEventUpdateState == Step::ActivateRunningEvents) return;
    _currentUpdateIndex = 0;
    _currentEventUpdateState = Step::UpdateRunningEvents;
}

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
           std::ranges::any_of(_runningEventOrganizers, &BaseEventOrganizer::HasProgressToUpdate);
}

bool EventManager::HasRewardsToShow() const {
    const auto isIn = [](const Organizers& organizers) {
        return std::ranges::any_of(organizers, &BaseEventOrganizer::HasRewardsToShow);
    };
    return isIn(_runningEventOrganizers) || isIn(_completedEventOrganizers) || isIn(_expiredEventOrganizers);
}

void EventManager::OnFrame() {
    if (_currentEventUpdateState != Step::None) {
        RunStep();
        // Who has claimed a reward on another page must come home for the dialogs that wait there.
        if (!IsAtHome()) UnlockMenu();
        if (!_isDeleting && !_deletingEventOrganizers.empty()) DeleteEventRemoteData();
    }
    ProcessIAPPayouts();
}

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
    if (!_initialized) return;
    FreeTimeWaits::GiveBackSoFar(); // rewards may still be to be shown
    PromoteBegun();
    CheckForMetaEventUpdates(_runningEventOrganizers);

    // After a win the icons are made first, so that they have something to catch up with.
    const bool wasWon = ProgressionHandler::Instance()->WasGameWon();
    if (!wasWon) CountLastLevel();
    for (const auto& organizer : Organizers(_expiredEventOrganizers)) {
        organizer->ResetExpiredEventState();
        if (!organizer->BaseEventInstance().FinishesEndingAutomatically()) organizer->PopulateEvent();
    }
    for (const auto& organizer : Organizers(_runningEventOrganizers)) {
        organizer->PopulateEvent();
        organizer->ResetRunningEventState();
    }
    if (EventDialogFactory* factory = EventDialogFactory::Instance()) factory->OrderIcons();
    DisableMainMenuInputForStartingEvents();
    if (wasWon) {
        CountLastLevel();
        _lastGameProgress = GetLastLevelEventProgress();
    }
    DeleteLastLevelEventProgress();

    if (X2MultiplierTimer* timer = X2MultiplierTimer::Instance()) timer->StartTimer();
    PauseEventUpdates(true);
    if (_calledRunEventUpdates) RunEventUpdates();
    SaveEventsToCloud();
}

void EventManager::PromoteBegun() {
    for (const auto& organizer : Organizers(_queuedEventOrganizers)) {
        if (organizer->CurrentState() == EventState::Running)
            Promote(organizer); // left from its first dialog
    }
}

void EventManager::CountLastLevel() {
    FastForwardGameEventProgress(_expiredEventOrganizers);
    FastForwardGameEventProgress(_runningEventOrganizers);
}

void EventManager::DisableMainMenuInputForStartingEvents() {
    if (!IsClockSynchronised()) return;
    if (std::ranges::any_of(_queuedEventOrganizers, &BaseEventOrganizer::OpensDialogAutomaticallyAtStart) ||
        std::ranges::any_of(_pendingEventOrganizers,
                            [this](const auto& organizer) { return CanQueue(*organizer); }))
        LockMenu();
}

void EventManager::CheckForMetaEventUpdates(const Organizers& organizers) {
    for (const auto& organizer : Organizers(organizers)) {
        if (!organizer->CanUpdateMetaEventProgress() || organizer->BaseEventData().IsDormant()) continue;
        organizer->FlagHasIdleRewardsToGive();
        if (organizer->UpdateEventProgress_Automatic(nullptr)) LockMenu();
    }
}

void EventManager::FastForwardGameEventProgress(const Organizers& organizers) {
    const std::optional<EventLastGameProgressData> level = GetLastLevelEventProgress();
    for (const auto& organizer : Organizers(organizers)) {
        const bool pays = organizer->BaseEventInstance().AutomaticallyGiveRewards();
        if (level && Counts(*level, *organizer)) {
            EventLastGameProgressData own = *level;
            if (organizer->UpdateEventProgress_Automatic(&own) && pays) LockMenu();
        }
        if (pays && !organizer->GetLastStepRewardGiven()) {
            organizer->ForceProgressUpdate();
            LockMenu();
        }
    }
}

// ---- running events show what is new

void EventManager::UpdateRunningEvents() {
    const bool anyHasNews = std::ranges::any_of(_runningEventOrganizers, [this](const auto& organizer) {
        return organizer->HasProgressToUpdate() && (organizer->CurrentState() != EventState::SetToComplete ||
                                                    !Contains(_completedEventOrganizers, organizer));
    });
    const auto showWin = [] {
        if (SuperDiscoBallEventIcon* icon = SuperDiscoBallEventIcon::Instance()) icon->ShowWinAnimations();
    };
    if (!anyHasNews) {
        if (_usePriorityDelays) showWin(); // also when no event had anything to show
        return FinishUpdatingRunningEvents();
    }
    if (_usePriorityDelays && !_betweenPriorities.IsOver(TIME_DELAY_BETWEEN_PRIORITIES)) return;

    UpdateCurrentPriority(_runningEventOrganizers);
    _didUpdateRunningTick = false;
    for (; _currentUpdateIndex < _currentPriorityEventOrganizers.size(); _currentUpdateIndex++) {
        const std::shared_ptr<BaseEventOrganizer> organizer =
            _currentPriorityEventOrganizers[_currentUpdateIndex];
        if (!UpdateOrganizer(organizer)) return;
    }
    showWin();
    _currentUpdateIndex = 0;
    _advancePriority = true;
    _betweenPriorities = {};
}

// Whether the next of its group may have its turn.
bool EventManager::UpdateOrganizer(const std::shared_ptr<BaseEventOrganizer>& organizer) {
    if (!organizer->HasProgressToUpdate() || !Contains(_runningEventOrganizers, organizer)) return true;
    if (_pauseUpdateRunningEvents || !_areIconsOnscreen) return false;
    organizer->UpdateRunningEvent();

    if (!organizer->UpdatesDone() || organizer->DialogIsOpen()) {
        if (!_usePriorityDelays || !organizer->LetsOthersUpdate()) return false;
        if (!_withinPriority.IsOver(TIME_DELAY_INTERNAL_PRIORITIES)) return false;
        _withinPriority = {};
        return true;
    }
    if (X2MultiplierTimer* timer = X2MultiplierTimer::Instance()) {
        timer->UpdateEndTime();
        timer->StartTimer();
    }
    organizer->OnUpdateComplete();
    if (organizer->CurrentState() == EventState::SetToComplete &&
        !Contains(_completedEventOrganizers, organizer))
        _completedEventOrganizers.push_back(organizer);
    _didUpdateRunningTick = true;
    return true;
}

void EventManager::FinishUpdatingRunningEvents() {
    ResetPriorityParameters();
    _currentUpdateIndex = 0;
    _usePriorityDelays = false;
    _lastGameProgress.reset();
    if (_didUpdateRunningTick && _queuedEventOrganizers.empty()) {
        _didUpdateRunningTick = false;
        UnlockMenu();
    }
    MoveActiveEventsToDormant(_queuedEventOrganizers);
    MoveActiveEventsToDormant(_runningEventOrganizers);
    _currentEventUpdateState = Step::PostUpdateRunningEvents;
}

void EventManager::ResetPriorityParameters() {
    _advancePriority = false;
    _currentPriorityIndex.reset();
    _currentPriorityEventOrganizers.clear();
    _betweenPriorities = _withinPriority = {};
}

void EventManager::UpdateCurrentPriority(const Organizers& organizers) {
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
    for (const auto& organizer : Organizers(_runningEventOrganizers)) {
        if (organizer->CurrentState() == EventState::RunningPostUpdateTask) organizer->RunPostUpdateTask();
    }
    _currentEventUpdateState =
        _completedEventOrganizers.empty() ? Step::CheckPendingEvents : Step::EndCompletedEvents;
}

void EventManager::EndCompletedEvents() {
    for (const auto& organizer : Organizers(_completedEventOrganizers)) {
        if (organizer->CurrentState() != EventState::SetToComplete) continue;
        std::erase(_runningEventOrganizers, organizer);
        organizer->CompleteEvent();
    }
    _currentEventUpdateState = Step::CheckPendingEvents;
}

// ---- events come and go

bool EventManager::CanQueue(const BaseEventOrganizer& organizer) const {
    return organizer.CanQueueFromPending(_totalLevelsCompleted) &&
           !organizer.IsWaitingForExpiredSeasonPass(_expiredEventOrganizers, _runningEventOrganizers);
}

void EventManager::CheckPendingEvents() {
    QueuePendingEvents();
    _currentEventUpdateState = Step::CheckExpiredEvents;
}

void EventManager::QueuePendingEvents() {
    FollowCalendar();
    for (const auto& organizer : Organizers(_pendingEventOrganizers)) {
        if (!CanQueue(*organizer)) continue;
        organizer->QueuePendingEvent();
        _queuedEventOrganizers.push_back(organizer);
        std::erase(_pendingEventOrganizers, organizer);
    }
}

void EventManager::CheckExpiredEvents() {
    const auto expire = [this](Organizers& list, bool dropsDormant, auto isOver) {
        for (const auto& organizer : Organizers(list)) {
            if (!isOver(*organizer)) continue;
            organizer->ExpireEvent();
            std::erase(list, organizer);
            if (!(dropsDormant && organizer->BaseEventData().IsDormant()) &&
                !Contains(_expiredEventOrganizers, organizer))
                _expiredEventOrganizers.push_back(organizer);
        }
    };
    // An event whose start lies ahead again, because the clock was set back, keeps what the player has reached.
    const auto isOver = [](const BaseEventOrganizer& event) {
        return event.IsPastEndTime() && !event.DialogIsOpen();
    };
    expire(_runningEventOrganizers, false, isOver);
    expire(_completedEventOrganizers, false, isOver);
    expire(_queuedEventOrganizers, true, isOver);
    expire(_pendingEventOrganizers, true,
           [](const BaseEventOrganizer& event) { return event.IsPastEndTime(); });

    SortExpiredOrganizers();
    _currentEventUpdateState =
        _expiredEventOrganizers.empty() ? Step::StartQueuedEvents : Step::EndExpiredEvents;
}

// Those that end by themselves stand first, and are wound down one at a time.
void EventManager::EndExpiredEvents() {
    const Organizers expired = _expiredEventOrganizers;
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
        if (organizer->FinishesEndingAutomatically()) break;
    }
    if (position >= _expiredEventOrganizers.size()) _currentEventUpdateState = Step::StartQueuedEvents;
}

void EventManager::Replace(const std::shared_ptr<BaseEventOrganizer>& ended) {
    std::erase(_expiredEventOrganizers, ended);
    if (DeviceStore::Has(GetVersionKey(ended->EventID()))) _deletingEventOrganizers.push_back(ended);
    RescheduleEvent(ended->SharedEventData());
}

void EventManager::Promote(const std::shared_ptr<BaseEventOrganizer>& organizer) {
    _runningEventOrganizers.push_back(organizer);
    _eventRunCount.AddRun(organizer->EventID());
    std::erase(_queuedEventOrganizers, organizer);
}

void EventManager::StartQueuedEvents() {
    if (IsClockSynchronised() && !_queuedEventOrganizers.empty()) {
        if (std::ranges::any_of(_runningEventOrganizers, &BaseEventOrganizer::HasProgressToUpdate)) {
            _currentEventUpdateState = Step::UpdateRunningEvents;
            return;
        }
        const bool isAtHome = IsAtHome();
        const Organizers lastFirst(_queuedEventOrganizers.rbegin(), _queuedEventOrganizers.rend());
        for (const auto& organizer : lastFirst) {
            const EventState state = organizer->CurrentState();
            if (organizer->HasProgressToUpdate()) {
                Promote(organizer);
                _currentEventUpdateState = Step::UpdateRunningEvents;
            } else if (state == EventState::Running && !organizer->DialogIsOpen() && isAtHome) {
                Promote(organizer);
            } else if (!organizer->IsRunning()) {
                _currentEventUpdateState = Step::CheckExpiredEvents;
            } else {
                organizer->StartQueuedEvent();
            }
        }
    }

    PopupManager& popups = *PopupManager::Instance();
    popups.DoneAddingEventPopups();
    if (!_queuedEventOrganizers.empty() && !popups.HasHitCutoffIndex()) return;
    if (!TutorialManager::IsRunning()) UnlockMenu();
    SortOrganizers();
    _currentEventUpdateState = Step::UpdateRunningEvents;
}

}
