#pragma once
#include "common/Popups/PopupManager.h"
#include "common/Rewards/Cargo.h"
#include "engine/Scene/Component.h"

namespace Common {

class FlyToTargetUI;
class RewardUIEarnedText;

// One burst of the player's coins: they appear around a place and fly one by one into the counter, each with its share of
// the amount. It removes itself when the last one has arrived, whatever became of the main menu meanwhile.
class CoinRewardUIManager : public Component {
    DESCRIBED(CoinRewardUIManager, Component)
public:
    void Init(SceneObject* destination, const FlyToTargetUI& coinTemplate, int coinsEarned,
              std::optional<Vector3> position = {}, RewardUIEarnedText* earnedText = nullptr);
    void Begin();
    bool IsActive() const { return _running; }
    // No second burst with the same key while this one runs.
    bool OnlyOneWithThisKey() const { return _onlyOneWithThisKey; }
    void SetOnCompleteAction(std::function<void()> action) { _onComplete = std::move(action); }
    // Called for each coin that arrives, with its share.
    void SetOnCoinCollectAction(std::function<void(int)> action) { _onCoinCollect = std::move(action); }

protected:
    void OnFrame() override;
    // A burst that goes with its parent reports the rest of its coins at once, and completes.
    void OnDestroyed() override;
    void OnAppQuit() override { _running = false; }

private:
    Routine LaunchCoins();
    void OnCoinArrived();
    void Finish();
    int ShareOf(int coin) const;

    int _numberOfCoins = 10;
    Ref<SceneObject> _coinParent;
    Vector2 _spawnOffset; // half the size of the area in which coins appear
    float _delayBetweenCoins = 0.1f;
    bool _onlyOneWithThisKey = false;
    bool _requiresMainMenu = true; // else coins are also heard where there is none
    std::string _coinsAppearSoundId, _coinCollectedSoundId;

    std::vector<Ref<FlyToTargetUI>> _coins;
    int _coinsEarned = 0, _collectedIndex = 0;
    Cargo _cargo;
    bool _running = false;
    std::optional<PopupManager::Presentation> _presentation; // while it runs
    Ref<RewardUIEarnedText> _earnedText;
    std::function<void()> _onComplete;
    std::function<void(int)> _onCoinCollect;
};

}
