#pragma once
#include "engine/View/Layered.h"

namespace Engine {

class Text;

// Shows the text of its object in the world instead of on a canvas. The text is set into the object's
// rectangle, or round its origin where it has none.
class WorldText : public Layered {
    DESCRIBED(WorldText, Layered)
public:
    void Draw(Painter& painter, const Camera* camera) override;

private:
    Ref<Text> _text;
};

}
