/*
 * Turns the place of a finger into a number and shows that number by the anchors of the fill and
 * the knob. Presses and drags both pass through Follow to SetValue, which clamps, redraws and then
 * tells the listeners. Share goes the other way, from number to place.
 */
#include "engine/UI/Widgets/Slider.h"

#include "engine/Core/Describe.h"
#include "engine/UI/PointerEvents.h"

namespace Engine {

float Slider::Allowed(float value) const {
    // Clamp needs its ends in order. A reversed range shrinks to its minimum: from 5 to 2, each
    // value becomes 5.
    return Clamp(value, _minimum, std::max(_minimum, _maximum));
}

void Slider::SetValue(float value) {
    value = Allowed(value);
    if (value == _value) return;
    _value = value;
    Show();
    changed(value);
}

void Slider::SetRange(float minimum, float maximum) {
    _minimum = minimum;
    _maximum = maximum;
    // SetValue stops early when the value still fits, though its share is another now: 5 is half
    // of 0 to 10, but a quarter of 0 to 20. So Show is called here as well.
    SetValue(_value);
    Show();
}

float Slider::Share() const {
    return _maximum > _minimum ? Clamp01((_value - _minimum) / (_maximum - _minimum)) : 0;
}

void Slider::OnCreated() {
    _value = Allowed(_value);
    Show();
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(PointerEvent& event) {
    Follow(event);
}

// The knob runs in its parent's rectangle, which may be shorter than the bar.
void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable()) return;
    const SceneObject* track = _knob != nullptr && _knob->Parent() != nullptr ? _knob->Parent() : &Owner();
    const UIRect* rect = track->GetRect();
    if (rect == nullptr || rect->Size().x <= 0) return;
    const Rect area = rect->LocalRect();
    const Vector3 place = track->ToLocal(PointerEvents::ToWorld(*track, event.position));
    // With a range of 10 to 20 and a track from -50 that is 200 wide, a touch at 0 gives a share
    // of 0.25 and the value 12.5.
    SetValue(_minimum + (_maximum - _minimum) * Clamp01((place.x - area.x) / area.width));
}

void Slider::Show() {
    const float share = Share();
    if (UIRect* fill = _fill != nullptr ? _fill->GetRect() : nullptr)
        fill->SetAnchorMax({share, fill->AnchorMax().y});
    if (UIRect* knob = _knob != nullptr ? _knob->GetRect() : nullptr) {
        knob->SetAnchorMin({share, knob->AnchorMin().y});
        knob->SetAnchorMax({share, knob->AnchorMax().y});
    }
}

DESCRIBE(Slider) {
    Field<&Self::_minimum>("min");
    Field<&Self::_maximum>("max");
    Field<&Self::_value>("value");
    Field<&Self::_fill>("fill");
    Field<&Self::_knob>("knob");
    Field<&Self::changed>();
    Operation<&Self::SetValue>();
}

}
