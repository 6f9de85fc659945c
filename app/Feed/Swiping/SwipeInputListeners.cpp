/*
 * Turns drags, wheel notches and raw touches into forward and back swipes, raised as events that a
 * feed list subscribes to. The canvas listener gathers the way of a drag, decides at its end
 * between a swipe and a button press, and then resets; the other polls the first touch each frame.
 * Between the events a list reads GetDelta() to follow the finger.
 */
#include "app/Feed/Swiping/SwipeInputListeners.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Input/Input.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"

namespace Snorb {

void SocialCanvasSwipeFeedInputListener::OnPotentialDrag(PointerEvent& event) {
    _pressed = event.pressed != nullptr ? event.pressed->GetComponent<Button>() : nullptr;
}

void SocialCanvasSwipeFeedInputListener::OnDrag(PointerEvent& event) {
    constexpr float LongestSlip = 100;
    if (event.position == Input::Nowhere) return;
    _totalSwipeDelta = event.position - event.press;
    // Once the finger has been more than 100 units from its press the button is forgotten, and
    // coming back does not restore it.
    if (_totalSwipeDelta.Length() > LongestSlip) _pressed = nullptr;
    _lastDelta = event.delta.y;
    OnDeltaChange(GetDelta());
}

void SocialCanvasSwipeFeedInputListener::OnEndDrag(PointerEvent& event) {
    // Emptied before the swipe events go out, so their handlers find GetDelta() at 0 and
    // IsDragging() false.
    const Vector2 way = std::exchange(_totalSwipeDelta, {});
    const float farEnough = _deltaThresholdPercentageOfScreen * CANVAS_REFERENCE_HEIGHT;
    const float speed = event.delta.y > 0 ? event.delta.y : _lastDelta;
    _lastDelta = 0;
    const Ref<Button> pressed = std::exchange(_pressed, nullptr);
    const SceneObject* foremost = UnderFinger::At(event.position);
    Log::Info(Format("Final swipe {0} and screen percentage {1} and lastDelta {2}", speed, farEnough, way.y));
    if ((way.Length() > _speedThreshold && way.y > 1) || way.y > farEnough) {
        OnSwipeForward();
    } else if (speed < -_speedThreshold || way.y < -farEnough) {
        OnSwipeBack();
    } else if (pressed != nullptr && foremost != nullptr && foremost->IsChildOf(Owner())) {
        pressed->OnPointerClick(event);
    }
    OnDeltaChange(0);
}

void SocialCanvasSwipeFeedInputListener::OnWheel(PointerEvent& event) {
    constexpr double Pause = 0.3; // a touch pad sends many notches for one stroke
    if (event.wheel.y == 0 || Clock::GameSeconds() < _nextWheelTime) return;
    // Notches within the pause are dropped, not stored: after one at 10.0 s the next counts from
    // 10.3 s.
    _nextWheelTime = Clock::GameSeconds() + Pause;
    event.wheel.y < 0 ? OnSwipeForward() : OnSwipeBack();
}

void SocialSwipeFeedInputListener::OnFrame() {
    if (Input::Touches().empty()) return;
    const Touch& touch = Input::Touches().front();
    if (touch.phase == TouchPhase::Began) {
        _swipeStartY = touch.position.y;
        _swipeTime = 0;
    }
    _swipeTime += float(Clock::StepSeconds());
    _delta = touch.position.y - _swipeStartY;
    if (!touch.IsOver()) return;

    const float way = std::exchange(_delta, 0), speed = way / _swipeTime;
    // With the defaults, 300 units in 0.5 s give a speed of 600 and swipe forward, although the
    // way is short of 1200.
    if (speed > _speedThreshold || way > _deltaThreshold) {
        OnSwipeForward();
    } else if (speed < -_speedThreshold || way < -_deltaThreshold) {
        OnSwipeBack();
    }
}

DESCRIBE(SocialCanvasSwipeFeedInputListener) {
    Field<&Self::_speedThreshold>();
    Field<&Self::_deltaThresholdPercentageOfScreen>();
}

DESCRIBE(SocialSwipeFeedInputListener) {
    Field<&Self::_speedThreshold>();
    Field<&Self::_deltaThreshold>();
}

}
