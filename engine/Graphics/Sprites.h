#pragma once
#include "engine/Graphics/PageReading.h"
#include "engine/Graphics/Sprite.h"

#include <deque>

namespace Engine {

class Pack;
class Pictures;
class Renderer;
class Texture;

// One page of pictures. It is read when it is first drawn, or by a worker when it is about to be; its pixels live
// in main memory only until the graphics card has them. Pages that were not drawn for a while go again, the
// least recently drawn first, and are read anew for who asks later.
class SpritePage {
public:
    using Reader = std::function<std::optional<Bitmap>()>;

    // What all pages may take together, unless one frame shows more.
    static constexpr size_t Budget = 36 << 20;
    static constexpr int IdleFrames = 600; // after which a page goes even within the budget

    explicit SpritePage(Reader reader);
    ~SpritePage();

    // Lets go of what is over the budget or idle. Between frames only.
    static void BeginFrame();
    static size_t BytesInUse();

    bool IsLoaded() const { return _texture != nullptr || _pixels; }
    bool IsOn(const Renderer& renderer) const { return _renderer == &renderer; }
    // Begins to read in the background; asking for the texture or the pixels waits for it.
    void Load();
    // The same, also where the card has it already. True when the pixels are there within that time.
    bool WaitForPixels(std::chrono::steady_clock::duration time);
    // None when the page is missing or damaged.
    const Texture* TextureOn(Renderer& renderer);
    // Good for this frame. Empty when the page is missing or damaged.
    const Bitmap& Pixels();
    // Frees all its memory, that on the graphics card as well.
    void Unload();

private:
    void Use();
    void TakePixels();
    size_t Bytes() const;

    Reader _reader;
    std::optional<PageReading> _loading;
    std::optional<Bitmap> _pixels;
    std::unique_ptr<Texture> _texture;
    Renderer* _renderer = nullptr;
    std::optional<int64_t> _lastUse; // the frame; none while it holds nothing
    int64_t _lastUseOfPixels = 0;
};

// All sprites there are, by name. It works without a window, since layouts ask for sizes; pages are read only
// for who draws. Sprites keep their address as long as this lives.
class Sprites {
public:
    // Those of the running app: all packed pictures.
    static Sprites& Game();

    // All pictures of the packed content, which must live as long as this.
    void Add(const Pictures& pictures, const Pack& pack);
    SpritePage* AddPage(SpritePage::Reader reader);
    // The first of a name stays.
    const Sprite* Add(Sprite sprite);
    // None for an unknown name.
    const Sprite* Find(std::string_view name) const;

private:
    std::vector<std::unique_ptr<SpritePage>> _pages;
    std::map<std::string, Sprite, std::less<>> _sprites;
    std::deque<Sprite> _smallerSizes;
};

}
