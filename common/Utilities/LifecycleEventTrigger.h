#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Common {

// Lets content act when an object comes and when it goes.
class LifecycleEventTrigger : public Component {
    DESCRIBED(LifecycleEventTrigger, Component)
public:
    Event<>& StartEvent() { return _startEvent; } // before the object's first frame
    Event<>& DestroyEvent() { return _destroyEvent; }

protected:
    void OnStarted() override { _startEvent(); }
    void OnDestroyed() override { _destroyEvent(); }

private:
    Event<> _startEvent, _destroyEvent;
};

}
