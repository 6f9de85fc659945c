#include "engine/Store/DeviceStore.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"
#include "engine/Text/Format.h"
#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>
#include <variant>

namespace Engine {

namespace {

using Value = std::variant<int, float, std::string>;

struct CloseDatabase {
    void operator()(sqlite3* database) const { sqlite3_close_v2(database); }
};
struct FinishStatement {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Database = std::unique_ptr<sqlite3, CloseDatabase>;
using Statement = std::unique_ptr<sqlite3_stmt, FinishStatement>;

struct Store {
    std::unordered_map<std::string, Value> values;
    // Keys set or deleted since the last commit.
    std::set<std::string> changed;
    bool allDeleted = false;
    std::vector<std::function<void()>> clearActions;
    std::string path;
    Database database;
    // A full disk fails every frame and is told once.
    bool failureLogged = false;
};

AppStatic<Store> store;

bool IsDamage(int code) {
    return (code & 0xff) == SQLITE_CORRUPT || (code & 0xff) == SQLITE_NOTADB;
}

int Run(sqlite3* database, const char* sql) {
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
}

Statement Prepare(sqlite3* database, const char* sql) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, sql, -1, &statement, nullptr);
    return Statement(statement);
}

std::string TextOf(sqlite3_stmt* statement, int column) {
    const auto* text = static_cast<const char*>(sqlite3_column_blob(statement, column));
    return text ? std::string(text, sqlite3_column_bytes(statement, column)) : std::string();
}

Value ValueOf(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
        return sqlite3_column_int(statement, column);
    case SQLITE_FLOAT:
        return static_cast<float>(sqlite3_column_double(statement, column));
    case SQLITE_NULL: // what SQLite makes of a float that is no number
        return std::numeric_limits<float>::quiet_NaN();
    default:
        return TextOf(statement, column);
    }
}

// Answers SQLite's code; the values are filled only when all of it could be read.
int OpenDatabase(const std::string& path, Database& database,
                 std::unordered_map<std::string, Value>& values) {
    // SQLite gives its helper files the rights of the main one, so that one is made here.
    if (const int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600); file >= 0) ::close(file);

    sqlite3* raw = nullptr;
    int code = sqlite3_open_v2(path.c_str(), &raw, SQLITE_OPEN_READWRITE, nullptr);
    Database opened(raw);
    if (code != SQLITE_OK) return code;
    sqlite3_extended_result_codes(raw, 1);
    for (const char* sql :
         {"PRAGMA locking_mode = EXCLUSIVE", "PRAGMA journal_mode = WAL", "PRAGMA synchronous = NORMAL",
          "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value) WITHOUT ROWID"}) {
        if ((code = Run(raw, sql)) != SQLITE_OK) return code;
    }
    {
        const Statement check = Prepare(raw, "PRAGMA quick_check(1)");
        if (!check || sqlite3_step(check.get()) != SQLITE_ROW || TextOf(check.get(), 0) != "ok")
            return SQLITE_CORRUPT;
    }
    const Statement all = Prepare(raw, "SELECT key, value FROM entries");
    // A database of somebody else's, or of a form that this table no longer has.
    if (!all) return SQLITE_CORRUPT;
    std::unordered_map<std::string, Value> read;
    while ((code = sqlite3_step(all.get())) == SQLITE_ROW) read[TextOf(all.get(), 0)] = ValueOf(all.get(), 1);
    if (code != SQLITE_DONE) return code;
    values = std::move(read);
    database = std::move(opened);
    return SQLITE_OK;
}

void SetDamagedAside(const std::string& path) {
    const std::string aside = PrivateFile::SetAside(path);
    Log::Error(Format("The device store is damaged and was kept as {0}; a new one begins.", aside));
    // The log of changes belongs to the damaged file; next to a new one it would be taken for that one's.
    if (PrivateFile::Exists(path + "-wal")) ::rename((path + "-wal").c_str(), (aside + "-wal").c_str());
    ::unlink((path + "-shm").c_str());
}

