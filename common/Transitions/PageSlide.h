#pragma once
#include "common/Namespaces.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Object.h"
#include "engine/Effects/Curve.h"

namespace Engine {
class SceneObject;
}

namespace Common {

// How a row of pages comes to rest on one of them, and whether a swipe turns the page: what the main menu's
// pager and the carousels have in common.
struct PageSlide {
    RECORD(PageSlide)
    static constexpr int SINGLE_TOUCH_POINTER_ID = 0; // no other finger moves pages

    void Begin(float from, float to);
    void Stop() { _clock.Stop(); } // where it is
    bool IsMoving() const { return _clock.IsRunning(); }
    // Goes on by a step and answers the new place.
    float Advance();

    void NoteDrag(float deltaX) { _frameBeforeReleaseDeltaX = deltaX; }
    // When the finger lets go: 1 for the page on the right, -1 for that on the left, 0 to stay.
    int TurnAfter(float dragged, float pageWidth) const;

    static void SetX(SceneObject& object, float x);

private:
    float _dragDeltaThreshold = 10; // the last step of a drag that counts as a flick
    float _swipeTime = 0.25f;
    Curve _swipeCurve = *Curve::Preset("Linear");

    float _currentPosition = 0, _targetPosition = 0;
    TweenClock _clock;
    float _frameBeforeReleaseDeltaX = 0;
};

}
