/*
 * Switches between states and updates the current one. The list of states serves the lookup by
 * type; SetState with a pointer does not check that the state is in it.
 */
#include "common/States/StateMachine.h"

#include "engine/Core/Describe.h"

namespace Common {

void StateMachine::OnCreated() {
    if (!_findStatesAtCreation) return;
    const std::vector<State*> found = GetComponentsInChildren<State>();
    _allStates.assign(found.begin(), found.end());
}

void StateMachine::OnStarted() {
    // A state that somebody set before the start is kept, and the initial one is then not entered.
    if (_initialState != nullptr && _currentState == nullptr) SetState(_initialState);
}

void StateMachine::OnFrame() {
    if (State* state = _currentState) state->OnStateUpdate();
}

void StateMachine::SetState(State* state) {
    const Ref<State> next = state; // the exit may destroy it
    if (State* current = _currentState) current->OnExit();
    // Changes between the two calls, so OnExit still sees the old state as current and OnEnter
    // already sees the new one. If the exit destroyed the new state, the machine is left without
    // one.
    _currentState = next;
    if (State* entered = next) entered->OnEnter();
}

DESCRIBE(StateMachine) {
    Field<&Self::_allStates>();
    Field<&Self::_initialState>();
    Field<&Self::_findStatesAtCreation>();
}

}
