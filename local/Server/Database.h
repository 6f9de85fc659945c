#pragma once
#include "engine/Core/Json.h"
#include "local/Namespaces.h"

struct sqlite3;
struct sqlite3_stmt;

namespace Local {

// The built-in server's SQLite file. A statement is always a literal, with its values bound apart; a row is an object
// with a member for each column. Whatever goes wrong throws.
class Database {
public:
    using Values = std::initializer_list<Json>;

    // An empty path is a database in memory. So is a file that can't be had; a damaged one is set aside first.
    Database(const std::string& path, const char* schema);
    ~Database();
    Database(const Database&) = delete;

    std::vector<Json> All(const char* sql, Values values = {});
    // The first row, or null.
    Json One(const char* sql, Values values = {});
    // How many rows it changed.
    int Run(const char* sql, Values values = {});

    // All of the work is kept or, when it throws, none.
    void Transact(const std::function<void()>& work);

private:
    int Open(const std::string& path, const char* schema);

    sqlite3* _database = nullptr;
    std::map<const char*, sqlite3_stmt*> _prepared;
};

}
