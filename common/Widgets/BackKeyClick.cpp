/*
 * Lets the back key act as a tap on whichever marked button is in reach. PressReachable gathers
 * the marked buttons and clicks the first that passes IsReachable, which tests the screen as a
 * finger would.
 */
#include "common/Widgets/BackKeyClick.h"

#include "engine/Core/Describe.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

bool BackKeyClick::IsReachable() const {
    const Button* button = GetComponent<Button>();
    if (button == nullptr || !button->IsInteractable()) return false;
    const Vector3 middle = Owner().World().Point(Owner().GetRect()->LocalRect().Center());
    // Whatever lies foremost at the button's middle must belong to this object. A popup that
    // covers the middle therefore takes the button out of reach.
    const SceneObject* foremost = UnderFinger::At(PointerEvents::ToScreen(Owner(), middle));
    return foremost != nullptr && foremost->IsChildOf(Owner());
}

bool BackKeyClick::PressReachable() {
    const std::vector<BackKeyClick*> all = World::FindAll<BackKeyClick>();
    // At most one button is clicked for a key press, even if several are in reach.
    const auto reachable = std::ranges::find_if(all, &BackKeyClick::IsReachable);
    if (reachable == all.end()) return false;
    (*reachable)->GetComponent<Button>()->Click();
    return true;
}

DESCRIBE(BackKeyClick) {}

}
