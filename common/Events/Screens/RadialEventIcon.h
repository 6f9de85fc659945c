#pragma once
#include "common/Events/Screens/BaseEventIcon.h"

namespace Engine {
class Animator;
class Image;
struct Sprite;
}

namespace Common {

class CollectionEventFlyingItemSystem;
class UIFlourish;

// A ring that fills, once round for each step.
class RadialProgressTracker : public Component {
    DESCRIBED(RadialProgressTracker, Component)

public:
    // The callback hears of each full ring, with the index of the step that follows. After the final step the ring
    // stays full.
    void Setup(int finalStepIndex, std::function<void(int)> onMeterFilledEvent);
    // While it fills, only an immediate change is taken.
    void SetProgressMeter(int step, int totalSteps, int currStepIndex, bool setImmediate);
    void SetExpired();
    float CalcFillAmount(int currentProgress, int goalAmount) const;
    bool IsDone() const { return !_filling.IsRunning(); }

private:
    Routine Fill(int fullRings, float finalFill);

    Ref<Image> _radialFillImage;
    float _minFillPercent = 0, _maxFillPercent = 1, _fillTime = 0.5f;
    int _currStepIndex = -1, _finalStepIndex = -1;
    std::function<void(int)> _onMeterFilledEvent;
    RoutineHandle _filling;
};

// A picture of an icon that changes with the event's state. Those that are not set change nothing.
struct ProgressBarEventSwappableVisual {
    RECORD(ProgressBarEventSwappableVisual)
    Ref<Engine::Image> Image;
    Ref<Sprite> InProgressSprite, ReadySprite, ExpiredSprite;
};

// All that icons with a ring have in common: a picture for each step, things that fly in, a badge for rewards
// that wait. Kinds derive from BaseRadialEventIcon, below.
class RadialEventIcon : public BaseEventIcon {
    DESCRIBED(RadialEventIcon, BaseEventIcon)

public:
    static constexpr std::string_view COLLECT_ANIMATION_TRIGGER = "SNORB",
                                      STEP_COMPLETE_ANIMATION_TRIGGER = "COMPLETE",
                                      STEP_INDEX_ANIMATION_INT = "STEP_INDEX";

    void UpdateNotifiers() override;
    void ShowExpiredState() override;

protected:
    // Tells the tracker where the event stands.
    virtual void UpdateRadialProgressTracker(bool setImmediate) = 0;
    virtual void SetIcon(int index);
    virtual void OnStepComplete(int index);
    virtual void OnCollect();
    virtual int RewardsWaiting() const;

    // Shows the event as it stands.
    void SetUpRing(IconLocation location, int currentStepIndex, int finalStepIndex);
    // These end when it is over; at once for an icon that has no such part. Without a picture the event's goal flies.
    Routine FlyItems(int count, int multiplier, const Sprite* picture = nullptr);
    Routine FillRing();

    Ref<RadialProgressTracker> _radialProgressTracker;
    int _flyingItemActiveLimit = 1;
    Ref<Animator> _animator;

private:
    std::vector<Ref<SceneObject>> _iconLibrary;
    Ref<CollectionEventFlyingItemSystem> _flyingItemSystem;
    std::string _flyingItemSpawnSfx, _flyingItemCollectSfx;
    Ref<UIFlourish> _flourishController;
    bool _setStepIconWithAnimation = false;
    std::vector<ProgressBarEventSwappableVisual> _swappableVisuals;
    Ref<SceneObject> _readyTextObject, _expiredTextObject;
};

template <class T>
class BaseRadialEventIcon : public RadialEventIcon {
protected:
    T* GetEventOrganizer() const { return dynamic_cast<T*>(Organizer()); }
};

}
