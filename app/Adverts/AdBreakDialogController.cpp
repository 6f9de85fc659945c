/*
 * Runs one advert break from the first check to the callback that lets the game go on. Opening
 * either ends at once without a film or shows the reward and starts a countdown, whose end leads
 * through ShowAdNow to the film and the payment. The offers stop the countdown, and their outcome
 * arrives later through callbacks from the store. All ways out share the stored callback, which is
 * moved out of its member before use, so that it runs once.
 */
#include "app/Adverts/AdBreakDialogController.h"

#include "app/Adverts/AdBreakService.h"
#include "app/Adverts/AdService.h"
#include "app/Navigation/ShopDialogs.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "common/Adverts/AdsProviderBase.h"
#include "common/Purchases/IAPManager.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Inventory/InventoryService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

void AdBreakDialogController::OpenDialog(const AdBreak& adBreak, Action onCloseCallback) {
    _adBreak = adBreak;
    _onCloseCallback = std::move(onCloseCallback);
    // Each early way out still goes through CloseDialogWithoutAd, because the caller waits for the
    // callback to go on.
    if (!IsMeantForPlayer()) return CloseDialogWithoutAd();
    if (!AdService::HasLoadedInterstitialAd()) {
        // The load is for a later break; this one doesn't wait for it.
        AdService::LoadInterstitialAd();
        Log::Info("AdBreak: No interstitial ad ready, aborting ad break");
        return CloseDialogWithoutAd();
    }
    _rewardAmountText->SetText("+" + ToText(_adBreak.Reward.Amount, "N0"));
    ShowOffers();
    // The same dialog serves many breaks, and a successful season pass purchase closes it with the
    // buttons still disabled.
    SetWaitingForStore(false);
    OpenDialog();
    // Must follow the opening, since the countdown starts only while the dialog shows.
    StartAdCountdown();
}

void AdBreakDialogController::ShowOffers() {
    const bool hasNoAds = !NoAdsProductId().empty(), hasPass = SeasonProgressService::IsPassOffered();
    _noAdsButton->Owner().SetActive(hasNoAds);
    _seasonPassPurchaseButton->Owner().SetActive(hasPass);
    // The frame around the offers goes too when neither is left.
    _offers->SetActive(hasNoAds || hasPass);
}

void AdBreakDialogController::OnFrame() {
    if (IsDialogShowing()) ShowOffers();
}

bool AdBreakDialogController::IsMeantForPlayer() const {
    // The level limit is inclusive: with a MinLevel of 10, a player with 10 completed levels gets
    // breaks and one with 9 doesn't.
    return _adBreak.Enabled &&
           PKXProgressionHandler::Instance()->Match3LevelsCompleted() >= _adBreakConfig->MinLevel &&
           !_inventoryService->IsSeasonPassVipActive() && AdsProviderBase::AdbreaksAreEnabled() &&
           AdService::AreAdsEnabled();
}

// ---- the advert

void AdBreakDialogController::StartAdCountdown() {
    // A countdown that still runs is stopped first, so that two can't both reach ShowAdNow.
    _countdown.Stop();
    if (IsDialogShowing()) _countdown = StartRoutine(WaitAndPlayAd());
}

void AdBreakDialogController::StopAdCountdown() {
    _countdown.Stop();
    _countdownText->SetText(LocalisedText("Adverts/break_paused"));
}

// It stands still while something lies over the break.
Routine AdBreakDialogController::WaitAndPlayAd() {
    const float seconds = _adBreakConfig->AutoplayDelay;
    _countdownText->SetText(LocalisedText("Adverts/break_countdown"));
    // With a delay of 5 seconds and 1.2 waited, the bar stands at 0.24 and the text shows 4, which
    // is 3.8 rounded up. A delay of 0 skips the loop, so nothing is divided by zero and the advert
    // comes at once.
    for (float waited = 0; waited < seconds;) {
        _countdownBar->SetFillAmount(waited / seconds);
        _countdownText->SetArguments({int(std::ceil(seconds - waited))});
        co_await NextFrame();
        if (Top() == this) waited += float(Clock::StepSeconds());
    }
    ShowAdNow();
}

void AdBreakDialogController::ShowAdNow() {
    if (!IsDialogShowing()) return;
    // The film must take the callback before the dialog closes. In the other order, closing would
    // run it and the game would go on before the film.
    ShowAd();
    CloseDialog();
}

void AdBreakDialogController::ShowAd() {
    // The break counts even if the advert is no longer loaded. In that case the callback stays in
    // its member, and closing the dialog runs it.
    AdBreakService::IncrementAdBreakCounter();
    if (!AdService::HasLoadedInterstitialAd()) return;
    AnalyticsEventService::InitializeVideoAdEvent("interstitialRewardAd", "gameplay",
                                                  _adBreak.Type == AdBreakType::LevelWon ? "levelWin"
                                                                                         : "levelFail");
    // Both outcomes get the same action, because the game must go on whether the film closes or
    // fails to show. AdService runs only one of the two.
    const Action goOn = std::exchange(_onCloseCallback, {});
    AdService::ShowInterstitialAd(goOn, goOn);
}

// ---- closing

void AdBreakDialogController::CloseDialog() {
    // Keeps a second call from paying the reward again.
    if (!IsDialogShowing()) return;
    PayReward();
    CloseDialogWithoutAd();
}

