#pragma once
#include "engine/Core/AppStatic.h"

namespace Engine {

// The keyboard that a phone lays over the lower part of its screen. Whoever runs the app on one says how high
// it is, in units of the screen; on a desk it stays at 0.
class ScreenKeyboard {
public:
    static bool IsVisible() { return *_height > 0; }
    static float Height() { return *_height; }
    static void SetHeight(float height) { *_height = height; }

private:
    static inline AppStatic<float> _height;
};

}
