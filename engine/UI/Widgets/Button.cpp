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

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) Click();
}

DESCRIBE(Button) {
    Field<&Self::click>();
    Field<&Self::_sound>("sound");
    Operation<&Self::Click>();
}

}
