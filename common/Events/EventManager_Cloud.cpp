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
    if (text.empty() || Json::Parse(text).IsNull()) return std::nullopt;
    CollectionEventSaveData record;
    FromJson(record, text);
    return record;
}

// What both computers knew of a run that is new to both: they began to count at 0.
Json AtFirst(const Json& value) {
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
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        co_await cloud->SaveDataBySubscriberKeysAsync({SUBSCRIBER_KEY}, true, false, true);
}

std::string EventManager::GetVersionKey(const std::string& baseKey) {
    return Format(EVENTS_VERSION_NAME, baseKey);
}

// ---- to the server

EventManager::Organizers EventManager::SavedOrganizers() const {
    Organizers saved = _runningEventOrganizers;
    // One has begun, too, while its first dialog is open.
    std::ranges::copy_if(_queuedEventOrganizers, std::back_inserter(saved), &BaseEventOrganizer::IsStarted);
    // What was paid for while the server was away is still to be sent.
    std::ranges::copy_if(_completedEventOrganizers, std::back_inserter(saved), [](const auto& organizer) {
        return organizer->CurrentState() == EventState::Completed;
    });
    for (const auto& organizer : _expiredEventOrganizers) {
        if (!organizer->BaseEventData().IsDormant() || organizer->IsExpired()) saved.push_back(organizer);
    }
    return saved;
}

std::vector<StorageObjectInfo> EventManager::ExportSaveData(const Organizers& organizersToExport,
                                                            bool includeData) {
    std::vector<StorageObjectInfo> objects;
    const auto add = [&](const std::string& key, std::string data) {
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
    if (!includeData && !checkDiff) {
        // The player may have begun them on another device.
        for (const auto& organizer : _pendingEventOrganizers) {
            if (!organizer->BaseEventData().IsDormant()) offered.push_back(organizer);
        }
        // Or he has taken part there in one that this device has missed, and its prize is still due.
        for (const auto& organizer : _inactiveEventOrganizers) {
            if (!organizer->BaseEventData().IsDormant()) offered.push_back(organizer);
        }
    }
    return ExportSaveData(offered, includeData);
}

std::optional<StorageObjectInfo> EventManager::GetSingleStorageObjectInfo(const std::string& dataKey, bool) {
    if (CloudServiceHandler::CloudIO() == nullptr) return std::nullopt;
    // A load asks for a pending one too, where the device's copy is the later.
    Organizers known = SavedOrganizers();
    known.insert(known.end(), _pendingEventOrganizers.begin(), _pendingEventOrganizers.end());
    for (StorageObjectInfo& object : ExportSaveData(known, true)) {
        if (object.Key == dataKey) return std::move(object);
    }
    Log::Error("No data found with key name: " + dataKey);
    return std::nullopt;
}

Task<void> EventManager::SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails,
                                                bool ignoreVersion, bool checkDiff) {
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
    BaseEventOrganizer* organizer = nullptr;
    if (ContainsIgnoreCase(dataKey, LEADERBOARD_MODE_DATA_PREFIX)) {
        // The server has only a part of what the device keeps under this key: its owner puts the two together.
        for (const Organizers* list :
             {&_inactiveEventOrganizers, &_queuedEventOrganizers, &_runningEventOrganizers,
              &_expiredEventOrganizers, &_pendingEventOrganizers}) {
            for (const auto& event : *list) {
                if (event->LeaderboardMode() != nullptr && event->LeaderboardMode()->GetDataKey() == dataKey)
                    organizer = event.get();
            }
        }
        if (organizer == nullptr) return;
    } else {
        organizer = GetEventOrganizerFromAll(dataKey);
        for (const auto& missed : _inactiveEventOrganizers) {
            if (organizer == nullptr && missed->EventID() == dataKey) organizer = missed.get();
        }
        if (organizer == nullptr) return DeviceStore::SetText(dataKey, jsonData);
    }
    Refile(*organizer, [&] {
        organizer->ReloadSaveData(dataKey, jsonData);
        // One that has been started goes on, though the levels that it asked for may only come with a later record.
        if (!organizer->IsStarted()) organizer->ForceLockedEventToPending(_totalLevelsCompleted);
    });
    // It ended before the player began it anywhere: nothing else would ever take the record away.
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
    const auto isRunAfter = [](const Json& record, const Json& other) {
        const Json &start = record["StartTimeUTC"], &end = other["EndTimeUTC"];
        return start.IsText() && end.IsText() &&
               EventTime::FromRecord(start.AsText()) >= EventTime::FromRecord(end.AsText());
    };
    const Json notStarted(false); // a leaderboard's record does not say so
    if (here["Started"] != notStarted && there["Started"] != notStarted) {
        if (isRunAfter(here, there)) return here;
        if (isRunAfter(there, here)) return there;
    }
    const bool isNewToBoth = isRunAfter(here, before) || (before.IsObject() && before.Size() == 0);
    return Merge(isNewToBoth ? AtFirst(here) : before, here, there, rules);
}

// Records of every kind are compared by the members that a collection event's has.
bool EventManager::CompareData(const std::string&, const std::string& data1, const std::string& data2) {
    try {
        return ReadForComparison(data1) == ReadForComparison(data2);
    } catch (const JsonError&) {
        Log::Warning(
            "Could not convert data into proper event save data type, so return that the data matches to "
            "avoid blocking the program");
        return true;
    }
}

// ---- records of ended events

Task<void> EventManager::DeleteEventRemoteData() {
    ICloudIOService* cloud = CloudServiceHandler::CloudIO();
    if (cloud == nullptr || !CloudServiceHandler::Instance()->Initialized()) co_return;
    if (_afterFailedDeletion.end && !_afterFailedDeletion.IsOver(SecondsAfterFailedDeletion)) co_return;
    _afterFailedDeletion = {};

    if (_deletionIndex >= _deletingEventOrganizers.size()) _deletionIndex = 0;
    const std::shared_ptr<BaseEventOrganizer> organizer = _deletingEventOrganizers[_deletionIndex];
    // The next run of a repeating event keeps its records under the same keys.
    const auto hasSuccessor = [&] {
        const BaseEventOrganizer* next = GetEventOrganizerFromAll(organizer->EventID());
        return next != nullptr && next->IsStarted();
    };
    if (hasSuccessor()) {
        std::erase(_deletingEventOrganizers, organizer);
        co_return;
    }

    const std::vector<StorageObjectInfo> objects = ExportSaveData({organizer}, false);
    std::string infos = "Infos: [";
    for (const StorageObjectInfo& object : objects)
        infos += "{" + object.Collection + "," + object.Key + "}, ";
    infos += "]";

    using Status = ICloudIOService::DeleteStatus;
    const Ref<EventManager> self = this;
    const CancelToken token = _cancellationTokenSource.Token();
    _isDeleting = true;
    const Task<Status> deletion = cloud->DeleteDataAsync(objects, token);
    co_await AnyTask(deletion);
    if (self == nullptr || token.IsCancelled()) co_return;
    _isDeleting = false;
    _deletionIndex++;

    const Status status = deletion.IsCompleted() ? deletion.Result() : Status::FAIL;
    if (status != Status::SUCCESS && status != Status::NOT_FOUND) {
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
    if (!hasSuccessor()) organizer->CleanEvent();
    std::erase(_deletingEventOrganizers, organizer);
}

}
