/*
 * Joins two sources: a fixed table of themes, one row for each season type, and a remote schedule
 * that says when each type runs. The schedule is read on demand, kept in memory and read again
 * once it is stale, while checks on the runs and on their list describe the first mistake found.
 * Callers look up a run by time, id or start, and take the look and figures from the theme's row.
 */
#include "player/Seasons/SeasonConfigs.h"

#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Time/Waits.h"
#include "common/Values/Lists.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Snorb {

namespace {

// Rows can be changed: callers get references and pointers into this map, and Season::SetTarget
// writes through one. A std::map keeps its rows in place when others are added, so those pointers
// stay valid as long as their row is not erased.
AppStatic<std::map<SeasonType, SeasonData>> themes{[] {
    return std::map<SeasonType, SeasonData>{
        {SeasonType::MeadowGlow, {"Snorbels Calm Tide"}},
        {SeasonType::InkwellSky, {"Snorbels Starfield"}},
        {SeasonType::GleeGang, {"Glee Gang"}},
        {SeasonType::QuietHours, {"Warm Nest"}},
        {SeasonType::MoonriseRevels, {"Moonrise Revels"}},
        {SeasonType::SnorbelsHauntfest, {"Snorbels Hauntfest"}},
        {SeasonType::DeepHarbor, {"Deep Harbor"}},
        {SeasonType::PicnicTime, {"Picnic Time!"}},
        {SeasonType::MixParade, {"Mix Parade"}},
        {SeasonType::SunnyCoralDays, {"Sunny Coral Days"}},
        {SeasonType::JungleRomp, {"Jungle Romp"}},
        {SeasonType::NibbleNapEncore, {"Nibble, Nap, Encore"}},
        {SeasonType::BarnyardBunch, {"Barnyard Bunch"}},
        {SeasonType::CrumbCrew, {"Crumb Crew"}},
    };
}};

// Shared and const, so a caller that still holds an older schedule can go on using it after a
// newer one has taken its place.
AppStatic<std::shared_ptr<const SeasonsRemoteConfig>> schedule;
AppStatic<DateTime> scheduleReadAt;

const RemoteRecord<SeasonsRemoteConfig> remoteSchedule{SeasonsRemoteConfig::RemoteConfigKey};

}

// Stores the times as text in the format that StartTime and EndTime parse. The date in the id goes
// down to the day only, so two runs of one type that start on the same day get the same id, which
// the check on the whole list refuses.
SeasonRemoteConfig::SeasonRemoteConfig(SeasonType type, DateTime start, DateTime end)
    : id(Format("${0}-{1:yyMMdd}", type, start)), seasonType(NameOf(type)),
      startTime(ToText(start, DateTimeFormat)), endTime(ToText(end, DateTimeFormat)) {}

static const RemoteCheck<SeasonRemoteConfig> run{[](const SeasonRemoteConfig& run) {
    const Mistakes::Member start{"startTime", run.startTime}, end{"endTime", run.endTime};
    for (const Mistakes::Member& member : {Mistakes::Member{"id", run.id}, start, end}) {
        // Missing texts come first, so that the message names the absent member before the times
        // are compared.
        if (member.text.empty()) return Format("{0}: expected one for each run", member.name);
    }
    // An unknown name becomes SeasonType::None, which has no row in the table, so this one test
    // catches both misspelt types and those without a theme.
    return SeasonConfigs::Data().contains(run.GetSeasonType())
               ? Mistakes::InTimes(start, end, run.DateTimeFormat)
               : Format("seasonType: there is no season \"{0}\"", run.seasonType);
}};
static const RemoteCheck<SeasonsRemoteConfig> runs{[](const SeasonsRemoteConfig& schedule) -> std::string {
    if (schedule.seasons.empty()) return "seasons: expected the seasons' runs";
    // Holds views of the ids in the schedule under test, not copies; they are used only during
    // this check.
    std::set<std::string_view> ids;
    for (const SeasonRemoteConfig& run : schedule.seasons) {
        if (!ids.insert(run.id).second) return Format("seasons: two runs have the id \"{0}\"", run.id);
    }
    return {};
}};

