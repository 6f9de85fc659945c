#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Plays a sound when its object appears.
class PlaySFXWhenEnabled : public Component {
    DESCRIBED(PlaySFXWhenEnabled, Component)
protected:
    void OnEnabled() override;

private:
    std::string _sfxID;
};

}
