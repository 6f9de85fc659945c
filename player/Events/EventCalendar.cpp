/*
 * Turns a first start date and a list of themes into one collection event a week, and gives each
 * run its ids, times, leaderboard and prizes. Runs decides which weeks matter now; TextsByKey
 * writes those as JSON records, and SnorbEvents lists what their leaderboards pay. Both build
 * their ids through Run::IdOf, which is what lets a prize entry be found by the id of its event.
 */
#include "player/Events/EventCalendar.h"

#include "common/Events/EventManager.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Events/EventLeaderboardRewards.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonConfigs.h"

namespace Snorb {

namespace {

constexpr std::string_view EventKind = "CollectionEvent",
                           ModeKind = EventManager::LEADERBOARD_MODE_DATA_PREFIX;
constexpr int DaysBetweenStarts = 7;
constexpr int WeeksToHearOfAPrize = 6;

}

DateTime EventCalendar::StartOf(int run) const {
    // The configured date must be in DATETIME_FORMAT, as the parsed value is taken without a
    // check. Run 2 starts 14 days after it.
    return DateTime::Parse(_firstStartUTC, EventTime::DATETIME_FORMAT).value() +
           TimeSpan::FromDays(run * DaysBetweenStarts);
}

int EventCalendar::CurrentRun() const {
    // Whole weeks since the first start: 15 days give 15 / 7 = 2. Before the first start the
    // result is held at 0.
    return std::max((EventTime::Now() - StartOf(0)).Days() / DaysBetweenStarts, 0);
}

std::string EventCalendar::Run::IdOf(std::string_view kind) const {
    return Format("{0}_{1}_{2}", kind, theme->name, week);
}

std::vector<EventCalendar::Run> EventCalendar::Runs() const {
    const int current = CurrentRun();
    EventRunCountSaveData begun;
    begun.LoadSaveData();
    std::vector<Run> runs;
    for (int week = 0; week <= current + 1; week++) {
        // Themes take turns by week, so with three of them week 7 gets index 1. The list must not
        // be empty, and the runs point into it.
        Run run{week, &_themes[size_t(week) % _themes.size()]};
        for (const CollectionEventTheme& theme : _themes) {
            // A run count under another theme's id for the same week overrides the turn, so
            // changing the list of themes doesn't swap an event already begun.
            if (begun.GetRunCount(Run{week, &theme}.IdOf(EventKind)) > 0) run.theme = &theme;
        }
        const std::string id = run.IdOf(EventKind);
        // In week 20 the weeks 14 to 21 pass by number alone. An older one needs its id in the
        // device store or an organizer.
        if (week >= current - WeeksToHearOfAPrize || DeviceStore::Has(id) ||
            EventManager::FindOrganizer(id) != nullptr)
            runs.push_back(run);
    }
    return runs;
}

std::string EventCalendar::Hash() {
    // Only the week goes in, so a change in the stored records during a week leaves the hash as it
    // was.
    return ToText(CurrentRun());
}

std::vector<std::pair<std::string, std::string>> EventCalendar::TextsByKey() {
    std::vector<std::pair<std::string, std::string>> texts;
    for (const Run& run : Runs()) {
        const std::string id = run.IdOf(EventKind);
        // A copy, so that the ids set here don't end up in the theme that later runs share.
        LeaderboardModeCollectionEventData mode = run.theme->leaderboard;
        mode.EventID = run.IdOf(ModeKind);
        mode.LeaderboardID = Format("{0}_{1}", ToLower(run.theme->name), run.week);
        texts.emplace_back(mode.EventID, ToJson(mode));

        Json event = Json::Parse(ToJson(*run.theme->definition));
        event.Set("_eventID", id);
        event.Set("_eventDataType", "CollectionEventDataAsset");
        event.Set("_leaderboardModeEventId", mode.EventID);
        event.Set("_startTimeUTC", ToText(StartOf(run.week), EventTime::DATETIME_FORMAT));
        // With the default 156 hours a run lasts six and a half days, which leaves 12 hours before
        // the next start.
        event.Set("_endTimeUTC",
                  ToText(StartOf(run.week) + TimeSpan::FromHours(_hoursOfARun), EventTime::DATETIME_FORMAT));
        texts.emplace_back(id, event.ToText());
    }
    return texts;
}

std::string EventCalendar::TrophyOf(int run) const {
    const auto seasons = SeasonConfigs::GetRemoteConfigs();
    const SeasonRemoteConfig* season = seasons->At(StartOf(run));
    if (season == nullptr || DataCollectionManager::IsDataCollectionDisabled()) return "";
    return _resourceService->GetSeasonTrophy(season->LegacyType());
}

static SnorbEventRemoteConfig WithTrophy(SnorbEventRemoteConfig event, const std::string& trophy) {
    for (EventLeaderboardRewardByRank& band : event.leaderboardRewards) {
        std::erase_if(band.reward, [&](SnorbEventRewardParameter& reward) {
            // Only the placeholder for the season's trophy is touched. It gets the trophy's name,
            // or is dropped from the band when there is no trophy; other rewards stay.
            if (reward.customReward != EventLeaderboardRewards::SeasonTrophy) return false;
            reward.customReward = "Snorbels-" + trophy;
            return trophy.empty();
        });
    }
    return event;
}

std::vector<SnorbEventRemoteConfig> EventCalendar::SnorbEvents() const {
    const std::vector<SnorbEventRemoteConfig> themes = _leaderboardRewards->ToRemoteConfigFormat();
    std::vector<SnorbEventRemoteConfig> events;
    // These entries carry the bare theme name and this week's trophy. The runs that follow share
    // the name, but each has the trophy of its own starting week and a single event id.
    for (const SnorbEventRemoteConfig& theme : themes)
        events.push_back(WithTrophy(theme, TrophyOf(CurrentRun())));
    for (const Run& run : Runs()) {
        const SnorbEventRemoteConfig* theme =
            FindBy(themes, &SnorbEventRemoteConfig::snorbEventId, run.theme->name);
        if (theme == nullptr) continue;
        events.push_back(WithTrophy(*theme, TrophyOf(run.week)));
        events.back().collectionEventIds = {run.IdOf(EventKind)};
    }
    return events;
}

DESCRIBE(CollectionEventTheme) {
    Field<&Self::name>();
    Field<&Self::definition>();
    Field<&Self::leaderboard>();
}

DESCRIBE(EventCalendar) {
    Field<&Self::_firstStartUTC>();
    Field<&Self::_hoursOfARun>();
    Field<&Self::_themes>();
    Field<&Self::_leaderboardRewards>();
    // TrophyOf uses the service without a null check, so it has to be injected before prizes are
    // asked for.
    Inject(&Self::_resourceService);
}

}
