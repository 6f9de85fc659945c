#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The random id by which a server knows this device. Whoever has it is signed in, so it stands in a private
// file of its own, outside the device store, survives "delete all", and is never logged.
class DeviceId {
public:
    // Made at the first call.
    static const std::string& Get();
    // For what others may read: tells this device from others, and nothing of its id. A copy of the profile is another
    // device's.
    static std::string Alias();
};

// Tokens and the like of the sign-in providers, each in its own private file. Never logged.
class Credentials {
public:
    static std::optional<std::string> Get(std::string_view name);
    static bool Set(std::string_view name, std::string_view secret);
    static bool Delete(std::string_view name);
};

}
