#pragma once
#include "common/Events/Screens/EventWidgets.h"
#include "common/Events/Screens/RadialEventIcon.h"

namespace Common {

class BaseEventRewardIcon;
class CollectionEventOrganizer;
class FullScreenCollectionEventFlyingItemSystem;
class StepGoalEventOrganizer;

// The bar across the top of the main menu: a collection event's current step, its reward and the grand prize.
// After a level it fills step by step.
class EventProgressBar : public BaseEventIcon {
    DESCRIBED(EventProgressBar, BaseEventIcon)

protected:
    void SetUpIconInternal() override;
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;
    CollectionEventOrganizer* Collection() const;
    void OnCollect();

private:
    Routine FlyLevelIn(EventLastGameProgressData level);
    Routine FillTo(int target, int goal);
    Routine TurnToNextStep();
    BaseEventRewardIcon* ShowReward(int stepIndex, SceneObject* slot) const;

    EventMeter _eventStepProgress;
    Ref<Image> _currentCollectionGoalImage;
    Ref<SceneObject> _rewardIconParent, _rewardIconParticleParent, _grandPrizeRewardIconParent;
    Ref<UIFlourish> _goalFlourishController;
    Ref<FullScreenCollectionEventFlyingItemSystem> _flyingItemSystemTemplate;
    std::string _flyingItemSpawnSfx, _flyingItemCollectSfx;
    float _progressBarUpdateMultiplier = 0.5f; // seconds for one step

    Ref<BaseEventRewardIcon> _currentRewardIcon;
    int _currentStepIndex = 0, _currentlyDisplayedProgress = 0;
};

// A ring for any event whose steps have goals.
class StepGoalRadialEventIcon : public BaseRadialEventIcon<StepGoalEventOrganizer> {
    DESCRIBED(StepGoalRadialEventIcon, RadialEventIcon)

protected:
    void SetUpIconInternal() override;
    void UpdateRadialProgressTracker(bool setImmediate) override;
};

class CollectionEventRadialEventIcon : public StepGoalRadialEventIcon {
    DESCRIBED(CollectionEventRadialEventIcon, StepGoalRadialEventIcon)

protected:
    Routine RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) override;
};

}
