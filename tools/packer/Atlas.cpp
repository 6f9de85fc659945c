#include "tools/packer/Atlas.h"

#include "tools/packer/SvgPicture.h"

namespace Packing {

namespace {

constexpr int LargeArea = 900 * 900;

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
            if (*highest + height <= Atlas::MostPixels && (!best || *highest < best->second))
                best = {x, *highest};
            // Nothing changes before the highest column is left behind or a lower one is reached.
            int next = x + 1;
            while (next < int(_tops.size()) && _tops[size_t(next)] == _tops[size_t(x)]) next++;
            x = next;
        }
        if (best) std::fill_n(_tops.begin() + best->first, width, best->second + height);
        return best;
    }

    int Height() const { return *std::max_element(_tops.begin(), _tops.end()); }

private:
    std::vector<int> _tops;
};

// Colour beside visible pixels, without alpha: what a smooth scaler mixes in must not be black.
void SpreadColors(Engine::PagePixels& page) {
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
            page.pixels[size_t(at)] = strongest & 0xFFFFFF;
        }
    }
}

Engine::PagePixels EmptyPage(int width, int height) {
    Engine::PagePixels page;
    page.width = width;
    page.height = height;
    page.pixels = std::make_unique<uint32_t[]>(size_t(width) * size_t(height));
    return page;
}

}

Atlas::Atlas(const std::vector<SvgPicture*>& pictures) {
    std::vector<SvgPicture*> small;
    for (SvgPicture* picture : pictures) {
        const Engine::Picture& p = picture->picture;
        if (p.width * p.height >= LargeArea || std::max(p.width, p.height) + 2 * Padding > MostPixels)
            AddAlone(*picture);
        else
            small.push_back(picture);
    }
    const auto order = [](const SvgPicture* a, const SvgPicture* b) {
        const Engine::Picture &p = a->picture, &q = b->picture;
        return std::tie(q.height, q.width, p.name) < std::tie(p.height, p.width, q.name);
    };
    std::sort(small.begin(), small.end(), order);
    while (!small.empty()) small = AddPage(small);
}

void Atlas::AddAlone(SvgPicture& picture) {
    Engine::PagePixels page = EmptyPage(picture.picture.width, picture.picture.height);
    std::copy(picture.pixels.begin(), picture.pixels.end(), page.pixels.get());
    picture.picture.page = int(pages.size());
    picture.picture.x = picture.picture.y = 0;
    pages.push_back(std::move(page));
}

std::vector<SvgPicture*> Atlas::AddPage(const std::vector<SvgPicture*>& pictures) {
    // As square as the pictures allow, so that little memory stays empty.
    int64_t area = 0;
    int width = 64;
    for (const SvgPicture* picture : pictures) {
        area += int64_t(picture->picture.width + 2 * Padding) * (picture->picture.height + 2 * Padding);
        width = std::max(width, picture->picture.width + 2 * Padding);
    }
    width = std::min(MostPixels, std::max(width, int(std::sqrt(double(area) * 1.05))));

    Skyline skyline(width);
    std::vector<SvgPicture*> placed, left;
    for (SvgPicture* picture : pictures) {
        const auto place =
            skyline.Place(picture->picture.width + 2 * Padding, picture->picture.height + 2 * Padding);
        (place ? placed : left).push_back(picture);
        if (!place) continue;
        picture->picture.page = int(pages.size());
        picture->picture.x = place->first + Padding;
        picture->picture.y = place->second + Padding;
    }
    Engine::PagePixels page = EmptyPage(width, skyline.Height());
    for (const SvgPicture* picture : placed) {
        const Engine::Picture& p = picture->picture;
        for (int y = -Padding; y < p.height + Padding; y++) {
            const uint32_t* const row = &picture->pixels[size_t(std::clamp(y, 0, p.height - 1) * p.width)];
            uint32_t* const to = &page.pixels[size_t((p.y + y) * width + p.x)];
            for (int x = -Padding; x < p.width + Padding; x++) to[x] = row[std::clamp(x, 0, p.width - 1)];
        }
    }
    SpreadColors(page);
    pages.push_back(std::move(page));
    return left;
}

}
