/*
 * Runs cloud saves one at a time and settles what happens when the server refuses one. Save either
 * queues an operation behind the running one or starts RunSave, which drops unchanged records,
 * makes sure of the connection and the known versions, and lets Write send the rest in batches. A
 * refusal goes to HandleRefusal, which reads the records back and then reports success, tries
 * again, looks for a single bad record, or ends in Mismatched, upon which Save reloads. The
 * methods share _saveInProgress, the queue, _unsent and the KnownCopy of each record, which is
 * prepared before a write and agreed after it.
 */
#include "server_client/Handler/NakamaDataManager.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/WireText.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/KnownCopy.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

namespace {

constexpr ServerLog serverLog{NakamaDataManager::LOG_CODE};
constexpr size_t MostBytesAtOnce = 200'000; // a server takes requests of 262,144 as it comes
constexpr int Connected = NakamaDataManager::HAS_INTERNET | NakamaDataManager::HAS_NAKAMA_CONNECTION;

// An empty version would overwrite unchecked: who knows none may only create.
std::string StoredVersion(const StorageObjectInfo& info) {
    const std::string version = KnownCopy(info).Version();
    return version.empty() ? "*" : version;
}

// The text serves for reports and also for comparison: HandleRefusal takes it before and after the
// check, and a difference means that a known version was corrected. It must therefore keep a fixed
// order and name the version of each record.
std::string VersionsOf(const NakamaDataManager::Infos& infos) {
    std::string text;
    for (const StorageObjectInfo& info : infos)
        text += Format("{0},{1}: {2}; ", info.Collection, info.Key, StoredVersion(info));
    return text;
}

std::string ItemsMessage(const NakamaDataManager::Infos& infos) {
    std::string text = "Storage info items being saved: { ";
    for (const StorageObjectInfo& info : infos) {
        text += Format("[{0}_{1}_{2}|{3}], ", info.SubscriberKey, info.Collection, info.Key,
                       DeviceStore::GetText(info.VersionKey, "No version for " + info.VersionKey));
    }
    return text + "}";
}

bool IsSigningIn() {
    return CloudServiceHandler::Instance()->AuthenticationService()->GetAuthStatus() == AuthStatus::LOGGING;
}

// Reporting is a side matter, so an exception from it is logged and stops here. Otherwise it would
// turn a save that has already been settled into a failed one.
void Report(const std::string& message, const std::string& additionalData) {
    try {
        AnalyticsManager::Instance()->SendNakamaReport(message, additionalData);
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error notifying AnalyticsManager with custom Nakama Report with message {0}",
                               error.what()));
    }
}

}

Task<void> NakamaDataManager::SaveDataAsync(Infos storageObjectInfos, bool reloadIfSaveFails,
                                            bool ignoreVersions) {
    return Save({std::move(storageObjectInfos), reloadIfSaveFails, ignoreVersions});
}

// Asked once when an operation arrives and again when a queued one gets its turn, because the
// account or the loaded state may have changed in between.
bool NakamaDataManager::MaySave(const SaveOperation& operation) {
    const AuthStatus status = CloudServiceHandler::Instance()->AuthenticationService()->GetAuthStatus();
    if (!CompareSetupStatus(HAS_PROGRESSION_HANDLER) || !_isLoaded || status == AuthStatus::DELETING) {
        serverLog.Warning("Set up is not complete. Do not attempt cloud save.");
        return false;
    }
    // A queued operation passes during a sign-in, a new one only while others are waiting. Enqueue
    // has its own check for the sign-in and still turns the new one away.
    if (!operation.wasQueued && IsSigningIn() && _saveOperationQueue.empty()) {
        serverLog.Info("Cannot cloud save or add another to the save queue. Currently in AuthStatus.Logging "
                       "with no saves queued.");
        return false;
    }
    if (operation.infos.empty()) serverLog.Info("Ignoring cloud save as there is nothing to save.");
    return !operation.infos.empty();
}

void NakamaDataManager::Enqueue(SaveOperation operation) {
    if (IsSigningIn()) return;
    // The oldest operation makes room, so after the push the queue is back at SAVE_OPERATION_LIMIT
    // and never above it.
    if (_saveOperationQueue.size() >= SAVE_OPERATION_LIMIT) {
        serverLog.Warning("Save queue is full. Removing oldest operation");
        _saveOperationQueue.pop_front();
    }
    serverLog.Warning(Format("Already saving. Adding save to queue for {0}. Num in queue: {1}",
                             ItemsMessage(operation.infos), _saveOperationQueue.size() + 1));
    // The mark lets the operation through MaySave later. When the last one is taken out, the queue
    // is empty, and without the mark it would be refused during a sign-in.
    operation.wasQueued = true;
    _saveOperationQueue.push_back(std::move(operation));
}

