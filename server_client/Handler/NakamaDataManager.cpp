/*
 * Loads the players' records from the server and joins them with the device's copies. Subscribers
 * own the data; for each record a KnownCopy keeps the version and text that device and server last
 * agreed on. A load first takes the records that Enter has laid in a new drawer, then reads from
 * the server, passes what it finds through Reconcile, and marks the rest as missing there.
 * Reconcile changes only the device's side and the agreed copy; what still differs is written by a
 * later look. Subscribers have to be registered before Init, because only their keys are loaded.
 */
#include "server_client/Handler/NakamaDataManager.h"

#include "common/Cloud/WireText.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Drawers.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/KnownCopy.h"
#include "server_client/Handler/NakamaAuthenticator.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static constexpr ServerLog serverLog{NakamaDataManager::LOG_CODE};

// A session may be another player's while the device changes hands.
static bool IsPlayersOwn(const NakamaGameConnection& connection) {
    // An empty account means that the device belongs to nobody yet, so any signed-in session will
    // do. Otherwise the ids must match, or one player's records could go to another.
    const std::string account = DeviceStore::Account();
    return connection.IsSignedIn() && (account.empty() || account == connection.Session->UserId());
}

static bool HaveCommonMembers(const Json& a, const Json& b) {
    // One shared name is enough, whatever the values are. A member that is null on the other side
    // counts as absent.
    return std::ranges::any_of(a.Members(), [&](const auto& member) { return !b[member.first].IsNull(); });
}

bool NakamaDataManager::CompareSetupStatus(int comparedStatus) const {
    int present = HAS_PROGRESSION_HANDLER;
    if (_isLoaded) present |= IS_LOADED;
    if (_saveInProgress) present |= SAVE_IN_PROGRESS;
    if (NakamaHandler* handler = NakamaHandler::Instance()) {
        if (handler->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE) present |= HAS_INTERNET;
        if (IsPlayersOwn(handler->Connection())) present |= HAS_NAKAMA_CONNECTION;
    }
    // True if no requested flag is absent. Asked for HAS_INTERNET and HAS_NAKAMA_CONNECTION (2 + 8
    // = 10) while 1, 2 and 4 are present (7), it leaves 8, so the answer is false. A request for 0
    // is always met.
    return (comparedStatus & ~present) == 0;
}

std::optional<DateTime> NakamaDataManager::ConvertStringToDateTime(std::string_view time) {
    constexpr std::string_view Digits = "0123456789";
    std::vector<int> parts;
    // Takes runs of digits and ignores what stands between them, so the separators don't matter.
    // It stops after six, which leaves out a fraction of a second; "12:30" yields only two and
    // ends in nullopt. A run that cannot be parsed counts as 0.
    for (size_t at = 0; parts.size() < 6 && (at = time.find_first_of(Digits, at)) != time.npos;) {
        const size_t end = time.find_first_not_of(Digits, at);
        parts.push_back(ParseNumber<int>(time.substr(at, end - at)).value_or(0));
        at = end;
    }
    if (parts.size() == 6) return DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]);
    serverLog.Info(
        Format("Could not convert time {0} to DateTime. Did not contain exactly 6 values (Year, Month, "
               "Day, Hour, Minute, Second)",
               time));
    return std::nullopt;
}

// The pointer leads into the given list and holds only until that list changes.
const StorageObjectInfo* NakamaDataManager::FindInfo(const Infos& infos, const StorageObject& object) {
    const auto found =
        std::ranges::find(infos, GetCommaCombinedString(object.Collection, object.Key), &NameOf);
    return found != infos.end() ? &*found : nullptr;
}

NakamaDataManager::Infos NakamaDataManager::FirstOfEach(const Infos& infos) {
    Infos first;
    std::set<std::string> seen;
    for (const StorageObjectInfo& info : infos) {
        // Records without a collection or key cannot be addressed and are dropped. Of two with the
        // same name the first wins, and the order is kept.
        if (!info.Collection.empty() && !info.Key.empty() && seen.insert(NameOf(info)).second)
            first.push_back(info);
    }
    return first;
}

float NakamaDataManager::SecondsSinceOperationStart() const {
    return float(Clock::GameSeconds() - _operationStartTime);
}

