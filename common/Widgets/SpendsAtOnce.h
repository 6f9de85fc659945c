#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Common {

// On a button that spends something with one tap, or gives it up for good. Its screen may open under a finger that goes on
// tapping, its list may still bring it there, and a tap may just have closed what lay over it: it takes no finger until the
// player can have read what it says, and has seen where it stands. With a price it also outwaits a finger that taps on and
// on, however long: that one means what mostly comes there, such as "Continue", or is a child's. Who was merely early has it
// as soon as he pauses. A swipe over it is no tap: it was meant for the board, or for the offers beside it.
class SpendsAtOnce : public Component, public PressHandler {
    DESCRIBED(SpendsAtOnce, Component)
protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnPointerUp(PointerEvent& event) override;

private:
    enum class Tap { None, InVain, OnCover };
    Tap TapAbove() const; // where the button lies, as long as the finger is down, but not on it

    bool _hasPrice = false;
    Vector2 _place;
    uint64_t _movedAt = 0, _tappedAt = 0, _uncoveredAt = 0;
};

}
