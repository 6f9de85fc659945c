#pragma once
#include "common/Namespaces.h"

namespace Snorb {

// Which features this build has. One that also has a remote toggle (RemoteFeatureToggles) runs only when both allow it.
struct FeatureFlags {
    static constexpr bool SeasonPassPromoInFeed = true;
    static constexpr bool ShowNewSeasonPostsInFeed = true;
    static constexpr bool ShowGeneralSeasonPostsInFeed = true;
    static constexpr bool ShowCuratedPostsInFeed = true;
    static constexpr bool AllFeaturesUnlockedAtStart = false;
    static constexpr bool CraftingMode = true;
    static constexpr bool CraftingRewards = false;
    static constexpr bool EndlessDeals = true;
    static constexpr bool AdBreak = true;
    static constexpr bool EventProgressAds = true;
    static constexpr bool AdImpressionDataEvents = true;
    static constexpr bool NakamaProgressionHandling = true;
    static constexpr bool ClawMachineMenuNavigationToggle = true;
    static constexpr bool ShowCommonChestForSeasonPassRewards = true;
    static constexpr bool SeasonCollectionCompletionRewards = false;
    static constexpr bool UseGoogleConsentTracking = true;
    static constexpr bool PreRegistrationReward = true;
    static constexpr bool PlayerSurvey = true;
    static constexpr bool PromoABTesting = true;
};

// Which environment of the outside services this build belongs to.
struct EnvironmentConfig {
    static constexpr bool IsProductionEnvironment() { return true; }
};

}
