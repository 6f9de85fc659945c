#include "app/Menu/Popups/ForcedPopupConfig.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "engine/Core/Describe.h"

namespace Snorb {

AppStatic<std::optional<ForcedPopupConfig::RemoteForcedPopupConfig>>
    ForcedPopupConfig::_remoteForcedConfigsCache;

const ForcedPopupConfig::RemoteForcedPopupConfig& ForcedPopupConfig::GetRemoteConfig() {
    static const RemoteForcedPopupConfig Defaults;
    if (HasRemoteConfig()) return **_remoteForcedConfigsCache;
    const std::string text = RemoteConfigStrings::GetString(RemoteConfigKey, "{}");
    if (text.empty()) return Defaults;
    Log::Info("Read forced popup config: " + text);
    try {
        RemoteForcedPopupConfig config;
        FromJson(config, text);
        return _remoteForcedConfigsCache->emplace(config);
    } catch (const std::exception& error) {
        Log::Error(std::string("Failed to get forced popup  config: ") + error.what());
        return Defaults;
    }
}

DESCRIBE(ForcedPopupConfig::ForcedPopupToggles) {
    Field("_eventRewardAutoClaim", &Self::_eventRewardAutoClaim);
    Field("_leaderboardResults", &Self::_leaderboardResults);
    Field("_seasonPassRewardClaim", &Self::_seasonPassRewardClaim);
    Field("_seasonCollectionTokenConversion", &Self::_seasonCollectionTokenConversion);
    Field("_ratingsPopup", &Self::_ratingsPopup);
    Field("_seasonPassReminder", &Self::_seasonPassReminder);
    Field("_seasonPassStarting", &Self::_seasonPassStarting);
    Field("_newEventStarting", &Self::_newEventStarting);
    Field("_leaderboardTeaser", &Self::_leaderboardTeaser);
    Field("_leaderboardStarting", &Self::_leaderboardStarting);
    Field("_endlessMode", &Self::_endlessMode);
    Field("_superDiscoBall", &Self::_superDiscoBall);
    Field("_playerSurvey", &Self::_playerSurvey);
    Field("_endlessDeals", &Self::_endlessDeals);
    Field("_initialOffer", &Self::_initialOffer);
    Field("_timeOfDayAd", &Self::_timeOfDayAd);
    Field("_dailySnorbGoals", &Self::_dailySnorbGoals);
    Field("_promoPopup", &Self::_promoPopup);
    Field("_outOfLivesVipUpsell", &Self::_outOfLivesVipUpsell);
    Field("_feedEngagementReminder", &Self::_feedEngagementReminder);
}

DESCRIBE(ForcedPopupConfig::RemoteForcedPopupConfig) {
    Field("_levelsBetweenTrickles", &Self::_levelsBetweenTrickles);
    Field("_numberOfTricklesToShow", &Self::_numberOfTricklesToShow);
    Field("_tricklesLimitPerSession", &Self::_tricklesLimitPerSession);
    Field("_ratingsPopupMinLevel", &Self::_ratingsPopupMinLevel);
    Field("_seasonPassEndReminderHoursBefore", &Self::_seasonPassEndReminderHoursBefore);
    Field("_dailyGoalsMinDaysFromLastCompletion", &Self::_dailyGoalsMinDaysFromLastCompletion);
    Field("_popupToggles", &Self::_popupToggles);
}

}
