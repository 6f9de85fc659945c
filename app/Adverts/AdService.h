#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"

namespace Engine {
struct AdImpression;
struct AdNews;
}

namespace Snorb {

// The game's door to the advert service: one rewarded advert and one interstitial at a time, and what analytics
// hears of them. Whoever shows one first says where, with AnalyticsEventService::InitializeVideoAdEvent.
class AdService {
public:
    using Action = std::function<void()>;

    static void Initialize(std::string_view appKey, bool isAgeRestrictedUser);
    // Under-age players see adverts only where the remote toggles allow it.
    static bool AreAdsEnabled();

    static void LoadRewardedAd();
    static bool HasLoadedRewardedAd();
    // False when none is loaded. The first action runs once, when this very advert was watched and has closed, in
    // whichever order the two are told; the second when it could not be shown after all; none when it was skipped. They
    // may outlive their caller.
    static bool ShowRewardedAd(Action onWatched = {}, Action onFailed = {});
    // Of any rewarded advert, watched or not.
    static Event<>& OnRewardedAdClosed();

    static void LoadInterstitialAd();
    static bool HasLoadedInterstitialAd();
    // The first action runs when it has closed; the second when it could not be shown after all.
    static bool ShowInterstitialAd(Action onClosed = {}, Action onFailed = {});

    // For developers.
    static void ValidateIntegration();
    static void ActivateAdapterDebugMode();
    static void ActivateTestSuite();
    static void LaunchTestSuite();

private:
    static void OnNews(const AdNews& news);
    static void SettleRequest(const AdNews& news);
    static void ImpressionDataReadyEvent(const AdImpression& impression);
};

}
