#pragma once
#include "engine/Core/Math.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// One finger on the screen, as it is in this step. Places are units of the virtual screen.
struct Touch {
    int id = 0; // the smallest number that no other finger has; the mouse is 0
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;
    Vector2 delta;    // since the last step
    uint64_t met = 0; // the id of what lay under it in the picture that the player has touched; 0: the world
    uint64_t metAt = 0; // the last step before it was made

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

}
