/*
 * Keeps colours as text and parses them when asked. The constructor refuses the whole palette at
 * the first value that Parse rejects, and Find relies on that check. A name goes through Text
 * first and is tried as a literal colour after that.
 */
#include "engine/Content/Palette.h"

#include "engine/Core/Json.h"

#include <charconv>

namespace Engine {

namespace {

std::optional<Color> Parse(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    // Six digits become opaque: "#336699" gives 0x336699FF, so red sits at shift 24 in both forms.
    if (text.size() == 7) value = value << 8 | 0xFF;
    const auto part = [&](int shift) { return float(value >> shift & 0xFF) / 255; };
    return Color(part(24), part(16), part(8), part(0));
}

}

Palette::Palette(std::string_view json) {
    const Json colors = Json::Parse(json);
    for (const auto& [name, value] : colors.Members()) {
        if (!Parse(value.AsText())) {
            throw JsonError("\"" + value.AsText() + "\" is no colour, expected \"#rrggbb\" or \"#rrggbbaa\"",
                            value.Line());
        }
        _colors[name] = value.AsText();
    }
}

std::optional<Color> Palette::Find(std::string_view name) const {
    const size_t slash = name.find('/');
    const std::string* text = Text(name.substr(0, slash));
    // The whole name is parsed here, so a literal takes no percentage: "#336699/40" gives none.
    if (text == nullptr) return Parse(name);
    // Never empty, since the constructor stored only text that Parse accepts.
    Color color = *Parse(*text);
    if (slash == name.npos) return color;
    unsigned percent = 0;
    const auto [end, error] = std::from_chars(name.data() + slash + 1, name.data() + name.size(), percent);
    if (error != std::errc() || end != name.data() + name.size() || percent > 100) return {};
    // Scales the colour's own alpha: 0.5 with "/40" becomes 0.2.
    color.a *= float(percent) / 100;
    return color;
}

const std::string* Palette::Text(std::string_view name) const {
    const auto found = _colors.find(name);
    return found != _colors.end() ? &found->second : nullptr;
}

}
