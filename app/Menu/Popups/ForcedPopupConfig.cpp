/*
 * Supplies the remote settings for popups that come by themselves. The first call of
 * GetRemoteConfig reads the remote record into an app-wide cache, and later calls answer from
 * there, so the rules stay the same from one menu visit to the next. The descriptions at the end
 * list the members of both records.
 */
#include "app/Menu/Popups/ForcedPopupConfig.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Snorb {

AppStatic<std::optional<ForcedPopupConfig::RemoteForcedPopupConfig>>
    ForcedPopupConfig::_remoteForcedConfigsCache;

static const RemoteRecord<ForcedPopupConfig::RemoteForcedPopupConfig> popups{
    ForcedPopupConfig::RemoteConfigKey};

const ForcedPopupConfig::RemoteForcedPopupConfig& ForcedPopupConfig::GetRemoteConfig() {
    // HasRemoteConfig tells only whether the cache is filled, so it is false until the first call
    // here.
    if (!HasRemoteConfig()) *_remoteForcedConfigsCache = popups.Get();
    // The first star reaches the optional, the second its value. The line above has filled it by
    // now, and it is not replaced afterwards, so callers may hold the reference.
    return **_remoteForcedConfigsCache;
}

DESCRIBE(ForcedPopupConfig::ForcedPopupToggles) {
    Field<&Self::_eventRewardAutoClaim>();
    Field<&Self::_leaderboardResults>();
    Field<&Self::_seasonPassRewardClaim>();
    Field<&Self::_seasonCollectionTokenConversion>();
    Field<&Self::_ratingsPopup>();
    Field<&Self::_seasonPassReminder>();
    Field<&Self::_seasonPassStarting>();
    Field<&Self::_newEventStarting>();
    Field<&Self::_leaderboardTeaser>();
    Field<&Self::_leaderboardStarting>();
    Field<&Self::_endlessMode>();
    Field<&Self::_superDiscoBall>();
    Field<&Self::_playerSurvey>();
    Field<&Self::_endlessDeals>();
    Field<&Self::_initialOffer>();
    Field<&Self::_timeOfDayAd>();
    Field<&Self::_dailySnorbGoals>();
    Field<&Self::_promoPopup>();
    Field<&Self::_outOfLivesVipUpsell>();
    Field<&Self::_feedEngagementReminder>();
}

DESCRIBE(ForcedPopupConfig::RemoteForcedPopupConfig) {
    Field<&Self::_levelsBetweenTrickles>();
    Field<&Self::_numberOfTricklesToShow>();
    Field<&Self::_tricklesLimitPerSession>();
    Field<&Self::_ratingsPopupMinLevel>();
    Field<&Self::_seasonPassEndReminderHoursBefore>();
    Field<&Self::_dailyGoalsMinDaysFromLastCompletion>();
    Field<&Self::_popupToggles>();
}

}
