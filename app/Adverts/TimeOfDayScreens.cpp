/*
 * Brings the time of day adverts to the menu and into a dialog. TimeOfDayHider looks at the clock
 * every second and after each watched advert, shows the button that fits and hands it the window.
 * The button opens the dialog through ShopDialogs, and the dialog asks the service for the window
 * anew, fills the panel for it and plays the advert. It closes when a rewarded advert closes or
 * its stretch is over.
 */
#include "app/Adverts/TimeOfDayScreens.h"

#include "app/Adverts/AdService.h"
#include "app/Adverts/TimeOfDayAdsService.h"
#include "app/Navigation/ShopDialogs.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Widgets/TimerText.h"
#include "common/Time/TimeUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "player/Features/FeatureLockService.h"

namespace Snorb {

// ---- the dialog

void TimeOfDayDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    AdService::OnRewardedAdClosed().Add(this, &Self::CloseDialog);
}

void TimeOfDayDialogController::OpenDialog() {
    const TimeOfDayConfig* window = _timeOfDayAdsService->GetRemoteConfigForCurrentTime();
    if (window == nullptr || !window->Enabled) return;
    // Comes before the opening: OnFrame closes a showing dialog whose _window is not the current
    // one.
    SetupDialog(*window);
    BasePopupDialogController::OpenDialog();
}

void TimeOfDayDialogController::OnFrame() {
    // Comparing addresses is enough, since the service hands out pointers into one list. Outside
    // the stretches it returns null, which differs as well.
    if (IsDialogShowing() && _timeOfDayAdsService->GetRemoteConfigForCurrentTime() != _window) CloseDialog();
}

void TimeOfDayDialogController::SetupDialog(const TimeOfDayConfig& window) {
    _window = &window;
    // PlayAd takes the start of the reward's flight from here, so it needs a value even when no
    // panel fits.
    _picture = &Owner();
    _notLoadedNote->SetActive(false);
    for (const TimeOfDayPanel& panel : _timeOfDayPanels) {
        const bool isCurrent = EqualsIgnoreCase(panel.Id, window.Id);
        panel.Panel->SetActive(isCurrent);
        if (!isCurrent) continue;
        // The dialog can be set up more than once, and the icons of the last time would stay
        // beside the new ones.
        panel.RewardParent->DestroyChildren();
        _rewardIconRegistryService->Create(window.Reward, *panel.RewardParent);
        _picture = panel.RewardParent;
    }
}

void TimeOfDayDialogController::PlayAd() {
    // The advert may fail after the dialog has gone, so the callback holds the note itself instead
    // of the dialog, and tests it before use.
    const auto failed = [note = _notLoadedNote] {
        if (note != nullptr) note->SetActive(true);
    };
    // The note shows at once when no advert could begin, and is hidden when one did; a later
    // failure brings it back through the callback.
    _notLoadedNote->SetActive(!_timeOfDayAdsService->PlayAd(failed, _picture->Position()));
}

void ShopDialogs::InstantiateTimeOfDayAdsDialog() {
    Open("Adverts/TimeOfDay");
}

// ---- the buttons

void TimeOfDayEnterButton::ShowTimeLeft(const TimeOfDayConfig& window) {
    _window = &window;
    const DateTime now = Clock::UtcNow(), end = window.EndAfter(now);
    _timerText->Init("", TimeUtility::DateToTimestamp(end));
    // With a HurryTime of 1800 it appears when less than half an hour is left, and not yet at
    // exactly 1800 seconds.
    _hurryIndicator->SetActive((end - now).TotalSeconds() < window.HurryTime);
}

void TimeOfDayEnterButton::OpenDialog() {
    // There is no window until the button has been shown for the first time.
    if (_window == nullptr) return Log::Info("No time of day configs to show");
    // The third number is the second of the day at which the hurry begins: 27000 for an end at
    // 28800 and a HurryTime of 1800.
    Log::Info(Format("Open Time of day ads dialog for time: {0} {1} {2}", _window->StartTime,
                     _window->EndTime, _window->EndTime - _window->HurryTime));
    ShopDialogs::Instance()->InstantiateTimeOfDayAdsDialog();
}

void TimeOfDayHider::OnStarted() {
    TimeOfDayAdsService::OnAdShown().Add(this, &Self::SetupButtons);
    StartRoutine(FollowTheClock());
}

// Asks again and again because a stretch begins and ends by the clock alone, with no event to tell
// of it. Each pass also renews the timer and the hurry indicator.
Routine TimeOfDayHider::FollowTheClock() {
    for (;;) {
        SetupButtons();
        co_await Seconds(1);
    }
}

void TimeOfDayHider::SetupButtons() {
    const bool isOffered =
        _featureLockService->IsFeatureUnlocked(Feature::TimeOfDayPromo) && _timeOfDayAdsService->CanShowAd();
    // Null hides every button in the loop below. That is so when the feature is locked, adverts
    // are off, no stretch holds the time, or its advert was watched today.
    const TimeOfDayConfig* window =
        isOffered ? _timeOfDayAdsService->GetRemoteConfigForCurrentTime() : nullptr;
    for (TimeOfDayEnterButton* button : _timeOfDayEnterButtons) {
        const bool isShown = window != nullptr && EqualsIgnoreCase(button->WindowId(), window->Id);
        button->Owner().SetActive(isShown);
        if (isShown) button->ShowTimeLeft(*window);
    }
}

DESCRIBE(TimeOfDayDialogController::TimeOfDayPanel) {
    Field<&Self::Id>();
    Field<&Self::Panel>();
    Field<&Self::RewardParent>();
}

DESCRIBE(TimeOfDayDialogController) {
    Field<&Self::_timeOfDayPanels>();
    Field<&Self::_notLoadedNote>();
    Inject(&Self::_timeOfDayAdsService, &Self::_rewardIconRegistryService);
    Operation<&Self::PlayAd>();
}

DESCRIBE(TimeOfDayEnterButton) {
    Field<&Self::_id>();
    Field<&Self::_timerText>();
    Field<&Self::_hurryIndicator>();
    Operation<&Self::OpenDialog>();
}

DESCRIBE(TimeOfDayHider) {
    Field<&Self::_timeOfDayEnterButtons>();
    Inject(&Self::_featureLockService, &Self::_timeOfDayAdsService);
}

}
