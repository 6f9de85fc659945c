#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Files and folders that only the user can read. What is written is whole or not there at all, also when the
// game is killed meanwhile. Failures are logged by path, never with contents.
class PrivateFile {
public:
    static bool MakeFolder(const std::string& path);
    // Nothing if there is no such file, or it cannot be read.
    static std::optional<std::string> Read(const std::string& path);
    static bool Write(const std::string& path, std::string_view text);
    // For a log: a kill may cut the last of it short.
    static bool Append(const std::string& path, std::string_view text);
    static bool Exists(const std::string& path);
    // True if there is no such file afterwards.
    static bool Delete(const std::string& path);
    // Renames a damaged file to a name that is free, so that nobody overwrites it. Answers that name, or an
    // empty text.
    static std::string SetAside(const std::string& path);
};

}
