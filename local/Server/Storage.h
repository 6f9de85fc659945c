#pragma once
#include "local/Server/Realm.h"

// The built-in server's objects: JSON values that belong to a user, with a version and permissions.
namespace Local::Storage {

struct Entry {
    std::string userId, collection, key, value;
    int read = 1;  // 0 no client, 1 the owner, 2 every user
    int write = 0; // 0 no client, 1 the owner
};
// By the server's own hand, which nothing is checked for.
void Put(Database& db, const Entry& entry);

Json Read(Call& call);
Json Write(Call& call);
Json Delete(Call& call);
Json List(Call& call);

}
