/*
 * Plays coin flights to the feed's counter, either from a Snorbel whose coins were taken or from
 * the default place over a new post. Both ways cut the amount into shares and end in Fly, which
 * shows the counter, launches the coins one after another and waits for them to land. SpawnCoins
 * also books the coins with the progression handler, while ShowCoins only animates.
 */
#include "app/Feed/PlayerFeedRewardManager.h"

#include "app/Collection/Info/SnorbelViewButton.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Rewards/Cargo.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static std::vector<Cargo> InAFlight(int amount) {
    return Cargo::Shares(EventRewardParameter::Of(EventRewardType::Coins, amount),
                         PlayerFeedRewardManager::CoinsInAFlight);
}

void PlayerFeedRewardManager::OnCreated() {
    SnorbelViewButton::OnCoinsTaken().Add(this, &Self::SpawnCoins);
}

void PlayerFeedRewardManager::SpawnCoins(const SceneObject& origin) {
    const std::vector<Cargo> coins = InAFlight(CoinsInAFlight);
    // Booked before the routine starts, so the payment does not wait for the animation.
    PKXProgressionHandler::Instance()->AddCoins(CoinsInAFlight, "", "PlayerFeed", 0, "", "");
    StartRoutine(Fly(origin.Position(), coins));
}

void PlayerFeedRewardManager::ShowCoins(int amount) {
    StartRoutine(FlyOverNewPost(InAFlight(amount)));
}

Routine PlayerFeedRewardManager::FlyOverNewPost(std::vector<Cargo> coins) {
    constexpr float TimeToSlideIn = 0.4f;
    co_await Seconds(TimeToSlideIn);
    co_await Fly(defaultCoinParent->Position(), std::move(coins));
}

Routine PlayerFeedRewardManager::Fly(Vector3 origin, std::vector<Cargo> coins) {
    coinsHUDView->Owner().SetActive(true);
    coinsHUDView->SetCoinsText();
    // Flights may overlap, so they are counted: when the first of two ends, the count falls from 2
    // to 1 and the counter stays up for the other.
    _flights++;
    SoundManager::TryPlayIfSet(coinsAppearSoundId);

    // Shared with the callbacks, which may still run when this routine's frame is gone.
    const auto landed = std::make_shared<int>(0);
    for (const Cargo& cargo : coins) {
        FlyToTargetUI& coin = *Instantiate(*coinFlyingUI, {.parent = defaultCoinParent, .position = origin});
        coin.Init(rewardTarget, false);
        coin.SetCompleteCallback([self = Ref(this), landed, cargo] {
            ++*landed;
            // Comes before the check below, so that the cargo lands even when this component or
            // its counter is gone.
            cargo.Land();
            if (self == nullptr || self->coinsHUDView == nullptr) return;
            SoundManager::TryPlayIfSet(self->coinCollectedSoundId);
            self->coinsHUDView->SetCoinsText(true);
        });
        coin.StartAnimation();
        co_await Seconds(_delayBetweenCoins);
    }
    co_await Until([&] { return *landed >= CoinsInAFlight; });

    constexpr float TimeToRead = 0.6f;
    co_await Seconds(TimeToRead);
    if (--_flights == 0) coinsHUDView->Owner().SetActive(false);
}

DESCRIBE(PlayerFeedRewardManager) {
    Field<&Self::coinsHUDView>();
    Field<&Self::coinFlyingUI>();
    Field<&Self::rewardTarget>();
    Field<&Self::defaultCoinParent>();
    Field<&Self::coinsAppearSoundId>();
    Field<&Self::coinCollectedSoundId>();
    Field<&Self::_delayBetweenCoins>();
}

}
