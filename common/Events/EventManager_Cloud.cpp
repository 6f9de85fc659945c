/*
 * Carries event records between the organizers and the cloud service, and clears the server of
 * those whose events have ended. Saving gathers organizers by place, turns them into storage
 * objects and hands these to the service; arriving data goes the other way, to the organizer that
 * owns its key, which may then change place. Two callbacks settle differences: one merges records
 * that two devices have changed, the other tells whether two texts hold the same record. Deletion
 * takes one ended event for each call and depends on an index and a pause that outlast the call.
 */
#include "common/Events/EventManager.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/EventTime.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "engine/Text/Compare.h"

namespace Common {

namespace {

constexpr float SecondsAfterFailedDeletion = 30;
// Throws JsonError.
std::optional<CollectionEventSaveData> ReadForComparison(const std::string& text) {
    // An empty text and a JSON null both count as no record, so they equal each other but differ
    // from a record that holds only default values.
    if (text.empty() || Json::Parse(text).IsNull()) return std::nullopt;
    CollectionEventSaveData record;
    FromJson(record, text);
    return record;
}

// What both computers knew of a run that is new to both: they began to count at 0.
Json AtFirst(const Json& value) {
    // Keeps the shape and zeroes the numbers: {"a": 5, "b": [2, 3]} becomes {"a": 0, "b": [0, 0]}.
    // Texts and booleans lose their value.
    if (value.IsNumber()) return 0;
    Json first;
    if (value.IsObject()) {
        for (const auto& [name, member] : value.Members()) first.Set(name, AtFirst(member));
    } else if (value.IsArray()) {
        for (const Json& item : value.Items()) first.Add(AtFirst(item));
    }
    return first;
}

}

Task<void> EventManager::SaveEventsToCloud() {
    ICloudIOService* cloud = CloudServiceHandler::CloudIO();
    if (cloud == nullptr) co_return;
    cloud->SaveAllDataAsync(true, false); // what a step has paid arrives before it
    co_await cloud->SaveDataBySubscriberKeysAsync({SUBSCRIBER_KEY}, true, false, true);
}

std::string EventManager::GetVersionKey(const std::string& baseKey) {
    return Format(EVENTS_VERSION_NAME, baseKey);
}

// ---- to the server

EventManager::Organizers EventManager::SavedOrganizers() const {
    Organizers saved;
    for (const Place place : {Place::Running, Place::Completed, Place::Expired, Place::Queued})
        std::ranges::copy_if(At(place), std::back_inserter(saved), &BaseEventOrganizer::IsStarted);
    return saved;
}

std::vector<StorageObjectInfo> EventManager::ExportSaveData(const Organizers& organizersToExport,
                                                            bool includeData) {
    std::vector<StorageObjectInfo> objects;
    const auto add = [&](const std::string& key, std::string data) {
        // An empty record is left out when data is asked for. When only keys are asked for the
        // data is empty by design, so the object must stay.
        if (includeData && data.empty()) return;
        objects.push_back({SUBSCRIBER_KEY, EVENTS_COLLECTION_NAME, key, GetVersionKey(key), std::move(data)});
    };
    for (const auto& organizer : organizersToExport) {
        add(organizer->EventID(), includeData ? organizer->BaseEventInstance().ToJson() : "");
        if (const EventLeaderboardMode* mode = organizer->LeaderboardMode())
            add(mode->GetDataKey(), includeData ? mode->GetSaveData() : "");
    }
    return objects;
}

std::vector<StorageObjectInfo> EventManager::GetStorageObjectInfos(bool includeData, bool checkDiff) {
    Organizers offered = SavedOrganizers();
    // Uploads ask for data and so don't come in here: events that nobody has started are named for
    // a load but not sent by a full save.
    if (!includeData && !checkDiff) {
        // The player may have begun them on another device, also those that this one has missed.
        for (const Place place : {Place::Pending, Place::Inactive})
            offered.insert(offered.end(), At(place).begin(), At(place).end());
    }
    return ExportSaveData(offered, includeData);
}

std::optional<StorageObjectInfo> EventManager::GetSingleStorageObjectInfo(const std::string& dataKey, bool) {
    if (CloudServiceHandler::CloudIO() == nullptr) return std::nullopt;
    // A load asks for a pending one too, where the device's copy is the later.
    Organizers known = SavedOrganizers();
    known.insert(known.end(), At(Place::Pending).begin(), At(Place::Pending).end());
    // The loop variable is not const so that the match can be moved out of the temporary list
    // instead of copied.
    for (StorageObjectInfo& object : ExportSaveData(known, true)) {
        if (object.Key == dataKey) return std::move(object);
    }
    Log::Error("No data found with key name: " + dataKey);
    return std::nullopt;
}

Task<void> EventManager::SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails,
                                                bool ignoreVersion, bool checkDiff) {
    // An object is found only when there is a cloud service, so the pointer needs no second test
    // here.
    if (const std::optional<StorageObjectInfo> object = GetSingleStorageObjectInfo(dataKey, checkDiff))
        co_await CloudServiceHandler::CloudIO()->SaveDataAsync({*object}, reloadIfSaveFails, ignoreVersion);
}

