/*
 * Plays the feedback of widgets: an animator trigger, a sound and particles under a chosen parent.
 * UIFlourish leaves its particles to UIParticleFactory, which pools them by parent, and takes that
 * pool away when it is destroyed. MenuFlourishes picks a flourish by the number of its tab, and
 * AnimateAndParticleFlourishUI makes its copies directly, without a pool.
 */
#include "common/Flourishes/UIFlourish.h"

#include "common/Flourishes/UIParticleFactory.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

void UIFlourish::Play(bool isPooled, bool playAnimation) {
    if (playAnimation) PlayAnimation();
    SoundManager::TryPlayIfSet(_soundId);
    UIParticleFactory& factory = *UIParticleFactory::Instance();
    // Asked only after trigger and sound, so a flourish without particles still has those two.
    if (_uiParticleTemplate == nullptr || _particlesParent == nullptr) return;
    if (isPooled) {
        factory.CreatePooledAndPlay(*_particlesParent, *_uiParticleTemplate, _poolLimit, _restartForRepeat);
    } else {
        factory.CreateSingleInstance(*_particlesParent, *_uiParticleTemplate);
    }
}

void UIFlourish::PlayAnimation() {
    if (_animator != nullptr && !_animationPlayName.empty()) _animator->SetTrigger(_animationPlayName);
}

void UIFlourish::SetParticleParent(SceneObject* target) {
    if (target != nullptr) _particlesParent = target;
}

void UIFlourish::HideAllParticles() {
    // This switches off the parent itself, with whatever else lies under it, and Play does not
    // switch it on again.
    if (_particlesParent != nullptr) _particlesParent->SetActive(false);
}

void UIFlourish::OnDestroyed() {
    // Only the entry of the present parent goes. One left behind by SetParticleParent stays until
    // the factory finds that parent gone.
    if (_particlesParent != nullptr) UIParticleFactory::Instance()->RemoveParent(*_particlesParent);
}

UIFlourish* MenuFlourishes::GetFlourish(int tabIndex) const {
    const auto tab = std::ranges::find(_tabs, tabIndex, &MenuTab::TabIndex);
    // With two entries for one tab number the first counts; a tab whose Flourish is not set gives
    // null as well.
    return tab != _tabs.end() ? tab->Flourish.Get() : nullptr;
}

void MenuFlourishes::ShowFlourish(int tabIndex) const {
    if (UIFlourish* flourish = GetFlourish(tabIndex)) flourish->Play(true, true);
}

void AnimateAndParticleFlourishUI::Play() {
    if (_animator != nullptr) _animator->SetTrigger(_animationStartTriggerName);
    if (_effectsTemplate != nullptr && _particlesParent != nullptr)
        Instantiate(*_effectsTemplate, {.parent = _particlesParent});
}

void AnimateAndParticleFlourishUI::SetParticleParent(SceneObject* target) {
    if (target != nullptr) _particlesParent = target;
}

DESCRIBE(UIFlourish) {
    Field<&Self::_animator>();
    Field<&Self::_animationPlayName>();
    Field<&Self::_particlesParent>();
    Field<&Self::_uiParticleTemplate>();
    Field<&Self::_poolLimit>();
    Field<&Self::_restartForRepeat>();
    Field<&Self::_soundId>();
    // PlayAll stands in under the name Play because the public method takes arguments.
    Operation<&Self::PlayAll>("Play");
}
DESCRIBE(MenuTab) {
    Field<&Self::TabIndex>();
    Field<&Self::Flourish>();
}
DESCRIBE(MenuFlourishes) {
    Field<&Self::_tabs>();
}
DESCRIBE(AnimateAndParticleFlourishUI) {
    Field<&Self::_effectsTemplate>();
    Field<&Self::_particlesParent>();
    Field<&Self::_animator>();
    Field<&Self::_animationStartTriggerName>();
    Operation<&Self::Play>();
}

}
