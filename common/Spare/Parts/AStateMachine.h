#pragma once
#include "common/Namespaces.h"

namespace Common {

class AStateMachine;

// One state of an AStateMachine.
class AState {
public:
    virtual ~AState() = default;

    // Where the state goes when it leaves by itself.
    virtual AState* DefaultNextState() const = 0;
    virtual void Exit();
    virtual void OnEnter() = 0;
    virtual void OnExit() {}
    virtual void OnUpdate() {}

    AStateMachine* Machine = nullptr; // set by the machine
};

// A state machine without a scene, for plain objects. Its owner holds the states, outlives it, and calls
// OnUpdate.
class AStateMachine {
public:
    AStateMachine(std::vector<AState*> allStates, AState& initialState) : AllStates(std::move(allStates)) {
        for (AState* state : AllStates) state->Machine = this;
        initialState.Machine = this;
        AStateMachine::SetState(&initialState);
    }
    virtual ~AStateMachine() = default;
    AStateMachine(const AStateMachine&) = delete; // the states know their machine
    AStateMachine& operator=(const AStateMachine&) = delete;

    AState* CurrentState() const { return _currentState; }

    virtual void OnUpdate() {
        if (_currentState != nullptr) _currentState->OnUpdate();
    }

    virtual void SetState(AState* state) {
        if (_currentState != nullptr) _currentState->OnExit();
        _currentState = state;
        if (state != nullptr) state->OnEnter();
    }

    template <class T>
    T* GetState() const {
        for (AState* state : AllStates) {
            if (T* found = dynamic_cast<T*>(state)) return found;
        }
        return nullptr;
    }

    // Goes through all states that are a T, in their order, and stays in the last.
    template <class T>
    void SetState() {
        for (AState* state : std::vector(AllStates)) {
            if (dynamic_cast<T*>(state) != nullptr) SetState(state);
        }
    }

    const std::vector<AState*> AllStates;

protected:
    AState* _currentState = nullptr;
};

inline void AState::Exit() {
    Machine->SetState(DefaultNextState());
}

}
