#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Snorb {

class FeatureLockService;
class RewardIconRegistryService;
class TimeOfDayAdsService;
struct TimeOfDayConfig;
class TimerText;

// Shows what the advert of this stretch of the day brings, and plays it. It closes when the stretch is over: the next one
// brings something else.
class TimeOfDayDialogController : public BasePopupDialogController {
    DESCRIBED(TimeOfDayDialogController, BasePopupDialogController)
public:
    struct TimeOfDayPanel {
        RECORD(TimeOfDayPanel)
        std::string Id;
        Ref<SceneObject> Panel, RewardParent;
    };

    // Not outside the stretches, nor for one that is switched off.
    void OpenDialog() override;
    void PlayAd();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void SetupDialog(const TimeOfDayConfig& window);

    const TimeOfDayConfig* _window = nullptr; // the service's
    std::vector<TimeOfDayPanel> _timeOfDayPanels;
    Ref<SceneObject> _notLoadedNote, _picture; // of the reward, or the dialog if it has none
    TimeOfDayAdsService* _timeOfDayAdsService = nullptr;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
};

// The home page's button for one stretch.
class TimeOfDayEnterButton : public Component {
    DESCRIBED(TimeOfDayEnterButton, Component)
public:
    const std::string& WindowId() const { return _id; }
    void ShowTimeLeft(const TimeOfDayConfig& window);
    void OpenDialog();

private:
    const TimeOfDayConfig* _window = nullptr; // the service's
    std::string _id;
    Ref<TimerText> _timerText;
    Ref<SceneObject> _hurryIndicator;
};

// Of its buttons it shows the one whose advert can be watched now, or none.
class TimeOfDayHider : public Component {
    DESCRIBED(TimeOfDayHider, Component)
public:
    void SetupButtons();

protected:
    void OnStarted() override;

private:
    Routine FollowTheClock();

    std::vector<Ref<TimeOfDayEnterButton>> _timeOfDayEnterButtons;
    FeatureLockService* _featureLockService = nullptr;
    TimeOfDayAdsService* _timeOfDayAdsService = nullptr;
};

}