void AdBreakDialogController::PayReward() {
    const PKXReward& reward = _adBreak.Reward;
    // The reward is given before any flight is spawned, so without a RewardUIManager the player
    // misses only the animation.
    PKXGiveReward::Give(reward.RewardType, reward.Amount, "videoAd", "interstitialRewardAd");
    if (RewardUIManager* flights = RewardUIManager::Instance()) {
        // In a level there is no counter to fly to.
        SceneObject* within = _adBreak.Type == AdBreakType::LevelFail ? &Owner() : nullptr;
        flights->SpawnCoinReward("default", reward.Amount, {.rewardParent = within, .destination = within});
    }
    if (_adBreak.Type == AdBreakType::LevelFail) return;
    if (auto* flights = PKXRewardSpawnManager::Instance()) flights->ProcessRewards();
}

void AdBreakDialogController::CloseDialogWithoutAd() {
    _countdown.Stop();
    // Names the base class, because this class's own CloseDialog would pay the reward and come
    // back here.
    BasePopupDialogController::CloseDialog();
    // Runs last and from a local copy, so the callback may open the next break with a new callback
    // without losing it or being run twice.
    if (const Action callback = std::exchange(_onCloseCallback, {})) callback();
}

// ---- the offers

void AdBreakDialogController::SetWaitingForStore(bool isWaiting) {
    for (Button* button : {_watchButton.Get(), _seasonPassPurchaseButton.Get(), _noAdsButton.Get()})
        button->SetInteractable(!isWaiting);
}

void AdBreakDialogController::OnPurchaseSeasonPassButtonClick() {
    // Otherwise the advert could start while the player is busy with the store.
    StopAdCountdown();
    SetWaitingForStore(true);
    const std::string productId = SeasonPassService::SeasonPassProductId();
    IAPManager& purchases = *IAPManager::Instance();
    purchases.SetIAPAnalytics("offer", productId, AnalyticsEventUtility::GetCurrentStorePlatformName(),
                              "seasonPass");
    // The store may answer after the player has left this dialog. Each callback holds a copy of
    // the question and asks it before touching the dialog; the log line is written either way.
    const Question asked(*this, Question::Leaves);
    purchases.PurchaseProduct(
        productId,
        [this, asked] {
            Log::Info("IAP: Season pass purchased successfully");
            if (!asked.IsOver()) CloseDialogWithoutAd();
        },
        [this, asked] {
            Log::Warning("IAP: Season pass purchase failed!");
            if (!asked.IsOver()) SetWaitingForStore(false);
        },
        [this, asked] {
            Log::Warning("IAP: Season pass purchase deferred!");
            if (!asked.IsOver()) SetWaitingForStore(false);
        },
        this);
}

std::string AdBreakDialogController::NoAdsProductId() const {
    // ShowOffers hides the button when this is empty, so a missing promo and one that can't be
    // shown now look the same to the player.
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(PromoService::NoAdsOfferId);
    return promo != nullptr && promo->CanBeShown() ? promo->ProductID : std::string();
}

void AdBreakDialogController::OpenPromoDialog() {
    StopAdCountdown();
    Log::Info("Open promo dialog");
    // Builds the three answers to a purchase, which differ only in their log line and in the
    // method that follows. If the dialog was left meanwhile, only the log line remains; otherwise
    // the buttons are released first.
    const auto then = [this, asked = Question(*this, Question::Leaves)](
                          LogLevel level, const char* line, void (AdBreakDialogController::*goOn)()) {
        return [=, this] {
            Log::Write(level, line);
            if (asked.IsOver()) return;
            SetWaitingForStore(false);
            (this->*goOn)();
        };
    };
    const Action onSuccess =
        then(LogLevel::Info, "IAP: No Ads Offer purchased successfully", &Self::CloseDialogWithoutAd);
    // The waited time is local to the routine, so after a failed or deferred purchase the
    // countdown begins again at the full delay.
    const Action onFailure =
        then(LogLevel::Warning, "IAP:No Ads Offer purchase failed!", &Self::StartAdCountdown);
    const Action onDeferred =
        then(LogLevel::Warning, "IAP: No Ads Offer purchase deferred!", &Self::StartAdCountdown);
    if (auto* dialogs = ShopDialogs::Instance())
        return dialogs->InstantiateNoAdsOfferDialog(onSuccess, onFailure, onDeferred);

    // Outside the main menu the offer has no dialog of its own; the store's sheet says what it holds.
    SetWaitingForStore(true);
    // Set before the purchase starts, because the purchase call itself carries only the product id
    // and the callbacks, not the promo's rewards.
    if (const auto* promo = _promoService->GetPromoConfig(PromoService::NoAdsOfferId))
        IAPManager::Instance()->SetOrder(promo->PromoID, promo->PromoRewards);
    IAPManager::Instance()->PurchaseProduct(NoAdsProductId(), onSuccess, onFailure, onDeferred);
}

DESCRIBE(AdBreakDialogController) {
    Field<&Self::_adBreakConfig>();
    Field<&Self::_rewardAmountText>();
    Field<&Self::_countdownText>();
    Field<&Self::_countdownBar>();
    Field<&Self::_watchButton>();
    Field<&Self::_seasonPassPurchaseButton>();
    Field<&Self::_noAdsButton>();
    Field<&Self::_offers>();
    Inject(&Self::_inventoryService, &Self::_promoService);
    Operation<&Self::ShowAdNow>();
    Operation<&Self::StopAdCountdown>();
    Operation<&Self::OnPurchaseSeasonPassButtonClick>();
    Operation<&Self::OpenPromoDialog>();
}

}
