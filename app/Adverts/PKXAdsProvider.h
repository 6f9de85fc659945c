#pragma once
#include "common/Adverts/AdsProviderBase.h"

namespace Snorb {

// Gives the kit the adverts of the AdService, which is set up without it.
class PKXAdsProvider : public AdsProviderBase {
    DESCRIBED(PKXAdsProvider, AdsProviderBase)
protected:
    bool MayShowAds() const override;
    bool IsAdLoaded(Text adUnitId, bool isInterstitial) override;
    bool ShowAd(AddPacketStruct packet) override;
};

}
