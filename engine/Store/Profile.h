#pragma once
#include <string>

namespace Engine {

// The folder that holds all that is kept for the player. It is made for the user alone.
class Profile {
public:
    // Makes the folder where needed; an empty text takes DefaultFolder. False, and a line in the log, if it
    // cannot be.
    static bool SetFolder(const std::string& folder);
    // Empty until it is set: then nothing is kept beyond the run.
    static const std::string& Folder();
    // In the user's data folder.
    static std::string DefaultFolder();
};

}
