#pragma once
#include "engine/Core/Math.h"

namespace Engine {

// The virtual screen: 1920 units high, at least 1080 wide, with the origin in its lower left corner. Touches,
// overlay canvases and cameras count in its units. It has a size without a window, too.
class Screen {
public:
    static Vector2 Size();
    static void SetSize(Vector2 size);
    // The part that no notch or rounded corner covers, in shares of the screen.
    static Rect SafeArea();
    static void SetSafeArea(Rect shares);
};

}
