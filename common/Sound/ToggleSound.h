#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Toggle;
}

namespace Common {

// Plays one sound when its toggle goes on and another when it goes off.
class ToggleSound : public Component {
    DESCRIBED(ToggleSound, Component)
protected:
    void OnCreated() override;

private:
    void OnChanged(bool isOn);

    Ref<Toggle> _toggle; // left out: the one on the same object
    std::string _selectedSoundId, _deselectedSoundId;
    bool _wasOn = false;
};

}
