#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <string>

namespace Common {

// Base of settings that tools write to a file of their own, such as a level. Subclasses describe their fields.
class ConfigFile : public Object {
    DESCRIBED(ConfigFile, Object)
public:
    // Replaces the file, which stands among the player's files. False when it could not be written.
    virtual bool SaveToFile(const std::string& destination) const;
    // A few words for whoever has to choose among many.
    virtual std::string Summarize() const { return "Override this function to add a summary of the config!"; }
};

}
