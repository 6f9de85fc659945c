/*
 * Checks when a ProgressionDataCloudIOManager subscribes to the cloud service, using a subclass
 * whose overrides do next to nothing.
 */
#include "common/Spare/Parts/ProgressionDataCloudIOManager.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "tests/common/Cloud/FakeCloud.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

class Stats : public ProgressionDataCloudIOManager {
    DESCRIBED(Stats, ProgressionDataCloudIOManager)
public:
    std::string GetSubscriberKey() override { return SUBSCRIBER_KEY; }
    // The co_return makes this a coroutine that completes without saving.
    Task<void> SaveSingleDataToRemote(std::string, bool, bool, bool) override { co_return; }
    std::optional<StorageObjectInfo> GetSingleStorageObjectInfo(const std::string&, bool) override {
        return {};
    }
    std::vector<StorageObjectInfo> GetStorageObjectInfos(bool, bool) override { return {}; }
    void UpdateLocalSaveData(const std::string&, const std::string&, bool) override {}
    std::string GetVersionKey(const std::string& key) override { return key + "_VERSION"; }
    bool CompareData(const std::string&, const std::string& a, const std::string& b) override {
        return a == b;
    }
};
DESCRIBE(Stats) {}

}

TEST(ProgressionDataCloudIOManager, SubscribesWhenItIsFirstEnabled) {
    // Made before the fake cloud exists. It is missing from the list below, so it does not
    // subscribe later either.
    SceneObject::Create("alone")->AddComponent<Stats>(); // without a server nothing happens
    FakeCloud& cloud = FakeCloud::Make();
    Stats* stats = SceneObject::Create("stats")->AddComponent<Stats>();
    // The list must hold this component once, so enabling it again must not add a second entry.
    stats->SetEnabled(false);
    stats->SetEnabled(true);
    EXPECT_EQ(cloud.subscribers, std::vector<ICloudIOServiceSubscriber*>{stats});
    EXPECT_FALSE(stats->Owner().IsDestroyed()); // a second one stays
}
