/*
 * Shows an event score that grows in steps and then flies off. Setup works back from the full
 * score to the plain one, and the three Add methods undo that in a fixed order: advert, event
 * bonus, multiplier. Each builds on the number the last one left, and starts the flight when no
 * later step is due.
 */
#include "app/Rewards/Icons/EventProgressRewardIcon.h"

#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

using AdBonus = EventProgressAdReward::BonusType;

void EventProgressRewardIcon::Setup(SceneObject* flyToTarget, int scoreToAdd, int bonus,
                                    bool multiplierActive, const BaseEventOrganizer* eventOrganizer) {
    const EventProgressAdReward::Bonus& advert = EventProgressAdReward::State();
    _multiplierActive = multiplierActive;
    _fullScore = scoreToAdd;
    _eventBonus = bonus;
    _flyToTarget = flyToTarget;
    animating = true;

    // The steps in reverse. Full score 100, multiplier on, bonus 10: 50 - 10 = 40, and an advert
    // that multiplies by 2 leaves 20. Forward again: 40, 50, 100.
    int plain = (multiplierActive ? scoreToAdd / 2 : scoreToAdd) - bonus;
    if (advert.bonusType == AdBonus::MULTIPLY)
        plain = advert.bonusAmount != 0 ? plain / advert.bonusAmount : 0;
    if (advert.bonusType == AdBonus::ADD) plain -= advert.bonusAmount;
    ShowScore(plain);
    _bonusText->SetText(std::to_string(bonus));
    _eventProgressAdsBonusText->SetText(advert.rewardString);
    if (eventOrganizer != nullptr)
        SetIconSprite(EventGoalIconDictionaryDataAsset::PictureOf(*eventOrganizer));

    _rewardIconAnimator->SetBool(_multiplierActiveAnimatorBool, multiplierActive);
    _rewardIconAnimator->SetInteger(_eventBonusAnimatorInteger, bonus);
    _rewardIconAnimator->SetBool("EventProgressionAdsBonusActive", advert.bonusType != AdBonus::NONE);
    // The trigger comes last, so that the animator has all three values when it fires.
    _rewardIconAnimator->SetTrigger(_eventBonusAnimatorShowTrigger);
}

void EventProgressRewardIcon::ShowScore(int score) {
    _scoreToAdd = score;
    _amountText->SetText(std::to_string(score));
}

void EventProgressRewardIcon::AddEventProgressionAdsBonus() {
    // Read afresh, not kept from Setup: the advert's state must stay the same in between, or the
    // sum won't come out.
    const EventProgressAdReward::Bonus& advert = EventProgressAdReward::State();
    if (advert.bonusType == AdBonus::MULTIPLY) ShowScore(_scoreToAdd * advert.bonusAmount);
    if (advert.bonusType == AdBonus::ADD) ShowScore(_scoreToAdd + advert.bonusAmount);
    if (!_multiplierActive && _eventBonus < 1) BeginFlyTo();
}

void EventProgressRewardIcon::AddEventBonus() {
    ShowScore(_scoreToAdd + _eventBonus);
    if (!_multiplierActive) BeginFlyTo();
}

void EventProgressRewardIcon::AddMultiplier() {
    // Takes the stored score and doesn't double: 101 was halved to 50, and doubling would give
    // 100.
    if (_multiplierActive) ShowScore(_fullScore);
    BeginFlyTo();
}

void EventProgressRewardIcon::BeginFlyTo() {
    // Several steps may ask for the flight; only the first request counts.
    if (std::exchange(_isFlying, true)) return;
    BeginFlyToEndPoint(_flyToTarget, [self = Ref(this)] {
        if (self != nullptr) self->animating = false;
    });
}

DESCRIBE(EventProgressRewardIcon) {
    Field<&Self::_bonusText>();
    Field<&Self::_eventProgressAdsBonusText>();
    Field<&Self::_multiplierActiveAnimatorBool>();
    Field<&Self::_eventBonusAnimatorInteger>();
    Field<&Self::_eventBonusAnimatorShowTrigger>();
    Operation<&Self::AddEventProgressionAdsBonus>();
    Operation<&Self::AddEventBonus>();
    Operation<&Self::AddMultiplier>();
    Operation<&Self::BeginFlyTo>();
}

}
