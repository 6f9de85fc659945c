#include "engine/Graphics/Sprites.h"

#include "engine/Content/Pictures.h"
#include "engine/Graphics/Renderer.h"

namespace Engine {

SpritePage::SpritePage(Reader reader) : _reader(std::move(reader)) {}

SpritePage::~SpritePage() = default;

void SpritePage::Load() {
    if (!_loading.valid() && !_pixels && !_texture) _loading = std::async(std::launch::async, _reader);
}

const Bitmap& SpritePage::Pixels() {
    if (_loading.valid()) {
        _pixels = _loading.get();
    } else if (!_pixels) {
        _pixels = _reader();
    }
    // A damaged page is not read again and again.
    if (!_pixels) _pixels.emplace();
    return *_pixels;
}

const Texture* SpritePage::TextureOn(Renderer& renderer) {
    if (_renderer != &renderer || (_texture && !_texture->IsAlive())) {
        _renderer = &renderer;
        _texture.reset();
        if (Pixels().width > 0) {
            _texture = renderer.CreateTexture(*_pixels, _reader);
            Forget();
        }
    }
    return _texture.get();
}

void SpritePage::Unload() {
    Forget();
    _texture.reset();
    _renderer = nullptr;
}

void Sprites::Add(const Pictures& pictures, const Pack& pack) {
    std::vector<SpritePage*> pages;
    for (const std::string& name : pictures.Pages()) {
        pages.push_back(AddPage([&pack, name]() -> std::optional<Bitmap> {
            const std::optional<PagePixels> page = Pictures::ReadPage(pack, name);
            if (!page) return {};
            Bitmap image;
            image.width = page->width;
            image.height = page->height;
            image.pixels.assign(page->pixels.get(),
                                page->pixels.get() + size_t(page->width) * size_t(page->height));
            return image;
        }));
    }
    for (const Picture& picture : pictures.All()) {
        const Rect source(float(picture.x), float(picture.y), float(picture.width), float(picture.height));
        const Vector2 size(float(picture.fullWidth), float(picture.fullHeight));
        const Vector2 offset(float(picture.offsetX), size.y - float(picture.offsetY) - source.height);
        Add({picture.name, pages.at(size_t(picture.page)), source, offset, size, picture.border,
             picture.pixelsPerUnit});
    }
}

SpritePage* Sprites::AddPage(SpritePage::Reader reader) {
    return _pages.emplace_back(std::make_unique<SpritePage>(std::move(reader))).get();
}

const Sprite* Sprites::Add(Sprite sprite) {
    std::string name = sprite.name;
    return &_sprites.try_emplace(std::move(name), std::move(sprite)).first->second;
}

const Sprite* Sprites::Find(std::string_view name) const {
    const auto place = _sprites.find(name);
    return place == _sprites.end() ? nullptr : &place->second;
}

void Sprites::Load() {
    std::unordered_map<const SpritePage*, int> pictures;
    for (const auto& [name, sprite] : _sprites) pictures[sprite.page]++;
    for (const auto& page : _pages) {
        if (pictures[page.get()] > 1) page->Load();
    }
}

}
