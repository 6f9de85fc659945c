/*
 * Keeps a map of keys and values in one SQLite file, together with a seal: a checksum over the
 * entries and the count of writes. Read and Write open the connection where needed, keep it on
 * success and drop it on failure, so that the next attempt starts afresh. Their SQLite codes pass
 * through Explain, which sorts them into results a caller can act on. The checksums of the single
 * entries stay in _sums, which lets a write of a few keys renew the seal without reading the
 * table. That works as long as _sums matches the table, so a partial write to a filled file needs
 * a successful Read or full write before it.
 */
#include "engine/Store/StoreFile.h"

#include "engine/Content/Pack.h"
#include "engine/Core/Log.h"
#include "engine/Store/PrivateFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace Engine {

namespace {

using Value = StoreFile::Value;

constexpr int ReadAttempts = 3;
// The value column has no type, so SQLite keeps a number or a text as it was bound, and ValueOf
// can tell the kinds apart. The triggers drop the seal when another program changes entries; Open
// turns them off for the store's own connection, which renews the seal itself.
constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value) WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS seal (checksum INTEGER, writes INTEGER);
    CREATE TRIGGER IF NOT EXISTS added AFTER INSERT ON entries BEGIN DELETE FROM seal; END;
    CREATE TRIGGER IF NOT EXISTS changed AFTER UPDATE ON entries BEGIN DELETE FROM seal; END;
    CREATE TRIGGER IF NOT EXISTS deleted AFTER DELETE ON entries BEGIN DELETE FROM seal; END;)";

// A statement that is not finalized would keep the connection alive beyond sqlite3_close_v2.
struct FinishStatement {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, FinishStatement>;

// Stops at the first statement that fails. An empty text is no error, which WriteEntries relies
// on.
int Run(sqlite3* database, const char* sql) {
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
}

// Null if the statement cannot be compiled, for instance because its table is missing.
Statement Prepare(sqlite3* database, const char* sql) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, sql, -1, &statement, nullptr);
    return Statement(statement);
}

// Goes by the byte count, so a text with a zero byte in it stays whole. An empty value may come as
// a null pointer.
std::string TextOf(sqlite3_stmt* statement, int column) {
    const auto* text = static_cast<const char*>(sqlite3_column_blob(statement, column));
    return text ? std::string(text, sqlite3_column_bytes(statement, column)) : std::string();
}

Value ValueOf(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
        // A number beyond int is kept as text instead of being cut: 3000000000 would turn into
        // -1294967296, so it becomes "3000000000". The store itself writes no such number.
        if (const int64_t number = sqlite3_column_int64(statement, column); number == int(number))
            return int(number);
        return TextOf(statement, column);
    case SQLITE_FLOAT:
        return static_cast<float>(sqlite3_column_double(statement, column));
    case SQLITE_NULL: // what SQLite makes of a float that is no number
        return std::numeric_limits<float>::quiet_NaN();
    default:
        return TextOf(statement, column);
    }
}

void Bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (const int* number = std::get_if<int>(&value)) {
        sqlite3_bind_int(statement, place, *number);
    } else if (const float* real = std::get_if<float>(&value)) {
        sqlite3_bind_double(statement, place, *real);
    } else {
        const auto& text = std::get<std::string>(value);
        // SQLite has to copy the text: WriteEntries passes the key as a temporary Value, which is
        // gone before the statement runs.
        sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    }
}

uint64_t ChecksumOf(const std::string& key, const Value& value) {
    // Key and kind go into the seed, so that the number 1 (kind 0) and the text "1" (kind 2) are
    // told apart, though both are hashed as the same characters.
    const uint64_t seed = Pack::Checksum(key, value.index());
    if (const int* number = std::get_if<int>(&value)) return Pack::Checksum(std::to_string(*number), seed);
    if (const float* real = std::get_if<float>(&value)) {
        // SQLite keeps neither the sign of a zero nor the bits of what is no number.
        const uint32_t bits = *real == 0 ? 0 : std::isnan(*real) ? 1 : std::bit_cast<uint32_t>(*real);
        return Pack::Checksum(std::to_string(bits), seed);
    }
    return Pack::Checksum(std::get<std::string>(value), seed);
}

