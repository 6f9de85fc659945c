#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class Container;

// Says what the app's container holds. It stands on a root of the first scene and is asked once, before any
// hook of that scene has run; the container is built right after it.
class Installer : public Component {
    DESCRIBED(Installer, Component)
public:
    virtual void InstallBindings(Container& container) = 0;

    // Builds the app's container if these roots bring the first installer, and injects them once it is built.
    static void Prepare(const std::vector<SceneObject*>& roots);
};

}
