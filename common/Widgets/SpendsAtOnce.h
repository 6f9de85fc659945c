#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Math.h"
#include "engine/Scene/Component.h"

namespace Common {

// On a button that spends something with one tap, or gives it up for good. Its screen may open under a finger that goes on
// tapping, and its list may still bring it there: it takes none until the player can have read what it says, and has seen
// where it stands. With a price it also outwaits a finger that taps on and on: that one means what mostly comes there, such as
// "Continue". Who was merely early has it with his next tap.
class SpendsAtOnce : public Component {
    DESCRIBED(SpendsAtOnce, Component)
protected:
    void OnFrame() override;

private:
    bool IsTappedInVain() const;

    bool _hasPrice = false;
    Vector2 _place;
    uint64_t _movedAt = 0, _tappedAt = 0;
};

}
