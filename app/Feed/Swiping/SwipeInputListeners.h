#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {
class Button;
}

namespace Snorb {

// Turns what a finger does into the swipes of a feed. Distances are units of the screen, upwards.
class ISocialSwipeFeedInputListener {
public:
    virtual ~ISocialSwipeFeedInputListener() = default;
    virtual float GetDelta() const = 0; // how far the finger has come since its press
    virtual bool IsDragging() const = 0;

    Event<> OnSwipeForward, OnSwipeBack;
};

// Hears the drags that begin on its object or anything on it, buttons too, and the wheel. A finger that only slips presses
// the button all the same.
class SocialCanvasSwipeFeedInputListener : public Component,
                                           public ISocialSwipeFeedInputListener,
                                           public DragHandler,
                                           public WheelHandler {
    DESCRIBED(SocialCanvasSwipeFeedInputListener, Component)
public:
    static constexpr float CANVAS_REFERENCE_HEIGHT = 1920;

    Event<float> OnDeltaChange;

    float GetDelta() const override { return _totalSwipeDelta.y; }
    bool IsDragging() const override { return GetDelta() != 0; }

    void OnPotentialDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

protected:
    void OnDisabled() override { _totalSwipeDelta = {}; }

private:
    float _speedThreshold = 500, _deltaThresholdPercentageOfScreen = 0.7f;

    Ref<Button> _pressed;
    Vector2 _totalSwipeDelta;
    float _lastDelta = 0;
    double _nextWheelTime = 0;
};

// Watches the first finger wherever it is, for a feed that lies on no canvas.
class SocialSwipeFeedInputListener : public Component, public ISocialSwipeFeedInputListener {
    DESCRIBED(SocialSwipeFeedInputListener, Component)
public:
    float GetDelta() const override { return _delta; }
    bool IsDragging() const override { return true; }

protected:
    void OnFrame() override;

private:
    float _speedThreshold = 500, _deltaThreshold = 1200;

    float _delta = 0, _swipeStartY = 0, _swipeTime = 0;
};

}
