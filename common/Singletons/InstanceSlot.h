#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"

namespace Common {

// Holds the one instance of a component class that is no SceneSingleton. The class chooses its rule when it
// is created:
//
//   static LoadingManager* Instance() { return _instance.Get(); }         // none where there is none
//   void OnCreated() override { if (!_instance.TakeOrDestroy(*this)) return; ... }
//   static inline InstanceSlot<LoadingManager> _instance;
//
// An instance that is destroyed leaves the slot by itself.
template <class T>
class InstanceSlot {
public:
    T* Get() const { return *_instance; }

    // The first wins; a later one destroys its own object and answers false.
    bool TakeOrDestroy(T& component) {
        if (Take(component)) return true;
        component.Owner().Destroy();
        return false;
    }
    // The first wins; a later one lives on without being the instance and answers false.
    bool Take(T& component) {
        if (*_instance != nullptr && *_instance != &component) return false;
        *_instance = &component;
        return true;
    }
    // The latest wins.
    void Replace(T& component) { *_instance = &component; }

private:
    AppStatic<Ref<T>> _instance;
};

}
