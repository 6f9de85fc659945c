#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"

namespace Match3 {

// The heartbeat of the board: once a frame, when everything has moved, it handles what matched by itself,
// then reshuffles a board without moves or lets the hints go on. A cascade is nothing but this, repeated.
class Automatcher : public Component {
    DESCRIBED(Automatcher, Component)
public:
    static Automatcher* Instance() { return _instance.Get(); }

    void Run();
    bool ShouldWaitForLargerMatches() const;
    Event<> PostRun; // after every pass, also of one that found nothing

protected:
    void OnCreated() override { _instance.Replace(*this); }
    void OnLateFrame() override;

private:
    static inline InstanceSlot<Automatcher> _instance;
    int SHUFFLE_ATTEMPTS = 100;
};

}