// The operation leaves the queue before Save runs, since Save looks at the queue and may clear it.
// Its task is not awaited, so its errors do not reach the caller whose save has just ended.
void NakamaDataManager::StartNextSaveOperation() {
    if (_saveOperationQueue.empty()) return;
    SaveOperation next = std::move(_saveOperationQueue.front());
    _saveOperationQueue.pop_front();
    Save(std::move(next));
}

// Ends for the caller when the save has run, or at once when another is running and this one was
// queued or refused. Invalid records go first, so that MaySave judges only what could be written.
Task<void> NakamaDataManager::Save(SaveOperation operation) {
    std::erase_if(operation.infos, [](const StorageObjectInfo& info) { return !info.IsValid(); });
    const bool maySave = MaySave(operation);
    if (_saveInProgress) {
        if (maySave) Enqueue(std::move(operation));
        co_return;
    }

    Task<SaveEnd> running;
    if (maySave) {
        // Raised before RunSave starts, because RunSave suspends and a call to Save arriving
        // meanwhile must see it and queue.
        _saveInProgress = true;
        _operationStartTime = Clock::GameSeconds();
        running = RunSave(std::move(operation));
        // Waiting through AnyTask does not throw. The flag and the queue are put in order below
        // even if the run has failed, and the error is raised at the very end.
        co_await AnyTask(running);
    }
    // The queue goes on also after a refusal or an error.
    const SaveEnd end = running.IsCompleted() ? running.Result() : SaveEnd::Finished;
    // After a mismatch the waiting operations hold data gathered before the reload, so they are
    // dropped rather than written after it. A cancelled save empties the queue as well.
    if (end != SaveEnd::Finished) _saveOperationQueue.clear();
    // A closed game waits for the reload, too.
    Task<void> reload;
    if (end == SaveEnd::Mismatched) co_await AnyTask(reload = ReloadDataAsync());
    // The flag stays up during the reload, so saves asked for meanwhile are queued. It must be
    // down before the next operation starts, or that one would only queue itself again.
    _saveInProgress = false;
    StartNextSaveOperation();

    // Errors are raised only now, when the next operation is already on its way.
    if (end == SaveEnd::Mismatched) reload.ThrowUnlessCompleted();
    if (maySave) running.ThrowUnlessCompleted();
}

Task<NakamaDataManager::SaveEnd> NakamaDataManager::RunSave(SaveOperation operation) {
    // The records wait in a member during the awaits below, so the manager's other code can still
    // take some out, as a deletion does. That is why the list is tested for emptiness again after
    // it has been taken back.
    _unsent = FirstOfEach(operation.infos);
    // A save that ignores versions also writes records that have not changed.
    if (!operation.ignoreVersions)
        std::erase_if(_unsent, [this](const StorageObjectInfo& info) { return !HasChanged(info); });
    if (_unsent.empty()) co_return SaveEnd::Finished;
    // The connection is tested anew after each step, because checking it, renewing the session and
    // loading can each change the status.
    if (!CompareSetupStatus(Connected)) co_await CheckConnection();
    if (CompareSetupStatus(Connected)) {
        // One that fails leaves the handler offline.
        const AnyTask renewal = CloudServiceHandler::Instance()->HandleRefreshExpirationAsync();
        co_await renewal;
        if (renewal.IsFailed()) serverLog.Warning(renewal.ErrorText());
    }
    // An earlier write may have arrived, or the account be another one: only a load tells what is new.
    if (CompareSetupStatus(Connected) && (_account != DeviceStore::Account() ||
                                          std::ranges::any_of(_unsent, &KnownCopy::HasUnansweredWrite))) {
        const AnyTask loading = LoadDataAsync(GetAllKeysToLoad(), false);
        co_await loading;
        // Without the load the known versions may be out of date, so nothing is sent and the
        // records wait for a later look.
        if (!loading.IsCompleted()) co_return NoteUnsaved("After remote load failure.");
    }
    operation.infos = std::exchange(_unsent, {});
    if (!CompareSetupStatus(Connected)) co_return NoteUnsaved("Saving while offline.");
    if (operation.infos.empty()) co_return SaveEnd::Finished;
    // The refusal is copied out because C++ allows no co_await inside a catch block, and
    // HandleRefusal has to be awaited.
    std::optional<ServerRefusal> refusal;
    try {
        co_await Write(operation.infos, operation.ignoreVersions);
        co_return SaveEnd::Finished;
    } catch (const TaskCancelled&) {
        serverLog.Info("Save Task Cancelled");
        co_return SaveEnd::Cancelled;
    } catch (const ServerRefusal& error) {
        refusal = error;
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error storing objects; Total tried SAVE Time: {0}s. Error message: {1}, "
                               "Error Type: ServerFailure",
                               SecondsSinceOperationStart(), error.what()));
    }
    if (refusal) co_return co_await HandleRefusal(std::move(operation), *refusal);

    // Brings the connection status up to date first, since NoteUnsaved sets its waiting times only
    // while connected.
    co_await CheckConnection();
    co_return NoteUnsaved("After remote save failure.");
}

