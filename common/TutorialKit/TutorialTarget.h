#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

#include <string_view>

namespace Common {

// How a tutorial names an object: by its name, or by a path from any object above it, "Boosters/Booster#2". "#2" at its
// end is the second child of that name. A copy at its head answers to its template's name.
struct TutorialTarget {
    // The first that is active; none where there is none.
    static SceneObject* Find(std::string_view path);
    // The target, active or not, if the path begins at this object.
    static SceneObject* From(SceneObject& first, std::string_view path);
};

// Lies on a control while nothing else can be touched: neither finger nor wheel moves its list, and a finger that slips
// there presses it.
class TutorialHold : public Component, public DragHandler, public WheelHandler {
    DESCRIBED(TutorialHold, Component)
    void OnPotentialDrag(PointerEvent& event) override { event.dragTarget = nullptr; }
};

}
