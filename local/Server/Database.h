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

    // An empty path is a database in memory.
    Database(std::string path, const char* schema);
    ~Database();
    Database(const Database&) = delete;

    // Opens the file where it is not open yet. A damaged one is set aside; one that can't be had, as on a full disk, may be
    // there the next time, and nothing else takes its place.
    bool IsOpen();

    std::vector<Json> All(const char* sql, Values values = {});
    // The first row, or null.
    Json One(const char* sql, Values values = {});
    // How many rows it changed.
    int Run(const char* sql, Values values = {});

    // All of the work is kept or, when it throws, none.
    void Transact(const std::function<void()>& work);

private:
    int Open();

    std::string _path;
    const char* _schema;
    int _failure = 0;
    sqlite3* _database = nullptr;
    std::map<const char*, sqlite3_stmt*> _prepared;
};

}
