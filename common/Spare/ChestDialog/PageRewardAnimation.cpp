/*
 * Plays the collecting of a reward icon. The manager searches its overrides and then its defaults
 * for a template, copies it and runs the copy, which keeps the icon and its reward and may start a
 * flight that reports back through callbacks. A run that reaches its end raises completed and then
 * destroys its own object, also when no flight could be started, so listeners are told either way.
 * Coins are also counted in a cache of ProgressionHandler while they are in the air.
 */
#include "common/Spare/ChestDialog/PageRewardAnimation.h"

#include "common/Flourishes/UIFlourish.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Rewards/LivesReward.h"
#include "common/Rewards/QuantityReward.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"

namespace Common {

void PageRewardAnimation::Run(RewardIcon& icon, const std::string& key, SceneObject* parent) {
    _icon = &icon;
    // Both fields are set first, because RunInternal may read the reward through Reward().
    _reward = icon.Reward();
    RunInternal(icon, key, parent);
}

bool PageRewardAnimation::IsFor(const RewardIcon& icon) const {
    // An icon without a reward fits no list here, which leaves it to the default animation.
    return icon.Reward() != nullptr && std::find(_rewardTypes.begin(), _rewardTypes.end(),
                                                 icon.Reward()->GetRewardType()) != _rewardTypes.end();
}

void PageRewardAnimation::OnComplete() {
    completed(_reward.get());
}

// ---- coins

const Type& CoinRewardAnimation::GetRewardType() const {
    return CoinsReward::StaticType;
}

void CoinRewardAnimation::RunInternal(RewardIcon& icon, const std::string& key, SceneObject* parent) {
    const CoinsReward* coins = As<CoinsReward>(Reward().get());
    RewardUIManager* flights = RewardUIManager::Instance();
    if (coins == nullptr) return Finish();
    _onTheirWay = coins->Quantity;
    // Added as a whole and taken out piece by piece: of 100 coins, an arrival of 30 leaves 70 here
    // and in _onTheirWay.
    ProgressionHandler::Instance()->AddToCoinCache(_onTheirWay);
    RewardUIManager::CoinFlight flight{.rewardParent = parent, .showText = true};
    // The flight may outlast this object, so its callbacks hold a Ref and do nothing once it is
    // gone.
    flight.onCoinCollect = [self = Ref(this)](int amount) {
        if (self != nullptr) self->OnCoinsArrived(amount);
    };
    flight.onComplete = [self = Ref(this)] {
        if (self != nullptr) self->Finish();
    };
    if (flights != nullptr && flights->SpawnCoinReward(key, _onTheirWay, std::move(flight)) != nullptr)
        return;
    // No flight was made, so all coins arrive at once and the cache is settled just as after a
    // flight.
    OnCoinsArrived(_onTheirWay);
    Finish();
}

void CoinRewardAnimation::OnCoinsArrived(int amount) {
    _onTheirWay -= amount;
    ProgressionHandler::Instance()->RemoveFromCoinCache(amount);
    if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->AddToCoinText(amount, false);
    ProgressionHandler::Instance()->OnCoinAnimationComplete(amount);
}

void CoinRewardAnimation::Finish() {
    OnComplete();
    Owner().Destroy();
}

void CoinRewardAnimation::OnDestroyed() {
    // After a full run nothing is left to remove. Destroyed with 70 of 100 coins still under way,
    // it takes those 70 out of the cache.
    if (_onTheirWay > 0) ProgressionHandler::Instance()->RemoveFromCoinCache(_onTheirWay);
}

// ---- lives

const Type& InfiniteLivesRewardAnimation::GetRewardType() const {
    return InfiniteLivesReward::StaticType;
}

void InfiniteLivesRewardAnimation::RunInternal(RewardIcon& icon, const std::string& key,
                                               SceneObject* parent) {
    constexpr auto Lives = RewardUIManager::RewardType::LIVES;
    const InfiniteLivesReward* lives = As<InfiniteLivesReward>(Reward().get());
    RewardUIManager* flights = RewardUIManager::Instance();
    const auto onArrived = [self = Ref(this)] {
        if (self == nullptr) return;
        self->OnComplete();
        self->Owner().Destroy();
        // Runs after Destroy, and so uses nothing of this object.
        if (MenuFlourishes* tabs = MenuFlourishes::Instance()) tabs->ShowFlourish(0);
    };
    if (lives != nullptr && flights != nullptr) {
        flights->SpawnReward(key, Lives, lives->TimeSpan.GetWholeMinutes(),
                             {.rewardParent = parent, .onComplete = onArrived});
    }
    // Where nothing will fly there is no callback to wait for, so the end is called by hand.
    if (lives == nullptr || flights == nullptr || !flights->HasReward(key, Lives)) onArrived();
}

const Type& LivesRewardAnimation::GetRewardType() const {
    return LivesReward::StaticType;
}

void LivesRewardAnimation::RunInternal(RewardIcon&, const std::string&, SceneObject*) {
    OnComplete();
    Owner().Destroy();
}

// ---- which one

PageRewardAnimation* PageRewardAnimations::GetAnimation(const RewardIcon& icon) const {
    for (PageRewardAnimation* animation : _animations) {
        if (animation != nullptr && animation->IsFor(icon)) return animation;
    }
    return _defaultAnimation;
}

PageRewardAnimation* PageRewardAnimationsManager::GetRewardAnimation(const RewardIcon& icon) const {
    if (_animationOverrides != nullptr) {
        // A default inside the overrides also counts as an answer, so setting one there keeps
        // _defaultAnimations from being asked.
        if (PageRewardAnimation* animation = _animationOverrides->GetAnimation(icon)) return animation;
    }
    return _defaultAnimations != nullptr ? _defaultAnimations->GetAnimation(icon) : nullptr;
}

void PageRewardAnimationsManager::Run(RewardIcon& icon) const {
    if (const PageRewardAnimation* animation = GetRewardAnimation(icon)) {
        // The template itself is not run; the copy runs with an empty key and no parent.
        Instantiate(*animation)->Run(icon);
    } else {
        Log::Error("Can't find reward animation for: " + icon.GetRewardType().FullName());
    }
}

DESCRIBE(PageRewardAnimation) {
    Field<&Self::completed>();
    Field<&Self::parentTransform>("_parentTransform");
    Field<&Self::_rewardTypes>();
}
DESCRIBE(CoinRewardAnimation) {}
DESCRIBE(InfiniteLivesRewardAnimation) {}
DESCRIBE(LivesRewardAnimation) {}
DESCRIBE(PageRewardAnimations) {
    Field<&Self::_defaultAnimation>();
    Field<&Self::_animations>();
}
DESCRIBE(PageRewardAnimationsManager) {
    Field<&Self::_defaultAnimations>();
    Field<&Self::_animationOverrides>();
    Field<&Self::_rewardsCanvas>();
}

}
