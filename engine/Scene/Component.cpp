/*
 * Takes a component through creation, running, stopping and destruction. Each state flag changes
 * before its hook is called, so a hook that calls back in finds the new state and nothing runs
 * twice.
 */
#include "engine/Scene/Component.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Tasks/Routines.h"

namespace Engine {

void Component::Create() {
    if (_destroyed || std::exchange(_created, true)) return;
    OnCreated();
}

void Component::SetRunning(bool running) {
    if (_running == running || _destroyed) return;
    _running = running;
    if (running) {
        World::Run(*this);
        OnEnabled();
    } else {
        World::Stop(*this);
        OnDisabled();
    }
}

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    // Before creation only the switch is remembered.
    if (_created) SetRunning(enabled && _owner->IsActive());
}

void Component::Destroy() {
    if (_destroyed || _owner->IsDestroyed()) return;
    if (_created) {
        // A running component thus hears OnDisabled before OnDestroyed.
        SetRunning(false);
        if (_destroyed) return; // the hook came here, too, or has destroyed the object
        _destroyed = true;
        OnDestroyed();
    }
    // One that was never created comes straight here, without hooks.
    _destroyed = true;
    StopAllRoutines();
    Forget();
    std::erase(_owner->_components, this);
    SceneObject::_treeVersion++;
    // Freed later, since a hook or routine of this component may still be on the call stack.
    World::FreeLater(*this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
    if (_destroyed || _owner->IsDestroyed()) return {}; // nobody would stop it before the memory is freed
    return Routines::Start(Id(), std::move(routine));
}

void Component::StopAllRoutines() {
    Routines::StopAll(Id());
}

DESCRIBE(Component) {}

}
