#pragma once
#include "engine/Core/Math.h"

#include <optional>
#include <string_view>

namespace Engine {

// What a text may call a colour: a name or number of the game's palette, else a name that everybody knows
// ("cyan").
std::optional<Color> TextColor(std::string_view name);

// The letter at this place of a UTF-8 text; the place moves behind it. Damaged bytes read as U+FFFD.
uint32_t NextLetter(std::string_view text, size_t& place);
// Arabic and its relatives, whose letters change with their neighbours.
bool IsJoined(uint32_t letter);
// An accent or another mark that stands on the letter before it.
bool IsMark(uint32_t letter);
// Scripts that may break a line between any two letters.
bool IsIdeograph(uint32_t letter);

// A tag such as <size=40>, </b> or <sprite name="Coin">, taken apart. Texts often hold a "<" of their own:
// what is no tag is text.
struct Tag {
    std::string_view name, value;
    bool closes = false;
    size_t length = 0;

    static std::optional<Tag> Parse(std::string_view text);
};

}
