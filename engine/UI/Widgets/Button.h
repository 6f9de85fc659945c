#pragma once
#include "engine/Core/Event.h"
#include "engine/UI/Widgets/Selectable.h"

namespace Engine {

// Makes its sound and calls its listeners when the player taps it. A click that code raises counts whether the
// button is interactable or not.
class Button : public Selectable, public ClickHandler {
    DESCRIBED(Button, Selectable)
public:
    Event<> click;
    // Stands in for `click` as long as nobody listens to that.
    Event<> unheardClick;
    // Whoever plays the game's sounds hears here which one a button makes.
    static Event<const std::string&>& Sounded();

    void SetSound(std::string id) { _sound = std::move(id); }
    void Click();
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;

private:
    bool _countsEach = false;            // steps through something: three quick clicks are three steps
    std::string _sound = "button_click"; // empty: silent
};

}
