#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Shows and hides parts of a screen that its template need not have.
class SceneObjectUtility {
public:
    static void SetSceneObjectActive(SceneObject* object, bool active) {
        if (object != nullptr && object->ActiveSelf() != active) object->SetActive(active);
    }
    static void SetSceneObjectActive(const Component* component, bool active) {
        if (component != nullptr) SetSceneObjectActive(&component->Owner(), active);
    }
    static void SetSceneObjectsActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
        for (SceneObject* object : objects) SetSceneObjectActive(object, active);
    }
};

// Rectangles of widgets in the world, whatever canvas they lie on.
class UIRectExtensions {
public:
    // Upright around its centre, even where the widget is turned.
    static Rect WorldRect(const SceneObject& element);
    // Edges that only touch do not overlap. With allowInverse a negative size counts as the positive one.
    static bool Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse = false);
};

class InputGestures {
public:
    // Degrees between the drag and straight up, from 0 to 180.
    static float Angle(float dx, float dy);
    // Whether it runs across a vertical strip, so nearer the horizontal; a drag too short to tell does too.
    static bool VerticalDrag(float dx, float dy);
};

}
