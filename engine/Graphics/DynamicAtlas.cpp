#include "engine/Graphics/DynamicAtlas.h"

namespace Engine {

DynamicAtlas::DynamicAtlas(Renderer& renderer, int size, int maximumPages)
    : _renderer(renderer), _size(size), _maximumPages(maximumPages) {}

const DynamicAtlas::Slot* DynamicAtlas::Find(const Key& key) const {
    const auto place = _slots.find(key);
    return place == _slots.end() ? nullptr : &place->second;
}

// Pictures stand in rows, each row as high as its highest picture. Only the newest page has room.
DynamicAtlas::Page& DynamicAtlas::PageFor(int width, int height) {
    if (!_pages.empty()) {
        Page& page = _pages.back();
        if (page.x + width > page.texture->Width()) {
            page.x = 0;
            page.y += page.rowHeight;
            page.rowHeight = 0;
        }
        if (page.x + width <= page.texture->Width() && page.y + height <= page.texture->Height()) return page;
    }
    Page page;
    page.texture = _renderer.CreateBlank(std::max(_size, width), std::max(_size, height));
    return _pages.emplace_back(std::move(page));
}

const DynamicAtlas::Slot& DynamicAtlas::Add(const Key& key, const Bitmap& image, Vector2 offset) {
    // An empty line round each picture keeps its neighbours out when it is drawn scaled.
    Page& page = PageFor(image.width + 2, image.height + 2);
    const int x = page.x + 1, y = page.y + 1;
    page.x += image.width + 2;
    page.rowHeight = std::max(page.rowHeight, image.height + 2);
    // The line is white, since smoothing mixes its colour into the edges of white shapes.
    Bitmap framed(image.width + 2, image.height + 2, 0x00FFFFFF);
    for (int row = 0; row < image.height; row++)
        std::copy_n(image.pixels.begin() + row * image.width, image.width, &framed.At(1, row + 1));
    _renderer.Fill(*page.texture, x - 1, y - 1, framed);
    const float width = float(page.texture->Width()), height = float(page.texture->Height());
    Slot slot{page.texture.get(),
              float(x) / width,
              float(y) / height,
              float(x + image.width) / width,
              float(y + image.height) / height,
              image.width,
              image.height,
              offset};
    return _slots.insert_or_assign(key, slot).first->second;
}

const DynamicAtlas::Slot& DynamicAtlas::White() {
    static constexpr Key key{~0ull, ~0ull};
    if (const Slot* slot = Find(key)) return *slot;
    Slot slot = Add(key, Bitmap(4, 4, 0xFFFFFFFF));
    // Only its middle is used, which no smoothing reaches.
    const float x = (slot.u0 + slot.u1) / 2, y = (slot.v0 + slot.v1) / 2;
    slot.u0 = slot.u1 = x;
    slot.v0 = slot.v1 = y;
    return _slots[key] = slot;
}

void DynamicAtlas::Shrink() {
    if (_pages.size() <= 1) return;
    _slots.clear();
    _pages.clear();
}

void DynamicAtlas::BeginFrame() {
    bool lost = false;
    for (const Page& page : _pages) lost |= page.texture->Losses() > 0;
    if (!lost && int(_pages.size()) <= _maximumPages) return;
    _slots.clear();
    _pages.clear();
}

}
