/*
 * Keeps one SQLite connection that is opened at the first statement and tried again at later ones
 * while it can't be had. One, Run and the start and end of a transaction go through All, which
 * asks IsOpen first. Prepared statements are cached by the address of their SQL, not by its text,
 * so callers must pass literals.
 */
#include "local/Server/Database.h"

#include "engine/Core/Log.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Text/Format.h"
#include "local/Server/BuiltInServerSettings.h"

#include <sqlite3.h>

namespace Local {

Database::Database(std::string path, const char* schema) : _path(std::move(path)), _schema(schema) {}

bool Database::IsOpen() {
    if (_database != nullptr) return true;
    int code = Open();
    // SQLite calls a file corrupt, too, when the disk refuses to read it.
    if ((code == SQLITE_CORRUPT || code == SQLITE_NOTADB) && PrivateFile::Read(_path)) {
        Log::Error(Format("The built-in server's file is damaged and was kept as {0}.",
                          PrivateFile::SetAside(_path)));
        // A log left under this name belongs to the file that was set aside and must not be met by
        // the new one.
        PrivateFile::Delete(_path + "-wal");
        code = Open();
    }
    // Statements keep trying to open the file, so a failure is logged when its code differs from
    // the last one, not at each attempt.
    if (code != SQLITE_OK && code != _failure)
        Log::Error(Format("The built-in server can't open {0}: {1}", _path, sqlite3_errstr(code)));
    _failure = code;
    return code == SQLITE_OK;
}

Database::~Database() {
    // The statements go first, since sqlite3_close refuses a connection that still has some.
    for (const auto& [sql, statement] : _prepared) sqlite3_finalize(statement);
    sqlite3_close(_database);
}

int Database::Open() {
    // SQLite would make it for all to read.
    if (!_path.empty() && !PrivateFile::Exists(_path)) PrivateFile::Write(_path, "");
    // Without SQLITE_OPEN_CREATE a missing file is an error, so it must have been made above; an
    // empty file counts as an empty database.
    int code = sqlite3_open_v2(_path.empty() ? ":memory:" : _path.c_str(), &_database, SQLITE_OPEN_READWRITE,
                               nullptr);
    sqlite3_busy_timeout(_database, 200); // two runs of the game may share a file
    // Only a file that the settings name is shared. Without others it needs no mapped memory, which a full disk may break.
    const bool isShared = !builtInServerSettings->file.empty();
    // The first failure skips the rest. The schema runs at every opening, so it must bear tables
    // that are already there, and inside a transaction, so that no half of it is kept. Exclusive
    // locking has to be set before WAL is first used, or SQLite maps shared memory after all.
    for (const char* sql :
         {isShared ? "" : "PRAGMA locking_mode = EXCLUSIVE",
          "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON; BEGIN", _schema,
          "COMMIT"}) {
        if (code == SQLITE_OK) code = sqlite3_exec(_database, sql, nullptr, nullptr, nullptr);
    }
    // SQLite itself looks at a page only when it needs it, and then refuses that request each time.
    const auto isDamage = [](void*, int, char** verdict, char**) {
        // A result other than 0 makes sqlite3_exec stop with SQLITE_ABORT, which is turned into
        // SQLITE_CORRUPT below, so that IsOpen treats it as damage.
        return int(std::string_view(*verdict) != "ok");
    };
    if (code == SQLITE_OK)
        code = sqlite3_exec(_database, "PRAGMA integrity_check(1)", isDamage, nullptr, nullptr);
    if (code == SQLITE_ABORT) code = SQLITE_CORRUPT;
    // SQLite hands out a connection even when opening fails, and it has to be closed; the null
    // makes IsOpen try again.
    if (code != SQLITE_OK) sqlite3_close(std::exchange(_database, nullptr));
    return code;
}

// Integers stay integers and other values become text. A column that is NULL gets no member at
// all.
static Json RowOf(sqlite3_stmt* statement) {
    Json row = Json::Object();
    for (int column = 0; column < sqlite3_column_count(statement); column++) {
        const char* name = sqlite3_column_name(statement, column);
        if (sqlite3_column_type(statement, column) == SQLITE_INTEGER)
            row.Set(name, int64_t(sqlite3_column_int64(statement, column)));
        else if (const unsigned char* text = sqlite3_column_text(statement, column))
            row.Set(name, std::string(text, text + sqlite3_column_bytes(statement, column)));
    }
    return row;
}

std::vector<Json> Database::All(const char* sql, Values values) {
    if (!IsOpen()) throw std::runtime_error("The file can't be opened");
    // A reference into the cache, so that preparing fills the entry for the next call.
    sqlite3_stmt*& statement = _prepared[sql];
    if (statement == nullptr && sqlite3_prepare_v2(_database, sql, -1, &statement, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(_database));
    // SQLite counts places from 1. The texts are bound without a copy, so they must outlive the
    // steps; the bindings are cleared before the caller's values go.
    for (int place = 1; const Json& value : values) {
        if (value.IsText())
            sqlite3_bind_text(statement, place++, value.AsText().data(), int(value.AsText().size()),
                              SQLITE_STATIC);
        else if (value.IsNull())
            sqlite3_bind_null(statement, place++);
        else
            sqlite3_bind_int64(statement, place++, value.AsInteger());
    }
    std::vector<Json> rows;
    while (sqlite3_step(statement) == SQLITE_ROW) rows.push_back(RowOf(statement));
    // The reset returns the error of the last step, so the loop above need not tell the end of the
    // rows from a failure.
    const int code = sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
    if (code != SQLITE_OK) throw std::runtime_error(sqlite3_errstr(code));
    return rows;
}

Json Database::One(const char* sql, Values values) {
    std::vector<Json> rows = All(sql, values);
    return rows.empty() ? Json() : std::move(rows[0]);
}

int Database::Run(const char* sql, Values values) {
    All(sql, values);
    return sqlite3_changes(_database);
}

void Database::Transact(const std::function<void()>& work) {
    // Takes the write lock at once, so a second run of the game waits here and not halfway through
    // the work. Transactions can't be nested.
    Run("BEGIN IMMEDIATE");
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        // Not through Run, which could throw and hide the first exception. SQLite may have rolled
        // back by itself already; then this fails without harm.
        sqlite3_exec(_database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

}
