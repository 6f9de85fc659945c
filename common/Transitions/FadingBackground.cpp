/*
 * Fades an image to a target colour at an even pace, starting from the colour it has when the fade
 * is set up.
 */
#include "common/Transitions/FadingBackground.h"

#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"

namespace Common {

void FadingBackground::Begin(Color target) {
    // Two fades at once would both write the colour, so the running one ends first.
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
    Field<&Self::_fadeInTargetColor>();
    Field<&Self::_fadeOutTargetColor>();
    Field<&Self::_duration>();
    Operation<&Self::FadeIn>();
    Operation<&Self::FadeOut>();
}

}
