#pragma once
#include "engine/Core/Math.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

class Json;
class Pack;

struct PagePlace {
    int page = 0, x = 0, y = 0;
};

// One packed picture: a rectangle of an atlas page. Pixels are counted from the upper left corner.
struct Picture {
    std::string name;              // "Pieces/Blue": the path below content/pictures
    int width = 0, height = 0;     // of the rectangle
    std::vector<PagePlace> places; // of the rectangle, then of one half as wide and high, and so on
    int offsetX = 0, offsetY = 0;  // where that rectangle stands in the whole picture; the rest is empty
    int fullWidth = 0, fullHeight = 0;
    Border border; // keeps its size when the picture is stretched
    float pixelsPerUnit = 100;

    // As it stands in the packed list.
    Json ToJson() const;
};

// The pixels of a page, row by row: 0xAARRGGBB with the colour not multiplied by alpha, which is what SDL's
// renderer blends with its plain mode on every back end. Transparent pixels beside visible ones carry their
// colour, so that smooth scaling draws no dark seams.
struct PagePixels {
    int width = 0, height = 0;
    std::unique_ptr<uint32_t[]> pixels;

    static PagePixels Empty(int width, int height);
    // Flat paper shapes are mostly runs of equal pixels; so are the files, and they unpack at the speed of
    // memory.
    std::string Compress() const;
    static std::optional<PagePixels> Decompress(std::string_view bytes);
};

// The list of all packed pictures and their pages, read once at the start. It owns no textures.
class Pictures {
public:
    Pictures() = default;
    explicit Pictures(const Pack& pack);
    Pictures(Pictures&&) = default;
    Pictures& operator=(Pictures&&) = default;

    // None for an unknown name; the caller says who asked.
    const Picture* Find(std::string_view name) const;
    const std::vector<Picture>& All() const { return _pictures; }
    const std::vector<std::string>& Pages() const { return _pages; }
    // Unpacks a page; a worker may do it. None, with a line in the log, when its file is missing or damaged.
    static std::optional<PagePixels> ReadPage(const Pack& pack, const std::string& page);
    // The same into memory of the caller's, who is told the size first.
    using Room = std::function<uint32_t*(int width, int height)>;
    static bool ReadPage(const Pack& pack, const std::string& page, const Room& room);

private:
    std::vector<Picture> _pictures;
    std::vector<std::string> _pages;
    std::unordered_map<std::string_view, size_t> _places; // keys point into _pictures
};

}
