/*
 * Gives the game text files by relative path below the "files" folder of the profile. Each call
 * first turns its path into a full one with Resolve, and an empty answer there ends the call as a
 * failure before PrivateFile is reached. No state is kept, so the profile's folder is looked up
 * anew in each call.
 */
#include "engine/Store/UserFiles.h"

#include "engine/Core/Log.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"
#include "engine/Text/Format.h"
#include <filesystem>

namespace Engine {

namespace fs = std::filesystem;

// The full path, or an empty one for a path that leads out of the folder, by dots or by a link.
static std::string Resolve(std::string_view path) {
    if (Profile::Folder().empty()) {
        Log::Error("No folder is set for the player's files.");
        return "";
    }
    std::error_code error;
    const fs::path root = fs::weakly_canonical(fs::absolute(Profile::Folder() + "/files"), error);
    // An error from the line above must be caught here, since the next call would reset it.
    const bool named = !path.empty() && path.find('\0') == path.npos && !error;
    const fs::path full = named ? fs::weakly_canonical(root / path, error) : fs::path();
    // Compares whole path parts, not letters: with the root /p/files, /p/files/a.json passes, but
    // /p/files2/a.json differs at the third name. The root itself is refused too, as nothing of
    // the path is left after it.
    const auto [rootEnd, rest] = std::mismatch(root.begin(), root.end(), full.begin(), full.end());
    if (named && !error && rootEnd == root.end() && rest != full.end()) return full.string();
    Log::Error(Format("Not a path for the player's files: \"{0}\"", path));
    return "";
}

bool UserFiles::Exists(std::string_view path) {
    const std::string full = Resolve(path);
    return !full.empty() && PrivateFile::Exists(full);
}

std::optional<std::string> UserFiles::ReadText(std::string_view path) {
    const std::string full = Resolve(path);
    if (full.empty()) return {};
    return PrivateFile::Read(full);
}

bool UserFiles::WriteText(std::string_view path, std::string_view text) {
    const std::string full = Resolve(path);
    if (full.empty()) return false;
    return PrivateFile::MakeFolder(full.substr(0, full.rfind('/'))) && PrivateFile::Write(full, text);
}

bool UserFiles::Delete(std::string_view path) {
    const std::string full = Resolve(path);
    return !full.empty() && PrivateFile::Delete(full);
}

bool UserFiles::SetAside(std::string_view path) {
    const std::string full = Resolve(path);
    // An empty answer from PrivateFile::SetAside counts as failure.
    return !full.empty() && !PrivateFile::SetAside(full).empty();
}

}
