/*
 * Fetches the toggle record from the remote configuration and keeps it in an app-wide cache. Once
 * found it is not looked up again, so later remote changes don't show through here.
 * HasRemoteConfig tells only whether the cache is filled and does not itself look.
 */
#include "player/Features/RemoteFeatureToggles.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Snorb {

AppStatic<std::optional<RemoteFeatureToggles::FeatureTogglesRemoteConfig>>
    RemoteFeatureToggles::_remoteConfigsCache;

static const RemoteRecord<RemoteFeatureToggles::FeatureTogglesRemoteConfig> toggles{
    RemoteFeatureToggles::RemoteConfigKey};

const RemoteFeatureToggles::FeatureTogglesRemoteConfig* RemoteFeatureToggles::GetRemoteConfig() {
    if (!HasRemoteConfig()) *_remoteConfigsCache = toggles.Find();
    // Tested again because the search may have found nothing. The pointer leads into the cache,
    // not to a copy.
    return HasRemoteConfig() ? &**_remoteConfigsCache : nullptr;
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
