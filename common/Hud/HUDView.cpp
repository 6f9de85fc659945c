/*
 * Shared behaviour of the top bar widgets: an animator trigger with a particle effect, a number
 * with its label, and the layers of the profile picture. Counters call Show, which keeps the
 * number, writes it and flourishes on request.
 */
#include "common/Hud/HUDView.h"

#include "common/Flourishes/UIParticleFactory.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void HUDView::Pulse(bool isPooled) {
    // Comes before the particle check, so a widget without particles still animates.
    if (_animator != nullptr) _animator->SetTrigger(PULSE);
    UIParticleFactory& factory = *UIParticleFactory::Instance();
    if (_particleParent == nullptr || _uiParticleTemplate == nullptr) return;
    if (isPooled) {
        // The pooled way holds repeated arrivals to PARTICLE_LIMIT, while the other branch makes
        // one instance for a single event.
        factory.CreatePooledAndPlay(*_particleParent, *_uiParticleTemplate, PARTICLE_LIMIT, false);
    } else {
        factory.CreateSingleInstance(*_particleParent, *_uiParticleTemplate);
    }
}

void CounterHUDView::Show(int number, bool animate) {
    // Kept even when there is no label, since subclasses calculate from Shown().
    _shown = number;
    if (_label != nullptr) _label->SetText(ToText(number, "N0"));
    if (animate) Flourish();
}

void ProfileHUDView::SetProfileIcon(const Sprite* avatar, const Sprite* frame, const Sprite* backing) {
    const auto show = [](Image* image, const Sprite* sprite) {
        if (image != nullptr && sprite != nullptr) image->SetSprite(sprite);
    };
    show(_avatarImage, avatar);
    show(_frameImage, frame);
    show(_backingImage, backing);
}

DESCRIBE(HUDView) {
    Field<&Self::_particleParent>();
    Field<&Self::_uiParticleTemplate>();
    Field<&Self::_animator>();
    Operation<&Self::Flourish>();
}
DESCRIBE(CounterHUDView) {}
DESCRIBE(ProfileHUDView) {
    Field<&Self::_backingImage>();
    Field<&Self::_avatarImage>();
    Field<&Self::_frameImage>();
    Operation<&Self::OnButtonPress>();
}

}