// Sends the batches one after another and throws at the first that fails. Batches acknowledged
// before that keep their new versions, so a later run finds only the rest changed.
Task<void> NakamaDataManager::Write(Infos infos, bool ignoreVersions) {
    // A source that was cancelled earlier stops the save before any request. This is not a
    // TaskCancelled, so RunSave treats it as a failed save and the queue is kept.
    if (_saveCancellationTokenSource.IsCancelled()) throw ServerFailure("Saves have been cancelled");
    serverLog.Info(ignoreVersions ? "Try save while ignoring versions" : "Try save with checking versions");
    serverLog.Track(Format("Remote save started at {0}", float(_operationStartTime)));
    const RetryConfiguration retry{1, 3,
                                   [] { serverLog.Info("Attempting to Retry WriteStorageObjectsAsync"); }};
    for (size_t first = 0; first < infos.size();) {
        std::vector<StorageWrite> batch;
        for (size_t bytes = 0; first + batch.size() < infos.size();) {
            const StorageObjectInfo& info = infos[first + batch.size()];
            // Suppose values of 120,000, 90,000 and 50,000 bytes that PrepareWrite leaves at their
            // size: the first two would make 210,000, so the first goes alone and the other two
            // follow with 140,000. A record above the limit also travels alone; without the test
            // for an empty batch the outer loop would never move on.
            if (!batch.empty() && bytes + info.Data.size() > MostBytesAtOnce) break;
            batch.push_back({info.Collection, info.Key, KnownCopy(info).PrepareWrite(info.Data),
                             ignoreVersions ? std::nullopt : std::optional(StoredVersion(info)),
                             info.PermissionRead < 0 ? DEFAULT_READ_PERMISSIONS : info.PermissionRead,
                             info.PermissionWrite < 0 ? DEFAULT_WRITE_PERMISSIONS : info.PermissionWrite});
            bytes += batch.back().Value.size();
        }
        // A game that ends now, by a kill or a power cut, must find its own write again.
        const NakamaGameConnection connection = NakamaHandler::SignedInConnection();
        const Ref<NakamaDataManager> self = this;
        // The order matters: PrepareWrite has noted the write, Secure puts the notes on the disk,
        // and only then may the server see it.
        co_await DeviceStore::Secure();
        if (self == nullptr) co_await TaskSource<void>().GetTask(); // as a request whose owner is gone
        const auto acknowledgements = co_await connection.Client()->WriteObjects(
            connection.Session, batch, {retry, _saveCancellationTokenSource.Token()});
        for (const StorageObject& written : acknowledgements) {
            const StorageObjectInfo* info = FindInfo(infos, written);
            if (info == nullptr) continue;
            // FindInfo points into the whole list, while batch starts at first: with first at 2
            // and the record at index 3, its value is batch[1]. So first may move on only after
            // this loop. The value agreed is the one sent, not the plain Data.
            KnownCopy(*info).Agree(written.Version, batch[size_t(info - infos.data()) - first].Value);
            _unchanged[NameOf(*info)] = {written.Version, info->Data};
        }
        first += batch.size();
        // The server has taken something, so the pause goes back to its normal length.
        _pause = SecondsBetweenLooks;
        LookSoon();
    }
    serverLog.Info(Format("Total SAVE Time: {0}s", SecondsSinceOperationStart()));
    serverLog.Track(Format("Remote save completed at {0}. Time elapsed: {1}s", float(Clock::GameSeconds()),
                           SecondsSinceOperationStart()));
}

// What is unsaved stays so in the device's records, and the next look finds it again. A server that takes nothing is left
// alone until then.
NakamaDataManager::SaveEnd NakamaDataManager::NoteUnsaved(std::string_view reason) {
    serverLog.Info(Format("{0} Total SAVE Time: {1}s", reason, SecondsSinceOperationStart()));
    if (CompareSetupStatus(Connected)) {
        _nextLook = Clock::GameSeconds() + _pause;
        _nextLastTry = Clock::GameSeconds() + SecondsBetweenLastTries;
    }
    return SaveEnd::Finished;
}

