#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

// Scales the canvas on its object so that a sheet of the reference size fits the screen: by its width (match
// 0), by its height (1), or by something between. Canvases without one count in units of the screen.
class CanvasScaler : public Component {
    DESCRIBED(CanvasScaler, Component)
protected:
    void OnEnabled() override { Apply(); }
    void OnFrame() override { Apply(); }
    void OnDisabled() override;
    virtual float Factor() const;

    Vector2 reference{1080, 1920};
    float match = 1;

private:
    void Apply();
};

}
