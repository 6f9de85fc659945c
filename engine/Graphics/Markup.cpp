/*
 * Picks a text's raw bytes apart for whoever lays it out: UTF-8 into code points, code points into
 * the classes that decide joining and line breaks, and tags into name and value. The functions
 * keep no state between calls. A parsed tag holds views into the caller's text, so that text must
 * outlive it.
 */
#include "engine/Graphics/Markup.h"

#include "engine/Core/MathValues.h"

namespace Engine {

std::optional<Color> TextColor(std::string_view name) {
    static constexpr std::pair<std::string_view, Color> known[] = {
        {"white", {1, 1, 1}},        {"black", {0, 0, 0}},         {"red", {1, 0, 0}},
        {"green", {0, 0.5f, 0}},     {"blue", {0, 0, 1}},          {"yellow", {1, 0.92f, 0}},
        {"cyan", {0, 1, 1}},         {"magenta", {1, 0, 1}},       {"orange", {1, 0.65f, 0}},
        {"purple", {0.5f, 0, 0.5f}}, {"grey", {0.5f, 0.5f, 0.5f}}, {"silver", {0.75f, 0.75f, 0.75f}},
    };
    if (const std::optional<Color> color = ParseColor(name)) return color;
    const auto place = std::ranges::find(known, name, &std::pair<std::string_view, Color>::first);
    return place == std::end(known) ? std::nullopt : std::optional(place->second);
}

uint32_t NextLetter(std::string_view text, size_t& place) {
    // Past the end this reads 0, which is no continuation byte, so a sequence cut off by the end
    // of the text becomes U+FFFD.
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    const uint8_t first = byte(place++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 && first < 0xF8   ? 3
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xC2 && first < 0xE0 ? 1
                                                     : 0;
    // Keeps the payload bits of the first byte: five, four or three for one, two or three more
    // bytes. E2 82 AC gives 2, then 0x82, then 0x20AC.
    uint32_t letter = first & (0x3F >> more);
    for (int i = 0; i < more; i++) {
        // The byte that does not fit is left unread and starts the next letter.
        if ((byte(place) & 0xC0) != 0x80) return 0xFFFD;
        letter = letter << 6 | (byte(place++) & 0x3F);
    }
    return more ? letter : 0xFFFD;
}

bool IsJoined(uint32_t letter) {
    if (letter >= 0x660 && letter <= 0x669) return false; // digits
    return (letter >= 0x600 && letter < 0x900) || (letter >= 0xFB50 && letter <= 0xFDFF) ||
           (letter >= 0xFE70 && letter <= 0xFEFE);
}

bool IsMark(uint32_t letter) {
    return (letter >= 0x300 && letter < 0x370) || letter == 0x200D ||
           (letter >= 0xFE00 && letter <= 0xFE0F) || (letter >= 0x591 && letter <= 0x5BD) ||
           (letter >= 0x20D0 && letter <= 0x20FF);
}

bool IsIdeograph(uint32_t letter) {
    return (letter >= 0x2E80 && letter < 0xA4D0) || (letter >= 0xF900 && letter < 0xFB00) ||
           (letter >= 0xFF00 && letter < 0xFFF0) || (letter >= 0x20000 && letter < 0x40000);
}

std::optional<Tag> Tag::Parse(std::string_view text) {
    static constexpr std::string_view known[] = {"size", "color", "b", "i", "sprite", "link", "br"};
    const size_t end = text.find('>');
    // The last test refuses "<>", where the end is at 1.
    if (!text.starts_with('<') || end == text.npos || end < 2) return {};
    Tag tag;
    tag.length = end + 1;
    std::string_view inner = text.substr(1, end - 1);
    if (inner.starts_with('/')) {
        tag.closes = true;
        inner.remove_prefix(1);
    }
    const size_t stop = inner.find_first_of("= /");
    tag.name = inner.substr(0, stop);
    if (std::ranges::find(known, tag.name) == std::end(known)) return {};
    const size_t equals = inner.find('=');
    if (equals != inner.npos) {
        tag.value = inner.substr(equals + 1);
        // In sprite name="Coin" the second quote is at 5, so four letters are taken. With no
        // second quote the count is huge and substr stops at the end.
        if (tag.value.starts_with('"')) tag.value = tag.value.substr(1, tag.value.find('"', 1) - 1);
    }
    return tag;
}

}