Task<NakamaDataManager::SaveEnd> NakamaDataManager::HandleRefusal(SaveOperation operation,
                                                                  ServerRefusal refusal) {
    serverLog.Error(
        Format("NAKAMA error storing objects; Status Code: {0}Trying to save: {1}, GRPC Code: {2}, message: "
               "{3}, Error Type: ServerRefusalTotal tried SAVE Time: {4}s",
               refusal.StatusCode, ItemsMessage(operation.infos), refusal.GrpcStatusCode, refusal.what(),
               SecondsSinceOperationStart()));
    const bool isInitialized = CloudServiceHandler::Instance()->Initialized();
    if (!isInitialized)
        serverLog.Warning("Ignoring reloading on save failing due to Nakama not being initialized.");
    if (!operation.reloadIfSaveFails)
        serverLog.Warning("Ignoring reloading on save failing due to call specifying not to.");
    // Only InvalidArgument can mean that the versions did not match, and only then is it worth
    // reading the records back. Other refusals are left for a later look.
    if (!isInitialized || !operation.reloadIfSaveFails || refusal.GrpcStatusCode != Wire::InvalidArgument)
        co_return NoteUnsaved("After remote save refusal.");

    // Taken before the check, because the check corrects the known versions.
    const std::string versionsSent = VersionsOf(operation.infos);
    const SaveCheckStatusCode status = co_await CheckSaveStatusFromFailure(operation.infos);
    const std::string time = Format("Total SAVE Time: {0}s", SecondsSinceOperationStart());
    if (status == SaveCheckStatusCode::FAILED) {
        ReportMismatch(operation.infos, refusal);
        co_return SaveEnd::Mismatched;
    }
    // This happens when the answer to a write gets lost: the first attempt is stored, the retry
    // still sends the old version and is refused, and the check then finds this computer's own
    // value on the server.
    if (status == SaveCheckStatusCode::SUCCESS) {
        const std::string what = "Save Check status reports SUCCESS, so save did complete.";
        const std::string done = "Updated all local version keys and update times. Do not reload";
        serverLog.Info(what + " " + done);
        serverLog.Track(what + " " + done + ". " + time, &refusal, MessageType::WARNING);
        Report(what, done + ". " + time);
        co_return SaveEnd::Finished;
    }
    if (status == SaveCheckStatusCode::NONE) {
        // The check has put right what the write was refused for.
        if (VersionsOf(operation.infos) != versionsSent) co_return co_await RunSave(std::move(operation));
        // The versions were right and the write was refused all the same, so the cause must lie in
        // a record itself.
        co_return co_await FindRefused(std::move(operation), refusal.what());
    }

    // What remains is UNKNOWN: the records could not be read back, so neither success nor a
    // conflict can be claimed.
    const std::string what = "Remote save failed due to lost connection or some other unknown reason.";
    NoteUnsaved(what);
    serverLog.Track(what + ". " + time, &refusal, MessageType::WARNING);
    Report(what, time);
    co_return SaveEnd::Finished;
}

// It is a value that the server does not take, and one such value keeps the others of its batch from being written.
Task<NakamaDataManager::SaveEnd> NakamaDataManager::FindRefused(SaveOperation operation, std::string reason) {
    // Each record is sent again on its own. One that is refused again comes back here through
    // HandleRefusal as a list of one and ends in the other branch. Of three records with one bad,
    // two are stored and the third is noted in _refused.
    if (operation.infos.size() > 1) {
        // The loop runs over a copy, since its body replaces operation.infos.
        for (const StorageObjectInfo& info : Infos(operation.infos)) {
            operation.infos = {info};
            // RunSave gets a copy of the operation, so its flags are still there for the next
            // record. A cancelled or mismatched end stops the search and is passed up to Save.
            if (const SaveEnd end = co_await RunSave(operation); end != SaveEnd::Finished) co_return end;
        }
    } else if (!operation.infos.empty()) {
        const StorageObjectInfo& info = operation.infos.front();
        _refused[NameOf(info)] = info.Data; // not again before it has changed
        serverLog.Error(Format("The server does not take the record {0} of {1} bytes: {2}", NameOf(info),
                               info.Data.size(), reason));
    }
    co_return SaveEnd::Finished;
}

