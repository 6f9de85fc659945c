/*
 * Makes a reward's icon from its template, fits it to a slot and runs its life on screen. Showing,
 * hiding and shimmering are animator triggers, and what has to wait for their end hangs on the
 * state handler's exit listeners. Animator, handler, flourish, sparkles, glow and flight
 * controller may each be missing, and the methods test for them. A flight ends in the same landing
 * steps whether or not the icon could really fly.
 */
#include "common/Events/Rewards/BaseEventRewardIcon.h"

#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Flourishes/UIFlourish.h"
#include "common/Flourishes/UIParticleFactory.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Rewards/Cargo.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Effects/Effect.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

const BaseEventRewardIcon* BaseEventRewardIcon::TemplateOf(const EventRewardParameter& reward) {
    const EventRewardIconDictionaryDataAsset* icons = EventRewardIconDictionaryDataAsset::Current();
    // No dictionary, no entry for the reward and an entry without a template all come out as null,
    // which the Create methods pass on to their callers.
    const EventRewardIconParameter* entry =
        icons != nullptr ? icons->GetRewardIconParameter(reward) : nullptr;
    return entry != nullptr ? entry->RewardIconTemplate.Get() : nullptr;
}

BaseEventRewardIcon* BaseEventRewardIcon::CreateUnscaled(const EventRewardParameter& reward,
                                                         SceneObject& parent, bool showText) {
    const BaseEventRewardIcon* source = TemplateOf(reward);
    if (source == nullptr) return nullptr;
    BaseEventRewardIcon* icon = Instantiate(*source, &parent);
    icon->SetIcon(reward, showText);
    return icon;
}

BaseEventRewardIcon* BaseEventRewardIcon::Create(const EventRewardParameter& reward, SceneObject& slot,
                                                 bool showText) {
    BaseEventRewardIcon* icon = CreateUnscaled(reward, slot, showText);
    if (icon != nullptr) icon->FitInto(slot);
    return icon;
}

BaseEventRewardIcon* BaseEventRewardIcon::CreateInRow(const EventRewardParameter& reward, SceneObject& row,
                                                      Vector2 size, bool showText) {
    // Asked before the slot is made, so that a reward without an icon leaves no empty holder in
    // the row.
    if (TemplateOf(reward) == nullptr) return nullptr;
    SceneObject* slot = SceneObject::Create("GridRewardHolder", &row);
    slot->MakeRect().SetSizeDelta(size);
    return Create(reward, *slot, showText);
}

void BaseEventRewardIcon::OnCreated() {
    if (_showDescriptionButton != nullptr) _showDescriptionButton->SetInteractable(false);
    if (_showDescriptionImage != nullptr) _showDescriptionImage->SetEnabled(false);
    // The glow outlasts HideIcon and goes only when the hiding animation has ended. This listener
    // is what turns it off.
    SetIconHiddenCallback([this] {
        if (_backGlowObject != nullptr) _backGlowObject->SetActive(false);
    });
}

const Sprite* BaseEventRewardIcon::RewardSprite() const {
    return _rewardImage != nullptr ? _rewardImage->GetSprite() : nullptr;
}

void BaseEventRewardIcon::OnIconPress() {
    Log::Error("ICON PRESS");
}

// ---- coming and going

// The latest wish counts: one that the animator has not got to yet is forgotten.
void BaseEventRewardIcon::Trigger(const std::string& trigger) {
    if (_rewardIconAnimator == nullptr) return;
    // A shimmer leaves a waiting show or hide alone. The other three cancel each other: a hide
    // asked for right after a show resets the show's trigger, so that only the hide is left.
    if (trigger != _shimmerIconTrigger) {
        for (const std::string* other : {&_showIconTrigger, &_hideIconTrigger, &_immediatelyHideIconTrigger})
            _rewardIconAnimator->ResetTrigger(*other);
    }
    _rewardIconAnimator->SetTrigger(trigger);
}

void BaseEventRewardIcon::ShowIcon(bool doFlourish, IdleSparkleType idleSparkleType) {
    const bool both = idleSparkleType == IdleSparkleType::GLOW_AND_SPARKLE;
    // GLOW lights the back glow only, SPARKLE plays the particles only, GLOW_AND_SPARKLE does both
    // and NONE neither.
    if ((both || idleSparkleType == IdleSparkleType::GLOW) && _backGlowObject != nullptr)
        _backGlowObject->SetActive(true);
    if (both || idleSparkleType == IdleSparkleType::SPARKLE) PlaySparkles();
    Trigger(_showIconTrigger);
    if (doFlourish && _flourishController != nullptr) _flourishController->Play(true, true);
}

void BaseEventRewardIcon::HideIcon(bool doFlourish) {
    // The sparkles are stopped but kept, and PlaySparkles starts the same instance again.
    if (_activeIdleSparkles != nullptr) _activeIdleSparkles->UIParticle()->Stop();
    Trigger(_hideIconTrigger);
    if (doFlourish && _flourishController != nullptr) _flourishController->Play(true, true);
}

void BaseEventRewardIcon::ImmediatelyHideIcon() {
    Trigger(_immediatelyHideIconTrigger);
}

void BaseEventRewardIcon::HideAndDestroy() {
    // Without a handler nobody would report the end of the hiding, so the icon goes at once.
    if (_rewardIconAnimatorStateHandler == nullptr) return Owner().Destroy();
    // Set before the hiding starts, so that its end can't be missed.
    SetIconHiddenCallback([this] { Owner().Destroy(); });
    HideIcon(false);
}

