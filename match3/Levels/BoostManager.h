#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

// Places the boosts that the player took into the level.
class BoostManager : public Component {
    DESCRIBED(BoostManager, Component)
public:
    static BoostManager* Instance() { return _instance.Get(); }
    virtual void DoDelayedBoosts() = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<BoostManager> _instance;
};

}
