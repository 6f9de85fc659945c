/*
 * Shows the player rewards that were paid before: coins burst first, then icons pop up one by one
 * and fly to their places. AddRewardParameter fills a queue, and DistributeRewards starts Play,
 * which works through it in batches until it is empty. _flights counts what is still in the air,
 * and Play waits for 0 before it takes the next batch or ends. Finish then releases the run,
 * presents a waiting idle payout or gives the menu back, and calls OnCompleteAction.
 */
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"

#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/X2MultiplierTimer.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/UI/CanvasGroup.h"

namespace Common {

using enum EventRewardType;

constexpr float IconSize = 192, FlightSpeed = 10, WaitBeforeIdlePayout = 0.5f;

void IAPPurchaseRewardAnimationManager::AddRewardParameter(const EventRewardParameter& reward) {
    _rewardParameters.push_back(reward);
    _cargo.Add({reward});
}

void IAPPurchaseRewardAnimationManager::DistributeRewards() {
    // A call during a run does nothing, and needs to do nothing: Play looks at the queue again
    // after each batch and takes what was added meanwhile.
    if (_isAnimatingReward || (_rewardParameters.empty() && _idlePayoutEventId.empty())) return;
    _isAnimatingReward = true;
    // Only an idle payout is waiting, so there is no show and no pause before it.
    if (_rewardParameters.empty()) return Finish(0);
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) {
        menu->GoToHomePageImmediate(); // which gives the tabs to the player
        // Has to come second, since going to the home page hands the tabs back and would undo it.
        menu->DisableMainMenuInput();
    }
    StartRoutine(Play());
}

Routine IAPPurchaseRewardAnimationManager::Play() {
    while (!_rewardParameters.empty()) {
        // Empties the queue in one step, so that rewards added during the waits below form the
        // next batch. From 2,000 coins and 3 hammers, the coins burst, are erased from the batch,
        // and after _delayAfterCoins one icon for the hammers follows.
        std::vector<EventRewardParameter> rewards = std::exchange(_rewardParameters, {});
        for (const EventRewardParameter& reward : rewards) {
            if (reward.EventReward == Coins) BurstCoins(reward.RewardQuantity);
        }
        if (std::erase_if(rewards, [](const auto& reward) { return reward.EventReward == Coins; }) > 0)
            co_await Seconds(_delayAfterCoins);
        co_await ShowIcons(std::move(rewards));
        co_await Until([this] { return _flights == 0; });
    }
    Finish(WaitBeforeIdlePayout);
}

void IAPPurchaseRewardAnimationManager::BurstCoins(int amount) {
    const auto count = [](int coins) {
        if (auto* menu = MainMenuMetaController::Instance()) menu->AddToCoinText(coins, true);
    };
    // May be called after the manager is gone, hence the Ref. The menu's coin display is put back
    // even then.
    const auto complete = [self = Ref(this)] {
        if (self != nullptr) self->_flights--;
        if (auto* menu = MainMenuMetaController::Instance()) {
            menu->ToggleCoinsHudViewCanvas(false);
            menu->CoinsCompleted();
        }
    };
    // Each burst is counted once and complete takes it back once, either at the end of the flight
    // or directly below. A path that missed it would leave Play waiting forever.
    _flights++;
    if (auto* menu = MainMenuMetaController::Instance()) menu->ToggleCoinsHudViewCanvas(true);
    RewardUIManager* flights = RewardUIManager::Instance();
    const RewardUIManager::CoinFlight flight{
        .onCoinCollect = count, .onComplete = complete, .showText = true};
    const bool flies = flights != nullptr && flights->SpawnCoinReward("default", amount, flight) != nullptr;
    _cargo.Land(Coins, amount);
    if (flies) return;
    // No flight came about, so the text gets the whole amount at once and the burst ends right
    // here.
    count(amount);
    complete();
}

Routine IAPPurchaseRewardAnimationManager::ShowIcons(std::vector<EventRewardParameter> rewards) {
    std::vector<Ref<BaseEventRewardIcon>> icons;
    const std::vector<Ref<SceneObject>>& places = _rewardSpawnPoints;
    const size_t count = std::min(rewards.size(), places.size());
    for (const EventRewardParameter& reward : rewards) {
        BaseEventRewardIcon* icon =
            icons.size() < places.size() ? BaseEventRewardIcon::CreateUnscaled(reward, Owner()) : nullptr;
        // Rewards beyond the number of places, or without an icon, land at once. They use up no
        // place, as the next icon goes by icons.size().
        if (icon == nullptr) {
            Land(reward);
            continue;
        }
        // Rows hold three. With 5 rewards, 5 % 3 is 2, and the icons with index 3 and 4 are moved
        // by half the step from the second place to the first. A remainder of 2 also means that
        // both of these places exist.
        Vector3 position = places[icons.size()]->Position();
        if (count % 3 == 2 && icons.size() + 2 >= count) // two in the last row stand around its middle
            position += (places[0]->Position() - places[1]->Position()) / 2;
        icon->Owner().SetPosition(position);
        icon->SetIconScale(IconSize, IconSize);
        if (icons.empty()) FadeBackdrop(0, 1);
        icon->ShowIcon(true);
        if (!_popUpSound.empty()) SoundManager::TryPlay(_popUpSound);
        icons.push_back(icon);
        co_await Seconds(_iconSpawnDelay);
    }
    // The backdrop came up with the first icon; without one there is nothing to fade out.
    if (icons.empty()) co_return;
    co_await Seconds(_delayAfterSpawns);
    FadeBackdrop(1, 0);
    // The last one shown flies first. An icon can be destroyed during the waits, so each is
    // checked before it starts.
    for (; !icons.empty(); icons.pop_back()) {
        if (icons.back() != nullptr) Fly(*icons.back());
        co_await Seconds(_iconCollectDelay);
    }
}

