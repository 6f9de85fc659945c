#pragma once
#include "engine/UI/Graphic.h"

namespace Engine {

// Blurs what lies behind its rectangle, as far as it was drawn before. Its colour is laid over the blurred
// picture, as strongly as its alpha says.
class BackdropBlur : public Graphic {
    DESCRIBED(BackdropBlur, Graphic)
public:
    BackdropBlur() { color = {1, 1, 1, 0.004f}; }

    float Strength() const { return _strength; } // 0 to 1
    void SetStrength(float strength) { _strength = strength; }

    void Draw(Painter& painter, Color visible) override;
    static bool IsAnyActive();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float _strength = 1;
};

}