void NakamaDataManager::SubscribeToIO(ICloudIOServiceSubscriber& subscriber) {
    Subscription subscription{ToUpper(subscriber.GetSubscriberKey()), &subscriber};
    // A living subscriber keeps its key, and a second one with the same key is ignored. Keys are
    // compared in capitals.
    if (FindSubscriber(subscription.key) != nullptr) return;
    // A subscriber that is no Object has no life to watch and counts as present for good, so it
    // has to outlive its use here.
    if (const auto* object = dynamic_cast<Object*>(&subscriber)) subscription.life = Ref<Object>(object);
    // An entry still found under this key belongs to a subscriber that is gone. Removing it keeps
    // the keys unique.
    std::erase_if(_subscribers, [&](const Subscription& gone) { return gone.key == subscription.key; });
    _subscribers.push_back(std::move(subscription));
}

ICloudIOServiceSubscriber* NakamaDataManager::FindSubscriber(std::string_view key) const {
    // The key is compared as it stands, so callers pass it in capitals.
    const auto found = std::ranges::find(_subscribers, key, &Subscription::key);
    return found == _subscribers.end() || (found->life && *found->life == nullptr) ? nullptr
                                                                                   : found->subscriber;
}

std::vector<std::string> NakamaDataManager::GetAllKeysToLoad() {
    std::vector<std::string> keys;
    // Keys of subscribers that are gone are listed too; Gather skips them.
    for (const Subscription& subscription : _subscribers) keys.push_back(subscription.key);
    return keys;
}

NakamaDataManager::Infos NakamaDataManager::Gather(const std::vector<std::string>& subKeys, bool includeData,
                                                   bool checkDiff, std::string* summary) {
    Infos infos;
    for (const std::string& subKey : subKeys) {
        ICloudIOServiceSubscriber* subscriber = FindSubscriber(ToUpper(subKey));
        if (subscriber == nullptr) continue;
        std::ranges::move(subscriber->GetStorageObjectInfos(includeData, checkDiff),
                          std::back_inserter(infos));
        if (summary != nullptr) *summary += ToUpper(subKey) + ", ";
    }
    return infos;
}

Task<void> NakamaDataManager::CheckConnection() {
    return CloudServiceHandler::Instance()->RunConnectionCheckAsync(false, this, {}, {}, {}, true);
}

static std::vector<StorageObjectId> IdsOf(const NakamaDataManager::Infos& infos, const std::string& userId) {
    std::vector<StorageObjectId> ids;
    for (const StorageObjectInfo& info : infos) ids.push_back({info.Collection, info.Key, userId});
    return ids;
}

Task<std::vector<StorageObject>> NakamaDataManager::ReadObjects(const Infos& infos) {
    const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
    // Copied before the wait, because the connection may hold another session afterwards. The ids
    // carry their owner, so after such a change they must be built anew.
    const std::string userId = connection.Session->UserId();
    std::vector<StorageObject> objects =
        co_await connection.Client()->ReadObjects(connection.Session, IdsOf(infos, userId));
    // The request itself may find that the account is gone, and sign in to the next one, which has records of its own.
    if (connection.IsSignedIn() && connection.Session->UserId() != userId)
        co_return co_await ReadObjects(infos);
    co_return objects;
}

Task<std::vector<StorageObject>> NakamaDataManager::ReadNewcomer(SessionPointer session) {
    const Infos infos = FirstOfEach(Gather(GetAllKeysToLoad(), false, false));
    // Uses the session it was given and not the connection's, which still belongs to the player
    // who is leaving.
    return NakamaHandler::Instance()->Connection().Client()->ReadObjects(session,
                                                                         IdsOf(infos, session->UserId()));
}

void NakamaDataManager::Enter(const std::string& account, const std::vector<StorageObject>& records) {
    const Infos infos = Gather(GetAllKeysToLoad(), false, false);
    // An empty answer means that this device has no closed drawer of that account. A new one is
    // then opened under the account's id and filled with the records. A drawer found here has
    // contents of its own, so the records are not laid over them.
    const std::string drawer = Drawers::ClosedOneOf(account);
    DeviceStore::OpenDrawer(drawer.empty() ? account : drawer);
    if (!drawer.empty()) return DeviceStore::NameDrawer(account); // the next load puts both together
    for (const StorageObject& record : records) {
        if (const StorageObjectInfo* info = FindInfo(infos, record))
            KnownCopy(*info).Bring(record.Version, record.Value);
    }
}

