#pragma once
#include "engine/UI/Graphic.h"

namespace Engine {

// Stops touches without showing anything: a large place to press round a small picture, the gaps of a list
// that is swiped, the screen behind a list that closes on a tap beside it.
class TouchArea : public Graphic {
    DESCRIBED(TouchArea, Graphic)
public:
    TouchArea() { touchTarget = true; }
    void Draw(Painter& painter, Color visible) override {}
};

}
