/*
 * Turns the press of one finger and the interactable state into a look, and eases a tint and a
 * scale towards it. Pointer events and SetInteractable go through UpdateLook, which acts only on a
 * change; OnAnimate polls it again and then moves both effects by one step.
 */
#include "engine/UI/Selectable.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/PointerEvents.h"

namespace Engine {

namespace {

constexpr float Step = float(World::StepSeconds);
constexpr float TintSeconds = 0.08f;
// A spring that swings once past its end and rests after a quarter of a second.
constexpr float Stiffness = 900, Damping = 34;

Color Towards(Color from, Color to, float step) {
    return {MoveTowards(from.r, to.r, step), MoveTowards(from.g, to.g, step), MoveTowards(from.b, to.b, step),
            MoveTowards(from.a, to.a, step)};
}

}

bool Selectable::IsInteractable() const { return _interactable && CanvasGroup::IsInteractable(Owner()); }

void Selectable::SetInteractable(bool interactable) {
    _interactable = interactable;
    if (IsActiveAndEnabled()) UpdateLook(false);
}

Selectable::Look Selectable::CurrentLook() const {
    if (!IsInteractable()) return Look::Disabled;
    return _isDown && _isOver ? Look::Pressed : Look::Normal;
}

Graphic* Selectable::GetGraphic() const { return _graphic; }

bool Selectable::IsSelected() const { return PointerEvents::Selected() == &Owner(); }

void Selectable::OnPointerDown(PointerEvent& event) {
    // The first finger owns the press until it lifts; a second one must not replace _pressing, or
    // the first one's release would be ignored.
    if (_isDown) return;
    _isDown = _isOver = true;
    _pressing = event.pointer;
    UpdateLook(false);
}

void Selectable::OnPointerUp(PointerEvent& event) {
    if (event.pointer != _pressing) return;
    _isDown = false;
    UpdateLook(false);
}

void Selectable::OnPointerEnter(PointerEvent& event) {
    if (!_isDown || event.pointer != _pressing) return;
    _isOver = true;
    UpdateLook(false);
}

void Selectable::OnPointerExit(PointerEvent& event) {
    if (!_isDown || event.pointer != _pressing) return;
    _isOver = false;
    UpdateLook(false);
}

void Selectable::OnEnabled() { UpdateLook(true); }

// OnLookChanged is called directly, as UpdateLook would stop at an unchanged look and leave a
// half-finished tint or scale behind. _look is set before it because MoveTint and MoveSquash read
// their goal from it.
void Selectable::OnDisabled() {
    _isDown = false;
    if (IsSelected()) PointerEvents::Select(nullptr);
    _look = Look::Normal;
    OnLookChanged(_look, true);
}

void Selectable::OnAnimate() {
    UpdateLook(false); // a group above may have been switched
    if (_scale != 1 || _look == Look::Pressed) MoveSquash(Step);
    if (_tint != TintOf(_look)) MoveTint(Step);
}

void Selectable::UpdateLook(bool atOnce) {
    const Look look = CurrentLook();
    if (look == _look) return;
    _look = look;
    OnLookChanged(look, atOnce);
}

void Selectable::OnLookChanged(Look look, bool atOnce) {
    if (_animator != nullptr) {
        // A trigger that the animator has not used yet would otherwise still fire after the new
        // one.
        for (const Look other : ValuesOf<Look>()) _animator->ResetTrigger(NameOf(other));
        _animator->SetTrigger(NameOf(look));
    }
    if (!atOnce) return;
    MoveTint(TintSeconds);
    if (_scale == 1) return;
    _scale = 1;
    _scaleSpeed = 0;
    // With no time the spring stays put, and only the object's own scale is written back.
    MoveSquash(0);
}

void Selectable::MoveSquash(float seconds) {
    const Vector3 current = Owner().LocalScale();
    // With an own scale of 2 and _scale at 0.94, 1.88 is written. If 3 is found here instead,
    // somebody else has set it, and it becomes the new own scale.
    if (current != _writtenScale) _ownScale = current;
    const float goal = _look == Look::Pressed ? _squash : 1;
    // The speed is updated before the scale uses it. From rest at 1 towards 0.94 the pull is -0.06
    // * 900 = -54.
    _scaleSpeed += ((goal - _scale) * Stiffness - _scaleSpeed * Damping) * seconds;
    _scale += _scaleSpeed * seconds;
    // Landing exactly on the goal lets OnAnimate stop once the scale is 1 again.
    if (std::abs(_scale - goal) < 0.0005f && std::abs(_scaleSpeed) < 0.01f) _scale = goal;
    _writtenScale = _scale == 1 ? _ownScale : Vector3(_ownScale.x * _scale, _ownScale.y * _scale, _ownScale.z);
    Owner().SetLocalScale(_writtenScale);
}

Color Selectable::TintOf(Look look) const {
    return look == Look::Pressed ? _pressedTint : look == Look::Disabled ? _disabledTint : Color();
}

void Selectable::MoveTint(float seconds) {
    // A channel may move by 1 in TintSeconds, so a change of 0.28 takes 0.0224 seconds.
    _tint = Towards(_tint, TintOf(_look), seconds / TintSeconds);
    if (_graphic == nullptr) return;
    if (_graphic->GetColor() != _writtenColor) _ownColor = _graphic->GetColor();
    _writtenColor = _ownColor * _tint;
    _graphic->SetColor(_writtenColor);
}

DESCRIBE(Selectable) {
    Field("interactable", &Self::_interactable);
    Field("graphic", &Self::_graphic);
    Field("animator", &Self::_animator);
    Field("pressedTint", &Self::_pressedTint);
    Field("disabledTint", &Self::_disabledTint);
    Field("squash", &Self::_squash);
}

}
