/*
 * Settles where the player's data lives and keeps that path for the run.
 */
#include "engine/Store/Profile.h"

#include "engine/Core/AppStatic.h"
#include "engine/Store/PrivateFile.h"
#include <cstdlib>

namespace Engine {

static AppStatic<std::string> folder;

bool Profile::SetFolder(const std::string& given) {
    const std::string wanted = given.empty() ? DefaultFolder() : given;
    // The path is stored after the folder has proved usable, so a refusal leaves the former one in
    // force.
    if (!PrivateFile::MakeFolder(wanted)) return false;
    *folder = wanted;
    return true;
}

const std::string& Profile::Folder() {
    return *folder;
}

std::string Profile::DefaultFolder() {
    const char* const data = std::getenv("XDG_DATA_HOME");
    // A relative path is passed over, as the XDG rules demand.
    if (data && *data == '/') return std::string(data) + "/snorbels";
    const char* const home = std::getenv("HOME");
    return std::string(home && *home ? home : ".") + "/.local/share/snorbels";
}

}
