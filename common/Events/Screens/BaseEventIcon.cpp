/*
 * Runs what event icons in the menu share: the countdown, the progress display and the way into
 * the dialogs. SetUpIcon ties the icon to its organizer and has to come first, because without one
 * the timer stands still and presses open nothing. UpdateProgress starts a routine that waits for
 * the derived class's RunUpdateProgress and then reports to the organizer. The press handlers
 * differ only in the dialog key they fetch, and meet in OpenDialog.
 */
#include "common/Events/Screens/BaseEventIcon.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/Showing.h"
#include "common/Widgets/TimerView.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void BaseEventIcon::SetUpIcon(std::string eventID, int preferredIconSlot) {
    _eventID = std::move(eventID);
    _preferredIconSlot = preferredIconSlot;
    // The organizer must be found before the next two calls: UpdateTimer returns early without it,
    // and SetUpIconInternal may ask for it.
    _eventOrganizer = EventManager::FindOrganizer(_eventID);
    UpdateTimer();
    SetUpIconInternal();
}

BaseEventOrganizer* BaseEventIcon::Organizer() const {
    return _eventOrganizer;
}

void BaseEventIcon::UpdateTimer() {
    if (_eventOrganizer == nullptr) return;
    const TimeSpan left = _eventOrganizer->GetRemainingTime();
    const int64_t seconds = left.Ticks() / TimeSpan::TicksPerSecond;
    // Called every frame, but the text changes only with the whole second: 9.9 and 9.1 seconds
    // both count as 9, and 8.9 brings a new text. _shownSeconds starts empty, which equals no
    // number, so the first call writes.
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _timerView != nullptr ? _timerView->UpdateTimerText(left) : SetTimerText(left);
}

void BaseEventIcon::SetTimerText(TimeSpan remainingTime) {
    Write(_timerText, EventTime::Left(remainingTime));
}

void BaseEventIcon::UpdateProgress(const std::string& eventID) {
    const EventLastGameProgressData* level = EventManager::Instance()->LastGameProgressDataInstance();
    // Without a last level the routine still runs, with an empty value, so the organizer still
    // gets its answer.
    UpdateProgress(eventID, level != nullptr ? LevelProgress(*level) : std::nullopt);
}

void BaseEventIcon::UpdateProgress(const std::string& eventID, LevelProgress lastProgressData) {
    // ShowProgress takes both arguments by value because it goes on after this call returns, when
    // a reference to the caller's string could dangle.
    StartRoutine(ShowProgress(eventID, std::move(lastProgressData)));
}

// The menu stays locked until the organizer hears of the end, so it is told here, for every kind of icon.
Routine BaseEventIcon::ShowProgress(std::string eventID, LevelProgress lastProgressData) {
    co_await RunUpdateProgress(std::move(eventID), std::move(lastProgressData));
    // Tested only after the wait, during which the event may have ended or changed state. An
    // override of RunUpdateProgress need not report the end itself.
    if (_eventOrganizer != nullptr && _eventOrganizer->CurrentState() == EventState::UpdatingIcons)
        _eventOrganizer->IconUpdateDone();
}

void BaseEventIcon::OpenDialogOnButtonPress() {
    if (_eventOrganizer != nullptr) OpenDialog(_eventOrganizer->GetStartingOrEventDialogKey());
}

void BaseEventIcon::OpenStartingDialogOnButtonPress() {
    if (_eventOrganizer != nullptr) OpenDialog(_eventOrganizer->BaseEventData().StartingDialogKey());
}

void BaseEventIcon::OpenEventDialogOnButtonPress() {
    if (_eventOrganizer != nullptr) OpenDialog(_eventOrganizer->BaseEventData().EventDialogKey());
}

void BaseEventIcon::OpenDialog(const std::string& key) {
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateEventDialog(key, _eventID, this, false);
}

void BaseEventIcon::EnableButton() {
    if (_iconButton != nullptr) _iconButton->SetInteractable(true);
}

void BaseEventIcon::DisableButton() {
    if (_iconButton != nullptr) _iconButton->SetInteractable(false);
}

DESCRIBE(EventIconNotifierInfo) {
    Field<&Self::IconLocation>();
    Field<&Self::NotifierParentObject>();
    Field<&Self::NotifierText>();
}

// The organizer, the slot and the shown second are left out, as SetUpIcon and UpdateTimer set them
// at run time.
DESCRIBE(BaseEventIcon) {
    Field<&Self::_iconButton>();
    Field<&Self::_timerText>();
    Field<&Self::_timerView>();
    Field<&Self::_eventUpdateSFX>();
    Field<&Self::_eventStepCompleteSFX>();
    Field<&Self::_notifierInfos>();
    Operation<&Self::OpenDialogOnButtonPress>();
    Operation<&Self::OpenStartingDialogOnButtonPress>();
    Operation<&Self::OpenEventDialogOnButtonPress>();
}

// Its RunUpdateProgress just waits for the next frame, after which ShowProgress reports as for
// other icons.
DESCRIBE(SimpleEventIcon) {}

}
