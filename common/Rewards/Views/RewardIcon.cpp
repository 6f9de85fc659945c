/*
 * Drives the icon of one reward through animator triggers and adds sparkles, a glow and a flourish
 * where those are set. Init stores the reward and then lets the subclass fill in its text or
 * picture through InitInternal. The amount icons read the stored reward again each time they
 * write, so Init must come before ShowCount. Hiding only starts the animation; the glow goes out
 * later, through a listener on the animator's state.
 */
#include "common/Rewards/Views/RewardIcon.h"

#include "common/Flights/FlyToUISimple.h"
#include "common/Flourishes/UIFlourish.h"
#include "common/Rewards/LivesReward.h"
#include "common/Rewards/QuantityReward.h"
#include "common/Rewards/Views/RewardTimeSuffixes.h"
#include "common/Styles/IconManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Effects/Effect.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void RewardIcon::Init(std::shared_ptr<Common::Reward> reward) {
    // Stored before InitInternal runs, because AmountRewardIcon reads it through Reward() and not
    // from the argument. It must not be null, as it is dereferenced next.
    _reward = std::move(reward);
    InitInternal(*_reward);
}

// ---- its place

void RewardIcon::SetSize(Vector2 size) {
    Owner().MakeRect().SetSizeDelta(size);
}
void RewardIcon::SetPosition(Vector2 position) {
    Owner().MakeRect().SetAnchoredPosition(position);
}

void RewardIcon::SetParent(SceneObject& parent) {
    Owner().SetParent(&parent, Placement::Reset);
    UIRect& rect = Owner().MakeRect();
    // Anchors in opposite corners with no size of its own stretch the icon over the parent, also
    // when the parent changes its size later.
    rect.SetAnchorMin({0, 0});
    rect.SetAnchorMax({1, 1});
    rect.SetSizeDelta({0, 0});
    rect.SetAnchoredPosition({0, 0});
}

void RewardIcon::FlyTo(SceneObject& destination, std::function<void(RewardIcon&)> completion) {
    // Each call adds a flight component of its own. If the icon is destroyed on the way, the
    // completion is not called.
    Owner().AddComponent<FlyToUISimple>()->Init(
        destination,
        [self = Ref(this), completion = std::move(completion)] {
            if (self != nullptr && completion) completion(*self);
        },
        true);
}

// ---- how it comes and goes

void RewardIcon::ShowIcon(bool doFlourish, SparkleType sparkleType) {
    // The values are compared one by one and not as bits, so a new combined type has to be added
    // to both tests.
    const bool glows = sparkleType == SparkleType::GLOW || sparkleType == SparkleType::GLOW_AND_SPARKLE;
    const bool sparkles = sparkleType == SparkleType::SPARKLE || sparkleType == SparkleType::GLOW_AND_SPARKLE;
    // The other types don't switch off a glow that is already on.
    if (glows && _backGlow != nullptr) _backGlow->SetActive(true);
    if (sparkles) PlaySparkles();
    _animator->SetTrigger(_showTrigger);
    Flourish(doFlourish);
}

void RewardIcon::HideIcon(bool doFlourish) {
    if (_backGlow != nullptr && _backGlow->ActiveSelf()) {
        // It shines until the icon has begun to go.
        _animatorStateHandler->RemoveListenerExit(1, this, &RewardIcon::EndGlow);
        // With the removal before it, hiding twice before state 1 is left still leaves one
        // listener.
        _animatorStateHandler->AddListenerExit(1, this, &RewardIcon::EndGlow);
    }
    // The effect is stopped but kept, and PlaySparkles uses it again.
    if (_activeSparkles != nullptr) _activeSparkles->Stop();
    _animator->SetTrigger(_hideTrigger);
    Flourish(doFlourish);
}

void RewardIcon::EndGlow() {
    if (_backGlow != nullptr) _backGlow->SetActive(false);
    _animatorStateHandler->RemoveListenerExit(1, this, &RewardIcon::EndGlow); // the next glow is another one
}

// Sets the trigger and nothing else: the glow and the sparkles stay as they are.
void RewardIcon::ImmediatelyHideIcon() {
    _animator->SetTrigger(_immediateHideTrigger);
}

void RewardIcon::Shimmer() {
    PlaySparkles();
    _animator->SetTrigger(_shimmerTrigger);
}

