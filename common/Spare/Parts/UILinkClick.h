#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {
class Button;
}

namespace Common {

// Makes the links in the text on its object act. Each link, in their order, clicks one button, which needs no
// look of its own.
class UILinkClick : public Component, public PressHandler {
    DESCRIBED(UILinkClick, Component)
public:
    void OnPointerUp(PointerEvent& event) override;

private:
    std::vector<Ref<Button>> _onClickEvents;
};

}
