/*
 * Decides whether a request for an advert break leads to one. The static service forwards requests
 * to a single overlay that outlives scene changes; the overlay checks the switches, finds the
 * entry for the type, counts the streak and then hands over to a dialog. A request that is turned
 * down on the way runs its callback at once. The saved number of breaks is separate from the
 * streaks, which live only in memory.
 */
#include "app/Adverts/AdBreakService.h"

#include "app/Adverts/AdBreakDialogController.h"
#include "app/Adverts/AdService.h"
#include "common/Adverts/AdsProviderBase.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/RemoteFeatureToggles.h"

namespace Snorb {

// Null until an AdBreakService has been constructed; requests before that go straight to their
// callback.
static AppStatic<Ref<AdBreakOverlay>> overlay;

AdBreakService::AdBreakService(const AdBreakOverlay& overlayTemplate) {
    *overlay = Instantiate(overlayTemplate);
}

void AdBreakService::ShowAdBreakDialog(AdBreakType type, Action onCloseCallback) {
    // Calling an empty std::function throws, so a default that does nothing spares the later steps
    // a check.
    if (!onCloseCallback) onCloseCallback = [] {};
    if (*overlay == nullptr) return onCloseCallback();
    (*overlay)->ShowAdBreakDialog(type, std::move(onCloseCallback));
}

static const Kept<int> BreaksShown{AdBreakOverlay::AdBreaksShownKey};

int AdBreakService::AdBreaksShown() {
    return BreaksShown.Get();
}

void AdBreakService::IncrementAdBreakCounter() {
    BreaksShown.Add(1);
}

void AdBreakService::ResetCounters() {
    BreaksShown.Set(0);
}

// ---- the overlay

void AdBreakOverlay::OnCreated() {
    Owner().KeepAcrossScenes();
    Owner().SetActive(!FeatureFlags::AdBreak);
}

void AdBreakOverlay::ShowAdBreakDialog(AdBreakType type, Action onCloseCallback) {
    if (!AreBreaksAllowed()) return onCloseCallback();
    const auto adBreak = std::ranges::find(_adBreakConfig->AdBreaks, type, &AdBreak::Type);
    if (adBreak == _adBreakConfig->AdBreaks.end()) {
        Log::Warning(Format("AdBreak: No config found for type {0}, aborting ad break", type));
        return onCloseCallback();
    }
    // Comes after the other checks because it changes the counters: requests made while breaks are
    // switched off don't lengthen a streak.
    if (!IsAdBreakTriggerFulfilled(*adBreak)) return onCloseCallback();

    // Both streaks restart before the dialog makes its own checks, so a break that it then
    // declines uses up the streak as well.
    _winStreakCounter = _lossStreakCounter = 0;
    // Created with the first break and then reused, also in later scenes.
    if (_adBreakDialogInstance == nullptr) {
        _adBreakDialogInstance = Instantiate(*_adBreakDialogTemplate);
        _adBreakDialogInstance->Owner().KeepAcrossScenes();
    }
    _adBreakDialogInstance->OpenDialog(*adBreak, std::move(onCloseCallback));
}

bool AdBreakOverlay::AreBreaksAllowed() {
    if (!_remoteToggle) {
        // Read once and then kept, so a later change to the remote config has no effect on this
        // overlay. If there is no config at the first request, the toggle counts as on.
        const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
        _remoteToggle = toggles == nullptr || toggles->AdBreak;
    }
    const bool isAdBreakEnabled = AdsProviderBase::AdbreaksAreEnabled(),
               areAdsEnabled = AdService::AreAdsEnabled();
    if (FeatureFlags::AdBreak && *_remoteToggle && isAdBreakEnabled && areAdsEnabled) return true;
    Log::Info(Format("AdBreak: Ad break disabled. FeatureFlags.AdBreak: {0}, RemoteToggle: {1}, "
                     "isAdBreakEnabled: {2}, AdService.AreAdsEnabled(): {3}",
                     FeatureFlags::AdBreak, *_remoteToggle, isAdBreakEnabled, areAdsEnabled));
    return false;
}

bool AdBreakOverlay::IsAdBreakTriggerFulfilled(const AdBreak& adBreak) {
    switch (adBreak.Type) {
    case AdBreakType::LevelWon:
        _lossStreakCounter = 0;
        // The amount must be exceeded: with a TriggerAmount of 2, the first two wins give 1 and 2
        // and no break, and the third gives 3 and opens one. A loss in between sets the wins back
        // to 0.
        return ++_winStreakCounter > adBreak.TriggerAmount;
    case AdBreakType::LevelFail:
        _winStreakCounter = 0;
        return ++_lossStreakCounter > adBreak.TriggerAmount;
    case AdBreakType::SessionResume:
        return true;
    }
    return false;
}

DESCRIBE(AdBreakOverlay) {
    Field<&Self::_adBreakConfig>();
    Field<&Self::_adBreakDialogTemplate>();
}

}
