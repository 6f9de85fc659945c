/*
 * Moves a page along x after a swipe and decides which way the swipe turns. Begin sets both ends
 * and restarts the time, then Advance is called once a frame for the next position.
 */
#include "common/Widgets/PageSlide.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/SceneObject.h"
#include "engine/Time/Clock.h"

namespace Common {

void PageSlide::Begin(float from, float to) {
    _currentPosition = from;
    _targetPosition = to;
    _timeInCurrentSwipe = 0;
}

float PageSlide::Advance() {
    _timeInCurrentSwipe += float(Clock::StepSeconds());
    // Once the time is up the exact target is returned, whatever value the curve ends on.
    if (!IsMoving()) return _targetPosition;
    return Lerp(_currentPosition, _targetPosition, _swipeCurve.At(_timeInCurrentSwipe / _swipeTime));
}

int PageSlide::TurnAfter(float dragged, float pageWidth) const {
    // Half a page or a quick last frame is enough. With a width of 1000, -600 gives 1, 600 gives
    // -1, and a slow 200 gives 0. A quick flick to the left wins even over a long drag to the
    // right.
    if (dragged < -pageWidth / 2 || _frameBeforeReleaseDeltaX < -_dragDeltaThreshold) return 1;
    return dragged > pageWidth / 2 || _frameBeforeReleaseDeltaX > _dragDeltaThreshold ? -1 : 0;
}

void PageSlide::SetX(SceneObject& object, float x) {
    UIRect& rect = *object.GetRect();
    if (rect.AnchoredPosition().x != x) rect.SetAnchoredPosition({x, rect.AnchoredPosition().y});
}

DESCRIBE(PageSlide) {
    Field("_dragDeltaThreshold", &Self::_dragDeltaThreshold);
    Field("_swipeTime", &Self::_swipeTime);
    Field("_swipeCurve", &Self::_swipeCurve);
}

}
