#pragma once
#include "engine/Scene/SceneObject.h"
#include "engine/Tasks/Routine.h"

namespace Engine {

// A piece of behaviour on a scene object. The object owns it. Subclasses override the hooks they need; a class that
// overrides none of the per-frame hooks costs nothing per frame.
//
// Created and enabled run inside the call that makes or activates the object, before the caller's next line: first all
// created hooks of a copy or scene, then all enabled ones. Started runs as the next step begins, before the
// component's own first step. What is inactive from birth is created when it is first activated, but may be called
// before that.
class Component : public Object {
    DESCRIBED(Component, Object)
public:
    SceneObject& Owner() const { return *_owner; }
    const std::string& Name() const { return _owner->Name(); }

    // The component's own switch. Its routines and subscriptions go on while it is off.
    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return _running; }
    // Destroys the component alone; its object stays.
    void Destroy();

    template <class T>
    T* AddComponent() {
        return _owner->AddComponent<T>();
    }
    template <class T>
    T* GetComponent() const {
        return _owner->GetComponent<T>();
    }
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const {
        return _owner->GetComponentInChildren<T>(includeInactive);
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
        return _owner->GetComponentsInChildren<T>(includeInactive);
    }
    template <class T>
    T* GetComponentInParent() const {
        return _owner->GetComponentInParent<T>();
    }

    // The routine ends with this component or when its object is deactivated.
    RoutineHandle StartRoutine(Routine routine);
    void StopAllRoutines();

protected:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStarted() {}
    virtual void OnFrame() {}       // once a step, in order of creation
    virtual void OnAnimate() {}     // after the frame's routines: animators and effects move on
    virtual void OnLateFrame() {}   // when everything has moved
    virtual void OnRectChanged() {} // the own rectangle has a new size
    virtual void OnBeforeDraw() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {} // siblings can still be reached
    virtual void OnAppPaused(bool paused) {}
    virtual void OnAppFocused(bool focused) {}
    virtual void OnAppQuit() {}

private:
    friend class Copier;
    friend class ObjectLoader;
    friend class SceneObject;
    friend class World;

    void Create();
    void SetRunning(bool running);

    SceneObject* _owner = nullptr;
    uint64_t _order = 0; // of creation
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _destroyed = false;
};

template <class T, class Visit>
bool SceneObject::VisitComponents(bool includeInactive, const Visit& visit) const {
    if (!includeInactive && !_activeSelf) return false;
    for (Component* component : _components) {
        T* found = As<T>(component);
        if (found != nullptr && visit(found)) return true;
    }
    for (const SceneObject* child : _children) {
        if (child->VisitComponents<T>(includeInactive, visit)) return true;
    }
    return false;
}

template <class T>
T* SceneObject::GetComponent() const {
    for (Component* component : _components) {
        if (T* found = As<T>(component)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponents() const {
    std::vector<T*> all;
    for (Component* component : _components) {
        if (T* found = As<T>(component)) all.push_back(found);
    }
    return all;
}

template <class T>
T* SceneObject::GetComponentInChildren(bool includeInactive) const {
    T* first = nullptr;
    VisitComponents<T>(includeInactive, [&](T* found) {
        first = found;
        return true;
    });
    return first;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(bool includeInactive) const {
    std::vector<T*> all;
    VisitComponents<T>(includeInactive, [&](T* found) {
        all.push_back(found);
        return false;
    });
    return all;
}

template <class T>
T* SceneObject::GetComponentInParent() const {
    for (const SceneObject* object = this; object != nullptr; object = object->_parent) {
        if (T* found = object->GetComponent<T>()) return found;
    }
    return nullptr;
}

}
