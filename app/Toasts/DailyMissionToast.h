#pragma once
#include "app/Toasts/ToastViews.h"
#include "player/Missions/MissionTypes.h"

namespace Engine {
class SignalBus;
struct Sprite;
}

namespace Snorb {

class DailyMission;
class DailyMissionsService;
class RewardIconRegistryService;
struct DailyMissionUpdatedSignal;

// A bar that changes its filling when it is full.
class DailyMissionProgressBar : public Component {
    DESCRIBED(DailyMissionProgressBar, Component)
public:
    void Setup(int value, int maximum);

private:
    Ref<Image> _progressBarFill;
    Ref<Sprite> _progressBarCompleteSprite, _progressBarInProgressSprite;
    Ref<Slider> _slider;
};

// A mission as it stood when the toast was made. Without a content container it is a row of a DailyMissionsList.
class DailyMissionToast : public ToastViewWithData<DailyMission> {
    DESCRIBED(DailyMissionToast, ToastBaseView)
public:
    void Setup(const std::string& message, Action callback) override;
    void Setup(const DailyMission& data, Action callback) override;
    const DailyMission* Mission() const { return _mission.lock().get(); } // none once its set is over

private:
    std::weak_ptr<const DailyMission> _mission;
    Ref<DailyMissionProgressBar> _progressbar;
    Ref<Text> _progressText, _badgeNumber, _description;
    Ref<Image> _badge;
    Ref<SceneObject> _rewardParent, _timerContainer;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
    DailyMissionsService* _dailyMissionsService = nullptr;
};

// The day's missions of some types, for the screens on which they are done: those that can be claimed first, those that
// were claimed last. Template: Examples/MissionsList.
class DailyMissionsList : public Component {
    DESCRIBED(DailyMissionsList, Component)
protected:
    void OnStarted() override;
    void OnEnabled() override { _isStale = true; }
    void OnFrame() override;

private:
    void OnMissionUpdated(const DailyMissionUpdatedSignal&) { _isStale = true; }

    Ref<DailyMissionToast> _dailyMissionToastTemplate;
    std::vector<DailyMissionTaskType> _dailyMissionTaskTypesToShow;
    Ref<SceneObject> _dailyMissionsParent;
    DailyMissionsService* _dailyMissionsService = nullptr;
    SignalBus* _signalBus = nullptr;
    bool _isStale = true;
};

}
