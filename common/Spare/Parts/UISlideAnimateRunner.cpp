/*
 * Moves a set of elements between their places on and off the screen. Both directions go through
 * Begin, which starts a slide, drops the request or keeps it for later, as _state tells. Slide
 * then runs as a routine over several frames and sets the state of arrival at its end, after which
 * OnFrame can start the request that waited.
 */
#include "common/Spare/Parts/UISlideAnimateRunner.h"

#include "common/Menu/MainMenuInputController.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"

namespace Common {

using Item = UISlideAnimateItem;

void UISlideAnimateItem::Init() {
    // The translations count from where the element stands at creation, so content must lay it out
    // in its place on the screen, not off it.
    OnScreenPosition = ElementRect->GetRect()->AnchoredPosition();
    OffScreenPosition = OnScreenPosition + OffscreenTranslation;
    WindupPosition = OnScreenPosition + WindupTranslation;
}

void UISlideAnimateRunner::OnCreated() {
    for (Item& item : _itemsToAnimate) item.Init();
}

void UISlideAnimateRunner::SlideInUI(Action beforeAnimationAction, Action afterAnimationAction) {
    Begin({true, std::move(beforeAnimationAction), std::move(afterAnimationAction)});
}

void UISlideAnimateRunner::SlideOutUI(Action beforeAnimationAction, Action afterAnimationAction) {
    Begin({false, std::move(beforeAnimationAction), std::move(afterAnimationAction)});
}

// A request for the direction it is moving in, or has already arrived at, is dropped without
// calling its actions. During a slide the first request for the opposite is queued, and further
// ones are dropped while that one waits. From NONE either direction starts.
void UISlideAnimateRunner::Begin(Request request) {
    if (_state == Moving(request.isIn) || _state == Arrived(request.isIn)) return;
    if (IsAnimating()) {
        if (!_queued) _queued = std::move(request);
        return;
    }
    SetMenuInput(false);
    // The state changes before the action runs, so an action that asks for the same direction
    // again is ignored instead of starting a second slide.
    _state = Moving(request.isIn);
    if (request.before) request.before();
    StartRoutine(Slide(std::move(request)));
}

void UISlideAnimateRunner::OnFrame() {
    // The exchange empties the queue before Begin runs, so the request is carried out once.
    if (_queued && !IsAnimating()) Begin(*std::exchange(_queued, std::nullopt));
}

void UISlideAnimateRunner::Jump(bool isIn) {
    if (_state == Arrived(isIn)) return;
    // The slide under way already ends where it should, so only the waiting request for the
    // opposite is taken back.
    if (_state == Moving(isIn)) return _queued.reset();
    for (const Item& item : _itemsToAnimate)
        item.ElementRect->GetRect()->SetAnchoredPosition(isIn ? item.OnScreenPosition
                                                              : item.OffScreenPosition);
    _state = Arrived(isIn);
}

// Takes the request by value, since the routine outlives the call that started it. With a place at
// x = 0, an offscreen translation of -500 and a windup of 20, sliding in goes from -500 to 20 in
// _slideTime, then back to 0 in _windupTime. Sliding out runs the same path backwards.
Routine UISlideAnimateRunner::Slide(Request request) {
    const Place turn = _useWindup ? &Item::WindupPosition : &Item::OnScreenPosition;
    if (request.isIn) {
        co_await Move(&Item::OffScreenPosition, turn, _slideTime, _uiInOutCurve);
        if (_useWindup) co_await Move(turn, &Item::OnScreenPosition, _windupTime, _windupCurve);
    } else {
        if (_useWindup) co_await Move(&Item::OnScreenPosition, turn, _windupTime, _windupCurve);
        co_await Move(turn, &Item::OffScreenPosition, _slideTime, _uiInOutCurve);
    }
    // The state still says it is moving here, so a request for the opposite made by this action is
    // queued and starts in a later frame.
    if (request.after) request.after();
    _state = Arrived(request.isIn);
    SetMenuInput(true);
}

// The curve is captured by reference and read until the tween ends, so it must be a member of the
// runner and not a temporary. The tween itself is linear; the curve alone shapes the motion.
Routine UISlideAnimateRunner::Move(Place from, Place to, float time, const Curve& curve) {
    return Tween(time, Easing::Linear, [this, from, to, &curve](float share) {
        for (const Item& item : _itemsToAnimate)
            item.ElementRect->GetRect()->SetAnchoredPosition(Lerp(item.*from, item.*to, curve.At(share)));
    });
}

void UISlideAnimateRunner::SetMenuInput(bool enabled) const {
    MainMenuInputController* menu = MainMenuInputController::Instance();
    if (!_blockInputWhileRunning || menu == nullptr) return;
    enabled ? menu->EnableMainMenuInput() : menu->DisableMainMenuInput();
}

DESCRIBE(UISlideAnimateItem) {
    Field<&Self::ElementRect>();
    Field<&Self::OffscreenTranslation>();
    Field<&Self::WindupTranslation>();
}
DESCRIBE(UISlideAnimateRunner) {
    Field<&Self::_blockInputWhileRunning>();
    Field<&Self::_uiInOutCurve>();
    Field<&Self::_slideTime>();
    Field<&Self::_useWindup>();
    Field<&Self::_windupCurve>();
    Field<&Self::_windupTime>();
    Field<&Self::_itemsToAnimate>();
    Operation<&Self::OnPress_SlideInUI>();
    Operation<&Self::OnPress_SlideOutUI>();
}

}