void NakamaDataManager::TakeArrivals(const Infos& infos) {
    for (const StorageObjectInfo& info : infos) {
        KnownCopy known(info);
        ICloudIOServiceSubscriber* subscriber = FindSubscriber(info.SubscriberKey);
        // The subscriber is checked first: an arrival taken with nobody to receive it would be
        // lost.
        const auto arrival = subscriber != nullptr ? known.TakeArrival() : std::nullopt;
        if (!arrival) continue;
        for (const StorageObjectInfo& own : subscriber->GetStorageObjectInfos(true, false)) {
            if (NameOf(own) == NameOf(info)) known.Begin(own.Data); // what every player begins with gives way
        }
        // Goes the same way as a record read from the server. It counts as a reload, so that an
        // equal version does not end it early.
        Reconcile({.Collection = info.Collection,
                   .Key = info.Key,
                   .Value = arrival->value,
                   .Version = arrival->version},
                  info, true);
    }
}

Task<void> NakamaDataManager::Init() {
    // A fresh source, since the old one may have been cancelled by CancelSaveTasks, and then
    // nothing could be written.
    _saveCancellationTokenSource = CancelSource();
    _isLoaded = false;
    _account = DeviceStore::Account();
    for (const StorageObjectInfo& info : Gather(GetAllKeysToLoad(), true, false)) {
        KnownCopy known(info);
        // What differs from this at the first load was earned here.
        if (DeviceStore::IsNew() && !known.IsKnown()) known.Begin(info.Data);
    }
    // Has to follow the loop above, which sets the starting point that the first merge compares
    // with.
    co_await LoadDataAsync(GetAllKeysToLoad(), false);
    co_await RegisterAnalyticID();
    serverLog.Info("Initialized");
}

Task<void> NakamaDataManager::ReloadDataAsync() {
    // Cleared so that the server's records count again; otherwise Reconcile would keep the
    // device's copy of each record.
    _isLocalDataAhead = false;
    serverLog.Info("Reload Initiated");
    _isLoaded = false;
    try {
        co_await LoadDataAsync(GetAllKeysToLoad(), true);
    } catch (const std::exception&) {
        _isLoaded = true; // as after a load without a server
        throw;
    }
    OnReloadDataComplete();
}

Task<void> NakamaDataManager::LoadDataAsync(std::vector<std::string> subKeys, bool isReload) {
    // Comes before the connection is checked, so records already laid in the drawer reach the game
    // even without internet.
    TakeArrivals(Gather(subKeys, false, false));
    if (isReload) co_await CheckConnection();
    // Offline, the device's copies are good enough to play with, so this counts as loaded. No
    // record is marked as missing, because the server was not asked.
    if (!CompareSetupStatus(HAS_INTERNET)) {
        serverLog.Warning(
            Format("No internet found while LOADING. Internet status is {0}. Exiting for safety.",
                   CloudServiceHandler::Instance()->OnlineStatus()));
        _isLoaded = true;
        co_return;
    }
    if (!CompareSetupStatus(HAS_PROGRESSION_HANDLER | HAS_NAKAMA_CONNECTION)) co_return;

    std::string summary;
    // Begins with all the records wanted. Each one that the server returns is taken out, so in the
    // end only those it does not have are left.
    Infos missing = FirstOfEach(Gather(subKeys, false, false, &summary));
    serverLog.Info(Format("Load Data Triggered for [{0}]", summary));
    std::vector<StorageObject> objects;
    try {
        objects = co_await ReadObjects(missing);
        std::string names;
        for (const StorageObject& object : objects)
            names += Format("{0}{1},{2} ({3})", names.empty() ? "" : ",\n  ", object.Collection, object.Key,
                            object.Version);
        serverLog.Info(Format("Read objects: [{0}]", names));
        _operationStartTime = Clock::GameSeconds();

        _account = DeviceStore::Account();
        // Asked at most once for a load, and only if there is something to be ahead of. Once true,
        // it stays so until ReloadDataAsync.
        if (!objects.empty() && !_isLocalDataAhead) _isLocalDataAhead = co_await IsLocalAhead();
        for (const StorageObject& object : objects) {
            const StorageObjectInfo* found = FindInfo(missing, object);
            if (found == nullptr) continue;
            // A copy, because the erase below moves the entries and the pointer would then lead to
            // another record or past the end.
            const StorageObjectInfo local = *found;
            // The distance from the start is the index: for the third entry it is 2, and begin() +
            // 2 is erased.
            missing.erase(missing.begin() + (found - missing.data()));
            Reconcile(object, local, isReload);
        }
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error reading objects: {0}", error.what()));
        throw;
    }

    serverLog.Info(objects.empty()
                       ? "No read data. Setting versions to '*' indicating this is a new Nakama account"
                       : Format("Total LOAD Time: {0}s", SecondsSinceOperationStart()));
    for (const StorageObjectInfo& info : missing) {
        serverLog.Info(objects.empty() ? "Set version for " + info.VersionKey + " to '*'."
                                       : "No read data for " + info.VersionKey +
                                             ". Set version to * indicating this is a new data");
        // Notes that the server has no such record, so the first write creates it and replaces no
        // version.
        KnownCopy(info).SetMissing();
    }
    // Set only after every record has been reconciled. Until then IsSaving answers false, and a
    // save would send copies that are not merged yet.
    _isLoaded = true;
    // What a new account begins with can wait until something hurries it.
    _nextLook = missing.empty() ? 0 : Clock::GameSeconds() + SecondsBetweenLooks;
}

