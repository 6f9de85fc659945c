#pragma once
#include "engine/Core/Event.h"
#include "engine/UI/Selectable.h"

namespace Engine {

// Calls its listeners when the player taps it. A click that code raises counts whether the button is
// interactable or not.
class Button : public Selectable, public ClickHandler {
    DESCRIBED(Button, Selectable)
public:
    Event<> click;

    void Click() { click(); }
    void OnPointerClick(PointerEvent& event) override;
};

}
