/*
 * Loads and shows adverts through the mediation service and turns its news into the callers'
 * actions and analytics events. Each showing gets a number, under which the caller's actions wait
 * in a map until news with the same number settles them. Initialize must come first, since it
 * registers the handlers through which that news arrives. Revenue data takes a separate path to
 * attribution, with switches of its own.
 */
#include "app/Adverts/AdService.h"

#include "common/Analytics/AnalyticsServices.h"
#include "engine/Platform/AdMediation.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/RemoteFeatureToggles.h"

namespace Snorb {

namespace {

using enum AdNews::What;

// Each network behind the service has its own word for a child.
constexpr const char* AudienceKeys[] = {
    "is_child_directed",          "UnityAds_coppa", "AdMob_TFCD", "AdMob_TFUA",
    "AppLovin_AgeRestrictedUser", "Vungle_coppa",   "DT_COPPA",   "Mintegral_COPPA",
    "Meta_Mixed_Audience"};

// An interstitial has no reward to wait for.
struct RewardRequest {
    AdService::Action onWatched, onFailed;
    // An advert's success needs both flags. For an interstitial the first is set from the start,
    // so its closing alone is enough.
    bool isRewarded = false, isClosed = false;
};

struct State {
    bool isInitialized = false;
    // An entry leaves the map before its action runs, so an action can run only once.
    std::map<int, RewardRequest> requests; // by showing
    Event<> onRewardedAdClosed;
};
AppStatic<State> state;

bool Show(AdKind kind, AdService::Action onWatched, AdService::Action onFailed) {
    AdMediation& service = *AdMediation::Instance();
    // On this path neither action is kept or called; the caller learns of it only from the false
    // result.
    if (!service.IsLoaded(kind)) {
        Log::Error(Format("AdService: No {0} ad is loaded.", kind));
        return false;
    }
    // The number ties later news to this request, so that the actions of two adverts can't be
    // mixed up.
    const int showing = service.Show(kind);
    if (onWatched)
        state->requests[showing] = {std::move(onWatched), std::move(onFailed), kind == AdKind::Interstitial};
    AnalyticsEventService::SendVideoAdStartEvent();
    return true;
}

}

void AdService::Initialize(std::string_view appKey, bool isAgeRestrictedUser) {
    AdMediation& service = *AdMediation::Instance();
    // The age flags are set before the service is initialized, so that it starts with them. A
    // repeated call sets them anew.
    for (const char* key : AudienceKeys) service.SetMetaData(key, isAgeRestrictedUser ? "true" : "false");
    // The handlers are added only the first time. Added twice, they would report each film's end
    // to analytics twice.
    if (!std::exchange(state->isInitialized, true)) {
        service.OnImpression.Add(&ImpressionDataReadyEvent);
        service.OnNews.Add(&OnNews);
    }
    service.Initialize(appKey);
}

bool AdService::AreAdsEnabled() {
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    // Without a remote config adverts are allowed, whatever the state of data collection. With
    // one, either enabled data collection or the toggle for under-age players is enough.
    if (toggles == nullptr) {
        Log::Info("NO FeatureTogglesRemoteConfig in AdService");
        return true;
    }
    return DataCollectionManager::IsDataCollectionEnabled() || toggles->AdsForCOPPAUsers;
}

// ---- loading and showing

void AdService::LoadRewardedAd() {
    AdMediation::Instance()->Load(AdKind::Rewarded);
}

bool AdService::HasLoadedRewardedAd() {
    return AdMediation::Instance()->IsLoaded(AdKind::Rewarded);
}

bool AdService::ShowRewardedAd(Action onWatched, Action onFailed) {
    return Show(AdKind::Rewarded, std::move(onWatched), std::move(onFailed));
}

Event<>& AdService::OnRewardedAdClosed() {
    return state->onRewardedAdClosed;
}

void AdService::LoadInterstitialAd() {
    AdMediation::Instance()->Load(AdKind::Interstitial);
}

bool AdService::HasLoadedInterstitialAd() {
    return AdMediation::Instance()->IsLoaded(AdKind::Interstitial);
}

bool AdService::ShowInterstitialAd(Action onClosed, Action onFailed) {
    return Show(AdKind::Interstitial, std::move(onClosed), std::move(onFailed));
}

// ---- what the service tells

void AdService::OnNews(const AdNews& news) {
    Log::Info(Format("AdService: {0} ad: {1}", news.kind, news.what));
    // Closing counts as complete for analytics even if the player skipped the film and got no
    // reward.
    if (news.what == Closed) AnalyticsEventService::SendVideoAdCompleteEvent();
    // A failed load is reported as well, although no start event was sent for it.
    if (news.what == LoadFailed || news.what == ShowFailed) AnalyticsEventService::SendVideoAdFailedEvent();

    // Settled before the general event, so when the reward was told before the closing, the
    // caller's own action runs ahead of the listeners.
    SettleRequest(news);
    if (news.kind == AdKind::Rewarded && news.what == Closed) state->onRewardedAdClosed();
}

void AdService::SettleRequest(const AdNews& news) {
    const auto found = state->requests.find(news.showing);
    // Normal for news that belongs to no waiting request, such as that of an advert shown without
    // actions.
    if (found == state->requests.end()) return;
    if (news.what == ShowFailed) {
        // Taken out of the map before the call, because the action may show another advert and so
        // change the map.
        const Action failed = state->requests.extract(found).mapped().onFailed;
        if (failed) failed();
        return;
    }
    RewardRequest& request = found->second;
    // The flags only ever go from false to true, so the order of the news doesn't matter. If
    // Closed comes first, the entry waits for Rewarded. After a skipped advert it stays in the map
    // unused, since a late reward can't be ruled out.
    request.isRewarded |= news.what == Rewarded;
    request.isClosed |= news.what == Closed;
    // The extracted node lives until the end of this statement, so the action stays valid while it
    // runs, even if it adds new requests.
    if (request.isRewarded && request.isClosed) state->requests.extract(found).mapped().onWatched();
}

void AdService::ImpressionDataReadyEvent(const AdImpression& impression) {
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    // A missing remote config doesn't block the event; only a toggle that is present and off does.
    if (!FeatureFlags::AdImpressionDataEvents ||
        (toggles != nullptr && !toggles->SingularAdImpressionEvents) || !Attribution::Initialized())
        return;
    const double revenue = impression.revenue.value_or(0);
    // Written as a negation so that NaN is refused too, which a test for revenue <= 0 would let
    // through. Missing revenue has become 0 and ends here as well.
    if (!(revenue > 0))
        return Log::Error(Format("ImpressionDataReadyEvent: Invalid revenue value: {0}", revenue));

    Attribution::Event("adRevenue", {{"adPlatform", AdMediation::Instance()->PlatformName()},
                                     {"currency", "USD"},
                                     {"revenue", revenue},
                                     {"adUnitId", impression.instanceId},
                                     {"adUnitName", impression.instanceName},
                                     {"impressionId", impression.auctionId},
                                     {"networkName", impression.adNetwork},
                                     {"adType", impression.adUnit}});
    Log::Info(Format("ImpressionDataReadyEvent: {0} | {1} | USD {2}", impression.adNetwork, impression.adUnit,
                     revenue));
}

// ---- for developers

void AdService::ValidateIntegration() {
    AdMediation::Instance()->ValidateIntegration();
}

void AdService::ActivateAdapterDebugMode() {
    AdMediation::Instance()->SetAdaptersDebug(true);
}

void AdService::ActivateTestSuite() {
    AdMediation::Instance()->SetMetaData("is_test_suite", "enable");
}

void AdService::LaunchTestSuite() {
    AdMediation::Instance()->LaunchTestSuite();
}

}
