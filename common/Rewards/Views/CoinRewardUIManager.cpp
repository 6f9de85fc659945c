/*
 * Pays an amount out in shares while a burst of coins flies to a target. Init spawns the coins and
 * must come before Begin, which starts the routine that launches them one after another. Each
 * landing calls OnCoinArrived, and _collectedIndex counts the shares paid so far. OnFrame watches
 * for the end, and Finish pays what is still open before it reports completion.
 */
#include "common/Rewards/Views/CoinRewardUIManager.h"

#include "common/Flights/FlyToTargetUI.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Rewards/Views/RewardUIEarnedText.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"

namespace Common {

void CoinRewardUIManager::Init(SceneObject* destination, const FlyToTargetUI& coinTemplate, int coinsEarned,
                               std::optional<Vector3> position, RewardUIEarnedText* earnedText) {
    if (_running) {
        Log::Error("CoinRewardUIManager already running. Cannot have concurrent runs");
        return;
    }
    SceneObject& owner = Owner();
    // Only x and y are taken over; the burst keeps its own depth.
    if (position) owner.SetPosition({position->x, position->y, owner.Position().z});
    _coinsEarned = coinsEarned;
    _cargo = Cargo(EventRewardType::Coins, coinsEarned);
    _collectedIndex = 0;
    _earnedText = earnedText;
    const Vector3 middle = owner.Position();
    const Vector3 scale = owner.WorldScale();
    for (int i = 1; i <= _numberOfCoins; i++) {
        FlyToTargetUI* coin = Instantiate(coinTemplate, _coinParent != nullptr ? _coinParent.Get() : &owner);
        coin->Owner().SetName(coinTemplate.Name() + std::to_string(i));
        // The offset grows with the owner's world scale: with a _spawnOffset.x of 50 and a scale
        // of 2, a coin appears up to 100 to either side.
        coin->Owner().SetPosition(middle + Vector3(Random::Range(-_spawnOffset.x, _spawnOffset.x) * scale.x,
                                                   Random::Range(-_spawnOffset.y, _spawnOffset.y) * scale.y));
        coin->Init(destination, false);
        // A coin can outlive this manager; the Ref is null by then and the landing is ignored.
        coin->SetCompleteCallback([self = Ref(this)] {
            if (self != nullptr) self->OnCoinArrived();
        });
        _coins.push_back(coin);
    }
}

void CoinRewardUIManager::Begin() {
    _running = true;
    _presentation.emplace();
    if (_earnedText != nullptr) _earnedText->Animate();
    StartRoutine(LaunchCoins());
}

Routine CoinRewardUIManager::LaunchCoins() {
    SoundManager::TryPlayIfSet(_coinsAppearSoundId);
    for (size_t i = 0; i < _coins.size(); i++) {
        // Coins can be destroyed while the routine waits, so each is checked again at its turn.
        if (_coins[i] != nullptr) _coins[i]->StartAnimation();
        co_await Seconds(_delayBetweenCoins);
    }
}

// The first coins carry what doesn't divide evenly.
int CoinRewardUIManager::ShareOf(int coin) const {
    // 23 over 10 coins gives 2 each and 1 more to coins 0 to 2: 3 * 3 + 7 * 2 = 23.
    return _coinsEarned / _numberOfCoins + (coin < _coinsEarned % _numberOfCoins ? 1 : 0);
}

void CoinRewardUIManager::OnCoinArrived() {
    // The index moves on before any callback runs, so this share already counts as paid for
    // whatever the callback triggers.
    const int share = ShareOf(_collectedIndex++); // in the order of arrival
    _cargo.Land(EventRewardType::Coins, share);
    if (!_requiresMainMenu || MainMenuMetaController::Instance() != nullptr)
        SoundManager::TryPlayIfSet(_coinCollectedSoundId);
    // The local copy stays alive even if the action replaces itself or destroys this manager.
    if (const auto collect = _onCoinCollect) collect(share);
}

void CoinRewardUIManager::OnFrame() {
    if (!_running) return;
    // Coins that were destroyed on their way are paid, too.
    const bool isAnyLeft =
        std::any_of(_coins.begin(), _coins.end(), [](const auto& coin) { return coin != nullptr; });
    // The run ends when all shares are paid or no coin object is left. If three of ten coins were
    // destroyed, seven land and Finish pays the other three.
    if (isAnyLeft && _collectedIndex < _numberOfCoins) return;
    // Finish runs the callers' actions, which may destroy the owner, so it is checked again
    // afterwards.
    const Ref<SceneObject> owner = &Owner();
    Finish();
    if (owner != nullptr) owner->Destroy();
}

void CoinRewardUIManager::OnDestroyed() {
    // Cleared first, so that the shares Finish pays now make no sound.
    _coinCollectedSoundId.clear();
    if (_running) Finish();
}

void CoinRewardUIManager::Finish() {
    // Cleared before any action runs, so that OnFrame or OnDestroyed can't finish the same run
    // again.
    _running = false;
    _presentation.reset();
    while (_collectedIndex < _numberOfCoins) OnCoinArrived();
    if (const auto complete = _onComplete) complete();
}

DESCRIBE(CoinRewardUIManager) {
    Field<&Self::_numberOfCoins>();
    Field<&Self::_coinParent>();
    Field<&Self::_spawnOffset>();
    Field<&Self::_delayBetweenCoins>();
    Field<&Self::_onlyOneWithThisKey>();
    Field<&Self::_requiresMainMenu>();
    Field<&Self::_coinsAppearSoundId>();
    Field<&Self::_coinCollectedSoundId>();
}

}
