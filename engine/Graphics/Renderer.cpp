/*
 * Gathers triangles into batches, hands them to SDL's renderer together, and looks after the
 * textures they are drawn from and into. Draw copies its input into shared vertex and index lists
 * and notes one batch per call. Submit replays the batches in order and empties the lists; it has
 * to run before the target changes, pixels are read back or a texture dies. SDL's software
 * renderer gets extra work on the way: rounded corners, split triangles, and targets whose colours
 * are converted when they are entered and left. Recover belongs at the start of a frame and
 * rebuilds what a lost device took.
 */
#include "engine/Graphics/Renderer.h"

#include "engine/Core/Log.h"

#include <SDL2/SDL.h>

namespace Engine {

// Submit passes the vertices to SDL through a reinterpret_cast, so both structs must agree in size
// and in the places of their members.
static_assert(sizeof(Vertex) == sizeof(SDL_Vertex) && offsetof(Vertex, r) == offsetof(SDL_Vertex, color) &&
              offsetof(Vertex, u) == offsetof(SDL_Vertex, tex_coord));

Texture::Texture(Renderer* renderer, int width, int height, bool target)
    : _renderer(renderer), _width(width), _height(height), _target(target) {}

Texture::~Texture() {
    // The renderer died first and has destroyed the handle already.
    if (!_renderer) return;
    // Waiting batches hold bare pointers to their textures, so they must be drawn while this one
    // still has its handle.
    _renderer->Submit();
    if (_renderer->_target == this) _renderer->SetTarget(nullptr);
    std::erase(_renderer->_textures, this);
    SDL_DestroyTexture(_handle);
}

Renderer::Renderer(SDL_Renderer* handle) : _handle(handle) {
    SDL_RendererInfo info;
    SDL_GetRendererInfo(handle, &info);
    _name = info.name;
    _software = info.flags & SDL_RENDERER_SOFTWARE;
    // SDL may call the watch from another thread, which is why the flags it sets are atomic and
    // the real work waits for Recover.
    SDL_AddEventWatch(Watch, this);
}

Renderer::~Renderer() {
    SDL_DelEventWatch(Watch, this);
    // Textures may outlive the renderer. Without a renderer their destructors do nothing, so no
    // handle is destroyed twice.
    for (Texture* texture : _textures) {
        SDL_DestroyTexture(texture->_handle);
        texture->_handle = nullptr;
        texture->_renderer = nullptr;
    }
    SDL_DestroyRenderer(_handle);
}

// Whoever reads the events, the loss of the device is never missed.
int Renderer::Watch(void* self, SDL_Event* event) {
    if (event->type == SDL_RENDER_DEVICE_RESET) static_cast<Renderer*>(self)->_deviceLost = true;
    if (event->type == SDL_RENDER_TARGETS_RESET) static_cast<Renderer*>(self)->_targetsLost = true;
    // SDL ignores what a watch returns; only an event filter's answer counts.
    return 0;
}

// Makes the SDL side of a texture, both for a new one and again after a loss. On failure the
// handle stays null, and Draw and Fill then skip the texture.
void Renderer::Create(Texture& texture, const Bitmap* image) {
    texture._handle = SDL_CreateTexture(_handle, SDL_PIXELFORMAT_ARGB8888,
                                        texture._target ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC,
                                        texture._width, texture._height);
    if (!texture._handle) {
        Log::Error(std::string("No texture: ") + SDL_GetError());
        return;
    }
    SDL_SetTextureScaleMode(texture._handle, SDL_ScaleModeLinear);
    if (texture._target) {
        // What waits belongs to the current target and must reach it before SDL's target is
        // switched. The switch goes past SetTarget, so _target and _clip keep their values.
        Submit();
        SDL_Texture* before = SDL_GetRenderTarget(_handle);
        SDL_SetRenderTarget(_handle, texture._handle);
        // SDL leaves the content of a new target undefined, so it starts out transparent.
        SDL_SetRenderDrawColor(_handle, 0, 0, 0, 0);
        SDL_RenderClear(_handle);
        SDL_SetRenderTarget(_handle, before);
        return;
    }
    if (image) Fill(texture, 0, 0, *image);
}

std::unique_ptr<Texture> Renderer::CreateTexture(const Bitmap& image, Texture::Reader reader) {
    std::unique_ptr<Texture> texture(new Texture(this, image.width, image.height, false));
    texture->_reader = std::move(reader);
    // Recover and the renderer's destructor find textures through this list; the texture takes
    // itself out when it is destroyed.
    _textures.push_back(texture.get());
    Create(*texture, &image);
    return texture;
}

std::unique_ptr<Texture> Renderer::CreateTarget(int width, int height) {
    // SDL refuses textures without width or height, so a target has at least one pixel each way.
    std::unique_ptr<Texture> texture(new Texture(this, std::max(width, 1), std::max(height, 1), true));
    _textures.push_back(texture.get());
    Create(*texture, nullptr);
    return texture;
}

std::unique_ptr<Texture> Renderer::CreateBlank(int width, int height) {
    std::unique_ptr<Texture> texture(new Texture(this, width, height, false));
    _textures.push_back(texture.get());
    Create(*texture, nullptr);
    return texture;
}

// Goes to SDL at once, ahead of the batches that wait. A waiting draw from the same place would
// therefore show the new pixels. Rows must follow one another without gaps, four bytes to a pixel.
void Renderer::Fill(Texture& texture, int x, int y, const Bitmap& part) {
    if (!texture._handle) return;
    const SDL_Rect place{x, y, part.width, part.height};
    SDL_UpdateTexture(texture._handle, &place, part.pixels.data(), part.width * 4);
}

// Drawing with alpha into an empty texture leaves colours that are multiplied by alpha. Graphics cards can
// blend such a texture as it is, SDL's software renderer can not: there the colours are divided when the
// texture is done and multiplied again when it is drawn into once more.
void Renderer::Convert(Texture& target, bool straight) {
    if (target._straight == straight) return;
    target._straight = straight;
    Bitmap image = Read();
    for (uint32_t& pixel : image.pixels) {
        const uint32_t alpha = pixel >> 24;
        if (alpha == 255) continue;
        uint32_t result = alpha << 24;
        for (int shift = 0; shift < 24 && alpha > 0; shift += 8) {
            const uint32_t value = pixel >> shift & 255;
            // Both ways round to whole numbers: 64 at alpha 128 is divided to (16320 + 64) / 128 =
            // 128, and multiplied again gives 16511 / 255 = 64. A colour greater than its alpha
            // would pass 255 when divided, hence the limit. At alpha 0 the loop does not run and
            // the pixel becomes 0.
            result |=
                std::min(straight ? (value * 255 + alpha / 2) / alpha : (value * alpha + 127) / 255, 255u)
                << shift;
        }
        pixel = result;
    }
    Fill(target, 0, 0, image);
}

void Renderer::SetTarget(Texture* target) {
    if (target == _target) return;
    Submit();
    // The old target is converted before the switch and the new one after it, since Convert works
    // on whichever is current.
    if (_software && _target && _target->_handle) Convert(*_target, true);
    _target = target;
    SDL_SetRenderTarget(_handle, target ? target->_handle : nullptr);
    // A clip is in pixels of its target and means nothing on another, so callers set it again
    // after a switch.
    _clip.reset();
    if (_software && target) Convert(*target, false);
}

Vector2 Renderer::TargetSize() const {
    if (_target) return {float(_target->_width), float(_target->_height)};
    // If SDL can not tell the size, it stays zero.
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(_handle, &width, &height);
    return {float(width), float(height)};
}

static uint8_t Byte(float value) {
    // The half rounds to the nearest step: 0.5 becomes 128, and 1 gives 255.5, which is cut to
    // 255.
    return uint8_t(Clamp01(value) * 255 + 0.5f);
}

void Renderer::Clear(Color color) {
    // SetTarget submits before it switches, so what still waits was meant for this target and
    // would be covered anyway.
    Drop();
    SDL_SetRenderDrawColor(_handle, Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a));
    SDL_RenderClear(_handle);
    if (_target) _target->_straight = false;
}