bool WriteEntry(sqlite3_stmt* put, sqlite3_stmt* remove, const std::string& key) {
    const auto found = store->values.find(key);
    sqlite3_stmt* const statement = found == store->values.end() ? remove : put;
    sqlite3_reset(statement);
    sqlite3_bind_text(statement, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
    if (statement == put) {
        if (const int* number = std::get_if<int>(&found->second)) {
            sqlite3_bind_int(put, 2, *number);
        } else if (const float* real = std::get_if<float>(&found->second)) {
            sqlite3_bind_double(put, 2, *real);
        } else {
            const auto& text = std::get<std::string>(found->second);
            sqlite3_bind_text(put, 2, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
        }
    }
    return sqlite3_step(statement) == SQLITE_DONE;
}

// Answers SQLite's code. After a failure the file is as it was before.
int WriteChanges(sqlite3* database) {
    bool written = Run(database, "BEGIN IMMEDIATE") == SQLITE_OK;
    if (written && store->allDeleted) written = Run(database, "DELETE FROM entries") == SQLITE_OK;
    if (written) {
        const Statement put = Prepare(database, "INSERT OR REPLACE INTO entries VALUES (?, ?)");
        const Statement remove = Prepare(database, "DELETE FROM entries WHERE key = ?");
        written = put && remove;
        for (auto key = store->changed.begin(); written && key != store->changed.end(); ++key) {
            written = WriteEntry(put.get(), remove.get(), *key);
        }
    }
    if (written && Run(database, "COMMIT") == SQLITE_OK) return SQLITE_OK;
    const int code = sqlite3_extended_errcode(database);
    if (!sqlite3_get_autocommit(database)) Run(database, "ROLLBACK");
    return code == SQLITE_OK ? SQLITE_ERROR : code;
}

// Memory still has everything, so a file that breaks during the run is replaced by a whole one.
int BeginAnew() {
    if (store->database) {
        store->database.reset();
        SetDamagedAside(store->path);
    }
    std::unordered_map<std::string, Value> none;
    if (const int code = OpenDatabase(store->path, store->database, none); code != SQLITE_OK) return code;
    for (const auto& [key, value] : store->values) store->changed.insert(key);
    return WriteChanges(store->database.get());
}

template <class T>
void Set(std::string_view key, const T& value) {
    const auto [entry, isNew] = store->values.try_emplace(std::string(key), value);
    if (!isNew) {
        const T* const old = std::get_if<T>(&entry->second);
        if (old && *old == value) return;
        entry->second = value;
    }
    store->changed.insert(entry->first);
}

template <class T>
const T* Find(std::string_view key) {
    const auto found = store->values.find(std::string(key));
    return found == store->values.end() ? nullptr : std::get_if<T>(&found->second);
}

}

bool DeviceStore::Open() {
    Close();
    if (Profile::Folder().empty()) return true;
    store->path = Profile::Folder() + "/store.db";
    int code = OpenDatabase(store->path, store->database, store->values);
    if (IsDamage(code)) {
        SetDamagedAside(store->path);
        code = OpenDatabase(store->path, store->database, store->values);
    }
    if (code == SQLITE_OK) return true;
    Log::Error(
        Format("Nothing will be kept: the device store {0} cannot be opened: {1}", store->path,
               (code & 0xff) == SQLITE_BUSY ? "another run of the game uses it" : sqlite3_errstr(code)));
    store->path.clear();
    return false;
}

bool DeviceStore::Commit() {
    if (store->changed.empty() && !store->allDeleted) return true;
    int code = SQLITE_OK;
    if (!store->path.empty()) {
        code = store->database ? WriteChanges(store->database.get()) : SQLITE_CORRUPT;
        if (IsDamage(code)) code = BeginAnew();
    }
    if (code != SQLITE_OK) {
        if (!store->failureLogged)
            Log::Error(Format("The device store cannot be written: {0}", sqlite3_errstr(code)));
        store->failureLogged = true;
        return false;
    }
    store->failureLogged = false;
    store->changed.clear();
    store->allDeleted = false;
    return true;
}

void DeviceStore::Close() {
    Commit();
    store->database.reset();
    store->path.clear();
}

bool DeviceStore::Has(std::string_view key) {
    return store->values.count(std::string(key)) > 0;
}

int DeviceStore::GetInt(std::string_view key, int otherwise) {
    const int* const value = Find<int>(key);
    return value ? *value : otherwise;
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
    if (store->values.erase(name) > 0) store->changed.insert(name);
}

void DeviceStore::SetAside(std::string_view key) {
    const std::string* const text = Find<std::string>(key);
    if (!text) return;
    SetText(std::string(key) + ".damaged", std::string(*text));
    Delete(key);
}

void DeviceStore::DeleteAll() {
    store->values.clear();
    store->changed.clear();
    store->allDeleted = true;
    // Over a copy: an action may register others.
    const auto actions = store->clearActions;
    for (const auto& action : actions) action();
}

void DeviceStore::AddClearAction(std::function<void()> action) {
    store->clearActions.push_back(std::move(action));
}

}
