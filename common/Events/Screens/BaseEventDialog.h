#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

namespace Common {

class BaseEventIcon;
class BaseEventOrganizer;
class TimerView;

// Base of an event's dialogs: its title, its time, and a button that leads to the next level. The event does not
// expire while one is open; so one with a clock closes when that has run out and nothing lies over it.
// EventDialogFactory makes it, and it is destroyed when it closes.
class BaseEventDialog : public BasePopupDialogController {
    DESCRIBED(BaseEventDialog, BasePopupDialogController)

public:
    virtual void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon);
    void OpenDialog() override;
    void CloseDialog() override;
    using BasePopupDialogController::HideDialog;
    void HideDialog(bool ignoreCallback);
    void OnPlayButtonPress();

    // The introduction and the event's own dialog open each other; they go together.
    void SetPairedDialog(BaseEventDialog* dialog) { _pairedDialog = dialog; }
    void SetWasAutoStarted(bool wasAutoStarted) { _wasAutoStarted = wasAutoStarted; }
    bool WasAutoStarted() const { return _wasAutoStarted; }
    const std::string& EventID() const { return _eventID; }

protected:
    void OnFrame() override { UpdateTimer(); }
    void OnLateFrame() override;
    void OnDestroyed() override;
    BaseEventOrganizer* Organizer() const; // none once the event is over
    // The name of the running season pass; hidden without one.
    static void ShowSeasonPassName(Text* label);

    Ref<Text> _eventTitleText;
    std::string _eventID;
    Ref<BaseEventIcon> _originIcon;
    Ref<BaseEventDialog> _pairedDialog;
    bool _wasAutoStarted = false;

private:
    void UpdateTimer();
    void ReportOpen(bool isOpen);

    Ref<TimerView> _timerView;
    bool _isReportedOpen = false;
};

}
