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

}
