/*
 * Offers a rewarded advert for each configured stretch of the local day. The stretches come from
 * the remote configuration and the times of the watched adverts from a kept map, and both are read
 * when the service is made. CanShowAd holds the current stretch against that map, PlayAd starts
 * the advert, and AdShown records it, gives the reward and then tells the listeners.
 */
#include "app/Adverts/TimeOfDayAdsService.h"

#include "app/Adverts/AdService.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/Time/TimeZone.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Shop/Campaigns.h"

namespace Snorb {

static const RemoteRecord<TimeOfDayConfig> windows{"*TimeOfDayAds*"};
// Each has its button in the menu.
static const RemoteCheck<TimeOfDayConfig> ids{[](const TimeOfDayConfig& window) -> std::string {
    for (const char* id : {"Morning", "Afternoon", "Evening"}) {
        // An empty answer means that the record is fine.
        if (EqualsIgnoreCase(window.Id, id)) return {};
    }
    return Format("_id: expected Morning, Afternoon or Evening, not \"{0}\"", window.Id);
}};
static const Kept<std::map<std::string, DateTime>> ShownAds{TimeOfDayAdsService::ShownAdsKey};
static AppStatic<Event<>> onRemoteConfigsLoaded, onAdShown;

// A stretch whose end is before its start runs over midnight: from 79200 to 21600 it holds 82800
// (23:00) and 3600 (01:00), but not 43200 (noon). With equal ends it holds nothing.
bool TimeOfDayConfig::Holds(TimeSpan timeOfDay) const {
    const double now = timeOfDay.TotalSeconds();
    if (EndTime < StartTime) return now > StartTime || (now > 0 && now < EndTime);
    return StartTime < now && now < EndTime;
}

// Finds the next end on the local clock, today's or else tomorrow's, and adds the time until then
// to the UTC moment. With an end at 21600 (06:00) that is 7 hours at 23:00 and 5 hours at 01:00.
DateTime TimeOfDayConfig::EndAfter(DateTime utc) const {
    const DateTime now = TimeZone::ToLocal(utc), today = now.Date().AddSeconds(EndTime);
    return utc + ((today > now ? today : today.AddDays(1)) - now);
}

TimeOfDayAdsService::TimeOfDayAdsService()
    : _remoteConfigs(windows.All()), _shownTimeOfDayAds(ShownAds.Get()) {
    // Entries of other days no longer count. The kept map is not rewritten here, but by the next
    // AdShown.
    std::erase_if(_shownTimeOfDayAds,
                  [](const auto& shown) { return shown.second.Date() != Clock::LocalNow().Date(); });
    (*onRemoteConfigsLoaded)();
}

Event<>& TimeOfDayAdsService::OnRemoteConfigsLoaded() {
    return *onRemoteConfigsLoaded;
}

Event<>& TimeOfDayAdsService::OnAdShown() {
    return *onAdShown;
}

const TimeOfDayConfig* TimeOfDayAdsService::GetRemoteConfigForCurrentTime() const {
    const TimeSpan now = Clock::LocalNow().TimeOfDay();
    // The pointer leads into the service's own list, which stays as it was made, so callers may
    // hold it and compare it while the service lives.
    const auto found = std::ranges::find_if(_remoteConfigs,
                                            [&](const TimeOfDayConfig& window) { return window.Holds(now); });
    return found != _remoteConfigs.end() ? &*found : nullptr;
}

bool TimeOfDayAdsService::CanShowAd() const {
    const TimeOfDayConfig* window = GetRemoteConfigForCurrentTime();
    if (window == nullptr || !AdService::AreAdsEnabled()) return false;
    // The date is checked here too, because old entries are dropped only at the start and a game
    // may run past midnight.
    return std::ranges::none_of(_shownTimeOfDayAds, [&](const auto& shown) {
        return shown.second.Date() == Clock::LocalNow().Date() && EqualsIgnoreCase(shown.first, window->Id);
    });
}

bool TimeOfDayAdsService::PlayAd(std::function<void()> onFailed, std::optional<Vector3> from) {
    if (!CanShowAd()) return false;
    if (!AdService::HasLoadedRewardedAd()) {
        AdService::LoadRewardedAd(); // for the next try
        return false;
    }
    const TimeOfDayConfig& window = *GetRemoteConfigForCurrentTime();
    AnalyticsEventService::InitializeVideoAdEvent(
        window.AnalyticsSource.empty() ? "timeOfDayAd" : window.AnalyticsSource, "homeScreen", window.Id);
    // The lambda holds a copy of the window, so the reward does not depend on what the list or the
    // clock says when the advert ends.
    return AdService::ShowRewardedAd([this, window, from] { AdShown(window, from); }, std::move(onFailed));
}

void TimeOfDayAdsService::AdShown(const TimeOfDayConfig& window, std::optional<Vector3> from) {
    // Recorded before the event below is raised, so that a listener that asks CanShowAd finds this
    // stretch used up.
    _shownTimeOfDayAds[window.Id] = Clock::LocalNow();
    ShownAds.Set(_shownTimeOfDayAds);

    PKXGiveReward::Give(window.Reward, "", "");
    // The reward has been given by now; without a manager only its flight is left out.
    if (auto* flights = PKXRewardSpawnManager::Instance())
        flights->SpawnReward(window.Reward, from, nullptr, nullptr, PKXRewardSpawnManager::DefaultKey, true);
    (*onAdShown)();
}

DESCRIBE(TimeOfDayConfig) {
    Field<&Self::Id>("_id");
    Field<&Self::AnalyticsSource>("_analyticsSource");
    Field<&Self::Enabled>("_enabled");
    Field<&Self::StartTime>("_startTime");
    Field<&Self::EndTime>("_endTime");
    Field<&Self::HurryTime>("_hurryTime");
    Field<&Self::Reward>("_reward");
}

}
