#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// On a button that spends something with one tap, or gives it up for good. Its screen may open under a finger that goes on
// tapping, so it takes none until the player can have read what it says.
class SpendsAtOnce : public Component {
    DESCRIBED(SpendsAtOnce, Component)
protected:
    void OnFrame() override;
};

}
