/*
 * Turns requests to save or delete into lists of storage records and sends them on their way. The
 * save methods collect records by subscriber, by data key or by reward and hand the list to
 * SaveDataAsync, which decides whether it is written now, later or not at all. Deletion talks to
 * the server itself: DeleteDataAsync waits until no save is running, asks Delete to remove the
 * versions known on this computer, and then marks those records as missing. Both sides share
 * _saveInProgress and the KnownCopy of each record, so a deletion must not overlap a save.
 */
#include "server_client/Handler/NakamaDataManager.h"

#include "common/Cloud/WireText.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "server_client/Handler/KnownCopy.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static constexpr ServerLog serverLog{NakamaDataManager::LOG_CODE};

Task<void> NakamaDataManager::SaveSingleDataToRemote(std::string subKey, std::string dataKey,
                                                     bool reloadIfSaveFails, bool ignoreVersion,
                                                     bool checkDiff) {
    // Subscribers are looked up by upper-case key. An unknown key ends the task quietly, without
    // an error for the caller.
    if (ICloudIOServiceSubscriber* subscriber = FindSubscriber(ToUpper(subKey)))
        co_await subscriber->SaveSingleDataToRemote(std::move(dataKey), reloadIfSaveFails, ignoreVersion,
                                                    checkDiff);
}

Task<void> NakamaDataManager::SaveDataBySubscriberKeysAsync(std::vector<std::string> subKeys,
                                                            bool reloadIfSaveFails, bool ignoreVersions,
                                                            bool checkDiff) {
    std::string summary;
    Infos infos = Gather(subKeys, true, checkDiff, &summary);
    serverLog.Info(Format("Save Data By Subscriber Keys Triggered for [{0}]", summary));
    // This fires before SaveDataAsync has even looked at the list, so a listener may not take it
    // as proof that the server has the data.
    OnDataSaved()();
    co_await SaveDataAsync(std::move(infos), reloadIfSaveFails, ignoreVersions);
}

Task<void> NakamaDataManager::SaveDataByKeysAsync(KeysBySubscriber keyDict, bool reloadIfSaveFails,
                                                  bool ignoreVersions, bool checkDiff) {
    Infos infos;
    std::string summary;
    for (const auto& [subKey, dataKeys] : keyDict) {
        ICloudIOServiceSubscriber* subscriber = FindSubscriber(ToUpper(subKey));
        if (subscriber == nullptr) continue;
        // An empty key list stands for the whole subscriber: {"stats": {}} gathers what Gather
        // finds for it, while {"stats": {"A"}} asks for the single record A. The data key is
        // passed on as written; only the subscriber key is put in upper case.
        if (dataKeys.empty()) {
            std::ranges::move(Gather({subKey}, true, checkDiff, &summary), std::back_inserter(infos));
            continue;
        }
        summary += ToUpper(subKey) + " {";
        for (const std::string& dataKey : dataKeys) {
            // The subscriber may have nothing to give for a key, and then the key is left out of
            // both the list and the summary.
            if (auto info = subscriber->GetSingleStorageObjectInfo(dataKey, checkDiff)) {
                infos.push_back(std::move(*info));
                summary += dataKey + " | ";
            }
        }
        summary += "}, ";
    }
    serverLog.Info(Format("Save Data By SPECIFIC Keys Triggered for [{0}]", summary));
    co_await SaveDataAsync(std::move(infos), reloadIfSaveFails, ignoreVersions);
}

NakamaDataManager::Infos NakamaDataManager::GatherSaveDataByRewardType(const EventRewardParameter& reward) {
    return reward.EventReward == EventRewardType::Currency_3 ? Infos() : Gather({"STATS"}, true, true);
}

Task<void> NakamaDataManager::SaveDataByRewardType(std::vector<EventRewardParameter> rewards,
                                                   bool reloadIfSaveFails, bool ignoreVersions, bool) {
    Infos infos;
    for (const EventRewardParameter& reward : rewards)
        std::ranges::move(GatherSaveDataByRewardType(reward), std::back_inserter(infos));
    // Two rewards other than Currency_3 gather STATS twice, so repeats are removed before the log
    // line and the save.
    infos = FirstOfEach(infos);

    std::string summary;
    for (const StorageObjectInfo& info : infos) summary += "{" + NameOf(info) + "}, ";
    serverLog.Info("Save Data By Reward Types triggered. All infos to save: [" + summary + "]");
    co_await SaveDataAsync(std::move(infos), reloadIfSaveFails, ignoreVersions);
}

Task<void> NakamaDataManager::SaveAllDataAsync(bool reloadIfSaveFails, bool ignoreVersions) {
    serverLog.Info("Save All Data Triggered");
    // The events' records travel on their own, after the others.
    for (const bool events : {false, true}) {
        // The list is fetched anew for each pass because the filter below cuts it down. With
        // events false, a key containing "EVENT" gives true != false and goes, while "STATS" gives
        // false != false and stays; the second pass turns this round.
        std::vector<std::string> keys = GetAllKeysToLoad();
        std::erase_if(keys,
                      [events](const std::string& key) { return (key.find("EVENT") != key.npos) != events; });
        // The records of the second pass are gathered after the first await has ended. If another
        // save is running, that await ends as soon as the first list is queued.
        co_await SaveDataAsync(Gather(keys, true, true), reloadIfSaveFails, ignoreVersions);
    }
}

