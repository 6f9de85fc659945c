#pragma once
#include "common/Rewards/Cargo.h"
#include "engine/Scene/Component.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

class FlyingRewardIconManager;
class InventoryService;
class OpenNewItemDialogCommand;
class RewardRoadService;

// Shows what a step of the road has paid: currencies fly into counters of its own, something to keep gets its dialog.
// A new claim takes over from one that is still being shown.
class RewardRoadClaimPresentation : public Component {
    DESCRIBED(RewardRoadClaimPresentation, Component)
public:
    using Action = std::function<void()>;

    static constexpr int COIN_MULTIPLIER = 100, CASH_MULTIPLIER = 100; // what one flying icon stands for

    // Each reward flies from its own icon: the children of that object are in the step's order.
    void Setup(int rewardId, const SceneObject& icons, Action onCloseCallback);
    void Present(const std::vector<EventRewardParameter>& rewards, Action onCloseCallback,
                 const SceneObject* icons = nullptr);

private:
    struct Currency {
        SceneObject* counter;
        int balance; // with the reward
        RewardType flight;
        int perIcon = 1;
    };

    bool OpensDialog(const std::vector<EventRewardParameter>& rewards, const Action& onClose) const;
    std::optional<Currency> CurrencyOf(const EventRewardParameter& reward) const;
    void FlyCurrency(const Currency& currency, const EventRewardParameter& reward);
    void FlyOther(const EventRewardParameter& reward);
    // Runs the action for landings of this presentation only.
    Action WhileCurrent(Action action);
    void OnKindCollected();
    Routine CloseSoon();

    Ref<SceneObject> _content, _coinsCounter, _keysCounter, _cashCounter, _ticketCounter, _eventBonusCounter,
        _eventBonusIncrease, _start;
    Ref<FlyingRewardIconManager> _flyingRewardIconManager;
    float _claimPresentationCloseDelay = 0.25f;
    Color _currencyHighlightColor{0, 1, 0, 1}, _currencyDefaultColor{0, 0, 0, 1};
    RewardRoadService* _rewardRoadService = nullptr;
    InventoryService* _inventoryService = nullptr;
    std::shared_ptr<OpenNewItemDialogCommand> _openNewItemDialogCommand;

    int _presentations = 0, _rewardTypesToCollect = 0;
    Cargo _cargo;
    Action _onClose;
};

}
