#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

class StateMachine;

// One state of a StateMachine. It stands on the machine's object or below it, and does its per-frame work in
// OnStateUpdate, which is called only while it is the current state.
class State : public Component {
    DESCRIBED(State, Component)
public:
    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;
    virtual void OnStateUpdate() = 0;

protected:
    Ref<StateMachine> _stateMachine; // set by content
};

}
