/*
 * Decides whether an advert may be shown before the request reaches the registered provider. The
 * static calls fetch that provider from _instance, ask the remote switches, the kept purchase flag
 * and whether the advert is loaded, and then hand a packet to the subclass through ShowAd.
 * UpdateTest copies the remote configs in after a refresh was marked; until then the defaults of
 * the structs hold. ShowInterstitial also passes a counter that paces adverts by level.
 */
#include "common/Adverts/AdsProviderBase.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"

namespace Common {

// Both records are read in UpdateTest alone, so a new remote value has no effect until a refresh
// is marked.
static const RemoteRecord<AdsConfigData> rewardedAds{"UnityAdsConfig"};
static const RemoteRecord<InterstitialAdsConfigData> interstitialAds{"InterstitialAdConfig"};

void AdsProviderBase::OnCreated() {
    _instance.TakeOrDestroy(*this);
}

void AdsProviderBase::OnDestroyed() {
    // A provider that does not hold the slot must not shut down the service of the one that does.
    if (_instance.Get() == this) ShutdownAdsService();
}

void AdsProviderBase::InitializeAds(Text gameId, Text defaultAdUnit) {
    if (AdsProviderBase* provider = _instance.Get()) provider->InitalizeAdsService(gameId, defaultAdUnit);
}

void AdsProviderBase::MarkForRefresh() {
    if (AdsProviderBase* provider = _instance.Get()) provider->_refreshConfigData = true;
}

void AdsProviderBase::UpdateTest() {
    // The flag is cleared as it is read, so each mark causes one copy. It starts as true, so the
    // first call copies too.
    if (!std::exchange(_refreshConfigData, false)) return;
    _rewardedAdsConfig = rewardedAds.Get();
    _interstitialAdsConfig = interstitialAds.Get();
    SendAB_Analytic(&_rewardedAdsConfig);
    SendAB_Analytic(&_interstitialAdsConfig);
}

// ---- switches

bool AdsProviderBase::AdsAreEnabled() {
    const AdsProviderBase* provider = _instance.Get();
    // This switch sits in the rewarded config but governs interstitials as well, since HasAdLoaded
    // asks here for both kinds.
    return provider != nullptr && provider->_rewardedAdsConfig.enable_ads && provider->MayShowAds();
}

bool AdsProviderBase::InterstitialsAreEnabled() {
    // The left side proves that there is a provider, so it has to stay before the dereference.
    return AdbreaksAreEnabled() && _instance.Get()->_interstitialAdsConfig.enabled;
}

bool AdsProviderBase::AdbreaksAreEnabled() {
    // The remote switch for interstitials is not asked, so ad breaks go on while that one is off.
    return _instance.Get() != nullptr && !Kept<bool>(IAP_SPENT_DISABLE_INTERSTITIAL).Get();
}

bool AdsProviderBase::HasAdLoaded(Text adUnitId, bool isInterstitial) {
    return AdsAreEnabled() && _instance.Get()->IsAdLoaded(adUnitId, isInterstitial);
}

void AdsProviderBase::DisableInterstitialsBecauseIAP() {
    Kept<bool>(IAP_SPENT_DISABLE_INTERSTITIAL).Set(true);
}

// ---- showing

bool AdsProviderBase::Show(bool isInterstitial, AdViewCallback callback, Text source, Text adUnitId,
                           Text subsource, Text details) {
    // The views are copied into strings, so the packet may outlive the texts of the caller.
    return ShowAd({std::move(callback), std::string(source), std::string(adUnitId), std::string(subsource),
                   std::string(details), isInterstitial});
}

bool AdsProviderBase::ShowRewardedAd(AdViewCallback callback, Text source, Text adUnitId, Text subsource,
                                     Text details) {
    // Nothing here runs the callback when false comes back, so the caller has to carry on by
    // itself.
    if (!HasAdLoaded(adUnitId, false)) return false;
    AdsProviderBase& provider = *_instance.Get();
    if (!provider.Show(false, std::move(callback), source, adUnitId, subsource, details)) return false;
    // Reported only once the provider has accepted the advert, so refused requests do not count
    // for the test.
    SendAB_AnalyticExecution(&provider._rewardedAdsConfig);
    return true;
}

bool AdsProviderBase::ShowAdbreakInterstitial(int, AdViewCallback callback, bool, Text source, Text adUnitId,
                                              Text subsource, Text details) {
    // Neither the rates nor the try counter take part, so an ad break does not shift the pace of
    // ShowInterstitial.
    return AdbreaksAreEnabled() && HasAdLoaded(adUnitId, true) &&
           _instance.Get()->Show(true, std::move(callback), source, adUnitId, subsource, details);
}

bool AdsProviderBase::ShowInterstitial(int levelIndex, AdViewCallback callback, bool isContinue, Text source,
                                       Text adUnitId, Text subsource, Text details) {
    // Asked before the try is counted: while no advert is loaded the counter stands still.
    if (!InterstitialsAreEnabled() || !HasAdLoaded(adUnitId, true)) return false;
    AdsProviderBase& provider = *_instance.Get();
    if (!provider.CountInterstitialTry(levelIndex, isContinue)) return false;
    if (!provider.Show(true, std::move(callback), source, adUnitId, subsource, details)) return false;
    SendAB_AnalyticExecution(&provider._interstitialAdsConfig);
    return true;
}

// True when an interstitial is due.
bool AdsProviderBase::CountInterstitialTry(int levelIndex, bool isContinue) {
    if (_interstitialAdsConfig.rates.empty()) return false;
    // A level that no rate covers keeps this 0, which the pacing below never holds back. Such a
    // level is due at each try that is not a continue.
    AdRatesInfo rate{.failures_per_ad = 0};
    // There is no break, because later entries override earlier ones. With ranges 1 to 20 and 15
    // to -1, level 17 takes the second. Both ends belong to the range.
    for (const AdRatesInfo& candidate : _interstitialAdsConfig.rates) {
        if (candidate.range_min <= levelIndex &&
            (levelIndex <= candidate.range_max || candidate.range_max == -1))
            rate = candidate;
    }
    // Leaves before the increment, so a continue that is not allowed is no try.
    if (isContinue && !rate.allow_with_continue) return false;

    _interstitialTryCount++;
    // The try has been counted already, so tries on levels without adverts bring the next advert
    // nearer on later levels.
    if (rate.failures_per_ad < 0) {
        Log::Info(Format("GAME ADS> Interstitial not used for level {0}", levelIndex));
        return false;
    }
    // With failures_per_ad = 3 the tries 1 and 2 end here and the third shows; 0 and 1 both show
    // at each try.
    if (_interstitialTryCount < rate.failures_per_ad) {
        Log::Info(Format("GAME ADS> Interstitial not ready for level {0}: {1} of {2} tries occured",
                         levelIndex, _interstitialTryCount, rate.failures_per_ad));
        return false;
    }
    _interstitialTryCount = 0;
    Log::Info(Format("GAME ADS> Interstitial showing for level {0}", levelIndex));
    return true;
}

void AdsProviderBase::ResetInterstitialTryCounter() {
    if (AdsProviderBase* provider = _instance.Get()) provider->_interstitialTryCount = 0;
}

DESCRIBE(AdsConfigData) {
    Field<&Self::enable_ads>();
}

DESCRIBE(AdRatesInfo) {
    Field<&Self::failures_per_ad>();
    Field<&Self::range_min>();
    Field<&Self::range_max>();
    Field<&Self::allow_with_continue>();
}

DESCRIBE(InterstitialAdsConfigData) {
    Field<&Self::enabled>();
    Field<&Self::rates>();
}

DESCRIBE(AdsProviderBase) {
    Field<&Self::_refreshConfigData>();
}

}