void BaseEventRewardIcon::Shimmer() {
    PlaySparkles();
    Trigger(_shimmerIconTrigger);
}

void BaseEventRewardIcon::PlaySparkles() {
    if (_idleSparklesTemplate == nullptr || _particlesForegroundParent == nullptr) return;
    // Made at the first use and then played again, so repeated shimmers don't pile up particle
    // objects.
    if (_activeIdleSparkles == nullptr)
        _activeIdleSparkles = UIParticleFactory::Instance()->CreateSingleInstance(*_particlesForegroundParent,
                                                                                  *_idleSparklesTemplate);
    _activeIdleSparkles->Play();
}

void BaseEventRewardIcon::SetIconShownCallback(Action action) {
    // The enum's values serve as the handler's state numbers, so they must stay in step with how
    // the states are numbered there. Without a handler the action is dropped and never called.
    if (_rewardIconAnimatorStateHandler != nullptr)
        _rewardIconAnimatorStateHandler->AddListenerExit(int(AnimatorStates::ShowEventRewardIcon),
                                                         std::move(action));
}

void BaseEventRewardIcon::SetIconHiddenCallback(Action action) {
    if (_rewardIconAnimatorStateHandler != nullptr)
        _rewardIconAnimatorStateHandler->AddListenerExit(int(AnimatorStates::HideEventRewardIcon),
                                                         std::move(action));
}

// ---- size and flight

void BaseEventRewardIcon::SetIconScale(float width, float height) {
    const Vector2 own = Owner().GetRect()->Size();
    // The shorter side of the box decides. An icon of 180 by 180 in a box of 200 by 100 is scaled
    // by 100 / 180, about 0.56; in one of 90 by 120 by 90 / 180 = 0.5. The icon's own size is the
    // divisor and must not be zero.
    const float scale = width > height ? height / own.y : width / own.x;
    Owner().SetLocalScale({scale, scale, 1});
}

void BaseEventRewardIcon::FitInto(const SceneObject& slot) {
    // A slot without a rectangle has no size to fit, so the icon keeps its scale.
    if (const UIRect* rect = slot.GetRect()) SetIconScale(rect->Size().x, rect->Size().y);
}

void BaseEventRewardIcon::SetParticleParent(SceneObject* target) {
    if (_flourishController != nullptr) _flourishController->SetParticleParent(target);
}

void BaseEventRewardIcon::FlipVisual() {
    SceneObject& picture = _rewardImage->Owner();
    // Mirrors the present scale, so a second call turns the picture back. It needs _rewardImage,
    // which is not tested here.
    picture.SetLocalScale(picture.LocalScale() * Vector3(-1, 1, 1));
}

void BaseEventRewardIcon::PlaySfx() {
    SoundManager::TryPlay(REWARD_COLLECTED_SOUND_ID);
}

void BaseEventRewardIcon::BeginFlyToEndPoint(SceneObject* dest, Action completeAction,
                                             std::optional<float> newSpeed) {
    Fly(dest, std::move(completeAction), newSpeed, PlaySfx);
}

void BaseEventRewardIcon::Fly(SceneObject* dest, Action completeAction, std::optional<float> newSpeed,
                              Action playSound) {
    // Holds all it needs by value and nothing of the icon, because it may run when the icon is
    // already gone. The cargo is taken from the reward now, at the start of the flight.
    const auto land = [cargo = Cargo(_rewardParameters), playSound = std::move(playSound),
                       completeAction = std::move(completeAction)] {
        // The cargo lands before the menu updates its values to the totals, so that they include
        // it. The caller's action comes last and may be empty; playSound may not.
        cargo.Land();
        if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->UpdateHUDValuesToTotal();
        playSound();
        if (completeAction) completeAction();
    };
    // With no controller or no destination the icon hides, but the reward still lands, and the
    // caller's action runs before this returns.
    if (_flyToTargetController == nullptr || dest == nullptr) {
        HideAndDestroy();
        return land();
    }
    _flyToTargetController->InitAndControlScale(dest, _flyToTargetDestScale, newSpeed);
    // Set before the start, so that even a very short flight finds it in place.
    _flyToTargetController->SetCompleteCallback(land);
    _flyToTargetController->StartAnimation();
}

// _activeIdleSparkles, _slotParent and _rewardParameters are not described: they are filled while
// the game runs, not by the template.
DESCRIBE(BaseEventRewardIcon) {
    Field<&Self::_rewardImage>();
    Field<&Self::_showDescriptionButton>();
    Field<&Self::_showDescriptionImage>();
    Field<&Self::_rewardIconAnimator>();
    Field<&Self::_rewardIconAnimatorStateHandler>();
    Field<&Self::_showIconTrigger>();
    Field<&Self::_hideIconTrigger>();
    Field<&Self::_immediatelyHideIconTrigger>();
    Field<&Self::_shimmerIconTrigger>();
    Field<&Self::_flourishController>();
    Field<&Self::_idleSparklesTemplate>();
    Field<&Self::_particlesForegroundParent>();
    Field<&Self::_backGlowObject>();
    Field<&Self::_flyToTargetController>();
    Field<&Self::_flyToTargetDestScale>();
    Operation<&Self::OnIconPress>();
}

}