int64_t ChecksumOf(const std::unordered_map<std::string, uint64_t>& sums) {
    // A sum does not depend on the order of the map, which may differ from run to run. It may wrap
    // around; the cast is there because SQLite's integers are signed.
    uint64_t all = 0;
    for (const auto& [key, sum] : sums) all += sum;
    return int64_t(all);
}

std::unordered_map<std::string, uint64_t> ChecksumsOf(const StoreFile::Values& values) {
    std::unordered_map<std::string, uint64_t> sums;
    for (const auto& [key, value] : values) sums[key] = ChecksumOf(key, value);
    return sums;
}

// What the system last said about the file or its log of changes; 0 for nothing.
int SystemErrorOf(sqlite3* database) {
    int error = 0;
    if (database == nullptr) return error;
    sqlite3_file_control(database, "main", SQLITE_FCNTL_LAST_ERRNO, &error);
    // sqlite3_file_control asks the main file, so the log has to be asked through its own methods.
    // These are null while it is not open.
    sqlite3_file* log = nullptr;
    sqlite3_file_control(database, "main", SQLITE_FCNTL_JOURNAL_POINTER, &log);
    if (error == 0 && log != nullptr && log->pMethods != nullptr)
        log->pMethods->xFileControl(log, SQLITE_FCNTL_LAST_ERRNO, &error);
    return error;
}

}

void StoreFile::Close::operator()(sqlite3* database) const {
    sqlite3_close_v2(database);
}

StoreFile::StoreFile(std::string path) : _path(std::move(path)) {}
StoreFile::~StoreFile() = default;

