/*
 * Keeps the top bar current by polling: one routine, started in OnStarted, rereads the balances
 * and the score, so no signal is needed. The coins and cash views may be absent, while the score
 * needs its views and services. UpdateScore decides whether the bar shows progress or the claim
 * button.
 */
#include "app/Menu/TopBar/TopUIController.h"

#include "app/Navigation/NavigationCommands.h"
#include "app/Widgets/CashHUDView.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Widgets/ScrollTargets.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/UI/Widgets/Slider.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void TopUIController::OnStarted() {
    StartRoutine(KeepUpdating());
}

// Updates before it waits, so the bar is filled at the start and not half a second later.
Routine TopUIController::KeepUpdating() {
    for (;;) {
        UpdateViews();
        co_await Seconds(VIEWS_UPDATE_RATE);
    }
}

void TopUIController::UpdateCurrencyViews() {
    if (_coinsHUDView != nullptr) _coinsHUDView->SetCoinsText();
    if (_cashHUDView != nullptr) _cashHUDView->SetCashText();
    UpdateScore();
}

void TopUIController::UpdateScore() {
    const int score = _collectionScoreService->CollectionScore();
    _collectionScore->SetText(ToText(score, "N0"));
    const RewardRoadRewardDescription reached = _rewardRoadProgressService->LatestRewardRoadReward();
    const bool isClaimed = _rewardRoadService->GetStatus(reached.Id) == RewardRoadStatus::Claimed;
    // An unclaimed reward stays the target; once claimed, the next Id is, so Ids must follow one
    // another. With 100 claimed, the next at 250 and a score of 160, the slider gets 60 of 150, or
    // 0.4. With no next reward it is full and nothing can be claimed.
    const auto next = _rewardRoadService->GetReward(reached.Id + int(isClaimed));
    const int from = isClaimed ? reached.CurrencyRequired : 0;
    next ? UpdateProgressSlider(score - from, next->CurrencyRequired - from) : UpdateProgressSlider(1, 1);
    EnableClaimButton(next && score >= next->CurrencyRequired);
}

void TopUIController::UpdateProgressSlider(int count, int target) {
    // A target of zero or less counts as reached, which also avoids dividing by zero.
    _profileProgressSlider->SetValue(target > 0 ? float(count) / float(target) : 1);
}

// The claim button takes the place of the slider, the score and its icon.
void TopUIController::EnableClaimButton(bool claimable) {
    SceneObjectUtility::SetSceneObjectActive(_claimButton, claimable);
    SceneObjectUtility::SetSceneObjectActive(_profileProgressSlider, !claimable);
    SceneObjectUtility::SetSceneObjectActive(_collectionScore, !claimable);
    SceneObjectUtility::SetSceneObjectActive(_collectionScoreIcon, !claimable);
}

void TopUIController::GoToShop() {
    GoToStoreCommand().Execute();
    // Comes after the store command, and needs a ScrollView above the coin packs.
    ScrollTargets::JumpToTop(*_coinPacks->GetComponentInParent<ScrollView>(), *_coinPacks);
}

DESCRIBE(TopUIController) {
    Inject(&Self::_collectionScoreService, &Self::_rewardRoadService, &Self::_rewardRoadProgressService);
    Field<&Self::_coinsHUDView>("coinsHUDView");
    Field<&Self::_cashHUDView>("cashHUDView");
    Field<&Self::_collectionScore>("collectionScore");
    Field<&Self::_profileProgressSlider>("profileProgressSlider");
    Field<&Self::_claimButton>("claimButton");
    Field<&Self::_collectionScoreIcon>();
    Field<&Self::_coinPacks>();
    Operation<&Self::GoToShop>();
}

}
