#pragma once
#include "engine/Core/Math.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The game's colours by name ("blue", "blue.dark", "ink"), from content/palette.json. Pictures, widgets and
// texts name them, so that a colour changes in one place.
class Palette {
public:
    Palette() = default;
    // Throws JsonError with the line of a value that is no colour.
    explicit Palette(std::string_view json);

    // A palette name, one with its opacity in percent ("ink/40"), or "#rrggbb" or "#rrggbbaa" itself.
    std::optional<Color> Find(std::string_view name) const;
    // The text "#rrggbb" of a name; none for an unknown one.
    const std::string* Text(std::string_view name) const;
    const std::map<std::string, std::string, std::less<>>& All() const { return _colors; }

private:
    std::map<std::string, std::string, std::less<>> _colors;
};

}
