#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

// Lets jelly spread. Only levels whose scene has it know jelly.
class JellyManager : public Component {
    DESCRIBED(JellyManager, Component)
public:
    static JellyManager* Instance() { return _instance.Get(); }
    virtual void Init() = 0; // the board is built

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<JellyManager> _instance;
};

}
