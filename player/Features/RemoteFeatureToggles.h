#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Object.h"

namespace Snorb {

// Features that the remote configuration can switch. The record is read once in a run. What a missing record means is
// for each reader to say; a member missing from it is off.
class RemoteFeatureToggles {
public:
    static constexpr const char* RemoteConfigKey = "FeatureToggles";

    struct FeatureTogglesRemoteConfig {
        RECORD(FeatureTogglesRemoteConfig)
        bool AdBreak = false;
        bool EndlessDeals = false;
        bool ClawMachineMenuNavigationToggle = false;
        bool SocialLoginAndroid = false, SocialLoginButtonAndroid = false;
        bool SocialLoginIOS = false, SocialLoginButtonIOS = false;
        bool NakamaProgressionHandling = false;
        bool GoogleConsentTracking = false, GoogleConsentTrackingIOS = false;
        bool SingularAdImpressionEvents = false;
        bool AdsForCOPPAUsers = false;
    };

    // None while there is no record; the next call looks again.
    static const FeatureTogglesRemoteConfig* GetRemoteConfig();
    static bool HasRemoteConfig() { return _remoteConfigsCache->has_value(); }

private:
    static AppStatic<std::optional<FeatureTogglesRemoteConfig>> _remoteConfigsCache;
};

}
