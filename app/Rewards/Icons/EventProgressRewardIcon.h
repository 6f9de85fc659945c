#pragma once
#include "app/Rewards/Icons/PKXRewardIcon.h"

namespace Common {
class BaseEventOrganizer;
}

namespace Snorb {

// What a level has earned for an event. It starts from the plain score, counts in the advert's bonus, the event bonus
// and the doubling as its animation reaches them, and then flies to the event's bar. Template: Rewards/Icons/EventProgress.
class EventProgressRewardIcon : public PKXRewardIcon {
    DESCRIBED(EventProgressRewardIcon, PKXRewardIcon)
public:
    bool animating = false; // until it has landed

    // The score is the full one, with all bonuses.
    void Setup(SceneObject* flyToTarget, int scoreToAdd, int bonus, bool multiplierActive,
               const BaseEventOrganizer* eventOrganizer);

    void AddEventProgressionAdsBonus();
    void AddEventBonus();
    void AddMultiplier();
    void BeginFlyTo();

private:
    void ShowScore(int score);

    Ref<Text> _bonusText, _eventProgressAdsBonusText;
    std::string _multiplierActiveAnimatorBool = "MultiplierActive", _eventBonusAnimatorInteger = "EventBonus",
                _eventBonusAnimatorShowTrigger = "Show";

    bool _multiplierActive = false, _isFlying = false;
    int _fullScore = 0, _scoreToAdd = 0, _eventBonus = 0;
    Ref<SceneObject> _flyToTarget;
};

}
