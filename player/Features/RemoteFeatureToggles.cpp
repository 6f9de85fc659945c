#include "player/Features/RemoteFeatureToggles.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Snorb {

AppStatic<std::optional<RemoteFeatureToggles::FeatureTogglesRemoteConfig>>
    RemoteFeatureToggles::_remoteConfigsCache;

const RemoteFeatureToggles::FeatureTogglesRemoteConfig* RemoteFeatureToggles::GetRemoteConfig() {
    if (HasRemoteConfig()) return &**_remoteConfigsCache;
    const std::string json = RemoteConfigStrings::GetString(RemoteConfigKey);
    if (json.empty()) return nullptr;
    Log::Info("Read feature toggles config: " + json);
    try {
        FeatureTogglesRemoteConfig toggles;
        FromJson(toggles, json);
        return &_remoteConfigsCache->emplace(toggles);
    } catch (const JsonError& error) {
        Log::Error(std::string("Failed to get feature toggles config: ") + error.what());
        return nullptr;
    }
}

DESCRIBE(RemoteFeatureToggles::FeatureTogglesRemoteConfig) {
    Field("AdBreak", &Self::AdBreak);
    Field("EndlessDeals", &Self::EndlessDeals);
    Field("ClawMachineMenuNavigationToggle", &Self::ClawMachineMenuNavigationToggle);
    Field("SocialLoginAndroid", &Self::SocialLoginAndroid);
    Field("SocialLoginButtonAndroid", &Self::SocialLoginButtonAndroid);
    Field("SocialLoginIOS", &Self::SocialLoginIOS);
    Field("SocialLoginButtonIOS", &Self::SocialLoginButtonIOS);
    Field("NakamaProgressionHandling", &Self::NakamaProgressionHandling);
    Field("GoogleConsentTracking", &Self::GoogleConsentTracking);
    Field("GoogleConsentTrackingIOS", &Self::GoogleConsentTrackingIOS);
    Field("SingularAdImpressionEvents", &Self::SingularAdImpressionEvents);
    Field("AdsForCOPPAUsers", &Self::AdsForCOPPAUsers);
}

}
