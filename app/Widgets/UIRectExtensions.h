#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/SceneObject.h"

namespace Snorb {

// Rectangles of widgets in the world, whatever canvas they lie on.
class UIRectExtensions {
public:
    // Upright around its centre, even where the widget is turned.
    static Rect WorldRect(const SceneObject& element);
    // Edges that only touch do not overlap. With allowInverse a negative size counts as the positive one.
    static bool Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse = false);
};

}
