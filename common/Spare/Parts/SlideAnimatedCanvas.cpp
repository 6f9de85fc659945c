/*
 * Slides a panel in and out through animator triggers and moves its canvas in the sorting order.
 * Begin marks the panel as moving, and the animator's IDLE state clears the mark; until then
 * further slides are ignored. The object needs an Animator and an AnimatorStateHandler, while the
 * canvas is optional.
 */
#include "common/Spare/Parts/SlideAnimatedCanvas.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"

namespace Common {

void SlideAnimatedCanvas::OnCreated() {
    if (_canvas == nullptr) _canvas = GetComponent<Canvas>();
    // Remembered before any slide can change it, as ResetSortingOrder returns to this value.
    if (_canvas != nullptr) _defaultSortingOrder = _canvas->SortingOrder();
    AnimatorStateHandler& states = *GetComponent<AnimatorStateHandler>();
    states.AddListener(int(AnimationState::IDLE), this, &Self::ResetAnimationState);
    states.AddListenerExit(int(AnimationState::SLIDE_OUT), this, &Self::OnSlidOut);
}

void SlideAnimatedCanvas::SlideIn(bool bringToFront, int sortingOrder) {
    if (IsAnimating()) return;
    Begin(AnimationState::SLIDE_IN);
    if (bringToFront) SetSortingOrder(sortingOrder);
}

void SlideAnimatedCanvas::SlideOut(bool resetSortingOrder) {
    if (IsAnimating()) return;
    // Only noted here: the order is reset when the SLIDE_OUT state ends, so the panel keeps its
    // place in front while it moves.
    _resetsWhenOut = resetSortingOrder;
    Begin(AnimationState::SLIDE_OUT);
}

void SlideAnimatedCanvas::Begin(AnimationState state) {
    _animationState = state;
    // The trigger is the enumeration value's own name, so renaming a value needs the same change
    // in the animator.
    GetComponent<Animator>()->SetTrigger(NameOf(state));
}

void SlideAnimatedCanvas::OnSlidOut() {
    // Clearing the wish with the reading keeps it from applying to a later slide.
    if (std::exchange(_resetsWhenOut, false)) ResetSortingOrder();
}

void SlideAnimatedCanvas::SetSortingOrder(int sortingOrder) {
    if (_canvas != nullptr) _canvas->SetSortingOrder(sortingOrder);
}

DESCRIBE(SlideAnimatedCanvas) {
    Field<&Self::_canvas>();
}

}
