#pragma once
#include "common/Namespaces.h"
#include "engine/Store/DeviceStore.h"

#include <span>

// For services that keep something of the device store in memory.
namespace Snorb {

// A list of names under one key, as a JSON array. A damaged text is logged, kept aside and read as an empty list.
class StoredNames {
public:
    static std::vector<std::string> Load(std::string_view key);
    static std::set<std::string> LoadSet(std::string_view key);
    static void Save(std::string_view key, const std::vector<std::string>& names);
    // An empty set leaves the key as it is.
    static void Save(std::string_view key, const std::set<std::string>& names);
};

// As a member: runs when all data of the player was deleted, for as long as its owner lives. Services outlive that, and
// must not save the old player again.
class ClearAction {
public:
    explicit ClearAction(std::function<void()> action);

private:
    std::shared_ptr<std::function<void()>> _action;
};

}
