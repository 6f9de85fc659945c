#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Plays a sound when its object goes away.
class PlaySFXWhenDestroyed : public Component {
    DESCRIBED(PlaySFXWhenDestroyed, Component)
protected:
    void OnDestroyed() override;

private:
    std::string _sfxID;
};

}
