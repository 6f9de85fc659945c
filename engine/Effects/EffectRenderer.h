#pragma once
#include "engine/View/Layered.h"

namespace Engine {

// Shows the effects of its object and of all below it in the world, in tree order and in one place of the
// order of drawing. On a canvas it does nothing: there effects are drawn like any graphic, so one template
// serves both.
class EffectRenderer : public Layered {
    DESCRIBED(EffectRenderer, Layered)
public:
    void Draw(Painter& painter, const Camera* camera) override;
};

}