void RewardIcon::PlaySparkles() {
    if (_sparklesTemplate == nullptr || _particlesForegroundParent == nullptr) return;
    // Made at the first use and then kept; a new one is made only if that one has been destroyed.
    if (_activeSparkles == nullptr)
        _activeSparkles = Instantiate(*_sparklesTemplate, _particlesForegroundParent.Get());
    _activeSparkles->Play();
}

void RewardIcon::Flourish(bool wanted) {
    // Without a controller a wanted flourish is simply left out.
    if (UIFlourish* flourish = wanted ? _flourishController.Get() : nullptr) flourish->Play(true, true);
}

// ---- the kinds

void AmountRewardIcon::WriteAmount() {
    if (_amountText != nullptr) _amountText->SetText(ToText(Amount(), "N0"));
}

// Writes the number anew before showing it, since the quantity may have changed since Init.
void AmountRewardIcon::ShowCount() {
    if (_amountText == nullptr) return;
    WriteAmount();
    _amountText->Owner().SetActive(true);
}

const Type& CoinsRewardIcon::GetRewardType() const {
    return CoinsReward::StaticType;
}
int CoinsRewardIcon::Amount() const {
    // The result of the cast is used unchecked, so the icon must have been given a CoinsReward.
    return As<CoinsReward>(Reward().get())->Quantity;
}
const Type& LivesRewardIcon::GetRewardType() const {
    return LivesReward::StaticType;
}
int LivesRewardIcon::Amount() const {
    // As with coins, the reward must be a LivesReward.
    return As<LivesReward>(Reward().get())->Quantity;
}
const Type& InfiniteLivesRewardIcon::GetRewardType() const {
    return InfiniteLivesReward::StaticType;
}
void InfiniteLivesRewardIcon::InitInternal(const Common::Reward& reward) {
    // The cast doesn't check the class, so only an InfiniteLivesReward may come here. Parts of a
    // minute are dropped: 90 seconds count as 1 minute.
    const int minutes = static_cast<const InfiniteLivesReward&>(reward).TimeSpan.GetWholeMinutes();
    if (_timeText != nullptr) _timeText->SetText(RewardTimeSuffixes().TextOf(minutes));
}

const Type& ExtraMaxLivesRewardIcon::GetRewardType() const {
    return ExtraMaxLivesReward::StaticType;
}
const Type& ChestRewardIcon::GetRewardType() const {
    return ChestReward::StaticType;
}

void ChestRewardIcon::InitInternal(const Common::Reward& reward) {
    // The class is checked here, and a reward of another kind leaves the picture alone.
    const ChestReward* chest = IsA<ChestReward>(reward) ? static_cast<const ChestReward*>(&reward) : nullptr;
    if (chest != nullptr) IconManager::TrySetIcon(_image, chest->GetDisplayKey());
}

void QuantityRewardIcon::InitInternal(const Common::Reward& reward) {
    if (_countText == nullptr) return;
    const QuantityReward* quantity =
        IsA<QuantityReward>(reward) ? static_cast<const QuantityReward*>(&reward) : nullptr;
    // A quantity of 5 is written out; a quantity of 1, or a reward that isn't a QuantityReward,
    // hides the text.
    const bool areSeveral = quantity != nullptr && quantity->Quantity > 1;
    if (areSeveral) _countText->SetText(ToText(quantity->Quantity, "N0"));
    // Set in both cases, so an icon that is initialised again doesn't keep showing an older count.
    _countText->Owner().SetActive(areSeveral);
}

void QuantityRewardIcon::HideText() {
    if (_countText != nullptr) _countText->Owner().SetActive(false);
}

DESCRIBE(RewardIcon) {
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_showTrigger>();
    Field<&Self::_hideTrigger>();
    Field<&Self::_immediateHideTrigger>();
    Field<&Self::_shimmerTrigger>();
    Field<&Self::_flourishController>();
    Field<&Self::_sparklesTemplate>();
    Field<&Self::_backGlow>();
    Field<&Self::_particlesForegroundParent>();
}
DESCRIBE(AmountRewardIcon) {
    Field<&Self::_amountText>();
}
DESCRIBE(CoinsRewardIcon) {}
DESCRIBE(LivesRewardIcon) {}
DESCRIBE(InfiniteLivesRewardIcon) {
    Field<&Self::_timeText>();
}
DESCRIBE(ExtraMaxLivesRewardIcon) {}
DESCRIBE(ChestRewardIcon) {
    Field<&Self::_image>();
}
DESCRIBE(QuantityRewardIcon) {
    Field<&Self::_countText>();
}

}
