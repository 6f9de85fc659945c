#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Common {

void BringManagers(const char* blueprint);

// Holds a manager that is there from the boot to the end of the run, so that nobody asks whether it is. The boot scene
// brings it by the template that is named here; where only a part of the game runs, the first question does.
//
//   static PopupManager* Instance() { return _instance.Get(); }
//   void OnCreated() override { if (!_instance.Take(*this)) return; ... }
//   static inline LastingSlot<PopupManager> _instance{"Boot/Popups"};
template <class T>
class LastingSlot {
public:
    explicit LastingSlot(const char* blueprint) : _blueprint(blueprint) {}

    T* Get() const {
        if (_slot.Get() == nullptr) BringManagers(_blueprint);
        return _slot.Get();
    }
    // None before it was brought.
    T* Find() const { return _slot.Get(); }
    // The first wins; a later one destroys its own object and answers false.
    bool Take(T& component) {
        if (!_slot.TakeOrDestroy(component)) return false;
        component.Owner().KeepAcrossScenes();
        return true;
    }
    // The latest wins.
    void Replace(T& component) {
        _slot.Replace(component);
        component.Owner().KeepAcrossScenes();
    }

private:
    const char* _blueprint;
    InstanceSlot<T> _slot;
};

}
