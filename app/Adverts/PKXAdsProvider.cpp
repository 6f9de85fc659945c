/*
 * Passes the kit's questions and requests on to the AdService. The ad unit id does not choose the
 * advert; it only goes back to the caller in the callback.
 */
#include "app/Adverts/PKXAdsProvider.h"

#include "app/Adverts/AdService.h"
#include "engine/Core/Describe.h"
#include "player/Analytics/AnalyticsEventService.h"

namespace Snorb {

bool PKXAdsProvider::MayShowAds() const {
    return AdService::AreAdsEnabled();
}

// A rewarded advert whose load has failed is asked for again, for the next try.
bool PKXAdsProvider::IsAdLoaded(Text, bool isInterstitial) {
    if (isInterstitial) return AdService::HasLoadedInterstitialAd();
    if (!AdService::HasLoadedRewardedAd()) AdService::LoadRewardedAd();
    return AdService::HasLoadedRewardedAd();
}

bool PKXAdsProvider::ShowAd(AddPacketStruct packet) {
    AnalyticsEventService::InitializeVideoAdEvent(packet.AdSource, packet.Subsource, packet.Details);
    // Makes the two callbacks that the AdService takes, one for watched and one for not. The inner
    // lambda copies the packet, because it may run after ShowAd has returned and its parameter is
    // gone.
    const auto answer = [&packet](bool wasWatched) {
        return [packet, wasWatched] {
            if (packet.Callback) packet.Callback(packet.AdUnitID, wasWatched);
        };
    };
    const auto show = packet.IsInterstitial ? &AdService::ShowInterstitialAd : &AdService::ShowRewardedAd;
    return show(answer(true), answer(false));
}

DESCRIBE(PKXAdsProvider) {}

}
