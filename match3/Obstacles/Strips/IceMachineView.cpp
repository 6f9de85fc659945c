/*
 * Draws a strip that shortens into a crusher, in steps that run one after another. Show sets up
 * the side the strip runs to and its full length, and SetLength then keeps size and place
 * together. Shrink queues a step and starts RunSteps if none is running; that routine tweens the
 * length, plays the hit effect and drives the animator. The step's action decides how it ends:
 * with one the animator goes back to idle, without one it goes on to MATCH, whose state and the
 * DONE state call the registered listeners.
 */
#include "match3/Obstacles/Strips/IceMachineView.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Obstacles/ObstacleParts.h"

namespace Match3 {

// The mask is turned with the crusher, or it would hide the wrong side of a strip that runs left
// or down. Without a mirrored sprite the strip keeps its ordinary picture.
void IceMachineView::Show(Vector2 iceSize, Directions direction) {
    _direction = direction;
    const bool isNegative = direction == Directions::LEFT || direction == Directions::DOWN;
    const auto flip = [this](SpriteRenderer& renderer) {
        _isHorizontal ? renderer.SetFlipX(true) : renderer.SetFlipY(true);
    };
    if (isNegative) {
        flip(*_crusherRend);
        _crusherMaskTransform->SetLocalEulerAngles({0, 0, 180});
    } else if (_mirroredSprite != nullptr) {
        _iceRend->SetSprite(_mirroredSprite);
        flip(*_iceRend);
    }
    _exhaustTransform->SetLocalPosition(isNegative ? _exhaustNegativeDirectionOffset
                                                   : _exhaustPositiveDirectionOffset);
    SetLength(_isHorizontal ? iceSize.x : iceSize.y);
    Owner().SetActive(true);
}

// The strip's centre is moved along with its size, so that the loose end comes in while the
// crusher's end stays put. Running right with length 4 and an offset of 0.125, the centre is at
// 1.375 and the strip reaches from -0.625 to 3.375, just short of the last tile's edge at 3.5.
void IceMachineView::SetLength(float length) {
    _length = length;
    const Vector2Int way = OffsetOf(_direction);
    _iceRend->SetSize(_isHorizontal ? Vector2(length, 1) : Vector2(1, length));
    _iceRend->Owner().SetLocalPosition(Vector2(float(way.x), float(way.y)) *
                                       ((length - 1) * 0.5f - _overSizeOffset));
}

void IceMachineView::AddOnMatchListener(std::function<void()> action) {
    StatesOf(*_animator).AddListener(int(AnimationState::MATCH), std::move(action));
}

void IceMachineView::AddFinishListener(std::function<void()> action) {
    StatesOf(*_animator).AddListener(int(AnimationState::DONE), std::move(action));
}

void IceMachineView::CreateOnHitParticles(Directions) {
    ShowEffect(_onHitEffectTemplate, _exhaustTransform->Position());
}

// A routine is started for the first entry alone. The running step stays in the list until it is
// done, so a call made meanwhile finds a size above 1 and merely queues.
void IceMachineView::Shrink(float amount, std::function<void()> action) {
    _steps.push_back({amount, std::move(action)});
    if (_steps.size() == 1) StartRoutine(RunSteps());
}

Routine IceMachineView::RunSteps() {
    while (!_steps.empty()) {
        // A copy, since an action that calls Shrink again may make the vector reallocate.
        const Step step = _steps.front();
        const float start = _length;
        CreateOnHitParticles(_direction);
        // The step before may have set IDLE in this same frame, and left standing it could cut the
        // new hit short.
        _animator->ResetTrigger(NameOf(AnimationState::IDLE));
        _animator->SetTrigger(NameOf(AnimationState::HIT));
        // Counted from the length at the start of the step, so that rounding doesn't add up from
        // frame to frame: from 4 by an amount of 1, half way gives 3.5.
        co_await Tween(_shrinkTime, Easing::Linear, [&](float t) { SetLength(start - step.amount * t); });
        co_await NextFrame();
        if (step.action) step.action();
        _animator->SetTrigger(NameOf(step.action ? AnimationState::IDLE : AnimationState::MATCH));
        // Removed last: were it gone before the action ran, a Shrink from there would find an
        // empty list and start a second routine.
        _steps.erase(_steps.begin());
    }
}

// Direction, length and steps are not listed, as Show and Shrink fill them while the game runs.
DESCRIBE(IceMachineView) {
    Field<&Self::_isHorizontal>();
    Field<&Self::_shrinkTime>();
    Field<&Self::_crusherRend>();
    Field<&Self::_iceRend>();
    Field<&Self::_crusherMaskTransform>();
    Field<&Self::_exhaustTransform>();
    Field<&Self::_mirroredSprite>();
    Field<&Self::_animator>();
    Field<&Self::_onHitEffectTemplate>();
    Field<&Self::_overSizeOffset>();
    Field<&Self::_exhaustPositiveDirectionOffset>();
    Field<&Self::_exhaustNegativeDirectionOffset>();
}

}
