#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Whole texts that the game keeps as files of the player's: "saves/level.json". They stand in one folder of
// the profile, and no path leads out of it: such a one is refused and logged.
class UserFiles {
public:
    static bool Exists(std::string_view path);
    static std::optional<std::string> ReadText(std::string_view path);
    // The old text stays whole until the new one is. Makes the folders on the way.
    static bool WriteText(std::string_view path, std::string_view text);
    // True if there is no such file afterwards.
    static bool Delete(std::string_view path);
    // Keeps a file whose contents turned out to be damaged, under another name.
    static bool SetAside(std::string_view path);
};

}