SeasonType SeasonRemoteConfig::GetSeasonType() const {
    return ParseEnum<SeasonType>(seasonType).value_or(SeasonType::None);
}

// A text that doesn't fit the format gives a default DateTime instead of an error, as EndTime does
// too.
DateTime SeasonRemoteConfig::StartTime() const {
    return DateTime::Parse(startTime, DateTimeFormat).value_or(DateTime());
}

DateTime SeasonRemoteConfig::EndTime() const {
    return DateTime::Parse(endTime, DateTimeFormat).value_or(DateTime());
}

const SeasonRemoteConfig* SeasonsRemoteConfig::Current() const {
    return At(Clock::UtcNow());
}

// Both ends belong to a run. Where two runs share a moment, say one ends at 12:00:00 and the next
// starts then, the one listed first wins. The pointer leads into this schedule's list and is good
// only while the schedule lives.
const SeasonRemoteConfig* SeasonsRemoteConfig::At(DateTime time) const {
    for (const SeasonRemoteConfig& run : seasons) {
        if (run.StartTime() <= time && time <= run.EndTime()) return &run;
    }
    Log::Warning("No active season found");
    return nullptr;
}

const SeasonRemoteConfig* SeasonsRemoteConfig::Find(std::string_view currentSeasonRunId) const {
    const SeasonRemoteConfig* run = FindBy(seasons, &SeasonRemoteConfig::id, currentSeasonRunId);
    if (run == nullptr) Log::Warning("No active season found");
    return run;
}

std::map<SeasonType, SeasonData>& SeasonConfigs::Data() {
    return *themes;
}

// Returns the row itself, so changes made through the pointer are seen by whoever reads the table
// next. A type without a row is logged and gives null, which callers must test.
SeasonData* SeasonConfigs::GetSeasonData(SeasonType type) {
    const auto row = themes->find(type);
    if (row != themes->end()) return &row->second;
    Log::Error(Format("Failed to find SeasonData for SeasonType '{0}'", type));
    return nullptr;
}

bool SeasonConfigs::HasRemoteConfigs() {
    return *schedule != nullptr;
}

bool SeasonConfigs::IsRemoteConfigStale() {
    return !Waits::GoesOnSince(*scheduleReadAt, RemoteConfigFetchInterval);
}

// Reads again when there is no schedule yet or the fetch interval has passed since the last read.
// The result goes into a new object instead of the old one, so the runs that earlier callers are
// looking at don't change under them.
std::shared_ptr<const SeasonsRemoteConfig> SeasonConfigs::GetRemoteConfigs() {
    if (HasRemoteConfigs() && !IsRemoteConfigStale()) return *schedule;
    *schedule = std::make_shared<SeasonsRemoteConfig>(remoteSchedule.Get());
    *scheduleReadAt = Clock::UtcNow();
    return *schedule;
}

std::optional<SeasonRemoteConfig> SeasonConfigs::RunFrom(int seasonStart) {
    // This local pointer hides the static of the same name and keeps the schedule alive during the
    // loop. The run is returned as a copy and so needs no schedule afterwards.
    const auto schedule = GetRemoteConfigs();
    for (const SeasonRemoteConfig& run : schedule->seasons) {
        if (run.StartTime().UnixSeconds() == seasonStart) return run;
    }
    return std::nullopt;
}

// Zero stands for no season and has not ended. A start that the schedule no longer lists counts as
// ended, since no run is left to give its end. Starts must match to the second, so moving a run's
// start in the schedule makes progress saved under the old one count as ended.
bool SeasonConfigs::HasEnded(int seasonStart) {
    if (seasonStart == 0) return false;
    const auto run = RunFrom(seasonStart);
    return !run || run->EndTime() <= Clock::UtcNow();
}

DESCRIBE(SeasonRemoteConfig) {
    Field<&Self::id>();
    Field<&Self::seasonType>();
    Field<&Self::startTime>();
    Field<&Self::endTime>();
}

DESCRIBE(SeasonsRemoteConfig) {
    Field<&Self::seasons>();
}

}