// Only reports; the reload is started by Save once it receives Mismatched. The versions listed are
// those after the check, which leaves records in conflict as they were.
void NakamaDataManager::ReportMismatch(const Infos& infos, const ServerRefusal& refusal) {
    const std::string what = "NAKAMA mismatched versions while saving. Doing Reload";
    CloudServiceHandler& handler = *CloudServiceHandler::Instance();
    const std::string userId = handler.GetUserId();
    serverLog.Track(what, &refusal, MessageType::ERROR,
                    {{"User Id", userId.empty() ? "NULL" : userId},
                     {"Status Code", std::to_string(refusal.StatusCode)},
                     {"GRPC Code", std::to_string(refusal.GrpcStatusCode)},
                     {"Error Message", refusal.what()},
                     {"Error Type", "ServerRefusal"},
                     {"Collection-Versions Set", VersionsOf(infos)},
                     {"Timestamp", Format("{0}", float(Clock::GameSeconds()))},
                     {"Time Elapsed since Save Start", Format("{0}s", SecondsSinceOperationStart())},
                     {"Cheats Enabled?", "OFF"}});
    Report(what, Format("UserId: {0}, Username: {1}", userId, handler.GetUsername()));
}

// Reads the records back and corrects the known copies on the way. UNKNOWN means that they could
// not be read, FAILED that one holds a foreign value, SUCCESS that all are stored as they are
// here, and NONE that something is still to be written.
Task<NakamaDataManager::SaveCheckStatusCode>
NakamaDataManager::CheckSaveStatusFromFailure(Infos storageObjectInfos) {
    co_await CheckConnection();
    if (!CompareSetupStatus(Connected)) co_return SaveCheckStatusCode::UNKNOWN;

    // One entry for each record is needed below: FindInfo gives a single address, so a repeated
    // entry would find no object and pass for missing.
    const Infos infos = FirstOfEach(storageObjectInfos);
    std::vector<StorageObject> objects;
    try {
        objects = co_await ReadObjects(infos);
    } catch (const ServerRefusal& refusal) {
        serverLog.Error(
            Format("NAKAMA reading objects when checking save from failure; Status Code: {0}, GRPC Code: "
                   "{1}, message: {2}, Error Type: ServerRefusal",
                   refusal.StatusCode, refusal.GrpcStatusCode, refusal.what()));
        co_return SaveCheckStatusCode::UNKNOWN;
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error reading objects when checking save from failure. Error message: {0}, "
                               "Error Type: ServerFailure",
                               error.what()));
        co_return SaveCheckStatusCode::UNKNOWN;
    }

    bool isAllSaved = true, hasConflict = false;
    for (const StorageObjectInfo& info : infos) {
        KnownCopy known(info);
        const auto read = std::ranges::find_if(
            objects, [&](const StorageObject& object) { return FindInfo(infos, object) == &info; });
        if (read == objects.end()) {
            // The server no longer has the record. Marking it lets the next write create it
            // instead of naming a version that is gone.
            known.SetMissing();
            isAllSaved = false;
            continue;
        }
        if (read->Version != StoredVersion(info)) {
            // However alike they look: what this computer has not written is another one's.
            if (!known.Includes(Wire::ParseOrNull(read->Value))) {
                // The loop goes on, so that the remaining records still get their known copies
                // corrected before the reload.
                hasConflict = true;
                continue;
            }
            // The value contains what this computer wrote, so its version is taken over and the
            // next write can build on it.
            known.Agree(read->Version, read->Value);
        }
        // Asked after Agree, so the comparison is with what the server really holds. Data changed
        // here since then still has to be written.
        if (HasChanged(info)) {
            isAllSaved = false;
            continue;
        }
        serverLog.Info("Version of stats pulled matches current version of stats. Save succeeded for " +
                       NameOf(info));
    }
    // A conflict outweighs the rest: one record missing and one foreign gives FAILED, not NONE.
    if (hasConflict) co_return SaveCheckStatusCode::FAILED;
    co_return isAllSaved ? SaveCheckStatusCode::SUCCESS : SaveCheckStatusCode::NONE;
}

// A write under way is cancelled through its token, and RunSave then ends in Cancelled. The source
// stays cancelled, so Write refuses to start until ResumeSaveTasks has been called.
void NakamaDataManager::CancelSaveTasks() {
    _saveCancellationTokenSource.Cancel();
}

void NakamaDataManager::ResumeSaveTasks() {
    // The source is replaced only if it was cancelled. A needless replacement would leave a
    // running write with a token that CancelSaveTasks can no longer reach.
    if (_saveCancellationTokenSource.IsCancelled()) _saveCancellationTokenSource = CancelSource();
}

}
