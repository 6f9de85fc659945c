#pragma once
#include "engine/Graphics/Renderer.h"

namespace Engine {

// Small pictures that are made while the game runs (glyphs, recoloured sprites, soft shadows), side by side
// on few textures, so that they draw in few batches. It is a cache: at the start of a frame it may forget
// everything, so its owner asks again for each picture it draws.
class DynamicAtlas {
public:
    // Two numbers that say everything about the picture.
    struct Key {
        uint64_t first = 0, second = 0;
        bool operator==(const Key&) const = default;
    };
    struct Slot {
        const Texture* texture = nullptr;
        float u0 = 0, v0 = 0, u1 = 0, v1 = 0; // upper left and lower right corner
        int width = 0, height = 0;
        Vector2 offset; // free for the maker, such as a glyph's place beside its pen
    };

    // A page holds size x size pixels; larger pictures have a page of their own.
    DynamicAtlas(Renderer& renderer, int size, int maximumPages);

    const Slot* Find(const Key& key) const;
    const Slot& Add(const Key& key, const Bitmap& image, Vector2 offset = {});
    // An opaque white place, for plain colours in the same batch.
    const Slot& White();
    // Makes room when too many pages are full, and starts anew when a lost device took them.
    void BeginFrame();
    // Begins anew unless one page holds it all. Between frames only.
    void Shrink();

private:
    struct Hash {
        size_t operator()(const Key& key) const {
            return size_t((key.first ^ key.second * 0x9E3779B97F4A7C15ull) * 0xBF58476D1CE4E5B9ull >> 16);
        }
    };
    struct Page {
        std::unique_ptr<Texture> texture;
        int x = 0, y = 0, rowHeight = 0;
    };

    Page& PageFor(int width, int height);

    Renderer& _renderer;
    int _size, _maximumPages;
    std::vector<Page> _pages;
    std::unordered_map<Key, Slot, Hash> _slots;
};

}
