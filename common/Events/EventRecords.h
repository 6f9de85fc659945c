#pragma once
#include "common/Events/EventGoals.h"
#include "common/Events/EventTime.h"
#include "engine/Core/JsonForm.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

#include <deque>
#include <vector>

namespace Common {

// What a server or the content says of an event. None for a text that can't be read.
template <class T>
std::optional<T> ParseEventRecord(std::string_view text) {
    try {
        T record{};
        FromJson(record, text);
        return record;
    } catch (const JsonError& error) {
        Log::Warning(Format("Could not read a {0}: {1}", T::StaticType.Name(), error.what()));
        return std::nullopt;
    }
}

// What the last level brought towards one goal.
struct EventLastGameStatData {
    RECORD(EventLastGameStatData)
    EventGoalSubTypePair EventGoalPair;
    int GoalProgress = 0; // what an organizer has not spread over its steps yet
    int LastGameGoalCount = 0;
    std::string BaseModifierKeyString; // the level's difficulty
    bool Is2XMultiplierActive = false;
};

// Begun when a level starts, filled when it is won, and played into the events when the main menu opens. It is
// stored, so that a win counts whenever the player leaves.
struct EventLastGameProgressData {
    RECORD(EventLastGameProgressData)
    using Goal = const EventGoalSubTypePair&;

    std::string LevelStartTimeUTC;
    std::vector<EventLastGameStatData> LastGameProgress;

    void SetLevelStartTimestamp() { LevelStartTimeUTC = EventTime::ToRecord(EventTime::Now()); }
    DateTime GetLevelStartTimeFormatted() const {
        return std::min(EventTime::FromRecord(LevelStartTimeUTC), EventTime::Now());
    }
    // False when the time had to be repaired.
    bool TryFixLevelStartTime();

    // Takes the counts from the level's statistics. Goals that it did not advance get no entry.
    void CreateSaveData(std::string_view baseModifierKeyString, bool is2xMultiplierActive,
                        const std::vector<EventGoalSubTypePair>& goalPairs);

    int GetProgressForGoalType(Goal goal) const { return EntryOf(goal).GoalProgress; }
    void SetProgressForGoalType(Goal goal, int newProgress);
    int GetLastGameGoalCount(Goal goal) const { return EntryOf(goal).LastGameGoalCount; }
    std::string GetBaseModifierKeyString(Goal goal) const { return EntryOf(goal).BaseModifierKeyString; }
    bool GetIs2XMultiplierActive(Goal goal) const { return EntryOf(goal).Is2XMultiplierActive; }

private:
    EventLastGameStatData EntryOf(Goal goal) const; // an empty one where there is none
};

struct EventIAPResultsItemSaveData {
    RECORD(EventIAPResultsItemSaveData)
    std::string IapID;
    bool Success = false;
    std::string ProductID;
};

// Purchases that their events have not heard of yet, the oldest first.
struct EventIAPResultsSaveData {
    RECORD(EventIAPResultsSaveData)
    std::deque<EventIAPResultsItemSaveData> EventIAPResults;
};

struct EventRunCountStepSaveData {
    RECORD(EventRunCountStepSaveData)
    std::string EventID;
    int RunCount = 0;
};

// How often each event has started for this player.
struct EventRunCountSaveData {
    RECORD(EventRunCountSaveData)
    static constexpr std::string_view EVENT_RUN_COUNTS = "EVENT_RUN_COUNTS";

    std::vector<EventRunCountStepSaveData> EventRunCounts;

    void LoadSaveData();
    int GetRunCountIndex(std::string_view eventID) const; // -1 for none
    int GetRunCount(std::string_view eventID) const;
    void AddRun(std::string_view eventID);
    static void DeleteData();
};

}
