#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class Toggle;

// Sees to it that at most one of its toggles is on, which the player can't switch off: tabs, choices. They name it; it
// owns none of them.
class ToggleGroup : public Component {
    DESCRIBED(ToggleGroup, Component)
private:
    friend class Toggle;
    std::vector<Toggle*> Toggles() const; // the active ones
    void Join(Toggle& toggle);
    bool MaySwitchOff(const Toggle& toggle) const;
    void SwitchOffOthers(const Toggle& toggle);

    std::vector<Ref<Toggle>> _toggles;
};

}
