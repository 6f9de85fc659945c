/*
 * Keeps named values in memory and brings them to the profile's file when Commit is called.
 * Setters change the one Store and mark the key; Commit has Write save the marked keys, or
 * everything. Open takes the lock, reads the file, turns to the copy if the file is damaged or
 * behind, and makes a fresh copy; Close commits the rest and lets go of file and lock. Without a
 * profile, or after a refusal, the same calls work on memory alone. Values of other accounts lie
 * in the same store as closed drawers, told apart by a prefix, and OpenDrawer exchanges them by
 * renaming keys.
 */
#include "engine/Store/DeviceStore.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Net/NetworkActivity.h"
#include "engine/Store/Drawers.h"
#include "engine/Store/KeyWatch.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"
#include "engine/Store/StoreFile.h"
#include "engine/Store/StoreLock.h"
#include "engine/Tasks/Wait.h"
#include "engine/Tasks/Workers.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

#include <filesystem>
#include <limits>

namespace Engine {

namespace {

using Result = StoreFile::Result;

// Being the file's Contents itself, it is read into and written from directly. Commit clears
// changed and writesAll only after success, so what a failed write left out goes with the next
// one.
struct Store : StoreFile::Contents {
    std::set<std::string> changed; // keys set or deleted since the last commit
    bool writesAll = false;        // the file holds nothing that is still wanted
    bool forgetsCopies = false;
    bool isCopyBehind = false;
    bool isNew = true;
    int64_t changes = 0;
    std::vector<std::function<void()>> clearActions;
    std::unique_ptr<StoreLock> lock;
    std::unique_ptr<StoreFile> file;
    std::optional<DeviceStore::Failure> failure;
};

AppStatic<Store> store;

struct Unwritten {
    std::string path;
    StoreFile::Contents contents;
    bool forgetsCopies;
};
// What a full disk has not taken, for the app that begins anew.
std::optional<Unwritten> leftOver;

constexpr std::string_view MishapKey = "STORE_MISHAP";
constexpr std::string_view AccountKey = "CLOUD_SAVE_OWNER";
const ComputersOwn own{MishapKey, AccountKey};

// What lies in a closed drawer has its account before its key: "@ann/coins". HomeKey lies in no drawer.
constexpr char ClosedMark = '@';
// The mark in front makes it not open, so DeleteAll and OpenDrawer leave it alone; without a slash
// it is not taken for part of a drawer "@home/".
constexpr std::string_view HomeKey = "@home";
// In a drawer that has been another account's before: all its accounts, with a space around each.
constexpr std::string_view AccountsKey = "CLOUD_SAVE_OWNERS";

// A static inside the function, because ComputersOwn objects at namespace scope, such as the one
// above, add to it before main, when the order between source files is not fixed.
std::set<std::string, std::less<>>& OwnKeys() {
    static std::set<std::string, std::less<>> keys;
    return keys;
}

bool IsComputersOwn(std::string_view key) {
    constexpr std::string_view Aside = ".damaged";
    if (key.ends_with(Aside)) key.remove_suffix(Aside.size());
    return OwnKeys().contains(key);
}

// Without a key it gives the drawer's prefix. The slash at its end keeps "@ann/" from matching
// what lies in "@anna/".
std::string InDrawer(std::string_view account, std::string_view key = {}) {
    return Format("{0}{1}/{2}", ClosedMark, account, key);
}

bool IsNamed(std::string_view accounts, std::string_view account) {
    return accounts.find(Format(" {0} ", account)) != accounts.npos;
}

// Beginning with a single space, ann makes " ann " of it and bob then " ann bob ". IsNamed looks
// for the name with both spaces, so ann is not found in " anna ".
void NoteAccount(const std::string& key, std::string_view account) {
    const std::string accounts = DeviceStore::GetText(key, " ");
    if (!IsNamed(accounts, account)) DeviceStore::SetText(key, Format("{0}{1} ", accounts, account));
}

bool IsOpen(const StoreFile::Values::value_type& entry) {
    return !entry.first.starts_with(ClosedMark);
}

// In the open drawer.
bool IsSomebodys(const StoreFile::Values::value_type& entry) {
    return IsOpen(entry) && !IsComputersOwn(entry.first);
}

// In the store itself, so that it outlasts a run that ends before anybody has asked.
void Note(DeviceStore::Mishap mishap) {
    DeviceStore::SetInt(MishapKey, int(mishap));
}

std::string CopyPath() {
    return store->file->Path() + ".copy";
}

// With no file, Commit succeeds and writes nothing, so what lies on the disk stays as it is. The
// failure keeps its reason until the next Open.
bool Refuse(std::string reason) {
    store->failure = {.reason = std::move(reason)};
    store->file.reset();
    store->lock.reset();
    return false;
}

bool RefuseToRead(const std::string& path, const Result& result) {
    return Refuse(
        Format("The saved game {0} can't be read ({1}). It was left as it is.", path, result.reason));
}

// For a store that is damaged, empty or gone.
bool Restore(const Result& found) {
    StoreFile copy(CopyPath());
    const Result result = copy.Read(*store);
    // A copy that is there but cannot be read just now may be the last good state, so nothing is
    // replaced in that case.
    if (result.kind == Result::Failed || result.kind == Result::DiskFull)
        return RefuseToRead(copy.Path(), result);
    if (result.kind == Result::Damaged) copy.SetAside();
    if (found.kind == Result::Absent) PrivateFile::Delete(store->file->Path());
    store->file->SetAside();
    store->writesAll = true;
    if (found.kind == Result::Absent && result.kind == Result::Absent) return true; // a new player

    const bool isRestored = result.kind == Result::Done;
    Note(isRestored ? DeviceStore::Mishap::Restored : DeviceStore::Mishap::Lost);
    Log::Error(Format("The device store is damaged ({0}); {1}.", found.reason,
                      isRestored ? "its last good copy takes its place"
                                 : "there is no good copy, and a new one begins"));
    return true;
}

// For a store that is whole but has lost its last changes. The copy may have more of them.
void CatchUp() {
    Log::Error("The device store has lost its last changes.");
    StoreFile::Contents copy;
    if (StoreFile(CopyPath()).Read(copy).kind == Result::Done && copy.writes > store->writes) {
        store->values = std::move(copy.values);
        store->file->SetAside(); // somebody may have put it back
    }
    Note(DeviceStore::Mishap::Restored);
    // With 41 in the file and 42 in the lock, counting goes on from 42 and the next write is 43.
    // Otherwise one number could stand for two different states.
    store->writes = store->lock->Writes();
    store->writesAll = true;
}

// Memory still has everything, so a file that breaks during the run is replaced by a whole one.
void BeginAnew(const Result& damage) {
    Log::Error(Format("The device store is damaged ({0}) and is written anew.", damage.reason));
    store->file->SetAside();
    store->writesAll = true;
}

// The last good one, and all that were set aside.
void DeleteCopies() {
    const std::filesystem::path path = store->file->Path();
    std::error_code ignored;
    for (const auto& entry : std::filesystem::directory_iterator(path.parent_path(), ignored)) {
        if (entry.path().filename().string().starts_with(path.filename().string() + "."))
            PrivateFile::Delete(entry.path());
    }
}

// Numbers the write, and tells the lock that number only once the file has it. Open compares the
// two: a file behind its lock has lost writes. After the highest number comes 1 and not 0, since
// Open makes no comparison for 0.
Result Write() {
    if (std::exchange(store->forgetsCopies, false)) DeleteCopies();
    store->writes = store->writes < std::numeric_limits<int64_t>::max() ? store->writes + 1 : 1;
    const auto write = [] {
        return store->file->Write(*store, store->writesAll ? nullptr : &store->changed);
    };
    Result result = write();
    // Beside a whole store the copy gives its room to what is new.
    if (result.kind == Result::DiskFull && !store->writesAll && PrivateFile::Exists(CopyPath()) &&
        PrivateFile::Delete(CopyPath()))
        result = write();
    // The failure is still that of the last Commit. The same damage twice in a row means that a
    // new file did not help, so the file is not set aside again at each Commit.
    const bool wasTried = store->failure && store->failure->reason == result.reason;
    if (result.kind == Result::Damaged && !wasTried) {
        BeginAnew(result);
        result = store->file->Write(*store, nullptr);
    }
    if (result.kind == Result::Done) store->lock->SetWrites(store->writes);
    return result;
}

void KeepCopy() {
    Result result = store->file->CopyTo(CopyPath(), store->values);
    if (result.kind == Result::Damaged) {
        BeginAnew(result);
        if (DeviceStore::Commit()) result = store->file->CopyTo(CopyPath(), store->values);
    }
    store->isCopyBehind = result.kind != Result::Done;
    if (store->isCopyBehind) Log::Warning("No copy of the device store could be made: " + result.reason);
}

// An equal value of the same kind marks nothing, so setting it over and over costs no write. A
// value of another kind is replaced, kind and all.
template <class T>
void Set(std::string_view key, const T& value) {
    const auto [entry, isNew] = store->values.try_emplace(std::string(key), value);
    if (!isNew) {
        const T* const old = std::get_if<T>(&entry->second);
        if (old && *old == value) return;
        entry->second = value;
    }
    store->changed.insert(entry->first);
    store->changes++;
}

// Even a lookup can alter the store: a value of another kind moves to the key with ".damaged"
// added, and the caller gets null. The pointer leads into the values, so it is to be read before
// they change.
template <class T>
const T* Find(std::string_view key) {
    KeyWatch::Note<T>(key);
    const auto found = store->values.find(std::string(key));
    if (found == store->values.end()) return nullptr;
    if (const T* value = std::get_if<T>(&found->second)) return value;
    Log::Error(Format("The stored value {0} is of the wrong kind and was kept aside.", key));
    DeviceStore::SetAside(key);
    return nullptr;
}

}

// The order matters: Close comes first, as it writes what is pending to the former file, and the
// lock is held before the new file is looked at. False comes only from a refusal, with its reason
// in the failure.
bool DeviceStore::Open() {
    Close();
    store->failure.reset();
    if (Profile::Folder().empty()) return true;
    store->lock = std::make_unique<StoreLock>(Profile::Folder() + "/store.lock");
    if (const int error = store->lock->Error(); error == EWOULDBLOCK) {
        return Refuse(Format("The game is already running on the profile {0}.", Profile::Folder()));
    } else if (error != 0) {
        return Refuse(
            Format("The profile {0} can't be used ({1}).", Profile::Folder(), std::strerror(error)));
    }
    store->file = std::make_unique<StoreFile>(Profile::Folder() + "/store.db");
    const Result found = store->file->Read(*store);
    if (found.kind == Result::Failed || found.kind == Result::DiskFull)
        return RefuseToRead(store->file->Path(), found);
    if (found.kind != Result::Done) {
        if (!Restore(found)) return false;
    } else if (store->writes > 0 && store->writes < store->lock->Writes()) {
        CatchUp();
    }
    if (const auto unwritten = std::exchange(leftOver, {});
        unwritten && unwritten->path == store->file->Path()) {
        static_cast<StoreFile::Contents&>(*store) = unwritten->contents;
        store->writesAll = true;
        store->forgetsCopies = unwritten->forgetsCopies;
    }
    store->isNew = std::ranges::none_of(store->values, IsSomebodys);
    if (store->isNew && Account().empty() && HasDrawer(Drawers::Home())) {
        OpenDrawer(Drawers::ClosedOneOf(Drawers::Home()));
        store->isNew = false;
    }
    if (Commit() && !store->values.empty()) KeepCopy();
    return true;
}

// Also true without a file, where the changes need only stay in memory. When writing fails the
// marks stay, so the next call tries again, and only the first failure in a row is logged.
bool DeviceStore::Commit() {
    if (store->changed.empty() && !store->writesAll) return true;
    if (store->file != nullptr) {
        if (const Result result = Write(); result.kind != Result::Done) {
            if (!store->failure) Log::Error("The device store cannot be written: " + result.reason);
            store->failure = {.reason = result.reason, .isDiskFull = result.kind == Result::DiskFull};
            return false;
        }
        store->failure.reset();
        store->isCopyBehind = true;
    }
    store->changed.clear();
    store->writesAll = store->forgetsCopies = false;
    return true;
}

Task<bool> DeviceStore::Secure() {
    co_await NextFrame(); // with all that this frame writes
    if (!Commit()) co_return false;
    if (store->file == nullptr) co_return true;
    // The same run always takes the same steps.
    if (Clock::IsDrivenBySteps()) co_return store->file->Secure().kind == Result::Done;
    const NetworkActivity waiting; // also when the app is ending
    // The path is copied into the task, as the store may be closed or opened anew while the worker
    // is still busy.
    co_return co_await RunOnWorker([path = store->file->Path()] { return StoreFile::SyncChanges(path); });
}

// Commit fails only when there is a file, so its path can be asked for here. File and lock go, but
// the values stay in memory.
void DeviceStore::Close() {
    if (!Commit())
        leftOver = {store->file->Path(), *store, store->forgetsCopies};
    else if (store->file != nullptr && store->isCopyBehind)
        KeepCopy();
    store->file.reset();
    store->lock.reset();
}

const std::optional<DeviceStore::Failure>& DeviceStore::CurrentFailure() {
    return store->failure;
}

DeviceStore::Mishap DeviceStore::TakeMishap() {
    const Mishap mishap = Mishap(std::min(GetCount(MishapKey), int(Mishap::Lost)));
    Delete(MishapKey);
    return mishap;
}

bool DeviceStore::IsNew() {
    return store->isNew;
}

int64_t DeviceStore::Changes() {
    return store->changes;
}

bool DeviceStore::Has(std::string_view key) {
    KeyWatch::NoteLookedFor(key);
    return store->values.count(std::string(key)) > 0;
}

// "level_*" gives the sorted keys that begin with "level_", without those set aside; a pattern
// with no star gives that very key, if it is there.
std::vector<std::string> DeviceStore::KeysLike(std::string_view pattern) {
    if (!pattern.ends_with('*')) {
        if (Has(pattern)) return {std::string(pattern)};
        return {};
    }
    pattern.remove_suffix(1);
    std::vector<std::string> keys;
    for (const auto& [key, value] : store->values) {
        if (key.starts_with(pattern) && !key.ends_with(".damaged")) keys.push_back(key);
    }
    std::ranges::sort(keys);
    return keys;
}

// Unlike GetInt, it neither tells KeyWatch nor sets a value of another kind aside: it only looks.
std::optional<int> DeviceStore::FindInt(std::string_view key) {
    const auto found = store->values.find(std::string(key));
    const int* const value = found != store->values.end() ? std::get_if<int>(&found->second) : nullptr;
    return value ? std::optional(*value) : std::nullopt;
}

int DeviceStore::GetInt(std::string_view key, int otherwise) {
    const int* const value = Find<int>(key);
    return value ? *value : otherwise;
}

int DeviceStore::GetCount(std::string_view key, int otherwise) {
    const int* const value = Find<int>(key);
    if (value == nullptr) return otherwise;
    // The cap, 2146483647, leaves a caller room to add up to a million without overflow.
    if (*value >= 0) return std::min(*value, std::numeric_limits<int>::max() - 1'000'000);
    Log::Error(Format("The stored count {0} is {1} and was kept aside.", key, *value));
    SetAside(key);
    return otherwise;
}

float DeviceStore::GetFloat(std::string_view key, float otherwise) {
    const float* const value = Find<float>(key);
    return value ? *value : otherwise;
}

std::string DeviceStore::GetText(std::string_view key, std::string_view otherwise) {
    const std::string* const value = Find<std::string>(key);
    return value ? *value : std::string(otherwise);
}

void DeviceStore::SetInt(std::string_view key, int value) {
    Set(key, value);
}
void DeviceStore::SetFloat(std::string_view key, float value) {
    Set(key, value);
}
void DeviceStore::SetText(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

void DeviceStore::Delete(std::string_view key) {
    const std::string name(key);
    if (store->values.erase(name) == 0) return;
    store->changed.insert(name);
    store->changes++;
}

void DeviceStore::SetAside(std::string_view key) {
    const auto found = store->values.find(std::string(key));
    if (found == store->values.end()) return;
    std::visit([key](auto value) { Set(std::string(key) + ".damaged", value); }, found->second);
    Delete(key);
}

std::string DeviceStore::Account() {
    return GetText(AccountKey);
}

// Gives the open drawer another account and moves nothing. From ann to bob, the list under
// AccountsKey becomes " ann bob ". That list is not among the computer's own keys, so it goes
// along when the drawer is closed, and ann still leads to it.
void DeviceStore::NameDrawer(std::string_view account) {
    const std::string former = Account();
    if (account == former) return;
    if (!former.empty()) {
        for (const std::string_view name : {std::string_view(former), account})
            NoteAccount(std::string(AccountsKey), name);
    }
    SetText(AccountKey, account);
}

bool DeviceStore::HasDrawer(std::string_view account) {
    return !Drawers::ClosedOneOf(account).empty();
}

// A closed drawer of exactly this name outranks a mention in the open drawer's list.
bool Drawers::IsOpenOneOf(std::string_view account) {
    return account == DeviceStore::Account() ||
           (IsNamed(DeviceStore::GetText(AccountsKey), account) && ClosedOneOf(account) != account);
}

bool Drawers::HasClosed() {
    return std::ranges::any_of(store->values,
                               [](const auto& entry) { return !IsOpen(entry) && entry.first != HomeKey; });
}

// Gives the name under which the drawer lies, which may be another account's: for ann, the text "
// ann bob " under "@bob/CLOUD_SAVE_OWNERS" gives bob, the 22 - 18 - 1 = 3 letters after the mark.
// Empty when there is none.
std::string Drawers::ClosedOneOf(std::string_view account) {
    const std::string drawer = InDrawer(account);
    const auto lies = [&](const auto& entry) { return entry.first.starts_with(drawer); };
    if (std::ranges::any_of(store->values, lies)) return std::string(account);
    const std::string ending = Format("/{0}", AccountsKey);
    for (const auto& [name, value] : store->values) {
        const auto* const accounts = std::get_if<std::string>(&value);
        if (accounts != nullptr && name.starts_with(ClosedMark) && name.ends_with(ending) &&
            IsNamed(*accounts, account))
            return name.substr(1, name.size() - ending.size() - 1);
    }
    return {};
}

void Drawers::AddAccount(const std::string& drawer, std::string_view account) {
    for (const std::string_view name : {std::string_view(drawer), account})
        NoteAccount(InDrawer(drawer, AccountsKey), name);
}

// When bob gives way to ann, "coins" becomes "@bob/coins" and "@ann/coins" becomes "coins". The
// name must be the drawer's own, as ClosedOneOf gives it. The renamed keys are not marked one by
// one, so the file is written whole.
void DeviceStore::OpenDrawer(std::string_view name) {
    const std::string former = Account();
    if (name == former) return;
    const std::string drawer = InDrawer(name);
    StoreFile::Values values;
    for (auto& [key, value] : store->values) {
        if (key.starts_with(drawer))
            values[key.substr(drawer.size())] = std::move(value);
        else if (key.starts_with(ClosedMark) || IsComputersOwn(key))
            values[key] = std::move(value);
        else if (!former.empty()) // a player without an account has no way back to his things
            values[InDrawer(former, key)] = std::move(value);
    }
    store->values = std::move(values);
    store->writesAll = true;
    SetText(AccountKey, name);
}

std::string Drawers::Home() {
    return DeviceStore::GetText(HomeKey);
}

void DeviceStore::SetHome(std::string_view account) {
    SetText(HomeKey, account);
}

void DeviceStore::DeleteAll() {
    std::erase_if(store->values, IsOpen);
    // Over a copy: an action may register others.
    const auto actions = store->clearActions;
    for (const auto& action : actions) action();
    // With what the actions have written.
    std::erase_if(store->values, IsOpen);
    store->changed.clear();
    // The disk keeps everything until the next Commit, which deletes the copies first: one left
    // behind could bring the old values back through Restore.
    store->writesAll = store->forgetsCopies = true;
}

void DeviceStore::AddClearAction(std::function<void()> action) {
    store->clearActions.push_back(std::move(action));
}

// To be made before a drawer is opened: a key not yet named here would be put away with the former
// player's things.
ComputersOwn::ComputersOwn(std::initializer_list<std::string_view> keys) {
    OwnKeys().insert(keys.begin(), keys.end());
}

}
