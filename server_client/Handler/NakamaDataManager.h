#pragma once
#include "engine/Time/DateTime.h"
#include "server_client/Wire/ServerClient.h"

#include <deque>

namespace QuorNakama {

// The cloud save: keeps the subscribers' records the same on the device and on the server. It knows no record of its own.
//
// Some seconds after a record has changed it is written; requests to save only hurry that. Changed is what differs from the
// last copy that the server has confirmed (KnownCopy). A write only replaces the version that this computer has last seen.
// If the server has another one, that is merged with what has changed here since (Merging.h). A server that takes nothing is
// asked less and less.
//
// Whoever comes back to an open game may have played on another computer: it asks for the news at once.
//
// One save runs at a time, and the others wait in a queue.
class NakamaDataManager : public Component, public ICloudIOService {
    DESCRIBED(NakamaDataManager, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#77DD77>[NakamaDataManager] </color>";
    static constexpr int DEFAULT_READ_PERMISSIONS = 1;
    static constexpr int DEFAULT_WRITE_PERMISSIONS = 1;
    static constexpr double SecondsBetweenLooks = 3, SecondsBetweenLooksOffline = 15;
    static constexpr double MostSecondsBetweenLooks = 60; // while the server takes nothing
    static constexpr double SecondsBetweenLastTries = 0.5;
    static constexpr double SecondsUntilAway = 30; // without a touch or a move of the mouse
    static constexpr size_t SAVE_OPERATION_LIMIT = 12;

    enum SetupStatus {
        NONE = 0,
        HAS_PROGRESSION_HANDLER = 1,
        HAS_INTERNET = 2,
        IS_LOADED = 4,
        HAS_NAKAMA_CONNECTION = 8,
        SAVE_IN_PROGRESS = 16,
    };
    // SUCCESS: the server holds what was to be saved. FAILED: it holds another device's. NONE: it holds neither. UNKNOWN: it
    // could not be asked.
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

    // The records of that session's account, for Enter.
    Task<std::vector<StorageObject>> ReadNewcomer(SessionPointer session);
    // Opens that account's drawer, and lays its records there for the next load.
    void Enter(const std::string& account, const std::vector<StorageObject>& records);

    // ---- Saving
    bool IsSaving() override { return _isLoaded && (_saveInProgress || !_saveOperationQueue.empty()); }
    // The last look has found nothing that the server has not confirmed.
    bool IsAllSaved() const;
    // Begins to save what has changed. False once it is saved, or can't be.
    bool IsStillSaving();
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

protected:
    void OnCreated() override;
    void OnFrame() override;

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
        bool wasQueued = false; // and so was accepted before a sign-in began
    };
    enum class SaveEnd { Finished, Cancelled, Mismatched };

    static std::string NameOf(const StorageObjectInfo& info) {
        return GetCommaCombinedString(info.Collection, info.Key);
    }
    static const StorageObjectInfo* FindInfo(const Infos& infos, const StorageObject& object);
    static Infos FirstOfEach(const Infos& infos);
    ICloudIOServiceSubscriber* FindSubscriber(std::string_view key) const;
    // The summary names those of the keys that somebody answers to.
    Infos Gather(const std::vector<std::string>& subKeys, bool includeData, bool checkDiff,
                 std::string* summary = nullptr);
    Task<void> CheckConnection();
    Task<std::vector<StorageObject>> ReadObjects(const Infos& infos);
    float SecondsSinceOperationStart() const;

    void TakeArrivals(const Infos& infos);
    void Reconcile(const StorageObject& read, const StorageObjectInfo& local, bool isReload);
    void DropUnsent(const StorageObjectInfo& info);

    bool HasChanged(const StorageObjectInfo& info);
    void NoticeReturn();
    Task<void> HearNews();
    void LookAt(const Subscription& subscription);
    void FinishLook();
    void LookSoon();

    Task<void> Save(SaveOperation operation);
    bool MaySave(const SaveOperation& operation);
    void Enqueue(SaveOperation operation);
    Task<SaveEnd> RunSave(SaveOperation operation);
    Task<void> Write(Infos infos, bool ignoreVersions);
    Task<SaveEnd> HandleRefusal(SaveOperation operation, ServerRefusal refusal);
    Task<SaveEnd> FindRefused(SaveOperation operation, std::string reason);
    void ReportMismatch(const Infos& infos, const ServerRefusal& refusal);
    SaveEnd NoteUnsaved(std::string_view reason);

    Task<DeleteStatus> Delete(std::vector<StorageObjectId> ids, CancelToken token);

    static inline AppStatic<Event<>> _onDataSaved;
    std::vector<Subscription> _subscribers;
    std::string _account; // whose records were loaded last
    bool _isLocalDataAhead = false;
    bool _isLoaded = false;
    bool _saveInProgress = false;
    double _operationStartTime = 0;
    std::deque<SaveOperation> _saveOperationQueue;
    CancelSource _saveCancellationTokenSource;
    Infos _unsent; // of the running save, until it writes

    // The watch looks at one subscriber in a frame.
    std::optional<size_t> _lookingAt;
    double _nextLook = 0;
    double _pause = SecondsBetweenLooks; // after a save in vain
    double _nextLastTry = 0;             // while the game closes or the player signs out
    double _lastSeen = 0, _backSince = 0;
    std::optional<Vector2> _mouse;
    bool _mayHaveNews = false;
    int64_t _lastChange = -1; // of the device store, when all was saved
    Infos _changed;
    // By name: the agreed copy's version, and the device's text of it.
    std::map<std::string, std::pair<std::string, std::string>> _unchanged;
    std::map<std::string, std::string> _refused; // what the server takes in no version
};

}
