#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

// The configuration that the game was given from outside for this player: texts by key, mostly JSON.
class IRemoteConfiguration : public OptionalService<IRemoteConfiguration> {
public:
    // Names the configuration that is in force; another one has another hash. None before the first has come.
    virtual std::optional<std::string> AssignmentHash() = 0;
    virtual std::optional<std::string> GetString(std::string_view key) = 0;
};

}
