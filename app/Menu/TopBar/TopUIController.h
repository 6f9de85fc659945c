#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {
class CoinsHUDView;
}
namespace Engine {
class Slider;
class Text;
}

namespace Snorb {

class CashHUDView;
class CollectionScoreService;
class RewardRoadProgressService;
class RewardRoadService;

// The main menu's top bar. Twice a second it brings up to date the coins, the cash, and the collection score
// on its way to the next reward of the road.
class TopUIController : public Component {
    DESCRIBED(TopUIController, Component)
public:
    static constexpr float VIEWS_UPDATE_RATE = 0.5f;

    void UpdateViews() { UpdateCurrencyViews(); }
    void UpdateCurrencyViews();
    void UpdateProgressSlider(int count, int target);
    void EnableClaimButton(bool claimable);
    void GoToShop(); // where it sells coins

protected:
    void OnStarted() override;

private:
    Routine KeepUpdating();
    void UpdateScore();

    Ref<CoinsHUDView> _coinsHUDView;
    Ref<CashHUDView> _cashHUDView;
    Ref<Text> _collectionScore;
    Ref<Slider> _profileProgressSlider;
    Ref<SceneObject> _claimButton, _collectionScoreIcon, _coinPacks;
    CollectionScoreService* _collectionScoreService = nullptr;
    RewardRoadService* _rewardRoadService = nullptr;
    RewardRoadProgressService* _rewardRoadProgressService = nullptr;
};

}
