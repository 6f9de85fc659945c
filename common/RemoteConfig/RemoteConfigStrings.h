#pragma once
#include "common/Namespaces.h"

#include <optional>
#include <string>
#include <string_view>

namespace Common {

// The one door to the texts of the remote configuration: those that RemoteConfiguration has brought, and beneath
// them those that are packaged with the game, content/remote/<key>.json.
class RemoteConfigStrings {
public:
    static std::optional<std::string> Find(std::string_view key);
    static std::string GetString(std::string_view key, std::string_view defaultVal = {}) {
        return Find(key).value_or(std::string(defaultVal));
    }
    // Another configuration has another hash.
    static const std::string& AssignmentHash();
};

}
