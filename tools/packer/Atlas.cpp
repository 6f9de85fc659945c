/*
 * Packs pictures into as few large pages as a simple skyline allows and notes for each picture its
 * page and position. Pictures that may share are sorted by size and go through page after page,
 * each taking what fits and handing back the rest; the others get a page of their own. Once all
 * pages are filled, the colours of visible pixels are spread into the transparent ones beside
 * them. Places are kept by the address of the picture, so that address is what finds them again.
 */
#include "tools/packer/Atlas.h"

namespace Packing {

using Engine::PagePixels;

namespace {

// The upper outline of what is placed already: rectangles are put where they end up highest on the page.
class Skyline {
public:
    explicit Skyline(int width) : _tops(size_t(width), 0) {}

    // None when it would reach beyond the largest page.
    std::optional<std::pair<int, int>> Place(int width, int height) {
        std::optional<std::pair<int, int>> best;
        for (int x = 0; x + width <= int(_tops.size());) {
            const auto begin = _tops.begin() + x;
            const auto highest = std::max_element(begin, begin + width);
            // A tie keeps the place further left. With tops 5 5 3 3 and a width of 2, x = 0 gives
            // 5 and x = 2 gives 3, so the rectangle goes to x = 2.
            if (*highest + height <= Atlas::MostPixels && (!best || *highest < best->second))
                best = {x, *highest};
            // Nothing changes before the highest column is left behind or a lower one is reached.
            int next = x + 1;
            while (next < int(_tops.size()) && _tops[size_t(next)] == _tops[size_t(x)]) next++;
            x = next;
        }
        // Gaps below the rectangle are lost: on tops 4 and 2, one 3 high rests at 4 and raises
        // both columns to 7.
        if (best) std::fill_n(_tops.begin() + best->first, width, best->second + height);
        return best;
    }

    int Height() const { return *std::max_element(_tops.begin(), _tops.end()); }

private:
    std::vector<int> _tops;
};

// Colour beside visible pixels, without alpha: what a smooth scaler mixes in must not be black.
void SpreadColors(PagePixels& page) {
    const std::vector<uint32_t> before(page.pixels.get(), page.pixels.get() + page.width * page.height);
    for (int y = 0; y < page.height; y++) {
        for (int x = 0; x < page.width; x++) {
            const int at = y * page.width + x;
            if (before[size_t(at)] >> 24 != 0) continue;
            uint32_t strongest = 0;
            for (int ny = std::max(0, y - 1); ny <= std::min(page.height - 1, y + 1); ny++) {
                for (int nx = std::max(0, x - 1); nx <= std::min(page.width - 1, x + 1); nx++) {
                    const uint32_t near = before[size_t(ny * page.width + nx)];
                    if (near >> 24 > strongest >> 24) strongest = near;
                }
            }
            // The neighbour with the highest alpha gives its colour, so 0x80FF0000 leaves
            // 0x00FF0000 here. Without a visible neighbour the pixel becomes 0.
            page.pixels[size_t(at)] = strongest & 0xFFFFFF;
        }
    }
}

}

Atlas::Atlas(const List& pictures, bool shares) {
    List sharing;
    for (const PagePixels* picture : pictures) {
        if (shares && std::max(picture->width, picture->height) + 2 * Padding <= MostPixels)
            sharing.push_back(picture);
        else
            AddAlone(*picture);
    }
    // Tallest first, then widest; equal sizes keep the order they came in.
    std::ranges::stable_sort(sharing, std::greater(), [](const PagePixels* picture) {
        return std::pair(picture->height, picture->width);
    });
    while (!sharing.empty()) sharing = AddPage(sharing);
    for (PagePixels& page : pages) SpreadColors(page);
}

void Atlas::AddAlone(const PagePixels& picture) {
    places[&picture] = {int(pages.size()), 0, 0};
    PagePixels& page = pages.emplace_back(PagePixels::Empty(picture.width, picture.height));
    std::copy_n(picture.pixels.get(), picture.width * picture.height, page.pixels.get());
}

// Answers what found no room, still sorted for the next page. The first picture always fits, as
// the page is at least as wide as it with its padding, and so the caller's loop comes to an end.
Atlas::List Atlas::AddPage(const List& pictures) {
    // As square as the pictures allow, so that little memory stays empty.
    int64_t area = 0;
    int width = 64;
    for (const PagePixels* picture : pictures) {
        area += int64_t(picture->width + 2 * Padding) * (picture->height + 2 * Padding);
        width = std::max(width, picture->width + 2 * Padding);
    }
    // The extra 5 % allows for gaps: an area of 10000 gives a width of 102, unless a picture needs
    // more.
    width = std::min(MostPixels, std::max(width, int(std::sqrt(double(area) * 1.05))));

    Skyline skyline(width);
    List placed, left;
    for (const PagePixels* picture : pictures) {
        const auto place = skyline.Place(picture->width + 2 * Padding, picture->height + 2 * Padding);
        (place ? placed : left).push_back(picture);
        // Points at the picture itself, inside its padding. The page is added only after the loop,
        // when its height is known, so the count of pages is already its index.
        if (place) places[picture] = {int(pages.size()), place->first + Padding, place->second + Padding};
    }
    PagePixels& page = pages.emplace_back(PagePixels::Empty(width, skyline.Height()));
    for (const PagePixels* picture : placed) {
        const Engine::PagePlace place = places[picture];
        // The padding repeats the nearest edge pixel: row -1 is read from row 0.
        for (int y = -Padding; y < picture->height + Padding; y++) {
            const uint32_t* const row =
                &picture->pixels[size_t(std::clamp(y, 0, picture->height - 1) * picture->width)];
            uint32_t* const to = &page.pixels[size_t((place.y + y) * width + place.x)];
            for (int x = -Padding; x < picture->width + Padding; x++)
                to[x] = row[std::clamp(x, 0, picture->width - 1)];
        }
    }
    return left;
}

}
