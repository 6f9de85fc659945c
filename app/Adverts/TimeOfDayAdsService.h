#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Core/Event.h"
#include "engine/Time/DateTime.h"

namespace Snorb {

// A stretch of the player's own day that has one rewarded advert.
struct TimeOfDayConfig {
    RECORD(TimeOfDayConfig)
    std::string Id = "Morning";
    std::string AnalyticsSource; // empty: "timeOfDayAd"
    bool Enabled = true;
    int StartTime = 0, EndTime = 28800; // seconds after midnight; an end before the start is on the next day
    int HurryTime = 1800;               // seconds before the end
    EventRewardParameter Reward;

    // Neither of its ends belongs to it.
    bool Holds(TimeSpan timeOfDay) const;
    // Of the stretch that holds this moment. Both are in UTC.
    DateTime EndAfter(DateTime utc) const;
};

// Which stretch of the day it is, whether its advert was watched today, and the reward for it.
class TimeOfDayAdsService {
public:
    static constexpr const char* ShownAdsKey = "ShownAds";

    // It reads the remote configuration, so it is not to be made before that is in force.
    TimeOfDayAdsService();

    static Event<>& OnRemoteConfigsLoaded();
    static Event<>& OnAdShown();

    // The first that holds the time, enabled or not; or none.
    const TimeOfDayConfig* GetRemoteConfigForCurrentTime() const;
    bool CanShowAd() const;
    // False when there is none to show or none is loaded; the action runs when it could not be shown after all. Watched
    // to its end, it pays the window that it was begun in, and the reward flies from that point or the screen's middle.
    bool PlayAd(std::function<void()> onFailed = {}, std::optional<Vector3> from = {});

private:
    void AdShown(const TimeOfDayConfig& window, std::optional<Vector3> from);

    std::vector<TimeOfDayConfig> _remoteConfigs;
    std::map<std::string, DateTime> _shownTimeOfDayAds; // local times, by window
};

}
