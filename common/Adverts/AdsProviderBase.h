#pragma once
#include "common/RemoteConfig/ABTesting_Base.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

struct AdsConfigData : ABTestCommonInfo {
    RECORD(AdsConfigData, ABTestCommonInfo)
    bool enable_ads = true;
};

// How often interstitials come in a range of levels.
struct AdRatesInfo {
    RECORD(AdRatesInfo)
    int failures_per_ad = 2; // negative: never
    int range_min = -1;
    int range_max = -1; // -1: no end
    bool allow_with_continue = false;
};

struct InterstitialAdsConfigData : ABTestCommonInfo {
    RECORD(InterstitialAdsConfigData, ABTestCommonInfo)
    bool enabled = true;
    std::vector<AdRatesInfo> rates; // the last one that holds a level counts
};

using AdViewCallback = std::function<void(const std::string& adUnitId, bool wasWatched)>;

// One request for an advert, with what analytics is to hear of it.
struct AddPacketStruct {
    AdViewCallback Callback;
    std::string AdSource, AdUnitID, Subsource, Details;
    bool IsInterstitial = false;
};

// The kit's door to adverts: the remote switches, the pace of interstitials, and their end once the player has
// bought something. The game supplies the one provider; without one every answer is no.
class AdsProviderBase : public ABTesting_Base, public RemoteConfigInterface {
    DESCRIBED(AdsProviderBase, ABTesting_Base)
public:
    using Text = std::string_view;
    static constexpr Text IAP_SPENT_DISABLE_INTERSTITIAL = "INTERSTITIAL_DISABLED_BECAUSE_IAP";

    static AdsProviderBase* CurrentAdsProviderInstance() { return _instance.Get(); }
    static void InitializeAds(Text gameId, Text defaultAdUnit);
    static void MarkForRefresh();
    void MarkForRefresh(RefreshSource) override { _refreshConfigData = true; }

    static bool AdsAreEnabled();
    static bool InterstitialsAreEnabled();
    static bool AdbreaksAreEnabled();
    static bool HasAdLoaded(Text adUnitId, bool isInterstitial);
    // For good, on this device. Rewarded adverts stay.
    static void DisableInterstitialsBecauseIAP();

    // These answer whether an advert is shown. The callback runs once it has closed, a rewarded one only if it was watched
    // or could not be shown after all.
    static bool ShowRewardedAd(AdViewCallback callback, Text source, Text adUnitId = {}, Text subsource = {},
                               Text details = {});
    static bool ShowAdbreakInterstitial(int levelIndex, AdViewCallback callback, bool isContinue, Text source,
                                        Text adUnitId, Text subsource, Text details);
    // Only every so many tries, as the remote rates say for this level.
    static bool ShowInterstitial(int levelIndex, AdViewCallback callback, bool isContinue, Text source,
                                 Text adUnitId, Text subsource, Text details);
    static void ResetInterstitialTryCounter();

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void UpdateTest() override;

    virtual bool MayShowAds() const { return true; } // to this player at all
    virtual void InitalizeAdsService(Text gameId, Text defaultAdUnit) {}
    virtual void ShutdownAdsService() {}
    virtual bool IsAdLoaded(Text adUnitId, bool isInterstitial) = 0;
    virtual bool ShowAd(AddPacketStruct packet) = 0;

private:
    bool Show(bool isInterstitial, AdViewCallback callback, Text source, Text adUnitId, Text subsource,
              Text details);
    bool CountInterstitialTry(int levelIndex, bool isContinue);

    int _interstitialTryCount = 0;
    bool _refreshConfigData = true;
    AdsConfigData _rewardedAdsConfig;
    InterstitialAdsConfigData _interstitialAdsConfig;

    static inline InstanceSlot<AdsProviderBase> _instance;
};

}
