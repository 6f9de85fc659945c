#pragma once
#include "engine/Core/Math.h"

#include <optional>

namespace Engine {

class SceneObject;
class Selectable;

// What the mouse rests on while it presses nothing: that widget lifts a little, the window shows a hand, and what
// moves by itself waits.
class MousePointer {
public:
    // A place of the screen; none while there is no mouse over it. Answers whether something can be pressed there.
    static bool PointAt(std::optional<Vector2> place);
    static std::optional<Vector2> Place(); // that was pointed at last
    static bool IsOver(const Selectable& widget);
    static bool IsWithin(const SceneObject& object); // on a widget there
};

}
