#include "local/Server/Database.h"

#include "engine/Core/Log.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Text/Format.h"

#include <sqlite3.h>

namespace Local {

Database::Database(const std::string& path, const char* schema) {
    int code = Open(path, schema);
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) {
        Log::Error(Format("The built-in server's file is damaged and was kept as {0}.",
                          PrivateFile::SetAside(path)));
        PrivateFile::Delete(path + "-wal");
        code = Open(path, schema);
    }
    if (code == SQLITE_OK) return;
    Log::Error(Format("The built-in server will keep nothing: {0}: {1}", path, sqlite3_errstr(code)));
    Open({}, schema);
}

Database::~Database() {
    for (const auto& [sql, statement] : _prepared) sqlite3_finalize(statement);
    sqlite3_close(_database);
}

int Database::Open(const std::string& path, const char* schema) {
    // SQLite would make it for all to read.
    if (!path.empty() && !PrivateFile::Exists(path)) PrivateFile::Write(path, "");
    int code =
        sqlite3_open_v2(path.empty() ? ":memory:" : path.c_str(), &_database, SQLITE_OPEN_READWRITE, nullptr);
    sqlite3_busy_timeout(_database, 200); // two runs of the game may share a file
    for (const char* sql :
         {"PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON; BEGIN", schema,
          "COMMIT"}) {
        if (code == SQLITE_OK) code = sqlite3_exec(_database, sql, nullptr, nullptr, nullptr);
    }
    if (code != SQLITE_OK) sqlite3_close(std::exchange(_database, nullptr));
    return code;
}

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
    sqlite3_stmt*& statement = _prepared[sql];
    if (statement == nullptr && sqlite3_prepare_v2(_database, sql, -1, &statement, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(_database));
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
    Run("BEGIN IMMEDIATE");
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        sqlite3_exec(_database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

}
