/*
 * Works out a look from whether the widget is interactable and whether its pointer is down and
 * over it, and dresses the widget in it. Events change only flags; UpdateLook compares the result
 * with the stored look and calls OnLookChanged when they differ. Sprite, face, greyness and
 * animator switch there at once, while tint and squash move on in OnAnimate. For scale, colour and
 * sprite it remembers what it wrote last: any other value found there came from elsewhere and
 * becomes the one to return to.
 */
#include "engine/UI/Widgets/Selectable.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/MousePointer.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"

namespace Engine {

namespace {

constexpr float Step = float(World::StepSeconds);
constexpr float TintSeconds = 0.08f;
// A spring that swings once past its end and rests after a quarter of a second.
constexpr float Stiffness = 900, Damping = 34;
constexpr float LiftShare =
    0.6f; // under the mouse it grows by this share of what it gives way under the finger

Color Towards(Color from, Color to, float step) {
    return {MoveTowards(from.r, to.r, step), MoveTowards(from.g, to.g, step), MoveTowards(from.b, to.b, step),
            MoveTowards(from.a, to.a, step)};
}

}

bool Selectable::IsInteractable() const {
    return _interactable && CanvasGroup::IsInteractable(Owner());
}

void Selectable::SetInteractable(bool interactable) {
    _interactable = interactable;
    // A sleeping widget catches up in OnEnabled.
    if (IsActiveAndEnabled()) UpdateLook(false);
}

Selectable::Look Selectable::CurrentLook() const {
    if (!IsInteractable()) return Look::Disabled;
    // A finger that slides off lets the widget rise without ending the press; sliding back presses
    // it again.
    return _isDown && _isOver ? Look::Pressed : Look::Normal;
}

Image* Selectable::GetImage() const {
    return _image;
}

void Selectable::SetSprite(const Sprite* sprite) {
    // The pressed picture belonged to the old sprite and would show up again at the next press.
    _pressedSprite = nullptr;
    if (_image != nullptr) _image->SetSprite(sprite);
}

bool Selectable::IsSelected() const {
    return PointerEvents::Selected() == &Owner();
}

void Selectable::OnPointerDown(PointerEvent& event) {
    // The first pointer owns the press until it is lifted; events of others change nothing.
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

void Selectable::OnEnabled() {
    UpdateLook(true);
}

void Selectable::OnDisabled() {
    _isDown = false;
    if (IsSelected()) PointerEvents::Select(nullptr);
    // Set directly, since CurrentLook could say Disabled here. The sleeping widget thus has its
    // own values back, and OnEnabled starts from a known look.
    _look = Look::Normal;
    OnLookChanged(_look, true);
}

void Selectable::OnAnimate() {
    // A group further up can switch the widget off or on without any call to it.
    if (CanvasGroup::HasAnySwitched()) UpdateLook(false);
    // At rest the scale isn't written at all, so that others may animate it.
    if (_scale != 1 || _look == Look::Pressed || MousePointer::IsOver(*this)) MoveSquash(Step);
    if (_tint != TintOf(_look)) MoveTint(Step);
}

void Selectable::UpdateLook(bool atOnce) {
    const Look look = CurrentLook();
    if (look == _look) return;
    _look = look;
    OnLookChanged(look, atOnce);
}

void Selectable::OnLookChanged(Look look, bool atOnce) {
    if (_animator != nullptr && _animator->HasParameter(NameOf(look))) {
        // A quick press and release could otherwise leave an earlier trigger waiting, to fire
        // after the new one.
        for (const Look other : ValuesOf<Look>()) _animator->ResetTrigger(NameOf(other));
        _animator->SetTrigger(NameOf(look));
    }
    SwapSprite(look);
    MoveFace(look);
    GreyText(look);
    if (!atOnce) return;
    // The full time gives a step of 1, enough for any channel between 0 and 1 to arrive.
    MoveTint(TintSeconds);
    if (_scale == 1) return;
    _scale = 1;
    _scaleSpeed = 0;
    // No time passes, so nothing moves; the call only writes the widget's own scale back.
    MoveSquash(0);
}

void Selectable::MoveSquash(float seconds) {
    const Vector3 current = Owner().LocalScale();
    if (current != _writtenScale) _ownScale = current;
    // With a squash of 0.9 the widget rests at 1.06 under the mouse. Zero seconds mean a reset,
    // which ignores the mouse.
    const float rest = MousePointer::IsOver(*this) && seconds > 0 ? 1 + (1 - _squash) * LiftShare : 1;
    const float goal = _look == Look::Pressed ? _squash : rest;
    _scaleSpeed += ((goal - _scale) * Stiffness - _scaleSpeed * Damping) * seconds;
    _scale += _scaleSpeed * seconds;
    // Put exactly on the goal, because OnAnimate compares with 1 and would otherwise never come to
    // rest.
    if (std::abs(_scale - goal) < 0.0005f && std::abs(_scaleSpeed) < 0.01f) _scale = goal;
    _writtenScale =
        _scale == 1 ? _ownScale : Vector3(_ownScale.x * _scale, _ownScale.y * _scale, _ownScale.z);
    Owner().SetLocalScale(_writtenScale);
}

Color Selectable::TintOf(Look look) const {
    return look == Look::Pressed ? _pressedTint : look == Look::Disabled ? _disabledTint : Color();
}

void Selectable::MoveTint(float seconds) {
    // The step is a share of the full range: a channel going from 1 to 0.8 needs a fifth of
    // TintSeconds.
    _tint = Towards(_tint, TintOf(_look), seconds / TintSeconds);
    if (_image == nullptr) return;
    if (_image->GetColor() != _writtenColor) _ownColor = _image->GetColor();
    // Multiplied onto the widget's own colour, never onto the tinted one, or the tint would deepen
    // with each step.
    _writtenColor = _ownColor * _tint;
    _image->SetColor(_writtenColor);
}

void Selectable::SwapSprite(Look look) {
    if (_image == nullptr) return;
    // `_ownGrey` is filled just while the look is Disabled, so this is true only on the way in or
    // out. On the way in the greater greyness wins, and on the way out the kept one returns.
    if ((look == Look::Disabled) != _ownGrey.has_value()) {
        const float own = _image->Grey();
        _image->SetGrey(_ownGrey ? *_ownGrey : std::max(own, _disabledGrey));
        _ownGrey = _ownGrey ? std::nullopt : std::optional(own);
    }
    if (_image->GetSprite() != _writtenSprite) _ownSprite = _image->GetSprite();
    const Ref<Sprite> other = look == Look::Pressed    ? _pressedSprite
                              : look == Look::Disabled ? _disabledSprite
                                                       : nullptr;
    // A look without a sprite of its own shows the normal one.
    _writtenSprite = other != nullptr ? other : _ownSprite;
    _image->SetSprite(_writtenSprite.Get());
}

void Selectable::MoveFace(Look look) {
    const bool isDown = look == Look::Pressed;
    // The face is shifted relative to where it stands, so each way must happen once: with a way of
    // 6, two presses in a row would leave it 12 lower.
    if (isDown == _isFaceDown) return;
    _isFaceDown = isDown;
    if (_face != nullptr)
        _face->SetLocalPosition(_face->LocalPosition() + Vector3(0, isDown ? -_faceWay : _faceWay));
}

void Selectable::GreyText(Look look) {
    Text* text = _face != nullptr ? _face->GetComponentInChildren<Text>() : nullptr;
    // The same switch as for the image: the kept outline is there just as long as the text is
    // grey.
    if (text == nullptr || (look == Look::Disabled) == _ownOutline.has_value()) return;
    if (_ownOutline) {
        text->SetOutlineColor(*_ownOutline);
        _ownOutline.reset();
        return;
    }
    const Color color = text->OutlineColor();
    _ownOutline = color;
    // The weights add up to 1 and follow how bright each channel looks to the eye: pure red
    // becomes 0.3, white stays white.
    const float grey = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    text->SetOutlineColor({grey, grey, grey, color.a});
}

DESCRIBE(Selectable) {
    Field<&Self::_interactable>("interactable");
    Field<&Self::_image>("image");
    Field<&Self::_animator>("animator");
    Field<&Self::_pressedSprite>("pressedSprite");
    Field<&Self::_disabledSprite>("disabledSprite");
    Field<&Self::_disabledGrey>("disabledGrey");
    Field<&Self::_face>("face");
    Field<&Self::_faceWay>("faceWay");
    Field<&Self::_pressedTint>("pressedTint");
    Field<&Self::_disabledTint>("disabledTint");
    Field<&Self::_squash>("squash");
    // A copy of a widget that is pressed or off must find back to its normal look.
    Field<&Self::_look>("look").isHidden = true;
    Field<&Self::_tint>("tint").isHidden = true;
    Field<&Self::_ownColor>("ownColor").isHidden = true;
    Field<&Self::_writtenColor>("writtenColor").isHidden = true;
    Field<&Self::_scale>("scale").isHidden = true;
    Field<&Self::_ownScale>("ownScale").isHidden = true;
    Field<&Self::_writtenScale>("writtenScale").isHidden = true;
    Field<&Self::_ownSprite>("ownSprite").isHidden = true;
    Field<&Self::_writtenSprite>("writtenSprite").isHidden = true;
    // A copy of a pressed widget has its face already lowered; with this flag its first change to
    // Normal raises it again.
    Field<&Self::_isFaceDown>("isFaceDown").isHidden = true;
    Field<&Self::_ownOutline>("ownOutline").isHidden = true;
    Field<&Self::_ownGrey>("ownGrey").isHidden = true;
}

}
