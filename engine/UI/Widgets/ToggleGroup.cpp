/*
 * Remembers the toggles that have joined and switches off the rest when one goes on. Toggles that
 * now name another group stay in the list, but Toggles() passes over them.
 */
#include "engine/UI/Widgets/ToggleGroup.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Toggle.h"

namespace Engine {

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> toggles;
    for (const Ref<Toggle>& toggle : _toggles) {
        if (toggle != nullptr && toggle->Group() == this && toggle->IsActiveAndEnabled())
            toggles.push_back(toggle);
    }
    return toggles;
}

void ToggleGroup::Join(Toggle& toggle) {
    // Joining again moves a toggle to the end instead of listing it twice.
    std::erase_if(_toggles, [&](const Ref<Toggle>& other) { return other == nullptr || other == &toggle; });
    _toggles.push_back(&toggle);
    if (toggle.IsOn()) SwitchOffOthers(toggle);
}

bool ToggleGroup::MaySwitchOff(const Toggle& toggle) const {
    const std::vector<Toggle*> toggles = Toggles();
    return std::any_of(toggles.begin(), toggles.end(),
                       [&](const Toggle* t) { return t != &toggle && t->IsOn(); });
}

void ToggleGroup::SwitchOffOthers(const Toggle& toggle) {
    // Toggles() returns a list of its own, so _toggles may change while SetOn calls listeners.
    for (const Ref<Toggle> other : Toggles()) {
        if (other != nullptr && other != &toggle) other->SetOn(false);
    }
}

DESCRIBE(ToggleGroup) {}

}
