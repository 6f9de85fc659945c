/*
 * Keeps what a won level brought towards event goals, and how often each event has started.
 * CreateSaveData turns the level's statistics into one entry for each advanced goal, and the
 * getters in the header read those entries through EntryOf. The run counts live in a list that
 * LoadSaveData fills from Runs and AddRun hands back whole. LoadSaveData therefore has to come
 * before AddRun, or the stored list is replaced by one without the earlier counts.
 */
#include "common/Events/EventRecords.h"

#include "common/Events/EventLog.h"
#include "common/Progression/InGameStats.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"

namespace Common {

// An unreadable time becomes the first date, written in the form that IsRecorded accepts, so a
// second call returns true.
bool EventLastGameProgressData::TryFixLevelStartTime() {
    if (EventTime::IsRecorded(LevelStartTimeUTC)) return true;
    LevelStartTimeUTC = EventTime::ToRecord(DateTime::MinValue());
    TraceEvents("EventLastGameProgressData", "Updated LevelStartTimeUTC: " + LevelStartTimeUTC);
    return false;
}

void EventLastGameProgressData::CreateSaveData(std::string_view baseModifierKeyString,
                                               bool is2xMultiplierActive,
                                               const std::vector<EventGoalSubTypePair>& goalPairs) {
    // Entries of an earlier level must not be played into the events again.
    LastGameProgress.clear();
    const StatsCache& stats = InGameStats::Instance()->StatsCache();
    for (const EventGoalSubTypePair& pair : goalPairs) {
        // The statistic is looked up by EventGoal alone, so two pairs that differ only in SubType
        // get the same count.
        const int count = stats.Get<int>(pair.EventGoal);
        if (count > 0)
            LastGameProgress.push_back(
                {pair, 0, count, std::string(baseModifierKeyString), is2xMultiplierActive});
    }
}

void EventLastGameProgressData::SetProgressForGoalType(Goal goal, int newProgress) {
    for (EventLastGameStatData& entry : LastGameProgress) {
        if (entry.EventGoalPair == goal) entry.GoalProgress = newProgress;
    }
}

// Returns a copy. For a goal without an entry the getters thus give 0, an empty string or false.
EventLastGameStatData EventLastGameProgressData::EntryOf(Goal goal) const {
    const auto found = std::ranges::find(LastGameProgress, goal, &EventLastGameStatData::EventGoalPair);
    return found != LastGameProgress.end() ? *found : EventLastGameStatData();
}

static const Kept<EventRunCountSaveData> Runs{EventRunCountSaveData::EVENT_RUN_COUNTS, MergeRule::Joined};

// Where two computers have counted the same event, the list has both counts: the higher one holds.
void EventRunCountSaveData::LoadSaveData() {
    EventRunCounts.clear();
    for (const EventRunCountStepSaveData& event : Runs.Get().EventRunCounts) {
        // The index is sought in the list being built: A with 3, B with 1 and A with 5 leave A
        // with 5, then B with 1.
        if (const int index = GetRunCountIndex(event.EventID); index >= 0) {
            int& count = EventRunCounts[size_t(index)].RunCount;
            count = std::max(count, event.RunCount);
        } else {
            EventRunCounts.push_back(event);
        }
    }
}

int EventRunCountSaveData::GetRunCountIndex(std::string_view eventID) const {
    const auto found = std::ranges::find(EventRunCounts, eventID, &EventRunCountStepSaveData::EventID);
    return found != EventRunCounts.end() ? int(found - EventRunCounts.begin()) : -1;
}

int EventRunCountSaveData::GetRunCount(std::string_view eventID) const {
    const int index = GetRunCountIndex(eventID);
    return index >= 0 ? EventRunCounts[size_t(index)].RunCount : 0;
}

void EventRunCountSaveData::AddRun(std::string_view eventID) {
    if (const int index = GetRunCountIndex(eventID); index >= 0) {
        int& count = EventRunCounts[size_t(index)].RunCount;
        // A plain addition would be undefined at the largest int.
        count = SaturatedSum(count, 1);
    } else {
        EventRunCounts.push_back({std::string(eventID), 1});
    }
    Runs.Set(*this);
}

// Lists already loaded stay as they are, and a later AddRun on one stores its counts again.
void EventRunCountSaveData::DeleteData() {
    Runs.Delete();
}

DESCRIBE(EventGoalSubTypePair) {
    Field<&Self::EventGoal>();
    Field<&Self::SubType>();
}

DESCRIBE(EventLastGameStatData) {
    Field<&Self::EventGoalPair>();
    Field<&Self::GoalProgress>();
    Field<&Self::LastGameGoalCount>();
    Field<&Self::BaseModifierKeyString>();
    Field<&Self::Is2XMultiplierActive>();
}

DESCRIBE(EventLastGameProgressData) {
    Field<&Self::LevelStartTimeUTC>();
    Field<&Self::LastGameProgress>();
}

DESCRIBE(EventIAPResultsItemSaveData) {
    Field<&Self::IapID>();
    Field<&Self::Success>();
    Field<&Self::ProductID>();
}

DESCRIBE(EventIAPResultsSaveData) {
    Field<&Self::EventIAPResults>();
}

DESCRIBE(EventRunCountStepSaveData) {
    Field<&Self::EventID>();
    Field<&Self::RunCount>();
}

DESCRIBE(EventRunCountSaveData) {
    Field<&Self::EventRunCounts>();
}

}
