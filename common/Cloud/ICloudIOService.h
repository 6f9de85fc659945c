#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"
#include "common/Rewards/EventRewardParameter.h"

namespace Common {

// Base for records that want to know whether they have changes that the server has not seen.
struct BaseRemoteSaveData {
    RECORD(BaseRemoteSaveData)

    bool IsDirty = false;
};

// Keeps the subscribers' records on the game server, each with a version. No save fails its caller for want of a
// network: the device's copy is the one the game plays on, and the next load or save catches up.
//
//   reloadIfSaveFails   when the server holds another version, both copies are merged
//   ignoreVersions      overwrites whatever the server holds
//   checkDiff           is handed to the subscriber, which may leave out what has not changed
class ICloudIOService {
public:
    enum class DeleteStatus { NONE = 0, FAIL = 1, SUCCESS = 2, NOT_FOUND = 3 };
    // For each subscriber's key, the keys of some of its objects.
    using KeysBySubscriber = std::vector<std::pair<std::string, std::vector<std::string>>>;

    virtual ~ICloudIOService() = default;

    // A second subscriber of the same key is ignored.
    virtual void SubscribeToIO(ICloudIOServiceSubscriber& subscriber) = 0;
    // The first load has ended, with or without the server.
    virtual bool IsLoaded() = 0;
    virtual bool IsSaving() = 0;

    virtual Task<void> LoadDataAsync(std::vector<std::string> subKeys, bool isReload) = 0;
    virtual Task<void> ReloadDataAsync() = 0;

    virtual Task<void> SaveDataAsync(std::vector<StorageObjectInfo> storageObjectInfos,
                                     bool reloadIfSaveFails, bool ignoreVersions) = 0;
    virtual Task<void> SaveDataBySubscriberKeysAsync(std::vector<std::string> subKeys, bool reloadIfSaveFails,
                                                     bool ignoreVersions, bool checkDiff) = 0;
    // The player's stats, if the game keeps them in a record of their own.
    Task<void> SaveStats() { return SaveDataBySubscriberKeysAsync({"STATS"}, true, false, true); }
    virtual Task<void> SaveDataByKeysAsync(KeysBySubscriber keyDict, bool reloadIfSaveFails,
                                           bool ignoreVersions, bool checkDiff) = 0;
    virtual Task<void> SaveSingleDataToRemote(std::string subKey, std::string dataKey, bool reloadIfSaveFails,
                                              bool ignoreVersion, bool checkDiff) = 0;
    virtual Task<void> SaveDataByRewardType(std::vector<EventRewardParameter> rewards, bool reloadIfSaveFails,
                                            bool ignoreVersions, bool checkDiff) = 0;
    virtual Task<void> SaveAllDataAsync(bool reloadIfSaveFails, bool ignoreVersions) = 0;
    virtual void CancelSaveTasks() = 0;

    virtual Task<DeleteStatus> DeleteDataAsync(std::vector<StorageObjectInfo> storageObjectInfos,
                                               CancelToken cancellationToken) = 0;
    virtual Task<void> DebugPrintDataAsync(std::vector<std::string> fileInfo) = 0;

    virtual void OnAppFocus() = 0;
    virtual void OnAppUnfocus() = 0;
    virtual void OnAppPause() = 0;
    virtual void OnAppUnpause() = 0;
};

}
