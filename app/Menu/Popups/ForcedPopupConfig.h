#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Object.h"

namespace Snorb {

// Which popups may come by themselves, and how often. It is read once in a run.
class ForcedPopupConfig {
public:
    static constexpr const char* RemoteConfigKey = "ForcedPopupConfig";

    // Some are only part of the format.
    struct ForcedPopupToggles {
        RECORD(ForcedPopupToggles)
        bool _eventRewardAutoClaim = true, _leaderboardResults = true, _seasonPassRewardClaim = true;
        bool _seasonCollectionTokenConversion = true, _ratingsPopup = true, _seasonPassReminder = true;
        bool _seasonPassStarting = true, _newEventStarting = true, _leaderboardTeaser = true;
        bool _leaderboardStarting = true, _endlessMode = true, _superDiscoBall = true, _playerSurvey = true;
        bool _endlessDeals = true, _initialOffer = true, _timeOfDayAd = true, _dailySnorbGoals = true;
        bool _promoPopup = true, _outOfLivesVipUpsell = true, _feedEngagementReminder = true;
    };

    // A trickle is an offer that comes when nothing more important does.
    struct RemoteForcedPopupConfig {
        RECORD(RemoteForcedPopupConfig)
        int _levelsBetweenTrickles = 1, _numberOfTricklesToShow = 1, _tricklesLimitPerSession = 99;
        int _ratingsPopupMinLevel = 30;
        int _seasonPassEndReminderHoursBefore = 24; // also before an event's end
        int _dailyGoalsMinDaysFromLastCompletion = 1;
        ForcedPopupToggles _popupToggles;
    };

    static const RemoteForcedPopupConfig& GetRemoteConfig();
    static bool HasRemoteConfig() { return _remoteForcedConfigsCache->has_value(); }

private:
    static AppStatic<std::optional<RemoteForcedPopupConfig>> _remoteForcedConfigsCache;
};

}
