/*
 * Loads, stores and repairs the record of an event's run, as JSON in the device store under the
 * event's id. Load and Reload both go through Read, then through Adapt, which fits the record to
 * the definition's steps and times. The kind of event supplies the record and its type, so the
 * base class can write fields it does not know. Load must come first, as it sets the id that the
 * other calls use.
 */
#include "common/Events/BaseEvent.h"

#include "common/Events/BaseEventDataAsset.h"
#include "common/Events/EventLog.h"
#include "common/Events/EventRecords.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Time/Waits.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Common {

std::optional<std::string> BaseEventSaveData::TryFixEventDateTimes(std::string_view dateTimeToCheck,
                                                                   const std::string& fallback) {
    return EventTime::IsRecorded(dateTimeToCheck) ? std::nullopt : std::optional(fallback);
}

void BaseEventSaveData::ClearSaveData(std::string_view eventID) {
    DeviceStore::Delete(eventID);
}

void BaseEvent::Load(const BaseEventDataAsset& eventData) {
    _eventID = eventData.EventID();
    if (!Read(eventData) || IsToCome(eventData)) {
        // A failed read may have filled part of the record, and one of a run to come is whole but
        // unwanted. Both are wiped before the times are set.
        ClearRecord();
        BaseEventProgress().StartTimeUTC = eventData.GetCurrentStartTimeString();
        BaseEventProgress().EndTimeUTC = eventData.GetCurrentEndTimeString();
        OnRecordCreated(eventData);
    }
    Adapt(eventData);
}

void BaseEvent::Adapt(const BaseEventDataAsset& eventData) {
    // Done before the progress is spread, so that each step has its record. Records are only
    // added: three become five for five steps, but five stay five for three.
    GrowRecord(eventData.BaseEventSteps().size());
    BaseEventSaveData& record = BaseEventProgress();
    if (record.Started) {
        RecalculateProgressForOverride(eventData);
        Save();
    }
    RepairTime("StartTimeUTC", record.StartTimeUTC, eventData.GetCurrentStartTimeString());
    RepairTime("EndTimeUTC", record.EndTimeUTC, eventData.GetCurrentEndTimeString());
}

// Whether the record is of a run after the definition's current one.
bool BaseEvent::IsToCome(const BaseEventDataAsset& eventData) {
    const DateTime start = BaseEventProgress().GetStartTime();
    // The second test keeps a record that starts just when the definition does, even if that start
    // is still ahead.
    return Waits::IsAhead(start, EventTime::Now()) && start > eventData.GetCurrentStartTime();
}

void BaseEvent::Reload(const BaseEventDataAsset& eventData) {
    if (DeviceStore::GetText(_eventID).empty()) return;
    // Read overwrites the record in memory, so it is saved as text first. If the stored one turns
    // out unusable, this text is put back in the store and read again.
    const std::string before = ToJson();
    if (!Read(eventData) || IsToCome(eventData)) {
        DeviceStore::SetText(_eventID, before);
        Read(eventData);
    }
    Adapt(eventData); // it may have been written under other steps
}

bool BaseEvent::Read(const BaseEventDataAsset& eventData) {
    const std::string text = DeviceStore::GetText(_eventID);
    // Returns before the record is cleared, so with nothing stored the one in memory stays as it
    // was.
    if (text.empty()) return false;
    ClearRecord();
    try {
        ReadRecord(RecordType(), &BaseEventProgress(), Json::Parse(text));
    } catch (const JsonError& error) {
        Log::Error(Format("The record of the event {0} can't be read: {1}", _eventID, error.what()));
        // Reload writes the earlier record back under this id, and Load begins a new one.
        DeviceStore::SetAside(_eventID);
        return false;
    }
    OnRecordRead(eventData);
    return true;
}

void BaseEvent::RepairTime(std::string_view name, std::string& time, const std::string& fallback) {
    // No value means that the time is good. Only a replaced one is stored, and then even for an
    // event that has not started.
    const std::optional<std::string> fixed = BaseEventSaveData::TryFixEventDateTimes(time, fallback);
    if (!fixed) return;
    time = *fixed;
    TraceEvents(_eventID, Format("Updated {0}: {1}", name, time));
    Save();
}

std::string BaseEvent::ToJson() {
    return WriteRecord(RecordType(), &BaseEventProgress()).ToText();
}

void BaseEvent::Save() {
    DeviceStore::SetText(_eventID, ToJson());
}

void BaseEvent::Delete() {
    // Only the stored text goes. The record in memory remains, and a later Save would store it
    // again.
    BaseEventSaveData::ClearSaveData(_eventID);
}

DESCRIBE(BaseEventStepSaveData) {
    Field<&Self::StepRewardGiven>();
}

DESCRIBE(BaseEventSaveData) {
    Field<&Self::Started>();
    Field<&Self::Completed>();
    Field<&Self::StartTimeUTC>();
    Field<&Self::EndTimeUTC>();
}

DESCRIBE(PaidStepsEventSaveData) {
    Field<&Self::EventGoalProgress>();
}

}