Task<void> EventManager::SaveAllDataToRemote(bool reloadIfSaveFails, bool ignoreVersion, bool checkDiff) {
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        co_await cloud->SaveDataAsync(GetStorageObjectInfos(true, checkDiff), reloadIfSaveFails,
                                      ignoreVersion);
}

// ---- from the server

void EventManager::UpdateLocalSaveData(const std::string& dataKey, const std::string& jsonData, bool) {
    // The key alone decides which kind of record this is, so the ID of an event must not contain
    // the leaderboard prefix in any case of letters.
    const bool isBoard = ContainsIgnoreCase(dataKey, LEADERBOARD_MODE_DATA_PREFIX);
    BaseEventOrganizer* organizer = Find(
        {Place::Queued, Place::Running, Place::Expired, Place::Pending, Place::Inactive, Place::Completed},
        [&](const BaseEventOrganizer& event) {
            const EventLeaderboardMode* mode = event.LeaderboardMode();
            return isBoard ? mode != nullptr && mode->GetDataKey() == dataKey : event.EventID() == dataKey;
        });
    if (organizer == nullptr) {
        // Of a board the server has only a part of what the device keeps: its owner puts the two together.
        if (!isBoard) DeviceStore::SetText(dataKey, jsonData);
        return;
    }
    // The reload can change the state of the event, so it runs inside Refile, which then files the
    // organizer under the right place.
    Refile(*organizer, [&] {
        organizer->ReloadSaveData(dataKey, jsonData);
        // One that has been started asks for no levels any more.
        if (!organizer->IsStarted()) organizer->ForceLockedEventToPending(_totalLevelsCompleted);
    });
    // A run that nobody has begun leaves no record.
    if (organizer->CurrentState() == EventState::Inactive && dataKey == organizer->EventID())
        organizer->BaseEventInstance().Delete();
}

// Where one computer has gone on to the next run of a repeating event, its record holds.
Json EventManager::MergeData(const std::string&, const Json& before, const Json& here, const Json& there) {
    static const MergeRules rules{.members = {{"EventGoalProgress", MergeRule::Places},
                                              {"LastCompletedStepIndex", MergeRule::Higher},
                                              {"PreviousMeterProgress", MergeRule::Higher},
                                              {"StartTimeUTC", MergeRule::Latest},
                                              {"EndTimeUTC", MergeRule::Latest}}};
    // A run comes after another if it starts at or after the other's end: a start at 10:00 follows
    // an end at 10:00. Where either time is missing the answer is no, and the records go on to be
    // merged.
    const auto isRunAfter = [](const Json& record, const Json& other) {
        const Json &start = record["StartTimeUTC"], &end = other["EndTimeUTC"];
        return start.IsText() && end.IsText() &&
               EventTime::FromRecord(start.AsText()) >= EventTime::FromRecord(end.AsText());
    };
    const Json notStarted(false); // a leaderboard's record does not say so
    // The later run replaces the earlier one whole only if neither record says that it is not
    // started. Otherwise an unstarted copy with later times would wipe out progress on the other
    // device.
    if (here["Started"] != notStarted && there["Started"] != notStarted) {
        if (isRunAfter(here, there)) return here;
        if (isRunAfter(there, here)) return there;
    }
    // The common base must belong to the same run. If it holds 40 from the last run while the
    // devices now have 3 and 5, both would seem to have lost points; from a base of 0 they have
    // gained 3 and 5.
    const bool isNewToBoth = isRunAfter(here, before) || (before.IsObject() && before.Size() == 0);
    return Merge(isNewToBoth ? AtFirst(here) : before, here, there, rules);
}

