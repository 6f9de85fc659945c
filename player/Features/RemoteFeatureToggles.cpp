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
    Field<&Self::AdBreak>();
    Field<&Self::EndlessDeals>();
    Field<&Self::ClawMachineMenuNavigationToggle>();
    Field<&Self::SocialLoginAndroid>();
    Field<&Self::SocialLoginButtonAndroid>();
    Field<&Self::SocialLoginIOS>();
    Field<&Self::SocialLoginButtonIOS>();
    Field<&Self::NakamaProgressionHandling>();
    Field<&Self::GoogleConsentTracking>();
    Field<&Self::GoogleConsentTrackingIOS>();
    Field<&Self::SingularAdImpressionEvents>();
    Field<&Self::AdsForCOPPAUsers>();
}

}
