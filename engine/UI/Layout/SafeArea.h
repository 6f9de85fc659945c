#pragma once
#include "engine/UI/Layout/Layout.h"

namespace Engine {

// Keeps its rectangle inside the part of the screen that no notch, rounded corner or system bar covers. It
// stands on a direct child of the canvas.
class SafeArea : public Layout {
    DESCRIBED(SafeArea, Layout)
protected:
    void OnEnabled() override;
    void Run(Axis axis) override;

private:
    bool _keepsTop = true, _keepsBottom = true; // else it runs to the very edge there
};

}
