#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

// Begins its animator's first state somewhere in the middle, so that several of a kind don't move in step. It
// draws nothing from the game's random numbers.
class ScatteredStart : public Component {
    DESCRIBED(ScatteredStart, Component)
protected:
    void OnStarted() override;
};

}
