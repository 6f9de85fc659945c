/*
 * Reads pages of pictures when they are needed, frees them again, and finds the sprites on them by
 * name. A page that is asked for joins a shared list and notes the frame of its last use;
 * BeginFrame walks that list, collects what was read in the background and unloads the pages that
 * have waited longest. The list and the frame count have no lock, so calls belong on one thread.
 */
#include "engine/Graphics/Sprites.h"

#include "engine/Content/Pictures.h"
#include "engine/Graphics/Renderer.h"

namespace Engine {

namespace {

// Pixels that were read again for a recoloured copy stay beside the texture for so long.
constexpr int IdleFramesOfPixels = 15;

int64_t frame = 0;

// Those that hold something. Never destroyed, since pages may be statics themselves.
std::vector<SpritePage*>& PagesInUse() {
    static auto* pages = new std::vector<SpritePage*>;
    return *pages;
}

}

SpritePage::SpritePage(Reader reader) : _reader(std::move(reader)) {}

SpritePage::~SpritePage() {
    Unload();
}

void SpritePage::BeginFrame() {
    frame++;
    std::vector<SpritePage*>& pages = PagesInUse();
    for (SpritePage* page : pages) {
        if (page->_loading && page->_loading->IsDoneWithin({})) page->TakePixels();
        if (page->_texture && frame - page->_lastUseOfPixels > IdleFramesOfPixels) page->_pixels.reset();
    }
    // Oldest first. Over the budget, a page last used one frame ago stays and one idle for 2 goes;
    // within it, a page may idle for 600. When the oldest may stay, so may the rest.
    for (size_t bytes = BytesInUse(); !pages.empty();) {
        SpritePage* oldest = *std::ranges::min_element(pages, {}, &SpritePage::_lastUse);
        const int64_t idle = frame - *oldest->_lastUse;
        if (idle <= (bytes > Budget ? 1 : IdleFrames)) break;
        // Must come before Unload, after which the page counts 0 bytes.
        bytes -= oldest->Bytes();
        oldest->Unload();
    }
}

size_t SpritePage::BytesInUse() {
    size_t bytes = 0;
    for (const SpritePage* page : PagesInUse()) bytes += page->Bytes();
    return bytes;
}

size_t SpritePage::Bytes() const {
    const size_t onCard = _texture != nullptr ? size_t(_texture->Width()) * size_t(_texture->Height()) : 0;
    return (onCard + (_pixels ? _pixels->pixels.size() : 0)) * sizeof(uint32_t);
}

void SpritePage::Use() {
    // This asks whether there is a frame, not whether it is 0, so a page enters the list once
    // until Unload takes it out.
    if (!std::exchange(_lastUse, frame)) PagesInUse().push_back(this);
}

void SpritePage::Load() {
    Use();
    if (!_loading && !IsLoaded()) _loading.emplace(_reader);
}

bool SpritePage::WaitForPixels(std::chrono::steady_clock::duration time) {
    Use();
    _lastUseOfPixels = frame;
    if (_pixels) return true;
    if (!_loading) _loading.emplace(_reader);
    return _loading->IsDoneWithin(time);
}

void SpritePage::TakePixels() {
    _pixels = _loading ? _loading->Take() : _reader().value_or(Bitmap());
    _loading.reset();
}

const Bitmap& SpritePage::Pixels() {
    Use();
    _lastUseOfPixels = frame;
    // A damaged page is not read again and again.
    if (!_pixels) TakePixels();
    return *_pixels;
}

const Texture* SpritePage::TextureOn(Renderer& renderer) {
    Use();
    if (_renderer != &renderer || (_texture && !_texture->IsAlive())) {
        // Noted before the read: a damaged page leaves no texture, and is not tried again for this
        // renderer until Unload.
        _renderer = &renderer;
        _texture.reset();
        if (Pixels().width > 0) {
            _texture = renderer.CreateTexture(*_pixels, _reader);
            _pixels.reset();
        }
    }
    return _texture.get();
}

void SpritePage::Unload() {
    if (std::exchange(_lastUse, std::nullopt)) std::erase(PagesInUse(), this);
    _loading.reset();
    _pixels.reset();
    _texture.reset();
    _renderer = nullptr;
}

void Sprites::Add(const Pictures& pictures, const Pack& pack) {
    std::vector<SpritePage*> pages;
    for (const std::string& name : pictures.Pages()) {
        // The reader outlives this call, so it holds its own copy of the name, but the pack only
        // by reference.
        pages.push_back(AddPage([&pack, name]() -> std::optional<Bitmap> {
            Bitmap image;
            const auto room = [&image](int width, int height) {
                image = Bitmap(width, height);
                return image.pixels.data();
            };
            if (!Pictures::ReadPage(pack, name, room)) return {};
            return image;
        }));
    }
    for (const Picture& picture : pictures.All()) {
        const Vector2 size(float(picture.fullWidth), float(picture.fullHeight));
        const Vector2 cut(float(picture.width), float(picture.height));
        // The packed offset counts down from the upper edge, the sprite's up from the lower one:
        // of 100 rows with 10 cut above and 60 kept, 30 lie below.
        const Vector2 offset(float(picture.offsetX), size.y - float(picture.offsetY) - cut.y);
        const Sprite* half = nullptr;
        // From the smallest size up, so that each finds its half already stored. Units stays the
        // same for all: 200 pixels at 100 per unit and 100 at 50 both give 2. The full size goes
        // into the map; the deque keeps the addresses of the others while it grows.
        for (size_t i = picture.places.size(); i-- > 0;) {
            const PagePlace& place = picture.places[i];
            const float scale = 1 / float(1 << i);
            Sprite sprite(picture.name, pages.at(size_t(place.page)),
                          {float(place.x), float(place.y), cut.x * scale, cut.y * scale}, offset * scale,
                          size * scale, picture.border, picture.pixelsPerUnit * scale);
            sprite.half = half;
            half = i > 0 ? &_smallerSizes.emplace_back(std::move(sprite)) : Add(std::move(sprite));
        }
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

}
