#pragma once
#include "common/Loading/InitializationModule.h"

namespace Engine {
class AdMediationSettings;
}

namespace Snorb {

// Gathers the consent to adverts where the build and the remote toggles want it. The boot waits for the player.
class InitializeUmp : public InitializationModule {
    DESCRIBED(InitializeUmp, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

// The step at which a device asks whether the player may be tracked. This one does not ask.
class ATTModule : public InitializationModule {
    DESCRIBED(ATTModule, InitializationModule)
public:
    static bool IsTrackingAllowed() { return true; }

protected:
    Task<Result> InitializeInternal() override;
};

// Starts the advert service; for an under-age player as one that is age-restricted.
class InitializeAds : public InitializationModule {
    DESCRIBED(InitializeAds, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    void InitializeIronSource(bool isAgeRestrictedUser) const;

    Ref<AdMediationSettings> _mediationSettings;
    bool _initializeAdsWithTestSuite = false;
    bool _loadAdsOnStartup = true;
};

}