// The device's copy and the server's become one. What came out of it goes to the server with the next look.
void NakamaDataManager::Reconcile(const StorageObject& read, const StorageObjectInfo& local, bool isReload) {
    KnownCopy known(local);
    // The server's version is agreed on, but the subscriber is not touched. Its data now differs
    // from the agreed copy, so it counts as changed and replaces that version.
    if (_isLocalDataAhead) {
        serverLog.Info(Format("For [{0};{1}] Local data is ahead of remote, so use it for {2}",
                              read.Collection, read.Key, NameOf(local)));
        return known.Agree(read.Version, read.Value);
    }
    // The version agreed on is still the server's, so there is nothing to merge. A reload goes on
    // regardless, because the subscriber has to be given its data again.
    if (!isReload && read.Version == known.Version()) {
        serverLog.Info("Version of stats last pulled matches current version of stats. No need to pull for " +
                       NameOf(local));
        return;
    }
    // Comes before the merge: a text gathered earlier would otherwise be written over the merged
    // one.
    DropUnsent(local);
    ICloudIOServiceSubscriber* subscriber = FindSubscriber(local.SubscriberKey);
    const Infos device = subscriber != nullptr ? subscriber->GetStorageObjectInfos(true, false) : Infos();
    const StorageObjectInfo* own = FindInfo(device, read);
    const Json here = own != nullptr ? Wire::ParseOrNull(own->Data) : Json(),
               theirs = KnownCopy::Plain(read.Value);
    // Damaged is what is no object, or shares no member with the device's object. With {"a": 1}
    // here and {"b": 2} there, the server's copy is put aside. If the device has no object, only
    // the first test counts.
    if (!theirs.IsObject() || (here.IsObject() && !HaveCommonMembers(here, theirs))) {
        serverLog.Error(Format("The server's copy of {0} is damaged and was kept aside", NameOf(local)));
        DeviceStore::SetText(read.Key + ".damaged", read.Value);
        // Agreeing on an empty object at the version just read makes all that the device has count
        // as changed, so the next write replaces the damaged text.
        return known.Agree(read.Version, "{}");
    }
    const Json there = Wire::ParseOrNull(read.Value);
    if (known.Includes(there)) {
        serverLog.Info("All that the server has is known here. The device's copy holds for " + NameOf(local));
        return known.Agree(read.Version, read.Value);
    }
    if (subscriber != nullptr) {
        if (own != nullptr && HasChanged(*own))
            serverLog.Info("Both copies have changed. What was done here is carried over for " +
                           NameOf(local));
        // A merge of three: the common origin shows which side has changed what. Without a copy on
        // the device there is nothing to carry over, and the server's is taken whole.
        const Json both =
            own != nullptr ? subscriber->MergeData(read.Key, known.OriginOf(there), here, theirs) : theirs;
        subscriber->UpdateLocalSaveData(read.Key, both.ToText(), isReload);
    }
    // Only now: a copy that could not be taken is pulled again.
    known.Agree(read.Version, read.Value);
}

// What a save has gathered before a load is out of date after it.
void NakamaDataManager::DropUnsent(const StorageObjectInfo& info) {
    const auto isSame = [&](const StorageObjectInfo& other) { return NameOf(other) == NameOf(info); };
    std::erase_if(_unsent, isSame);
    std::erase_if(_changed, isSame);
    // Only the record is taken out. The operation keeps its place in the queue, even with an empty
    // list.
    for (SaveOperation& operation : _saveOperationQueue) std::erase_if(operation.infos, isSame);
}

DESCRIBE(NakamaDataManager) {}

}
