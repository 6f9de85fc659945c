#pragma once
#include "engine/Core/Math.h"

#include <optional>

namespace Engine {

class Selectable;

// What the mouse rests on while it presses nothing. Only for the eye: that widget lifts a little, and the
// window shows a hand.
class MousePointer {
public:
    // A place of the screen; none while there is no mouse over it. Answers whether something can be pressed there.
    static bool PointAt(std::optional<Vector2> place);
    static bool IsOver(const Selectable& widget);
};

}
