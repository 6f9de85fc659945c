/*
 * Passes the kit's cloud requests on to the one PKXProgressionHandler and keeps no state of its
 * own. Saving, versions, comparison and merging therefore follow the handler's rules for the main
 * record, whichever of the two classes is asked.
 */
#include "player/Save/StatsCloudSubscriber.h"

#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

// Asks for the instance at each call instead of keeping a reference. The handler must exist before
// the first request is passed on.
PKXProgressionHandler& Player() {
    return *PKXProgressionHandler::Instance();
}

}

// The list holds one record at most: the main one, under its fixed name. When the handler has none
// to give, the list is empty.
std::vector<StorageObjectInfo> StatsCloudSubscriber::GetStorageObjectInfos(bool includeData, bool checkDiff) {
    if (!includeData) return {}; // its owner loads it
    const auto record = GetSingleStorageObjectInfo(PKXProgressionHandler::SAVE_GAME_NAME, checkDiff);
    return record ? std::vector{*record} : std::vector<StorageObjectInfo>();
}

std::optional<StorageObjectInfo> StatsCloudSubscriber::GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                                  bool checkDiff) {
    return Player().GetSingleStorageObjectInfo(dataKey, checkDiff);
}

// No coroutine itself: the caller gets the handler's own task. The key goes through as given and
// is not replaced by SAVE_GAME_NAME.
Task<void> StatsCloudSubscriber::SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails,
                                                        bool ignoreVersion, bool checkDiff) {
    return Player().SaveSingleDataToRemote(std::move(dataKey), reloadIfSaveFails, ignoreVersion, checkDiff);
}

Json StatsCloudSubscriber::MergeData(const std::string& key, const Json& before, const Json& here,
                                     const Json& there) {
    return Player().MergeData(key, before, here, there);
}

std::string StatsCloudSubscriber::GetVersionKey(const std::string& baseKey) {
    return Player().GetVersionKey(baseKey);
}

bool StatsCloudSubscriber::CompareData(const std::string& key, const std::string& data1,
                                       const std::string& data2) {
    return Player().CompareData(key, data1, data2);
}

DESCRIBE(StatsCloudSubscriber) {}

}