Task<ICloudIOService::DeleteStatus> NakamaDataManager::DeleteDataAsync(Infos storageObjectInfos,
                                                                       CancelToken cancellationToken) {
    if (!CompareSetupStatus(HAS_INTERNET)) {
        serverLog.Warning(
            Format("No internet found while DELETING. Internet status is {0}. Exiting for safety.",
                   CloudServiceHandler::Instance()->OnlineStatus()));
        co_return DeleteStatus::FAIL;
    }
    if (!CompareSetupStatus(HAS_PROGRESSION_HANDLER | HAS_NAKAMA_CONNECTION)) co_return DeleteStatus::FAIL;

    // What is still under way would be refused after the deletion, or bring the record back.
    for (const StorageObjectInfo& info : storageObjectInfos) DropUnsent(info);
    // The reference is taken before the wait, because members may not be touched once the manager
    // is gone. The check after each delay therefore comes before _saveInProgress is read again.
    const Ref<NakamaDataManager> self = this;
    while (_saveInProgress) {
        co_await Delay(25);
        if (self == nullptr) co_await TaskSource<void>().GetTask(); // as a request whose owner is gone
    }

    serverLog.Info("Try deleting objects");
    // Only the version known here is deleted: what another computer has written since stays.
    std::vector<StorageObjectId> ids;
    // The versions are read after the wait, since the save that has just ended may have changed
    // them. The ids keep the order of storageObjectInfos, and the last loop relies on equal
    // indexes.
    for (const StorageObjectInfo& info : storageObjectInfos)
        ids.push_back({info.Collection, info.Key, {}, KnownCopy(info).Version()});
    // Delete filters its own copy of the list, so the ids here stay complete.
    const DeleteStatus status = co_await Delete(ids, cancellationToken);
    if (status == DeleteStatus::FAIL) co_return status;
    // One missing object has failed the whole batch, and the others are still there.
    const bool oneByOne = status == DeleteStatus::NOT_FOUND && ids.size() > 1;
    // After a batch that succeeded this loop sends nothing and only updates the known copies.
    // After NOT_FOUND for three ids it sends three single requests, and one that is again
    // NOT_FOUND does not stop the others.
    for (size_t i = 0; i < ids.size(); i++) {
        if (oneByOne && co_await Delete({ids[i]}, cancellationToken) == DeleteStatus::FAIL)
            co_return DeleteStatus::FAIL;
        // The known version may have moved on during the requests. Only a copy that still has the
        // version sent is marked as missing.
        if (KnownCopy known(storageObjectInfos[i]); known.Version() == ids[i].Version) known.SetMissing();
    }
    // This is the answer to the batch, so NOT_FOUND can come back although single deletions have
    // succeeded.
    co_return status;
}

Task<ICloudIOService::DeleteStatus> NakamaDataManager::Delete(std::vector<StorageObjectId> ids,
                                                              CancelToken token) {
    // The saving side sends "*" for a record that may only be created, so there is no stored
    // version to delete. If nothing else is left, the answer is NOT_FOUND without a request.
    std::erase_if(ids, [](const StorageObjectId& id) { return id.Version == "*"; });
    if (ids.empty()) co_return DeleteStatus::NOT_FOUND;
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        co_await connection.Client()->DeleteObjects(connection.Session, std::move(ids), {.canceller = token});
        co_return DeleteStatus::SUCCESS;
    } catch (const TaskCancelled& error) {
        serverLog.Error(Format("Task Canceled for deleting data. {0}", error.what()));
    } catch (const ServerRefusal& refusal) {
        const std::string details =
            Format("Status Code: {0}, GRPC Code: {1}, message: {2}, Error Type: ServerRefusal",
                   refusal.StatusCode, refusal.GrpcStatusCode, refusal.what());
        // Only this pair of codes counts as a missing object. Other refusals, a cancelled task and
        // other errors fall through to FAIL, so the caller gets a status and not an exception.
        if (refusal.StatusCode == 400 && refusal.GrpcStatusCode == Wire::InvalidArgument) {
            serverLog.Warning("NAKAMA error deleting objects because object could not be found. " + details);
            _mayHaveNews = true; // another computer may have written it since
            co_return DeleteStatus::NOT_FOUND;
        }
        serverLog.Error("NAKAMA error deleting objects. " + details);
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error deleting objects: {0}", error.what()));
    }
    co_return DeleteStatus::FAIL;
}

void NakamaDataManager::OnAppPause() {
    if (!CompareSetupStatus(HAS_PROGRESSION_HANDLER | IS_LOADED))
        Log::Info(std::string(LOG_CODE) + "Not set up, so ignoring force save from quit.");
}

}