int StoreFile::Open() {
    // SQLite gives its helper files the rights of the main one, so that one is made here.
    if (const int file = ::open(_path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600); file >= 0) ::close(file);
    sqlite3* database = nullptr;
    // Without SQLITE_OPEN_CREATE, SQLite does not make a missing file with rights of its own
    // choice.
    const int code = sqlite3_open_v2(_path.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr);
    // The handle is kept even if opening failed, because Explain asks it for the system's reason.
    _database.reset(database);
    // Tells whether this connection has written yet, not whether the file has tables: the first
    // write on each connection goes through the setup again.
    _hasTables = false;
    if (code != SQLITE_OK) return code;
    sqlite3_extended_result_codes(database, 1);
    // It grows ahead of what it holds: on a full disk there is still room into which changes can be carried over.
    int step = 256 * 1024;
    sqlite3_file_control(database, "main", SQLITE_FCNTL_CHUNK_SIZE, &step);
    // A file from elsewhere may bring both, without an end. The store's own triggers are for others who change it.
    sqlite3_db_config(database, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
    sqlite3_db_config(database, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
    // Closing would otherwise carry the log over into the file and delete it, so that a mere look
    // at a damaged store would change it.
    sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr); // until it has proved sound
    // Exclusive locking is set before the log is first used, so SQLite needs no shared memory file
    // beside it. A commit that leaves 200 pages or more in the log carries them over.
    return Run(
        database,
        "PRAGMA locking_mode = EXCLUSIVE; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 200");
}

// The system's word goes before SQLite's: first a full disk, then another system error, and damage
// when the system has no complaint. Call it before the failed connection is dropped, or that error
// is lost.
StoreFile::Result StoreFile::Explain(int code) const {
    if (code == SQLITE_OK) return {};
    // The low byte of an extended code is its basic one: SQLITE_IOERR_READ, 266, gives 10, which
    // is SQLITE_IOERR.
    const int kind = code & 0xff;
    int error = SystemErrorOf(_database.get());
    if (error == 0 && (kind == SQLITE_IOERR || kind == SQLITE_CANTOPEN))
        error = sqlite3_system_errno(_database.get());
    if (kind == SQLITE_FULL || error == ENOSPC || error == EDQUOT)
        return {Result::DiskFull, "The disk is full"};
    // SQLite calls a file corrupt, too, when the disk refuses to read it.
    if (error != 0) return {Result::Failed, std::strerror(error)};
    // The statements are sound, and only a damaged header forbids what the system allows.
    const bool isDamage = kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB || kind == SQLITE_ERROR ||
                          (kind == SQLITE_READONLY && ::access(_path.c_str(), W_OK) == 0);
    return {isDamage ? Result::Damaged : Result::Failed, sqlite3_errstr(code)};
}

StoreFile::Result StoreFile::Read(Contents& contents) {
    struct stat info{};
    if (::stat(_path.c_str(), &info) != 0)
        return {errno == ENOENT ? Result::Absent : Result::Failed, std::strerror(errno)};
    // Open creates the file before SQLite fills it, so a run killed in between leaves an empty
    // one. That counts as no store, not as a damaged one.
    if (info.st_size == 0) return {Result::Absent, "It is empty"};

    Result result;
    // An outcome other than success has to show up in three attempts before it is believed. The
    // pause comes after a system failure, which may pass.
    for (int attempt = 0; attempt < ReadAttempts; attempt++) {
        if (result.kind == Result::Failed) std::this_thread::sleep_for(std::chrono::milliseconds(50));
        // A failed attempt may have filled in some entries already.
        contents = {};
        int code = Open();
        if (code == SQLITE_OK) code = ReadEntries(contents);
        if (code == SQLITE_OK) {
            // The contents have proved sound, so closing may now tidy the log away.
            sqlite3_db_config(_database.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
            return {};
        }
        // SQLITE_EMPTY is the sign by which ReadEntries reports a sound file without tables.
        result = code == SQLITE_EMPTY ? Result{Result::Absent, "It is empty"} : Explain(code);
        _database.reset();
    }
    contents = {};
    // Before damage is reported, the file and its log are read through once more. If the disk does
    // not give them up, the answer is Failed, so that a store that may be whole is not taken for a
    // broken one.
    for (const std::string& path : {_path, _path + "-wal"}) {
        if (result.kind == Result::Damaged && PrivateFile::Exists(path) && !PrivateFile::Read(path))
            return {Result::Failed, std::strerror(EIO)};
    }
    return result;
}

int StoreFile::ReadEntries(Contents& contents) {
    sqlite3* const database = _database.get();
    // Runs one query and hands its rows over. SQLITE_DONE becomes SQLITE_OK, so callers have one
    // code for success.
    const auto each = [database](const char* sql, const auto& use) {
        const Statement rows = Prepare(database, sql);
        if (!rows) return sqlite3_extended_errcode(database);
        int code = SQLITE_OK;
        while ((code = sqlite3_step(rows.get())) == SQLITE_ROW) use(rows.get());
        return code == SQLITE_DONE ? SQLITE_OK : code;
    };
    std::string verdict;
    int code = each("PRAGMA integrity_check(1)", [&](sqlite3_stmt* row) { verdict = TextOf(row, 0); });
    if (code != SQLITE_OK) return code;
    if (verdict != "ok") return SQLITE_CORRUPT;

    std::set<std::string> tables;
    code = each("SELECT name FROM sqlite_master", [&](sqlite3_stmt* row) { tables.insert(TextOf(row, 0)); });
    if (code != SQLITE_OK) return code;
    if (tables.empty()) return SQLITE_EMPTY;

    // Where there are tables but no entries among them, this cannot be compiled, and the
    // SQLITE_ERROR counts as damage.
    code = each("SELECT key, value FROM entries",
                [&](sqlite3_stmt* row) { contents.values[TextOf(row, 0)] = ValueOf(row, 1); });
    _sums = ChecksumsOf(contents.values);
    // A file without a seal table is accepted with its writes at 0, for unknown.
    if (code != SQLITE_OK || !tables.contains("seal")) return code;
    // Stays true if the seal table has no row, which is how the triggers leave it after a change
    // from outside.
    bool isSealWhole = true;
    code = each("SELECT checksum, writes FROM seal", [&](sqlite3_stmt* row) {
        isSealWhole = sqlite3_column_int64(row, 0) == ChecksumOf(_sums);
        contents.writes = sqlite3_column_int64(row, 1);
    });
    return code == SQLITE_OK && !isSealWhole ? SQLITE_CORRUPT : code;
}

// After a failure the next call must bring at least the same keys, and a full write must be
// repeated in full: _sums may already count entries whose transaction was rolled back.
StoreFile::Result StoreFile::Write(const Contents& contents, const std::set<std::string>* changed) {
    int code = _database != nullptr ? SQLITE_OK : Open();
    sqlite3* const database = _database.get();
    // The journal mode cannot be switched to WAL inside a transaction, so this comes before
    // WriteEntries begins one.
    if (code == SQLITE_OK && !_hasTables) code = Run(database, "PRAGMA journal_mode = WAL");
    if (code == SQLITE_OK) code = WriteEntries(contents, changed);
    // The log of changes can't grow on a full disk. Once they are carried over, it begins anew in its old place.
    if (_hasTables && Explain(code).kind == Result::DiskFull) {
        // The log cannot be carried over while the failed transaction is open. The answer is
        // ignored, since SQLite may have rolled back by itself.
        Run(database, "ROLLBACK");
        if (Secure().kind == Result::Done) code = WriteEntries(contents, changed);
    }
    // Taken before the connection is dropped below, as Explain needs it.
    const Result result = Explain(code);
    if (code != SQLITE_OK) {
        // That rolls back, and the next attempt hears the system's reason anew.
        sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        _database.reset();
    } else if (!std::exchange(_hasTables, true)) {
        // This first write has succeeded, so closing may carry the log over even where no Read
        // came before.
        sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
    }
    return result;
}

// The log of changes is only synced when they are carried over.
StoreFile::Result StoreFile::Secure() {
    // With no connection open there is nothing to carry over, which counts as done.
    if (_database == nullptr) return {};
    return Explain(
        sqlite3_wal_checkpoint_v2(_database.get(), nullptr, SQLITE_CHECKPOINT_FULL, nullptr, nullptr));
}

// Only the log of changes is opened: to close the file itself would give up SQLite's locks on it.
bool StoreFile::SyncChanges(const std::string& path) {
    const auto sync = [](const std::string& name) {
        const int file = ::open(name.c_str(), O_RDONLY | O_CLOEXEC);
        // A missing log holds no changes that could wait for the disk, so it counts as synced.
        if (file < 0) return errno == ENOENT;
        const bool isSynced = ::fsync(file) == 0;
        ::close(file);
        return isSynced;
    };
    const bool isSynced = sync(path + "-wal");
    sync(path.substr(0, path.rfind('/'))); // a new log's name; not every disk can
    return isSynced;
}

// On failure the transaction stays open; Write ends it, by ROLLBACK or by dropping the connection.
int StoreFile::WriteEntries(const Contents& contents, const std::set<std::string>* changed) {
    sqlite3* const database = _database.get();
    // The write lock is taken at the start, not at the first change. The tables come before the
    // deletions, which need them, and an empty text skips a step.
    for (const char* sql : {"BEGIN IMMEDIATE", _hasTables ? "" : Tables, changed ? "" : "DELETE FROM entries",
                            "DELETE FROM seal"}) {
        if (const int code = Run(database, sql); code != SQLITE_OK) return code;
    }
    const Statement put = Prepare(database, "INSERT OR REPLACE INTO entries VALUES (?, ?)");
    const Statement remove = Prepare(database, "DELETE FROM entries WHERE key = ?");
    if (!put || !remove) return SQLITE_ERROR;

    std::set<std::string> all;
    if (changed == nullptr) {
        // A full write replaces the table, so the old sums must not enter the new seal.
        _sums.clear();
        for (const auto& [key, value] : contents.values) all.insert(key);
    }
    // A changed key that has no value was deleted. With changed {a, b} and values {a: 1}, a is
    // written and b removed.
    for (const std::string& key : changed != nullptr ? *changed : all) {
        const auto found = contents.values.find(key);
        sqlite3_stmt* const statement = found != contents.values.end() ? put.get() : remove.get();
        // A statement that has run refuses new bindings until it is reset.
        sqlite3_reset(statement);
        Bind(statement, 1, key);
        // The old sum goes in both cases, so that a deleted key no longer counts in the seal.
        _sums.erase(key);
        if (found != contents.values.end()) {
            Bind(statement, 2, found->second);
            _sums[key] = ChecksumOf(key, found->second);
        }
        if (const int code = sqlite3_step(statement); code != SQLITE_DONE) return code;
    }
    const std::string seal = std::to_string(ChecksumOf(_sums)) + ", " + std::to_string(contents.writes);
    // The seal is part of the same transaction as the entries. If the INSERT fails, Run does not
    // reach COMMIT.
    return Run(database, ("INSERT INTO seal VALUES (" + seal + "); COMMIT").c_str());
}

// Builds the copy beside its goal, reads it back and renames it as the last step, so the former
// copy survives a failure up to then.
StoreFile::Result StoreFile::CopyTo(const std::string& path, const Values& values) {
    if (_database == nullptr) return {Result::Absent, "It is not open"};
    const std::string fresh = path + ".new";
    const auto tidy = [&fresh] {
        for (const char* ending : {"", "-wal", "-journal"}) PrivateFile::Delete(fresh + ending);
    };
    tidy();
    Result result;
    {
        StoreFile copy(fresh);
        int code = copy.Open();
        if (sqlite3_backup* backup =
                sqlite3_backup_init(copy._database.get(), "main", _database.get(), "main")) {
            // Copies the pages in one step. An error in it is reported again by
            // sqlite3_backup_finish, so its own answer is not needed.
            sqlite3_backup_step(backup, -1);
            code = sqlite3_backup_finish(backup);
        }
        result = copy.Explain(code);
        // Read opens a connection of its own; the exclusive one has to be gone by then.
        copy._database.reset();
        Contents read;
        if (result.kind == Result::Done) result = copy.Read(read);
        // Sums are compared instead of values, because a float that is no number differs from
        // itself and would make a good copy look wrong.
        if (result.kind == Result::Done && copy._sums != ChecksumsOf(values))
            result = {Result::Damaged, "It does not hold what was written"};
    }
    // The copy's connection ended with the block above, and its log was carried over on closing,
    // so the rename has a single file to move.
    if (result.kind == Result::Done && ::rename(fresh.c_str(), path.c_str()) != 0)
        result = {Result::Failed, std::strerror(errno)};
    tidy();
    return result;
}

// Leaves _sums as it is, so the next write must be a full one, without a list of keys.
void StoreFile::SetAside() {
    if (_database != nullptr)
        sqlite3_db_config(_database.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    // Closed without carrying the log over, so that the damaged file and its log are kept as they
    // were found.
    _database.reset();
    const std::string aside = PrivateFile::Exists(_path) ? PrivateFile::SetAside(_path) : "";
    // The log of changes belongs to the old file; next to a new one it would be taken for that one's.
    if (aside.empty() || ::rename((_path + "-wal").c_str(), (aside + "-wal").c_str()) != 0)
        PrivateFile::Delete(_path + "-wal");
}

}
