#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Common {

// On a button that spends something with one tap, or gives it up for good: it takes no finger in the first 0.75 s after its
// screen, or the button itself, has appeared. A swipe over it is no tap.
class SpendsAtOnce : public Component, public PressHandler, public FingerDelay {
    DESCRIBED(SpendsAtOnce, Component)
protected:
    void OnEnabled() override;
    uint64_t TakesFingersFrom() const override;
    void OnPointerUp(PointerEvent& event) override;

private:
    uint64_t _appearedAt = 0; // step
};

}
