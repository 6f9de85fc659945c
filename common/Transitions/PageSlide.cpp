/*
 * Moves a position from one value to another along a curve, and decides from a drag whether the
 * page turns.
 */
#include "common/Transitions/PageSlide.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/SceneObject.h"

namespace Common {

void PageSlide::Begin(float from, float to) {
    _currentPosition = from;
    _targetPosition = to;
    _clock.Start(_swipeTime);
}

float PageSlide::Advance() {
    const float share = _clock.Step();
    // Once the clock has stopped, the exact target is returned, whatever the curve gives at its
    // end.
    if (!IsMoving()) return _targetPosition;
    return Lerp(_currentPosition, _targetPosition, _swipeCurve.At(share));
}

// With pages 600 wide and a threshold of 10, a drag of -301 or a last step of -11 gives 1. The
// test for 1 comes first, so a drag of -400 that ends with a step of 20 still gives 1.
int PageSlide::TurnAfter(float dragged, float pageWidth) const {
    if (dragged < -pageWidth / 2 || _frameBeforeReleaseDeltaX < -_dragDeltaThreshold) return 1;
    return dragged > pageWidth / 2 || _frameBeforeReleaseDeltaX > _dragDeltaThreshold ? -1 : 0;
}

void PageSlide::SetX(SceneObject& object, float x) {
    UIRect& rect = *object.GetRect();
    if (rect.AnchoredPosition().x != x) rect.SetAnchoredPosition({x, rect.AnchoredPosition().y});
}

DESCRIBE(PageSlide) {
    Field<&Self::_dragDeltaThreshold>();
    Field<&Self::_swipeTime>();
    Field<&Self::_swipeCurve>();
}

}
