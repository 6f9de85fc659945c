/*
 * Keeps an event's dialog and its organizer in step from set-up to destruction. SetUpDialog stores
 * the event id, and Organizer looks the event up by it on each use, so the set-up must come before
 * OpenDialog and each step allows for an event that is gone. Opening and closing are reported to
 * the organizer, and OnDestroyed makes up for a closing report that was not sent. A paired dialog
 * is taken down too, unless it is showing when this one closes.
 */
#include "common/Events/Screens/BaseEventDialog.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/Showing.h"
#include "common/Widgets/BackKeyClick.h"
#include "common/Widgets/TimerView.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

BaseEventOrganizer* BaseEventDialog::Organizer() const {
    return EventManager::FindOrganizer(_eventID);
}

void BaseEventDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    _eventID = eventID;
    _originIcon = originIcon;
    // Without an organizer the title keeps the text it had.
    if (const BaseEventOrganizer* organizer = Organizer())
        Write(_eventTitleText, organizer->BaseEventData().EventTitleText());
    UpdateTimer();
}

void BaseEventDialog::ShowSeasonPassName(Text* label) {
    // With several passes, the first in the manager's list gives the name.
    const std::vector<BaseEventOrganizer*> passes =
        EventManager::Instance()->GetSeasonPassOrganizers(false, false);
    Show(label, !passes.empty());
    if (!passes.empty()) Write(label, passes.front()->BaseEventData().EventTitleText());
}

void BaseEventDialog::UpdateTimer() {
    const BaseEventOrganizer* organizer = _timerView != nullptr ? Organizer() : nullptr;
    if (organizer != nullptr) _timerView->UpdateTimerText(organizer->GetRemainingTime());
}

// Only once all else is done: who closes is destroyed at once.
void BaseEventDialog::OnLateFrame() {
    const BaseEventOrganizer* organizer = _timerView != nullptr ? Organizer() : nullptr;
    // Past its end but still Running means that the event has yet to move on. In another state,
    // such as Starting, the dialog stays open.
    const bool waitsForThis = organizer != nullptr && organizer->IsPastEndTime() &&
                              organizer->CurrentState() == EventState::Running;
    // Whether the close button can be reached stands for whether something covers the dialog. One
    // without that button, or without a BackKeyClick on it, does not close by itself here.
    const BackKeyClick* close =
        _closeButton != nullptr ? _closeButton->GetComponent<BackKeyClick>() : nullptr;
    if (waitsForThis && close != nullptr && close->IsReachable()) CloseDialog();
}

void BaseEventDialog::ReportOpen(bool isOpen) {
    // Set before the organizer is told, so that if the call destroys this dialog, OnDestroyed does
    // not report a second time.
    _isReportedOpen = isOpen;
    if (BaseEventOrganizer* organizer = Organizer()) organizer->SetDialogIsOpen(isOpen);
}

void BaseEventDialog::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    ReportOpen(true);
}

void BaseEventDialog::CloseDialog() {
    const BaseEventOrganizer* organizer = Organizer();
    // Read before the closing is reported, as the report may change the event's state.
    const bool isStarting = organizer != nullptr && organizer->CurrentState() == EventState::Starting;
    ReportOpen(false);
    if (_originIcon != nullptr) _originIcon->UpdateNotifiers();

    // The action may destroy this dialog. self then turns null, and no member may be touched any
    // more.
    const Ref<BaseEventDialog> self = this;
    if (const Action onHide = OnHideDialog()) onHide();
    if (self == nullptr) return;
    // Checked only after the action has run, since that may be what opens the pair. A showing pair
    // is left alone, and then, as for an event that was Starting, DestroyDialog gets false.
    const bool isPairShowing = _pairedDialog != nullptr && _pairedDialog->IsDialogShowing();
    if (_pairedDialog != nullptr && !isPairShowing) _pairedDialog->DestroyDialog(false);
    DestroyDialog(!isStarting && !isPairShowing);
}

// With ignoreCallback the action is taken out while hiding and put back afterwards, so a later
// CloseDialog can still run it. self covers a hide that destroys the dialog.
void BaseEventDialog::HideDialog(bool ignoreCallback) {
    const Action onHide = OnHideDialog();
    if (ignoreCallback) SetOnHideDialog({});
    const Ref<BaseEventDialog> self = this;
    HideDialog();
    if (self != nullptr) SetOnHideDialog(onHide);
}

void BaseEventDialog::OnPlayButtonPress() {
    if (EventDialogFactory* factory = EventDialogFactory::Instance()) factory->OpenStageSelectDialog();
    // Unlike in CloseDialog, the pair goes even if it is showing. This path does not report the
    // closing itself; OnDestroyed does.
    if (_pairedDialog != nullptr) _pairedDialog->DestroyDialog(false);
    DestroyDialog(false);
}

// Its event waits for it, however it goes.
void BaseEventDialog::OnDestroyed() {
    if (_isReportedOpen) ReportOpen(false);
    BasePopupDialogController::OnDestroyed();
}

DESCRIBE(BaseEventDialog) {
    Field<&Self::_timerView>();
    Field<&Self::_eventTitleText>();
    Operation<&Self::OnPlayButtonPress>();
}

}
