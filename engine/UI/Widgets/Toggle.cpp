/*
 * Holds a state that is on or off and shows it by two objects, one for each state, and by a
 * sliding knob. Clicks go through SetOn, which asks the group before switching off and tells the
 * listeners last. The group takes part only while the toggle is active and enabled.
 */
#include "engine/UI/Widgets/Toggle.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/ToggleGroup.h"

namespace Engine {

void Toggle::OnCreated() {
    Show();
}

void Toggle::OnEnabled() {
    Selectable::OnEnabled();
    // A whole step covers the way between the anchors 0 and 1, so the knob doesn't slide when the
    // toggle appears.
    MoveKnob(1);
    if (_group != nullptr) _group->Join(*this);
}

ToggleGroup* Toggle::Group() const {
    return _group;
}

void Toggle::SetGroup(ToggleGroup* group) {
    _group = group;
    if (group != nullptr && IsActiveAndEnabled()) group->Join(*this);
}

void Toggle::SetOn(bool on) {
    if (on == _isOn) return;
    if (!on && _group != nullptr && IsActiveAndEnabled() && !_group->MaySwitchOff(*this)) return;
    // Set before the others are switched off: MaySwitchOff lets them go only because it finds this
    // one on.
    _isOn = on;
    Show();
    if (on && _group != nullptr && IsActiveAndEnabled()) _group->SwitchOffOthers(*this);
    changed(on);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) SetOn(!_isOn);
}

void Toggle::Show() {
    if (_shownWhenOn != nullptr) _shownWhenOn->SetActive(_isOn);
    if (_shownWhenOff != nullptr) _shownWhenOff->SetActive(!_isOn);
}

void Toggle::OnAnimate() {
    Selectable::OnAnimate();
    MoveKnob(0.15f);
}

void Toggle::MoveKnob(float step) {
    UIRect* rect = _knob != nullptr ? _knob->GetRect() : nullptr;
    if (rect == nullptr) return;
    const float place = MoveTowards(rect->AnchorMin().x, _isOn ? 1 : 0, step);
    rect->SetAnchorMin({place, rect->AnchorMin().y});
    rect->SetAnchorMax({place, rect->AnchorMax().y});
}

DESCRIBE(Toggle) {
    Field<&Self::_isOn>("on");
    Field<&Self::_group>("group");
    Field<&Self::_shownWhenOn>("shownWhenOn");
    Field<&Self::_shownWhenOff>("shownWhenOff");
    Field<&Self::_knob>("knob");
    Field<&Self::changed>();
    Operation<&Self::SetOn>();
}

}
