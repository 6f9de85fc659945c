#pragma once
#include "common/Events/EventTime.h"
#include "engine/Core/Object.h"

#include <vector>

namespace Common {

class BaseEventDataAsset;

struct BaseEventStepSaveData {
    RECORD(BaseEventStepSaveData)
    bool StepRewardGiven = false;

    bool operator==(const BaseEventStepSaveData&) const = default;
};

// What the player has reached in one run of an event. Each kind adds a list EventGoalProgress with one record
// for each step.
struct BaseEventSaveData {
    RECORD(BaseEventSaveData)
    bool Started = false;
    bool Completed = false; // the final step is paid
    std::string StartTimeUTC, EndTimeUTC;

    DateTime GetStartTime() const { return EventTime::FromRecord(StartTimeUTC); }
    DateTime GetEndTime() const { return EventTime::FromRecord(EndTimeUTC); }
    bool IsSaveDataExpired() const { return Started && EventTime::Now() >= GetEndTime(); }
    // None for a text that is a time; else the one to take in its place.
    static std::optional<std::string> TryFixEventDateTimes(std::string_view dateTimeToCheck,
                                                           const std::string& fallback);
    static void ClearSaveData(std::string_view eventID);
    static std::string DumpSaveData() { return "Unable to dump save data for this event"; }

    bool operator==(const BaseEventSaveData&) const = default;
};

// The record of a kind that keeps nothing but which steps are paid.
struct PaidStepsEventSaveData : BaseEventSaveData {
    RECORD(PaidStepsEventSaveData, BaseEventSaveData)
    std::vector<BaseEventStepSaveData> EventGoalProgress;

    bool operator==(const PaidStepsEventSaveData&) const = default;
};

// Keeps an event's record in the device store, under the event's id. Its organizer owns it. Kinds derive from
// EventWith, below.
class BaseEvent {
public:
    virtual ~BaseEvent() = default;

    // Whether a completed step is paid without the player asking for it.
    virtual bool AutomaticallyGiveRewards() const { return false; }
    // Whether it is gone as soon as it has expired.
    virtual bool FinishesEndingAutomatically() const { return true; }

    virtual BaseEventSaveData& BaseEventProgress() = 0;
    // There is one for every step of the definition.
    virtual BaseEventStepSaveData& BaseEventGoalProgress(int stepIndex) = 0;

    // For a kind with work of its own around a run. Whoever brings such a kind calls them; the manager does not.
    virtual void Init(std::string_view allEventData) {}
    virtual void Begin() {}
    virtual void End() {}
    virtual void Cleanup() {}

    // Takes the stored record, or begins one for the definition's current run. One that can't be read is kept
    // aside, one of a run to come is dropped. A new one is not stored yet.
    void Load(const BaseEventDataAsset& eventData);
    // The definition has changed.
    void Adapt(const BaseEventDataAsset& eventData);
    // Takes the stored record again, if there is one.
    void Reload(const BaseEventDataAsset& eventData);
    void Save();
    void Delete();
    // What is stored here, and sent to the player's other computers.
    std::string ToJson();

protected:
    // Called for a record that has the definition's current run and its steps.
    virtual void OnRecordCreated(const BaseEventDataAsset& eventData) {}
    virtual void OnRecordRead(const BaseEventDataAsset& eventData) {}
    // Spreads what was reached over goals that may have changed.
    virtual void RecalculateProgressForOverride(const BaseEventDataAsset& eventData) {}
    // A text that is no date becomes the fallback; the record is saved then.
    void RepairTime(std::string_view name, std::string& time, const std::string& fallback);

    std::string _eventID;

private:
    virtual const Type& RecordType() const = 0;
    virtual void ClearRecord() = 0;
    virtual void GrowRecord(size_t stepCount) = 0;
    bool Read(const BaseEventDataAsset& eventData);
    bool IsToCome(const BaseEventDataAsset& eventData);
};

template <class Record>
class EventWith : public BaseEvent {
public:
    Record& Progress() { return _eventProgress; }
    const Record& Progress() const { return _eventProgress; }

    BaseEventSaveData& BaseEventProgress() override { return _eventProgress; }
    BaseEventStepSaveData& BaseEventGoalProgress(int stepIndex) override {
        return _eventProgress.EventGoalProgress.at(size_t(stepIndex));
    }

protected:
    Record _eventProgress;

private:
    const Type& RecordType() const override { return Record::StaticType; }
    void ClearRecord() override { _eventProgress = {}; }
    void GrowRecord(size_t stepCount) override {
        auto& steps = _eventProgress.EventGoalProgress;
        steps.resize(std::max(steps.size(), stepCount));
    }
};

}
