#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

// The bar with the player's consumables. A level may do without.
class PowerupManager : public Component {
    DESCRIBED(PowerupManager, Component)
public:
    static PowerupManager* Instance() { return _instance.Get(); }
    virtual void ToggleAllSelectables(bool interactable, bool force) = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<PowerupManager> _instance;
};

}
