#include "common/Transitions/FadingBackground.h"

#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"

namespace Common {

void FadingBackground::Begin(Color target) {
    _fade.Stop();
    _fade = StartRoutine(Fade(target));
}

Routine FadingBackground::Fade(Color target) {
    Image& image = *GetComponent<Image>();
    return Tween(_duration, Easing::Linear, [&image, start = image.GetColor(), target](float share) {
        image.SetColor(Lerp(start, target, share));
    });
}

DESCRIBE(FadingBackground) {
    Field("_fadeInTargetColor", &Self::_fadeInTargetColor);
    Field("_fadeOutTargetColor", &Self::_fadeOutTargetColor);
    Field("_duration", &Self::_duration);
    Operation("FadeIn", &Self::FadeIn);
    Operation("FadeOut", &Self::FadeOut);
}

}