// Runs beside the caller, who does not wait for it. The lambda copies from and to because it
// outlives this call.
void IAPPurchaseRewardAnimationManager::FadeBackdrop(float from, float to) {
    if (_backdrop == nullptr) return;
    StartRoutine(
        Tween(0.3f, Easing::Linear, [=, this](float t) { _backdrop->SetAlpha(std::lerp(from, to, t)); }));
}

// One that has nowhere to go has arrived.
void IAPPurchaseRewardAnimationManager::Fly(BaseEventRewardIcon& icon) {
    // Copied, because the icon may be gone by the time land runs.
    const EventRewardParameter reward = icon.RewardParameters();
    _flights++;
    // All copies of this callback share the one flag, so a reward lands once even if several
    // receivers call it. A second landing would push _flights too low and end Play's wait early.
    const auto land = [self = Ref(this), reward, hasLanded = std::make_shared<bool>()] {
        if (self == nullptr || std::exchange(*hasLanded, true)) return;
        self->_flights--;
        self->Land(reward);
    };
    if (reward.EventReward == Currency_3) {
        const Ref<BaseEventRewardIcon> handed = &icon;
        EventManager::RewardsHandler()->GiveCurrency3Reward(icon, land);
        // Destroyed or moved to another parent means that the handler has it and will call land.
        // Otherwise the icon goes on like the others.
        if (handed == nullptr || icon.Owner().Parent() != &Owner()) return; // it was taken
    }
    if (const EventDialogFactory* factory = EventDialogFactory::Instance()) {
        for (const EventRewardTypeFlyToInfo& target : factory->GetRewardFlyToInfosForCurrentPage()) {
            if (target.RewardType != reward.EventReward || target.Destination == nullptr) continue;
            icon.BeginFlyToEndPoint(target.Destination, land, FlightSpeed);
            return _cargo.Land(reward);
        }
    }
    icon.HideAndDestroy();
    land();
}

void IAPPurchaseRewardAnimationManager::Land(const EventRewardParameter& reward) {
    const EventRewardType type = reward.EventReward;
    // Lives have their own display, so the level button stays still for them. The multiplier below
    // does both: it starts its timer and then makes the button flourish.
    if (type == Lives || type == InfiniteLives) {
        NewLivesTimerManager::Instance()->UpdateState_Flourish();
        return;
    }
    if (type == GreenCash || type == Currency_3) return;
    if (type == x2Multiplier && X2MultiplierTimer::Instance() != nullptr)
        X2MultiplierTimer::Instance()->StartTimer();
    if (auto* menu = MainMenuMetaController::Instance()) menu->FlourishLevelButton();
}

void IAPPurchaseRewardAnimationManager::Finish(float idleWait) {
    // Cleared before OnCompleteAction runs, so that the callback can start the next distribution.
    _isAnimatingReward = false;
    _cargo.Land();
    std::string eventId = std::exchange(_idlePayoutEventId, {});
    // With an idle payout the menu's input is not enabled here.
    if (CustomRewardsHandler::HasIdlePayout(eventId))
        StartRoutine(PresentIdlePayout(std::move(eventId), idleWait));
    else if (MainMenuInputController* menu = MainMenuInputController::Instance())
        menu->EnableMainMenuInput();
    // Taken out before it is called: it runs once, and may set a new action for the next run.
    if (const auto complete = std::exchange(OnCompleteAction, {})) complete();
}

// The id is passed by value because the routine still needs it after the wait.
Routine IAPPurchaseRewardAnimationManager::PresentIdlePayout(std::string eventId, float wait) {
    if (wait > 0) co_await Seconds(wait);
    EventManager::RewardsHandler()->PresentIdlePayout(eventId);
}

// Lists what the methods above only read; the state of a run, such as _flights, is not among it.
DESCRIBE(IAPPurchaseRewardAnimationManager) {
    Field<&Self::_rewardSpawnPoints>();
    Field<&Self::_backdrop>();
    Field<&Self::_popUpSound>();
    Field<&Self::_delayAfterCoins>();
    Field<&Self::_iconSpawnDelay>();
    Field<&Self::_delayAfterSpawns>();
    Field<&Self::_iconCollectDelay>();
}

}