void Renderer::SetClip(std::optional<Rect> pixels) {
    // Only remembered here. Each Draw copies it into its batch, so a later change leaves earlier
    // draws alone.
    _clip = pixels;
}

static void ApplyClip(SDL_Renderer* handle, const std::optional<Rect>& pixels) {
    if (!pixels) {
        SDL_RenderSetClipRect(handle, nullptr);
        return;
    }
    // The edges are rounded, not the width, so that clips with a common edge still meet. From 10.4
    // to 20.6 becomes 10 to 21, a width of 11. Pixels count downwards, so Top() is the lower edge
    // on the screen.
    const int left = int(std::lround(pixels->x)), top = int(std::lround(pixels->y));
    const SDL_Rect clip{left, top, std::max(int(std::lround(pixels->Right())) - left, 0),
                        std::max(int(std::lround(pixels->Top())) - top, 0)};
    SDL_RenderSetClipRect(handle, &clip);
}

static SDL_BlendMode BlendMode(Blend blend, bool software) {
    // The source is added as it is, since its alpha is in its colours already. Half transparent
    // white is stored as 128: over black it stays 128, while the usual blending would multiply
    // once more and give 64.
    static const SDL_BlendMode layer = SDL_ComposeCustomBlendMode(
        SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
        SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    // Mask and Erase add nothing of the source. They only scale what is there, by its alpha or by
    // what its alpha lacks.
    static const SDL_BlendMode mask =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    static const SDL_BlendMode erase = SDL_ComposeCustomBlendMode(
        SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
        SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    switch (blend) {
    case Blend::Alpha:
        return SDL_BLENDMODE_BLEND;
    case Blend::Additive:
        return SDL_BLENDMODE_ADD;
    case Blend::Multiply:
        return SDL_BLENDMODE_MUL;
    case Blend::Layer:
        // In software SetTarget has divided the colours when the target was left, so the usual
        // blending is right there.
        return software ? SDL_BLENDMODE_BLEND : layer;
    case Blend::Mask:
        return mask;
    case Blend::Erase:
        return erase;
    }
    return SDL_BLENDMODE_BLEND;
}

// Indices come in threes and count from the first vertex of this call. The texture is kept as a
// pointer only, until Submit.
void Renderer::Draw(const Texture* texture, Blend blend, const std::vector<Vertex>& vertices,
                    const std::vector<int>& indices) {
    if (indices.empty() || (texture && !texture->_handle)) return;
    _draws++;
    const size_t firstVertex = _vertices.size(), firstIndex = _indices.size();
    _vertices.insert(_vertices.end(), vertices.begin(), vertices.end());
    if (_software && texture) {
        RoundRectangles(firstVertex, indices);
        for (size_t i = 0; i < indices.size(); i += 3)
            AddTriangle(*texture, firstVertex, {indices[i], indices[i + 1], indices[i + 2]});
    } else {
        _indices.insert(_indices.end(), indices.begin(), indices.end());
    }
    // The counts are taken from how far the lists grew, so they include the corners that splitting
    // added.
    _batches.push_back(
        {texture, blend, _clip, int(_vertices.size() - firstVertex), int(_indices.size() - firstIndex)});
}

// True for a right-angled triangle whose short sides follow the axes, such as (0,0), (10,0),
// (10,5), and also when two corners coincide. The comparison is exact.
static bool IsUpright(const Vertex& a, const Vertex& b, const Vertex& c) {
    return (a.x == b.x || b.x == c.x || c.x == a.x) && (a.y == b.y || b.y == c.y || c.y == a.y);
}

// SDL's software renderer cuts off parts of a pixel. Upright rectangles with a common side meet at whole ones.
void Renderer::RoundRectangles(size_t first, const std::vector<int>& indices) {
    const auto corner = [&](size_t i) -> Vertex& { return _vertices[first + size_t(indices[i])]; };
    for (size_t i = 0; i + 5 < indices.size(); i += 3) {
        // Finds two triangles in the order 0, 1, 2, 0, 2, 3, which share a diagonal. Steps of
        // three find such a pair after a single triangle too.
        if (indices[i] != indices[i + 3] || indices[i + 2] != indices[i + 4] ||
            !IsUpright(corner(i), corner(i + 1), corner(i + 2)) ||
            !IsUpright(corner(i), corner(i + 2), corner(i + 5)))
            continue;
        // These four are the rectangle's corners. Only the copies in _vertices are moved, and
        // before AddTriangle measures them.
        for (const size_t k : {i, i + 1, i + 2, i + 5}) {
            corner(k).x = std::round(corner(k).x);
            corner(k).y = std::round(corner(k).y);
        }
    }
}

// SDL's software renderer counts in 32 bits: what is too large for that is drawn in quarters. Upright
// rectangles of one colour stay whole, since it copies them.
void Renderer::AddTriangle(const Texture& texture, size_t first, std::array<int, 3> corners) {
    const auto [a, b, c] =
        std::array{_vertices[first + size_t(corners[0])], _vertices[first + size_t(corners[1])],
                   _vertices[first + size_t(corners[2])]};
    const auto color = [](const Vertex& vertex) { return std::tie(vertex.r, vertex.g, vertex.b, vertex.a); };
    const float furthest = std::max(std::max({a.u, b.u, c.u}) * float(texture._width),
                                    std::max({a.v, b.v, c.v}) * float(texture._height));
    // Twice the area in pixels, times the furthest texture pixel that is read. Half of a 1000 by
    // 1000 square that reads up to 1024 gives about 1.02 billion, above the limit of 2^29 (about
    // 537 million), so it is split once.
    const float size = std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) * furthest;
    const bool isCopied = IsUpright(a, b, c) && color(a) == color(b) && color(b) == color(c);
    // A size of 0 keeps the triangle whole.
    AddQuarters(first, corners, isCopied ? 0 : size);
}

void Renderer::AddQuarters(size_t first, std::array<int, 3> corners, float size) {
    const auto [a, b, c] = corners;
    if (size >= float(1 << 29)) {
        const int ab = AddMiddle(first, a, b), bc = AddMiddle(first, b, c), ca = AddMiddle(first, c, a);
        for (const std::array<int, 3>& quarter :
             {std::array{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}})
            AddQuarters(first, quarter, size / 4);
    } else {
        _indices.insert(_indices.end(), {a, b, c});
    }
}

int Renderer::AddMiddle(size_t first, int from, int to) {
    const Vertex &v = _vertices[first + size_t(from)], &w = _vertices[first + size_t(to)];
    const auto mean = [](uint8_t one, uint8_t other) { return uint8_t((one + other) / 2); };
    // The new vertex is complete before push_back can move the list, after which v and w must not
    // be used.
    _vertices.push_back({(v.x + w.x) / 2, (v.y + w.y) / 2, mean(v.r, w.r), mean(v.g, w.g), mean(v.b, w.b),
                         mean(v.a, w.a), (v.u + w.u) / 2, (v.v + w.v) / 2});
    // Counted from first, like the caller's own indices.
    return int(_vertices.size() - first) - 1;
}

void Renderer::Submit() {
    const Vertex* vertices = _vertices.data();
    const int* indices = _indices.data();
    for (const Batch& batch : _batches) {
        // The first batch sets its clip in any case, since SDL may still hold one from earlier;
        // later ones do so only when it differs from the one before.
        if (&batch == _batches.data() || batch.clip != (&batch - 1)->clip) ApplyClip(_handle, batch.clip);
        SDL_Texture* texture = batch.texture ? batch.texture->_handle : nullptr;
        const SDL_BlendMode mode = BlendMode(batch.blend, _software);
        // SDL takes the blend mode from the texture, or from the renderer when there is none.
        if (texture) {
            SDL_SetTextureBlendMode(texture, mode);
        } else {
            SDL_SetRenderDrawBlendMode(_handle, mode);
        }
        SDL_RenderGeometry(_handle, texture, reinterpret_cast<const SDL_Vertex*>(vertices), batch.vertices,
                           indices, batch.indices);
        // Indices start from zero in each batch, so the vertices move along too: after a batch of
        // 4 vertices and 6 indices, the next one's index 0 is vertex 4.
        vertices += batch.vertices;
        indices += batch.indices;
    }
    Drop();
}

// Forgets what waits without drawing it. Target and clip stay as they are.
void Renderer::Drop() {
    _batches.clear();
    _vertices.clear();
    _indices.clear();
}

void Renderer::Mask(Texture& target, Texture& shape, bool outside) {
    if (!_software) {
        const float w = float(shape._width), h = float(shape._height);
        SetTarget(&target);
        Draw(&shape, outside ? Blend::Erase : Blend::Mask,
             {{0, 0, 255, 255, 255, 255, 0, 0},
              {w, 0, 255, 255, 255, 255, 1, 0},
              {w, h, 255, 255, 255, 255, 1, 1},
              {0, h, 255, 255, 255, 255, 0, 1}},
             {0, 1, 2, 0, 2, 3});
        return;
    }
    // In software the two pictures are read back and combined by hand. The pixels are paired by
    // index, which is why both need the same size. The target is current afterwards, as in the
    // other branch.
    SetTarget(&shape);
    const Bitmap mask = Read();
    SetTarget(&target);
    Bitmap image = Read();
    for (size_t i = 0; i < image.pixels.size(); i++) {
        const uint32_t opaque = mask.pixels[i] >> 24, alpha = outside ? 255 - opaque : opaque;
        uint32_t result = 0;
        // The target's colours are multiplied by alpha while it is current, so they shrink
        // together with it: 200 under a mask of 128 becomes 25727 / 255 = 100.
        for (int shift = 0; shift < 32; shift += 8) {
            result |= ((image.pixels[i] >> shift & 255) * alpha + 127) / 255 << shift;
        }
        image.pixels[i] = result;
    }
    Fill(target, 0, 0, image);
}

void Renderer::Show() {
    Submit();
    SDL_RenderPresent(_handle);
}

Bitmap Renderer::Read() {
    Submit();
    const Vector2 size = TargetSize();
    Bitmap image(int(size.x), int(size.y));
    // On failure the bitmap still has the target's size, so callers can go through its pixels as
    // usual.
    if (SDL_RenderReadPixels(_handle, nullptr, SDL_PIXELFORMAT_ARGB8888, image.pixels.data(),
                             image.width * 4) != 0) {
        Log::Error(std::string("The picture can not be read back: ") + SDL_GetError());
    }
    return image;
}

void Renderer::Recover() {
    Submit();
    _draws = 0;
    const bool device = _deviceLost.exchange(false);
    // The exchange stands first so that it runs even when the device was lost; otherwise its flag
    // would stay set and cause a second recovery in the next frame.
    const bool targets = _targetsLost.exchange(false) || device;
    if (!targets) return;
    Log::Info("The graphics device was lost; its pictures are made again.");
    // No target may be in use while the handles are replaced.
    SetTarget(nullptr);
    // Goes through a copy, because a reader that creates a texture would change the list during
    // the loop.
    for (Texture* texture : std::vector<Texture*>(_textures)) {
        // When only the targets were lost, the other textures still have their content.
        if (!device && !texture->_target) continue;
        SDL_DestroyTexture(texture->_handle);
        texture->_handle = nullptr;
        texture->_straight = false;
        texture->_losses++;
        std::optional<Bitmap> image = texture->_reader ? texture->_reader() : std::nullopt;
        // Without a picture of exactly the old size, a texture gets a blank one, as its size is
        // fixed. Targets need none, since Create clears them.
        if (!texture->_target &&
            (!image || image->width != texture->_width || image->height != texture->_height))
            image.emplace(texture->_width, texture->_height);
        Create(*texture, image ? &*image : nullptr);
    }
}

}
