#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Takes the image on its object from whatever colour it has to one of two.
class FadingBackground : public Component {
    DESCRIBED(FadingBackground, Component)
public:
    void FadeIn() { Begin(_fadeInTargetColor); }
    void FadeOut() { Begin(_fadeOutTargetColor); }
    bool IsFading() const { return _fade.IsRunning(); }

private:
    void Begin(Color target);
    Routine Fade(Color target);

    Color _fadeInTargetColor, _fadeOutTargetColor;
    float _duration = 0;
    RoutineHandle _fade;
};

}
