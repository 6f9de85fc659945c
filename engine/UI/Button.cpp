#include "engine/UI/Button.h"

#include "engine/Core/Describe.h"

namespace Engine {

void Button::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) Click();
}

DESCRIBE(Button) {
    Field("click", &Self::click);
    Operation("Click", &Self::Click);
}

}
