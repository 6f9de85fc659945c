#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Common {

// Lets content act when an object comes and when it goes.
class LifecycleEventTrigger : public Component {
    DESCRIBED(LifecycleEventTrigger, Component)
public:
    Event<> start; // before the object's first frame
    Event<> destroy;

protected:
    void OnStarted() override { start(); }
    void OnDestroyed() override { destroy(); }
};

}
