#pragma once
#include "engine/Time/DateTime.h"
#include "server_client/Wire/ServerClient.h"

#include <deque>

namespace QuorNakama {

// The cloud save: moves the subscribers' records between the device and the server's storage. It knows no record of
// its own. For each object the device keeps the server's version as last seen, and when its copy last changed. A load
// pushes the device's copy where that is clearly the later one, and otherwise takes the server's if the version is
// another. One save runs at a time, and the others wait in a queue.
class NakamaDataManager : public Component, public ICloudIOService {
    DESCRIBED(NakamaDataManager, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#77DD77>[NakamaDataManager] </color>";
    static constexpr int DEFAULT_READ_PERMISSIONS = 1;
    static constexpr int DEFAULT_WRITE_PERMISSIONS = 1;
    static constexpr const char* LAST_CLOUD_SAVE_UPDATE_TIME = "LAST_{0}_{1}_CLOUD_SAVE_UPDATE_TIME";
    static constexpr double CLOUD_UPDATE_TIME_GRACE_PERIOD = 10;
    static constexpr size_t SAVE_OPERATION_LIMIT = 12;

    enum SetupStatus {
        NONE = 0,
        HAS_PROGRESSION_HANDLER = 1,
        HAS_INTERNET = 2,
        IS_LOADED = 4,
        HAS_NAKAMA_CONNECTION = 8,
        SAVE_IN_PROGRESS = 16,
    };
    // SUCCESS: the server holds what was to be saved. FAILED: it holds another device's. UNKNOWN: neither is known.
    enum class SaveCheckStatusCode { NONE = 0, FAILED = 1, SUCCESS = 2, UNKNOWN = 3 };
    using Infos = std::vector<StorageObjectInfo>;

    // Raised by every request to save by subscribers' keys, whatever becomes of it.
    static Event<>& OnDataSaved() { return *_onDataSaved; }

    // Whether all of these flags are there.
    bool CompareSetupStatus(int comparedStatus) const;
    static std::string GetCommaCombinedString(const std::string& collection, const std::string& key) {
        return collection + "," + key;
    }
    static std::optional<DateTime> ConvertStringToDateTime(std::string_view time);

    // ---- Loading
    void SubscribeToIO(ICloudIOServiceSubscriber& subscriber) override;
    Task<void> Init();
    bool IsLoaded() override { return _isLoaded; }
    Task<void> LoadDataAsync(std::vector<std::string> subKeys, bool isReload) override;
    Task<void> ReloadDataAsync() override;
    // For a change of accounts: what the device knows of the server's objects holds for one only. Nothing is saved
    // from now until all records have been loaded, in this run or a later one.
    void ForgetVersions();
    // The user whose records the device holds; empty before the first load. They are never weighed against another
    // account's. In one that only stands in for a provider's, the game plays as if offline; any other is a change of
    // accounts.
    static std::string RecordsOwner();
    static bool HoldsRecordsOfAnother(const ServerSession& session);

    // ---- Saving
    bool IsSaving() override { return _isLoaded && (_saveInProgress || !_saveOperationQueue.empty()); }
    Task<void> SaveDataAsync(Infos storageObjectInfos, bool reloadIfSaveFails, bool ignoreVersions) override;
    Task<SaveCheckStatusCode> CheckSaveStatusFromFailure(Infos storageObjectInfos);
    void StartNextSaveOperation();
    void CancelSaveTasks() override; // nothing is written from then until Init or ResumeSaveTasks
    void ResumeSaveTasks();

    // ---- Requests
    Task<void> SaveDataBySubscriberKeysAsync(std::vector<std::string> subKeys, bool reloadIfSaveFails,
                                             bool ignoreVersions, bool checkDiff) override;
    Task<void> SaveDataByKeysAsync(KeysBySubscriber keyDict, bool reloadIfSaveFails, bool ignoreVersions,
                                   bool checkDiff) override;
    Task<void> SaveSingleDataToRemote(std::string subKey, std::string dataKey, bool reloadIfSaveFails,
                                      bool ignoreVersion, bool checkDiff) override;
    Task<void> SaveDataByRewardType(std::vector<EventRewardParameter> rewards, bool reloadIfSaveFails,
                                    bool ignoreVersions, bool checkDiff) override;
    Task<void> SaveAllDataAsync(bool reloadIfSaveFails, bool ignoreVersions) override;
    Task<DeleteStatus> DeleteDataAsync(Infos storageObjectInfos, CancelToken cancellationToken) override;
    Task<void> DebugPrintDataAsync(std::vector<std::string>) override { co_return; }

    // Records are saved when they change, so there is nothing left to save on leaving.
    void OnAppFocus() override {}
    void OnAppUnfocus() override { OnAppPause(); }
    void OnAppPause() override;
    void OnAppUnpause() override {}

    // ---- For a game that wants more
    virtual Task<std::shared_ptr<Object>> GetProfileStatData(std::string userId) { co_return nullptr; }
    virtual Task<void> RegisterAnalyticID() { co_return; }
    virtual Infos GatherSaveDataByRewardType(const EventRewardParameter& reward);
    virtual void OnReloadDataComplete() {}
    virtual std::vector<std::string> GetAllKeysToLoad();
    virtual Task<bool> IsLocalAhead() { co_return false; }
    virtual void DebugPrintDataInternal(const std::vector<StorageObject>& readObjects) {}

private:
    struct Subscription {
        std::string key;
        ICloudIOServiceSubscriber* subscriber;
        std::optional<Ref<Object>> life; // of a subscriber that is an object
    };
    struct SaveOperation {
        Infos infos;
        bool reloadIfSaveFails = false;
        bool ignoreVersions = false;
        bool isForced = false;  // a load's push, which does not wait for the load to end
        bool wasQueued = false; // and so was accepted before a sign-in began
    };
    enum class SaveEnd { Finished, Cancelled, Mismatched };

    static constexpr const char* AccountChangedKey = "CLOUD_SAVE_ACCOUNT_CHANGED";
    static constexpr const char* RecordsOwnerKey = "CLOUD_SAVE_OWNER";

    static std::string NameOf(const StorageObjectInfo& info) {
        return GetCommaCombinedString(info.Collection, info.Key);
    }
    static const StorageObjectInfo* FindInfo(const Infos& infos, const StorageObject& object);
    static Infos FirstOfEach(const Infos& infos);
    static std::string UpdateTimeKey(const StorageObjectInfo& info);
    static void StoreUpdateTime(const StorageObjectInfo& info, DateTime time);
    static void ForgetVersion(const StorageObjectInfo& info);
    ICloudIOServiceSubscriber* FindSubscriber(std::string_view key) const;
    // The summary names those of the keys that somebody answers to.
    Infos Gather(const std::vector<std::string>& subKeys, bool includeData, bool checkDiff,
                 std::string* summary = nullptr);
    Task<void> CheckConnection();
    Task<std::vector<StorageObject>> ReadObjects(const Infos& infos);
    float SecondsSinceOperationStart() const;

    Task<void> Reconcile(StorageObject read, StorageObjectInfo local, bool isReload);
    bool IsDeviceCopyAhead(const StorageObject& read, const StorageObjectInfo& local);
    void DropUnsent(const StorageObjectInfo& info);

    Task<void> Save(SaveOperation operation);
    bool MaySave(const SaveOperation& operation);
    void Enqueue(SaveOperation operation);
    Task<SaveEnd> RunSave(SaveOperation operation);
    Task<void> Write(Infos infos, bool ignoreVersions);
    Task<SaveEnd> HandleRefusal(SaveOperation operation, ServerRefusal refusal);
    void ReportMismatch(const Infos& infos, const ServerRefusal& refusal);
    // The device's copies are now later than the server's, which the next load will see.
    std::string MarkUnsaved(const Infos& infos, std::string_view reason);

    Task<DeleteStatus> Delete(Infos infos, CancelToken token);

    static inline AppStatic<Event<>> _onDataSaved;
    std::vector<Subscription> _subscribers;
    bool _isLocalDataAhead = false;
    bool _isLoaded = false;
    bool _saveInProgress = false;
    bool _forceSave = false;
    double _operationStartTime = 0;
    std::deque<SaveOperation> _saveOperationQueue;
    CancelSource _saveCancellationTokenSource;
    Infos _unsent; // of the running save, until it writes
};

}
