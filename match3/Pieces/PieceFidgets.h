#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Component.h"

namespace Match3 {

// Lets single pieces at rest hop now and then, so that the board never looks frozen. It changes nothing in the game.
class PieceFidgets : public Component {
    DESCRIBED(PieceFidgets, Component)
protected:
    void OnFrame() override;

private:
    float _pause = 0.8f; // seconds between two hops, on average
    float _wait = 2;
    RandomSource _random{1}; // of its own: what is only seen must not change what falls on the board
};

}