// Records of every kind are compared by the members that a collection event's has.
bool EventManager::CompareData(const std::string&, const std::string& data1, const std::string& data2) {
    try {
        // Parsed records are compared, not texts, so spacing and the order of members make no
        // difference.
        return ReadForComparison(data1) == ReadForComparison(data2);
    } catch (const JsonError&) {
        Log::Warning(
            "Could not convert data into proper event save data type, so return that the data matches to "
            "avoid blocking the program");
        // An unreadable text counts as equal, so it is not reported as a difference.
        return true;
    }
}

// ---- records of ended events

Task<void> EventManager::DeleteEventRemoteData() {
    ICloudIOService* cloud = CloudServiceHandler::CloudIO();
    if (cloud == nullptr || !CloudServiceHandler::Instance()->Initialized()) co_return;
    // The end is tested first because IsOver begins a pause when none is running, and that would
    // delay a deletion that has not failed.
    if (_afterFailedDeletion.end && !_afterFailedDeletion.IsOver(SecondsAfterFailedDeletion)) co_return;
    _afterFailedDeletion = {};

    // The list shrinks between calls, so the index may lie past its end. The caller must make sure
    // that at least one event waits for deletion, since element 0 is read without a test.
    if (_deletionIndex >= At(Place::Deleting).size()) _deletionIndex = 0;
    const std::shared_ptr<BaseEventOrganizer> organizer = At(Place::Deleting)[_deletionIndex];
    // The next run of a repeating event keeps its records under the same keys.
    const auto hasSuccessor = [&] {
        const BaseEventOrganizer* next = GetEventOrganizerFromAll(organizer->EventID());
        return next != nullptr && next->IsStarted();
    };
    // Deleting now would remove the records of the new run, so the old organizer is only dropped.
    // The index stays, as nothing was tried.
    if (hasSuccessor()) {
        Take(*organizer);
        co_return;
    }

    const std::vector<StorageObjectInfo> objects = ExportSaveData({organizer}, false);
    std::string infos = "Infos: [";
    for (const StorageObjectInfo& object : objects)
        infos += "{" + object.Collection + "," + object.Key + "}, ";
    infos += "]";

    using Status = ICloudIOService::DeleteStatus;
    // The manager may be destroyed or the work cancelled during the wait, so both are tested
    // before any member is touched again.
    const Ref<EventManager> self = this;
    const CancelToken token = _cancellationTokenSource.Token();
    _isDeleting = true;
    const Task<Status> deletion = cloud->DeleteDataAsync(objects, token);
    co_await AnyTask(deletion);
    if (self == nullptr || token.IsCancelled()) co_return;
    _isDeleting = false;
    // Moves on whatever the outcome, so that one failing event doesn't hold up the others. With A,
    // B and C waiting and A failing, B is next; if all fail, the index reaches 3, wraps to 0 and A
    // is tried again.
    _deletionIndex++;

    // A task that did not complete has no result to read and counts as failed.
    const Status status = deletion.IsCompleted() ? deletion.Result() : Status::FAIL;
    if (status != Status::SUCCESS && status != Status::NOT_FOUND) {
        // Called for its effect, not its answer: it starts the pause that the next calls wait out.
        _afterFailedDeletion.IsOver(SecondsAfterFailedDeletion);
        co_return;
    }
    Log::Info(EventLogLine(
        "EventManager",
        Format(status == Status::SUCCESS
                   ? "Deleted {0} from remote."
                   : "Could not find {0} on remote to delete. Still cleaning event. Then removing "
                     "it from deletion queue.",
               infos)));
    // Asked again because the next run may have started during the wait, and cleaning would then
    // touch records under keys that it shares.
    if (!hasSuccessor()) organizer->CleanEvent();
    Take(*organizer);
}

}
