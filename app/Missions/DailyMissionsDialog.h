#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/UI/PointerHandlers.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class Image;
class SignalBus;
class Text;
}

namespace Snorb {

class ITutorials;
class DailyMission;
class DailyMissionProgressBar;
class DailyMissionsService;
struct DailyMissionUpdatedSignal;
class FeatureLockService;
class RewardIconRegistryService;

// One mission, with the button that claims it or leads to where it is done. A row that has moved leads nowhere in the first
// half second: the finger was meant for another.
class DailyMissionsTaskButton : public Component, public FingerDelay {
    DESCRIBED(DailyMissionsTaskButton, Component)
public:
    // The callback runs before the go button leads on.
    void Setup(std::shared_ptr<DailyMission> mission, std::function<void()> goToCallback);
    const DailyMission& Mission() const { return *_mission; }
    void MoveTo(int place);
    void UpdateState();
    void Claim();
    void ButtonAction();

protected:
    uint64_t TakesFingersFrom() const override;

private:
    Ref<DailyMissionProgressBar> _progressBar;
    Ref<Text> _taskDescription, _taskCompleteDescription, _progressText, _badgeNumberText, _lockedText;
    Ref<Image> _badgeImage;
    Ref<SceneObject> _checkMark, _claimButton, _viewButton, _lockedContainer, _rewardParent;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;

    std::shared_ptr<DailyMission> _mission;
    std::function<void()> _goToCallback;
    std::optional<int> _place;
    uint64_t _movedAt = 0; // step
};

// The current missions, and the reward for all of them, which it has paid at the last claim.
class DailyMissionsDialogController : public BasePopupDialogController {
    DESCRIBED(DailyMissionsDialogController, BasePopupDialogController)
public:
    void Setup();
    void OpenDialog() override;
    void UpdateDialogView(bool newMissions);

protected:
    void OnCreated() override;

private:
    void OnMissionUpdated(const DailyMissionUpdatedSignal&);
    void OnDailyTasksChanged();

    Ref<DailyMissionsTaskButton> _taskButtonTemplate;
    Ref<SceneObject> _taskButtonParent, _allCompleteRewardParent, _tasksCompleteContainer, _timerContainer,
        _newMissionsIndicator;
    Ref<DailyMissionProgressBar> _progressBarSlider;
    Ref<Text> _progressText;
    DailyMissionsService* _dailyMissionsService = nullptr;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
    SignalBus* _signalBus = nullptr;

    TemplateList<DailyMissionsTaskButton> _currentDailyMissionButtons;
    bool _waitingForRewardClaims = false; // a tutorial keeps the player here until all are claimed
    ITutorials* _tutorials = nullptr;
};

// The home page's way to the missions. It counts those that wait to be claimed.
class DailyMissionsEnterButton : public Component {
    DESCRIBED(DailyMissionsEnterButton, Component)
public:
    void UpdateBadge();
    void OpenDailyMissions();

protected:
    void OnStarted() override;

private:
    std::string _featureId = "MISSIONS";
    Ref<SceneObject> _badge, _claimButtonImage, _timerContainer, _nameText;
    Ref<Text> _badgeText;
    DailyMissionsService* _dailyMissionsService = nullptr;
    SignalBus* _signalBus = nullptr;
    FeatureLockService* _featureLockService = nullptr;
};

// Has the TimerText of its object count down to the next day's missions.
class AllDailyMissionTasksTimer : public Component {
    DESCRIBED(AllDailyMissionTasksTimer, Component)
protected:
    void OnStarted() override;

private:
    void Restart();
    DailyMissionsService* _dailyMissionsService = nullptr;
};

}
