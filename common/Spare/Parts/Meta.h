#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Base of the view that a main menu lays round its pages. The latest one counts.
class Meta : public Component {
    DESCRIBED(Meta, Component)
public:
    static Meta* Instance() { return _instance.Get(); }

    virtual void ShowUI() = 0;
    virtual void HideUI() = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<Meta> _instance;
};

}
