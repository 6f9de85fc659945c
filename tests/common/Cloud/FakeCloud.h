/*
 * Stands in for both the cloud handler and its IO service, so that code which saves, loads or
 * checks the connection can be tested without a network. Requests leave a trace in public members
 * that a test reads afterwards, while the answers are fixed or follow from the online status and
 * savesFail. Most of the requests to save or load end in Note, which keeps their order in a single
 * string.
 */
#pragma once
#include "common/Cloud/CloudServiceHandler.h"

namespace Common {

// A handler without a server that notes what it is asked to save, for tests of those who ask:
//
//   FakeCloud& cloud = FakeCloud::Make();
//   ...
//   EXPECT_EQ(cloud.asked, "save STATS;");
class FakeCloud : public CloudServiceHandler, public ICloudIOService {
    DESCRIBED(FakeCloud, CloudServiceHandler)
public:
    static FakeCloud& Make();

    // Requests in the order they came, each closed by a semicolon: two keys saved for STATS read
    // "save STATS/a STATS/b;", a reload after that adds "reload;".
    std::string asked;
    // Plain pointers that are not owned: a subscriber that has been destroyed is still listed.
    std::vector<ICloudIOServiceSubscriber*> subscribers;
    // Filled only by SaveDataAsync, the one save that is handed whole objects; the others leave
    // just their keys in asked.
    std::vector<StorageObjectInfo> saved;
    // The source given to the latest StopConnectionCheck, for comparing by identity.
    Source stoppedCheck = nullptr;
    // Makes whatever goes through Note throw, which includes loading and reloading, not only
    // saving.
    bool savesFail = false;

    void SubscribeToIO(ICloudIOServiceSubscriber& subscriber) override { subscribers.push_back(&subscriber); }
    bool IsLoaded() override { return true; }
    bool IsSaving() override { return false; }
    Task<void> LoadDataAsync(std::vector<std::string> subKeys, bool) override {
        return Note("load", subKeys);
    }
    Task<void> ReloadDataAsync() override { return Note("reload"); }
    Task<void> SaveDataAsync(std::vector<StorageObjectInfo> objects, bool, bool) override;
    // Notes bare subscriber keys, as in "save STATS;", whereas SaveDataByKeysAsync notes "save
    // STATS/a;".
    Task<void> SaveDataBySubscriberKeysAsync(std::vector<std::string> subKeys, bool, bool, bool) override {
        return Note("save", subKeys);
    }
    Task<void> SaveDataByKeysAsync(KeysBySubscriber keyDict, bool, bool, bool) override;
    Task<void> SaveSingleDataToRemote(std::string subKey, std::string dataKey, bool, bool, bool) override {
        return Note("save", {subKey + "/" + dataKey});
    }
    Task<void> SaveDataByRewardType(std::vector<EventRewardParameter>, bool, bool, bool) override {
        return Note("save rewards");
    }
    Task<void> SaveAllDataAsync(bool, bool) override { return Note("save all"); }
    void CancelSaveTasks() override { asked += "cancel;"; }
    Task<DeleteStatus> DeleteDataAsync(std::vector<StorageObjectInfo> objects, CancelToken) override;
    Task<void> DebugPrintDataAsync(std::vector<std::string>) override { co_return; }
    void OnAppFocus() override {}
    void OnAppUnfocus() override {}
    void OnAppPause() override {}
    void OnAppUnpause() override {}

    Task<void> Initialize() override { co_return; }
    Task<void> InitializeCloudServiceAsync(bool) override { co_return; }
    std::string GetUsername() override { return "player"; }
    Task<StatusCode> ChangeUsername(std::string) override { co_return StatusCode::OTHER; }
    std::string GetUserId() override { return "player-id"; }
    std::string GetUserJoinDate() override { return {}; }
    Task<bool> RefreshSessionAsync(std::shared_ptr<CloudSession>) override { co_return false; }
    Task<void> HandleRefreshExpirationAsync() override { co_return; }
    Task<void> RunConnectionCheckAsync(bool, Source, Action, Action online, Action failed, bool) override {
        asked += "check;";
        // The outcome is decided by the status a test has set: ONLINE calls online, anything else
        // calls failed. An empty callback is skipped.
        if (const Action& action = OnlineStatus() == OnlineState::ONLINE ? online : failed) action();
        co_return;
    }
    void StopConnectionCheck(Source source, Action, bool) override { stoppedCheck = source; }
    Routine ConnectionCheckRunner(Source, Action, bool) override { co_return; }
    Task<OnlineState> HasInternetConnectionAsync() override {
        asked += "ask;";
        co_return OnlineStatus();
    }
    Task<void> OnConnectionReachedAsync(Source, bool, bool) override { co_return; }

private:
    // Without keys the note is just the word and its semicolon.
    Task<void> Note(std::string what, std::vector<std::string> keys = {});
};

}
