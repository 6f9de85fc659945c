#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Canvas.h"

namespace Common {

// The length in which flying widgets count their speeds and dips: 100 units of the canvas they lie on,
// whether that is laid on the screen or stands before a camera. Things of the world count in its own units.
inline float FlightUnit(const SceneObject& object) {
    Canvas* canvas = object.GetComponentInParent<Canvas>();
    return canvas != nullptr ? canvas->RootCanvas().Owner().WorldScale().x * canvas->ReferencePixelsPerUnit()
                             : 1;
}

}
