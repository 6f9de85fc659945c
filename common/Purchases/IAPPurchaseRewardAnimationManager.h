#pragma once
#include "common/Rewards/Cargo.h"
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class CanvasGroup;
}

namespace Common {

class BaseEventRewardIcon;

// Shows what was bought, on the main menu's home page: coins burst into their counter, then all else pops up and flies to
// where it belongs. The menu is locked meanwhile. It pays nothing: the player owns it all before it is queued.
class IAPPurchaseRewardAnimationManager : public Component {
    DESCRIBED(IAPPurchaseRewardAnimationManager, Component)
public:
    // None outside the main menu.
    static IAPPurchaseRewardAnimationManager* Instance() { return _instance.Get(); }

    void AddRewardParameter(const EventRewardParameter& reward);
    // The skin that this event owes is presented afterwards.
    void SetIdlePayoutEventID(std::string eventId) { _idlePayoutEventId = std::move(eventId); }
    // What is queued while it runs follows in the same sequence.
    void DistributeRewards();
    bool IsAnimatingReward() const { return _isAnimatingReward; }

    std::function<void()> OnCompleteAction; // once

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    Routine Play();
    void BurstCoins(int amount);
    Routine ShowIcons(std::vector<EventRewardParameter> rewards);
    void FadeBackdrop(float from, float to);
    void Fly(BaseEventRewardIcon& icon);
    void Land(const EventRewardParameter& reward);
    void Finish(float idleWait);
    Routine PresentIdlePayout(std::string eventId, float wait);

    static inline InstanceSlot<IAPPurchaseRewardAnimationManager> _instance;

    // Used in order; more rewards than these are not shown. Rows of three: the middle, and what is left and right of it.
    std::vector<Ref<SceneObject>> _rewardSpawnPoints;
    Ref<CanvasGroup> _backdrop; // sets the icons off from the page; may be missing
    std::string _popUpSound;
    float _delayAfterCoins = 0.8f, _iconSpawnDelay = 0.2f, _delayAfterSpawns = 0.4f, _iconCollectDelay = 0.2f;

    std::vector<EventRewardParameter> _rewardParameters;
    Cargo _cargo; // of what does not fly yet
    std::string _idlePayoutEventId;
    int _flights = 0;
    bool _isAnimatingReward = false;
};

}
