/*
 * Leads a tap to Click, which first announces the sound through one event shared by all buttons
 * and then calls the listeners.
 */
#include "engine/UI/Widgets/Button.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"

namespace Engine {

Event<const std::string&>& Button::Sounded() {
    static AppStatic<Event<const std::string&>> sounded;
    return *sounded;
}

void Button::Click() {
    if (!_sound.empty()) Sounded()(_sound);
    (click.IsEmpty() ? unheardClick : click)();
}

void Button::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    event.countsEach = _countsEach;
}

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) Click();
}

DESCRIBE(Button) {
    Field<&Self::click>();
    Field<&Self::_sound>("sound");
    Field<&Self::_countsEach>("countsEach");
    Operation<&Self::Click>();
}

}
