#pragma once
#include "common/States/State.h"
#include "engine/Core/Log.h"

namespace Common {

// Keeps exactly one of its states current: a switch exits the old one, then enters the new one, and each
// frame updates the current one alone. It has no state until its first frame, unless somebody switches it
// earlier.
class StateMachine : public Component {
    DESCRIBED(StateMachine, Component)
public:
    State* CurrentState() const { return _currentState; }

    // The current state itself is exited and entered again; none leaves the machine without a state.
    virtual void SetState(State* state);

    // The first state that is a T, or none.
    template <class T>
    T* GetState() const {
        for (State* state : _allStates) {
            if (T* found = As<T>(state)) return found;
        }
        return nullptr;
    }

    template <class T>
    void SetState() {
        if (T* state = GetState<T>()) {
            SetState(state);
        } else {
            Log::Error("StateMachine cannot find state: " + T::StaticType.FullName());
        }
    }

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    std::vector<Ref<State>> _allStates;
    Ref<State> _initialState;
    bool _findStatesAtCreation = false; // all active ones here and below, instead of a list in the content
    Ref<State> _currentState;
};

}
