#include "app/Adverts/PKXAdsProvider.h"

#include "app/Adverts/AdService.h"
#include "app/Analytics/AnalyticsEventService.h"
#include "engine/Core/Describe.h"

namespace Snorb {

bool PKXAdsProvider::IsAdLoaded(Text, bool isInterstitial) {
    return isInterstitial ? AdService::HasLoadedInterstitialAd() : AdService::HasLoadedRewardedAd();
}

bool PKXAdsProvider::ShowAd(AddPacketStruct packet) {
    AnalyticsEventService::InitializeVideoAdEvent(packet.AdSource, packet.Subsource, packet.Details);
    const auto onWatched = [packet] {
        if (packet.Callback) packet.Callback(packet.AdUnitID, true);
    };
    return packet.IsInterstitial ? AdService::ShowInterstitialAd(onWatched)
                                 : AdService::ShowRewardedAd(onWatched);
}

DESCRIBE(PKXAdsProvider) {}

}
