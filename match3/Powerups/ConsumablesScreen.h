#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

class Consumable;

// What lies over the board while the player aims a consumable. A level may do without.
class ConsumablesScreen : public Component {
    DESCRIBED(ConsumablesScreen, Component)
public:
    static ConsumablesScreen* Instance() { return _instance.Get(); }
    virtual void Show(Consumable& consumable) = 0;
    virtual void Hide() = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<ConsumablesScreen> _instance;
};

}
