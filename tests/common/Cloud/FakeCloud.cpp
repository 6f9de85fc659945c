/*
 * Builds the fake cloud handler and writes down its requests as text. The save methods flatten
 * their arguments into "subscriber/key" entries and hand them to Note, which appends them to one
 * string and can then fail on demand.
 */
#include "tests/common/Cloud/FakeCloud.h"

#include "engine/Core/Describe.h"

namespace Common {

FakeCloud& FakeCloud::Make() {
    FakeCloud& cloud = *SceneObject::Create("cloud")->AddComponent<FakeCloud>();
    // The object plays both parts, so requests to the handler's IO service arrive here as well.
    cloud._cloudIOService = &cloud;
    cloud._initialized = true;
    cloud.SetOnlineStatus(OnlineState::ONLINE);
    return cloud;
}

Task<void> FakeCloud::SaveDataAsync(std::vector<StorageObjectInfo> objects, bool, bool) {
    std::vector<std::string> keys;
    for (const StorageObjectInfo& object : objects) {
        keys.push_back(object.SubscriberKey + "/" + object.Key);
        saved.push_back(object);
    }
    return Note("save", keys);
}

Task<void> FakeCloud::SaveDataByKeysAsync(KeysBySubscriber keyDict, bool, bool, bool) {
    std::vector<std::string> keys;
    for (const auto& [subscriber, ownKeys] : keyDict) {
        for (const std::string& key : ownKeys) keys.push_back(subscriber + "/" + key);
    }
    return Note("save", keys);
}

Task<ICloudIOService::DeleteStatus> FakeCloud::DeleteDataAsync(std::vector<StorageObjectInfo> objects,
                                                               CancelToken) {
    // Does not go through Note, so savesFail has no effect on deletions.
    for (const StorageObjectInfo& object : objects) asked += "delete " + object.Key + ";";
    co_return DeleteStatus::SUCCESS;
}

Task<void> FakeCloud::Note(std::string what, std::vector<std::string> keys) {
    for (const std::string& key : keys) what += " " + key;
    // Written down before the throw, so a failed request can still be seen in asked.
    asked += what + ";";
    if (savesFail) throw std::runtime_error("offline");
    co_return;
}

DESCRIBE(FakeCloud) {}

}
