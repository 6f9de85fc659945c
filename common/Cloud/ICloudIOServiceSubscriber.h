#pragma once
#include "common/Cloud/Merging.h"
#include "engine/Tasks/Task.h"

namespace Common {

// One record of a subscriber as one object on the server.
struct StorageObjectInfo {
    std::string SubscriberKey;
    std::string Collection;
    std::string Key;
    std::string VersionKey; // of the device store, where the server's last known version is kept
    std::string Data;       // JSON; empty when nobody asked for it
    int PermissionRead = -1;
    int PermissionWrite = -1;

    // Objects that lack one of these are not saved.
    bool IsValid() const { return !SubscriberKey.empty() && !Collection.empty() && !Key.empty(); }
};

// Whoever owns records that are kept on the game server too. The cloud asks it for its objects and hands the server's
// newer ones back.
class ICloudIOServiceSubscriber {
public:
    virtual ~ICloudIOServiceSubscriber() = default;
    virtual std::string GetSubscriberKey() = 0;
    virtual Task<void> SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails, bool ignoreVersion,
                                              bool checkDiff) = 0;
    virtual std::optional<StorageObjectInfo> GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                        bool checkDiff) = 0;
    virtual std::vector<StorageObjectInfo> GetStorageObjectInfos(bool includeData, bool checkDiff) = 0;
    virtual void UpdateLocalSaveData(const std::string& dataKey, const std::string& jsonData,
                                     bool isReload) = 0;
    virtual std::string GetVersionKey(const std::string& baseKey) = 0;
    // Whether both texts describe the same record; true also for texts that can't be read.
    virtual bool CompareData(const std::string& key, const std::string& data1, const std::string& data2) = 0;
    // One record out of the device's and the server's, where both have changed since `before`. That may be null.
    virtual Json MergeData(const std::string& key, const Json& before, const Json& here, const Json& there) {
        return Merge(before, here, there, {});
    }
};

}
