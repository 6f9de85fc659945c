#pragma once
#include "engine/Graphics/Bitmap.h"
#include "engine/Graphics/Sprite.h"

#include <future>

namespace Engine {

class Pack;
class Pictures;
class Renderer;
class Texture;

// One page of an atlas. Its pixels are read by a worker and live in main memory only until the graphics card
// has them; who asks for them later has them read again.
class SpritePage {
public:
    using Reader = std::function<std::optional<Bitmap>()>;

    explicit SpritePage(Reader reader);
    ~SpritePage();

    // Begins to read in the background; asking for the texture does it too, but then waits.
    void Load();
    // None when the page is missing or damaged.
    const Texture* TextureOn(Renderer& renderer);
    // Kept until Forget. Empty when the page is missing or damaged.
    const Bitmap& Pixels();
    void Forget() { _pixels.reset(); }
    // Frees the memory on the graphics card as well. Who asks again has the page read again.
    void Unload();

private:
    Reader _reader;
    std::future<std::optional<Bitmap>> _loading;
    std::optional<Bitmap> _pixels;
    std::unique_ptr<Texture> _texture;
    Renderer* _renderer = nullptr;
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
    // Begins to read in the background what will soon be drawn. Large pictures have pages of their own; there are many,
    // and few are seen in one run, so each is read when it is first drawn.
    void Load();

private:
    std::vector<std::unique_ptr<SpritePage>> _pages;
    std::map<std::string, Sprite, std::less<>> _sprites;
};

}
