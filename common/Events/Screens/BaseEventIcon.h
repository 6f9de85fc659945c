#pragma once
#include "common/Events/EventRecords.h"
#include "common/Events/EventTypes.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Text;
}

namespace Common {

class BaseEventOrganizer;
class TimerView;

// A badge that counts rewards which wait, for an icon in one place.
struct EventIconNotifierInfo {
    RECORD(EventIconNotifierInfo)
    Common::IconLocation IconLocation = Common::IconLocation::PROGRESSBAR;
    Ref<SceneObject> NotifierParentObject;
    Ref<Text> NotifierText;
};

// Base of what stands for an event in the main menu: it counts the time down and opens the event's dialogs. Its
// organizer has it made and destroyed.
class BaseEventIcon : public Component {
    DESCRIBED(BaseEventIcon, Component)

public:
    using LevelProgress = std::optional<EventLastGameProgressData>;

    void SetUpIcon(std::string eventID, int preferredIconSlot);
    int PreferredIconSlot() const { return _preferredIconSlot; }
    const std::string& EventID() const { return _eventID; }

    // Shows what the last level has brought, and then tells the organizer that it is done.
    void UpdateProgress(const std::string& eventID);
    void UpdateProgress(const std::string& eventID, LevelProgress lastProgressData);
    virtual void ShowCompletedState() {}
    virtual void ShowExpiredState() {}
    virtual void UpdateNotifiers() {}

    virtual void OpenDialogOnButtonPress();
    void OpenStartingDialogOnButtonPress();
    virtual void OpenEventDialogOnButtonPress();
    void EnableButton();
    void DisableButton();
    void DestroyIcon() { Owner().Destroy(); }

protected:
    void OnFrame() override { UpdateTimer(); }
    virtual void SetUpIconInternal() {}
    virtual Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) = 0;
    BaseEventOrganizer* Organizer() const; // none once the event is over
    void UpdateTimer();
    void SetTimerText(TimeSpan remainingTime);
    void OpenDialog(const std::string& key);

    Ref<Button> _iconButton;
    Ref<Text> _timerText;
    Ref<TimerView> _timerView;
    std::string _eventUpdateSFX, _eventStepCompleteSFX;
    std::vector<EventIconNotifierInfo> _notifierInfos;
    std::string _eventID;

private:
    Routine ShowProgress(std::string eventID, LevelProgress lastProgressData);

    Ref<BaseEventOrganizer> _eventOrganizer;
    int _preferredIconSlot = 0;
    std::optional<int64_t> _shownSeconds;
};

// An icon that shows no progress.
class SimpleEventIcon : public BaseEventIcon {
    DESCRIBED(SimpleEventIcon, BaseEventIcon)

protected:
    Routine RunUpdateProgress(std::string, LevelProgress) override { co_await NextFrame(); }
};

}
