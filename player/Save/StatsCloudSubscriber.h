#pragma once
#include "common/Namespaces.h"
#include "common/Progression/ProgressionDataCloudIOManager.h"

namespace Snorb {

// Answers the kit, which asks for "STATS" to be saved whenever it has sold, granted or used up something. This game
// keeps all that in its main record, so that is what goes out. The record stays the PKXProgressionHandler's, which
// alone loads it.
class StatsCloudSubscriber : public ProgressionDataCloudIOManager {
    DESCRIBED(StatsCloudSubscriber, ProgressionDataCloudIOManager)
public:
    std::string GetSubscriberKey() override { return SUBSCRIBER_KEY; }
    Task<void> SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails, bool ignoreVersion,
                                      bool checkDiff) override;
    std::optional<StorageObjectInfo> GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                bool checkDiff) override;
    std::vector<StorageObjectInfo> GetStorageObjectInfos(bool includeData, bool checkDiff) override;
    void UpdateLocalSaveData(const std::string&, const std::string&, bool) override {}
    std::string GetVersionKey(const std::string& baseKey) override;
    bool CompareData(const std::string& key, const std::string& data1, const std::string& data2) override;
    Json MergeData(const std::string& key, const Json& before, const Json& here, const Json& there) override;
};

}
