/*
 * Answers a press of the back key with a click, if the button can be used and is foremost at its
 * middle.
 */
#include "common/UI/BackKeyClick.h"

#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/UI/Button.h"
#include "engine/UI/PointerEvents.h"

namespace Common {

void BackKeyClick::OnFrame() {
    if (!Input::WentDown(Key::Back)) return;
    Button* button = GetComponent<Button>();
    if (button == nullptr || !button->IsInteractable()) return;
    const Vector3 middle = Owner().World().Point(Owner().GetRect()->LocalRect().Center());
    const SceneObject* foremost = PointerEvents::ObjectAt(PointerEvents::ToScreen(Owner(), middle));
    if (foremost == nullptr || !foremost->IsChildOf(Owner())) return;
    // The key is spent before the click, so that a button which the click brings up does not take
    // the same press.
    Input::Consume(Key::Back);
    button->Click();
}

DESCRIBE(BackKeyClick) {}

}
