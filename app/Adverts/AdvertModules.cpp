/*
 * Holds the startup steps for adverts: gathering consent, the tracking step, and starting the
 * advert service. Each is a coroutine that may wait for the player over many frames. Refused
 * consent or a missing setting is mostly logged and still reported as Initialized, so that startup
 * goes on without adverts.
 */
#include "app/Adverts/AdvertModules.h"

#include "app/Adverts/AdService.h"
#include "common/Adverts/AdsProviderBase.h"
#include "engine/Core/Describe.h"
#include "engine/Platform/AdMediation.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/RemoteFeatureToggles.h"

namespace Snorb {

Task<InitializationModule::Result> InitializeUmp::InitializeInternal() {
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    const Ref<AdConsent> consent = AdConsent::Instance();
    // A missing remote config doesn't switch the consent form off; the build flag then decides,
    // provided the platform has a consent object.
    if (!FeatureFlags::UseGoogleConsentTracking || (toggles != nullptr && !toggles->GoogleConsentTracking) ||
        consent == nullptr)
        co_return Result::Initialized;

    // A failed update is only a warning, and the form is still tried afterwards.
    if (const auto error = co_await consent->UpdateInformation())
        Log::Warning("InitializeUmp Consent Information Update Failed: " + error->message);
    // Checked again because the object may have gone during the wait.
    if (consent == nullptr) co_return Result::Error;
    if (const auto error = co_await consent->ShowFormIfRequired())
        Log::Error(Format("{0} Consent Form Dismissed with Error: {1} | Code: {2}", "InitializeUmp",
                          error->message, error->code));
    co_return Result::Initialized;
}

Task<InitializationModule::Result> ATTModule::InitializeInternal() {
    // Both outcomes give Initialized; waiting for the answer is what this step adds to the
    // startup.
    if (!co_await DataCollectionManager::WaitForConsent("ATTModule", "ATT")) co_return Result::Initialized;
    if (AdConsent::Instance() != nullptr && !AdConsent::Instance()->CanRequestAds())
        Log::Info("InitializeATT: Cannot request ads, skipping ATT initialization...");
    co_return Result::Initialized;
}

Task<InitializationModule::Result> InitializeAds::InitializeInternal() {
    // Asked anew each frame, since the status changes while the player decides. There is no time
    // limit: the step lasts as long as the status is pending.
    const auto isPending = [] {
        return DataCollectionManager::CurrentDataCollectionStatus() ==
               DataCollectionManager::DataCollectionStatus::Pending;
    };
    if (isPending())
        Log::Info("InitializeAds: Data collection status is pending! Cannot initialize ads yet...");
    while (isPending()) co_await NextFrame();
    // Must come after the wait, because the answer decides whether the service starts as
    // age-restricted.
    InitializeIronSource(DataCollectionManager::IsDataCollectionDisabled());
    co_return Result::Initialized;
}

void InitializeAds::InitializeIronSource(bool isAgeRestrictedUser) const {
    // Without settings or an app key only an error is logged. The caller still returns
    // Initialized, and no advert gets loaded here.
    if (_mediationSettings == nullptr)
        return Log::Error(
            "InitializeIronSource: Failed to initialize IronSource. Mediation settings are null!");
    const std::string& appKey = _mediationSettings->appKey;
    if (appKey.empty())
        return Log::Error("InitializeIronSource: Failed to initialize IronSource. App key is missing!");

    // The test suite is switched on through metadata, which has to be set before the service is
    // initialized.
    if (_initializeAdsWithTestSuite) AdService::ActivateTestSuite();
    AdService::Initialize(appKey, isAgeRestrictedUser);
    if (_mediationSettings->enableAdapterDebug) AdService::ActivateAdapterDebugMode();
    if (_mediationSettings->enableIntegrationHelper) AdService::ValidateIntegration();
    AdsProviderBase::InitializeAds(appKey, "Interstitial");
    // Loaded ahead of need, because a break that finds no interstitial ready is dropped rather
    // than delayed.
    if (_loadAdsOnStartup) {
        AdService::LoadInterstitialAd();
        AdService::LoadRewardedAd();
    }
    Log::Info(Format("InitializeIronSource: Initialized IronSource | Age restricted user: {0}",
                     isAgeRestrictedUser));
}

DESCRIBE(InitializeUmp) {}
DESCRIBE(ATTModule) {}

DESCRIBE(InitializeAds) {
    Field<&Self::_mediationSettings>();
    Field<&Self::_initializeAdsWithTestSuite>();
    Field<&Self::_loadAdsOnStartup>();
}

}
