#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// A component that the boot may have to wait for. It is ready from the start unless a subclass says
// otherwise.
class InitializableSceneComponent : public Component {
    DESCRIBED(InitializableSceneComponent, Component)
public:
    virtual bool Initialized() { return true; }
};

}
