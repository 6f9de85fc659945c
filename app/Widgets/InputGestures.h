#pragma once

namespace Snorb {

// Which way a finger is going.
class InputGestures {
public:
    // Degrees between the drag and straight up, from 0 to 180.
    static float Angle(float dx, float dy);
    // Whether it runs across a vertical strip, so nearer the horizontal; a drag too short to tell does too.
    static bool VerticalDrag(float dx, float dy);
};

}
