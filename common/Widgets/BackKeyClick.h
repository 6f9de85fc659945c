#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Marks the button on its object as the way back. Whoever reads the back key presses it.
class BackKeyClick : public Component {
    DESCRIBED(BackKeyClick, Component)
public:
    // Clicks the one that a finger could reach now. False when all are covered or switched off.
    static bool PressReachable();
    bool IsReachable() const;
};

}
